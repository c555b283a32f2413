using Kelvara.Engine.Ui;
using Kelvara.Ui;

namespace Kelvara.Tests.Ui;

public class FitTests
{
    [Theory]
    [InlineData(2400, 1080, 1920, 1080)]    // 21:9 would be wider than the window
    [InlineData(2560, 1080, 2560, 1080)]
    [InlineData(1920, 1200, 1920, 1200)]
    [InlineData(1024, 768, 1920, 1080)]
    public void A_panel_keeps_a_designed_shape_in_any_window(int width, int height, float panelWidth, float panelHeight)
    {
        using var ui = new TestUi(width: width, height: height);
        var panel = new Element().Stretch();
        var listed = new Element();
        ui.Canvas.Add(panel, listed);
        panel.Object.Add(new SafeArea(panel) { ManualSizingRect = [listed] });
        ui.Run(0.1f);
        Assert.Equal((panelWidth, panelHeight), (MathF.Round(panel.Size.X), MathF.Round(panel.Size.Y)));
        Assert.Equal(ui.Canvas.Size / 2, panel.CanvasCentre);
        Assert.Equal(MathF.Min(1, (float)width / height / SafeArea.SyncRatio), listed.Scale.X, 0.001f);
        ui.Canvas.Resize(1920, 1080);
        ui.Run(0.1f);
        Assert.Equal((1920f, 1f), (MathF.Round(panel.Size.X), listed.Scale.X));
    }

    [Fact]
    public void A_text_writes_itself_and_never_loses_a_letter()
    {
        using var ui = new TestUi();
        var text = ui.Show(new Text(Style.Body));
        var writing = text.Object.Add(new TextWritingEffect(text));
        int done = 0;
        const string story = "Two ravens saw it";
        writing.PlayEffect(story, () => done++);
        for (int i = 0; i < 8; i++)
        {
            ui.Step();
            Assert.Equal(story, System.Text.RegularExpressions.Regex.Replace(text.Value, "<[^>]*>", ""));
        }

        ui.Run(0.3f);
        Assert.Equal((story, 1), (text.Value, done));
        writing.PlayEffect("", () => done++);
        Assert.Equal(2, done);
    }

    [Fact]
    public void Skipping_a_fade_first_starts_and_then_ends_it()
    {
        using var ui = new TestUi();
        var element = ui.Show(new Element());
        int done = 0;
        var fade = element.Object.Add(new UIFadeOut(element) { Delay = 5, DeactivateOnComplete = true });
        fade.OnComplete += () => done++;
        ui.Run(0.5f);
        fade.SkipDelay();
        ui.Run(0.2f);
        Assert.InRange(element.Alpha, 0.4f, 0.8f);
        fade.SkipDelay();
        Assert.Equal((1, 0f, false), (done, element.Alpha, element.Visible));
    }
}
