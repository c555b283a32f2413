using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Ui;

namespace Kelvara.Tests.Ui;

public sealed class TransitionTests : IDisposable
{
    readonly TestUi ui = new();

    public void Dispose() => ui.Dispose();

    [Theory]
    [InlineData(TransitionType.None, 0, 0)]
    [InlineData(TransitionType.AlphaFade, 0.4f, 0.5f)]
    [InlineData(TransitionType.Animation | TransitionType.Shader, 0.4f, 0.5f)]
    [InlineData(TransitionType.FeedbackPlayer | TransitionType.AlphaFade, 0.4f, 0.5f)]
    public void A_panel_comes_and_goes_in_real_time_whatever_moves_it(TransitionType type, float earliest, float latest)
    {
        float played = 0;
        var picture = new Picture();
        var panel = ui.Show(new UIBehaviourCanvasGroup());
        panel.Add(picture);
        panel.Transition.Type = type;
        panel.Transition.Duration = 0.4f;
        panel.Transition.Images.Add(picture);
        panel.Transition.ShowClip = new(2) { Y = Curve.Lines((0, -100), (2, 0)) };
        panel.Transition.HideClip = new(1) { Y = Curve.Lines((0, 0), (1, -100)) };
        panel.Object.Add(new FeedbackPlayer(new MoveStep(t => played = t) { Seconds = 3 }));
        ui.World.Time.Scale = 0;

        float shown = SecondsOf(panel.Show);
        Assert.InRange(shown, earliest, latest);
        Assert.Equal((0f, type.HasFlag(TransitionType.FeedbackPlayer) ? 1f : 0), (panel.AnchoredPosition.Y, played));
        Assert.InRange(SecondsOf(panel.Hide), earliest, latest);
        Assert.Equal((false, type.HasFlag(TransitionType.Animation) ? -100f : 0, type.HasFlag(TransitionType.Shader) ? 0f : 1, 0f),
            (panel.Visible, panel.AnchoredPosition.Y, picture.Dissolve, played));

        float SecondsOf(Action<Action?> change)
        {
            bool done = false;
            change(() => done = true);
            float seconds = 0;
            for (; !done && seconds < 2; seconds += 1 / 60f) ui.Step();
            return seconds;
        }
    }

    [Fact]
    public void What_is_missing_is_logged_and_the_panel_opens_all_the_same()
    {
        using var log = Log.Record();
        var panel = ui.Show(new UIBehaviourCanvasGroup());
        panel.Transition.Type = TransitionType.FeedbackPlayer | TransitionType.Animation | TransitionType.Shader;
        bool shown = false;
        panel.Show(() => shown = true);
        ui.Run(0.2f);
        Assert.True(shown);
        Assert.Single(log.Errors);
        panel.Object.Add(new UIChamberTransitionController(new Picture())).SetMapType((MapType)99);
        Assert.Equal("Texture is null for the specified MapType.", log.Errors.Last());
    }
}
