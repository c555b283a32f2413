using Kelvara.Engine.Ui;
using Kelvara.Ui;

namespace Kelvara.Tests.Ui;

/// <summary>Checks that arrow keys and gamepad lead to the nearest control in the same row or column, and reach every control of a screen.</summary>
static class ScreenWalker
{
    const float Tolerance = 20;    // Of two that are about equally near, the one straight ahead may be better.

    static readonly Vector2[] ways = [new(1, 0), new(-1, 0), new(0, 1), new(0, -1)];

    /// <summary>Names the controls of the open screen from which a press skips a nearer one, and those that no press reaches.</summary>
    public static IEnumerable<string> FindFaults(UiCanvas canvas, string screen)
    {
        if (canvas.Events is not { Scope: { } scope, First: { } first }) yield break;
        var controls = scope.Object.GetInChildren<Selectable>(includeInactive: false)
            .Where(static s => s.IsInteractable() && s.Navigation.Mode != NavigationMode.None).ToList();
        var reached = new List<Selectable> { first };
        for (int i = 0; i < reached.Count; i++)
        {
            var from = reached[i];
            foreach (var way in ways)
            {
                var next = from.Next(way);
                if (next != null && !reached.Contains(next)) reached.Add(next);
                if (IsNamed(from, way) || FindNearest(from, way, controls) is not { } nearest) continue;
                if (next == null || !IsInLine(from, next, way) || Gap(from, next, way) > Gap(from, nearest, way) + Tolerance)
                    yield return $"{screen}: {way} from {Name(from)} leads to {Name(next)}, past {Name(nearest)}";
            }
        }
        foreach (var missed in controls.Except(reached)) yield return $"{screen}: nothing leads to {Name(missed)}";
    }

    /// <summary>Whether the screen itself names the neighbour, as the shop does for the buttons below its cards.</summary>
    static bool IsNamed(Selectable from, Vector2 way) =>
        from.Navigation.Mode == NavigationMode.Explicit || (way.Y > 0 && from is MultiTargetButton { UpSelectable: not null });

    static Selectable? FindNearest(Selectable from, Vector2 way, List<Selectable> controls)
    {
        var inLine = controls.Where(to => to != from && IsInLine(from, to, way)).OrderBy(to => Gap(from, to, way)).ToList();
        return inLine.Find(to => ListOf(to) != null && ListOf(to) == ListOf(from)) ?? inLine.FirstOrDefault();
    }

    /// <summary>Whether a control lies ahead in the same row or column. What is scrolled out of view counts only within its list.</summary>
    static bool IsInLine(Selectable from, Selectable to, Vector2 way)
    {
        if (ListOf(to) is { } list && list != ListOf(from) && !list.Shows(to)) return false;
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

    static ScrollView? ListOf(Selectable s) => s.Object.GetInParents<ScrollView>();
    static string Name(Selectable? s) => s == null ? "nothing" : $"{s.Object.Name} at {s.CanvasCentre}";
}
