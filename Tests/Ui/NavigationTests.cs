using Kelvara.Engine.Ui;
using Kelvara.Ui;

namespace Kelvara.Tests.Ui;

public class NavigationTests
{
    static readonly Vector2[] ways = [new(1, 0), new(-1, 0), new(0, 1), new(0, -1)];

    [Fact]
    public void On_every_screen_a_press_leads_along_the_row_or_column_and_everything_can_be_reached()
    {
        var faults = new List<string>();
        foreach (var screen in ScreenPreview.All)
        {
            using var ui = EveryScreenTests.StartLateRun(1920, 1080);
            ui.Tap("unbound");    // hides the cursor
            screen.Open();
            ui.World.Run(ScreenPreview.Seconds, frame: 0.05f);
            if (ui.Canvas.Events.Scope is not UIBehaviourCanvasGroup { First: not null } opened) continue;
            var controls = opened.Object.GetInChildren<Selectable>(includeInactive: false)
                .Where(static s => s.IsInteractable() && s.Navigation.Mode == NavigationMode.Automatic).ToList();
            foreach (var from in controls)
            {
                foreach (var way in ways)
                {
                    var inLine = controls.Where(to => IsInLine(from, to, way)).ToList();
                    if (inLine.Exists(to => ViewOf(to) == ViewOf(from))) inLine.RemoveAll(to => ViewOf(from) != null && ViewOf(to) != ViewOf(from));
                    if (inLine.Count == 0) continue;
                    var next = from.Next(way);
                    float nearest = inLine.Min(to => Gap(from, to, way));
                    if (next == null || !inLine.Contains(next) || Gap(from, next, way) > nearest + 20)
                        faults.Add($"{screen.Title}: {Name(from)}, {way} leads to {Name(next)}, past {Name(inLine.MinBy(to => Gap(from, to, way)))}");
                }
            }
            faults.AddRange(ui.Unreachable(opened, withPad: true).Select(control => $"{screen.Title}: {control} cannot be reached"));
        }
        Faults.AssertNone(faults);
    }

    static ScrollView? ViewOf(Selectable s) => s.Object.GetInParents<ScrollView>();
    static string Name(Selectable? s) => s == null ? "nothing" : $"{s.Object.Name} at {s.CanvasCentre}";

    /// <summary>Whether a control lies ahead and shares a part of the row or column. What is scrolled out of view counts only within its list.</summary>
    static bool IsInLine(Selectable from, Selectable to, Vector2 way)
    {
        if (from == to || (ViewOf(to) is { } view && view != ViewOf(from) && !view.Shows(to))) return false;
        var (min, max) = from.Bounds;
        var (low, high) = to.Bounds;
        bool overlaps = way.X != 0 ? low.Y < max.Y && high.Y > min.Y : low.X < max.X && high.X > min.X;
        return overlaps && Gap(from, to, way) > -1;
    }

    static float Gap(Selectable from, Selectable to, Vector2 way)
    {
        var (min, max) = from.Bounds;
        var (low, high) = to.Bounds;
        return way.X > 0 ? low.X - max.X : way.X < 0 ? min.X - high.X : way.Y > 0 ? low.Y - max.Y : min.Y - high.Y;
    }
}
