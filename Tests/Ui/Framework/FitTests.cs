using Kelvara.Engine.Ui;
using Kelvara.Ui;
using static Kelvara.Engine.Ui.Pin;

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

    [Fact]
    public void Layers_follow_the_mouse_and_rest_without_it()
    {
        using var ui = new TestUi();
        var layer = ui.Show(new Element().Pin(Centre, 100, 50));
        layer.Object.Add(new UIParallaxEffect(new UIParallaxEffect.Layer(layer, moveSpeed: 10)));
        ui.Point(new Vector2(1919, 540));
        ui.Run(2);
        Assert.Equal((110f, 50f), (MathF.Round(layer.AnchoredPosition.X), MathF.Round(layer.AnchoredPosition.Y)));
        ui.Tap("w");
        ui.Run(2);
        Assert.Equal(100, layer.AnchoredPosition.X, 0.1f);
    }

    [Fact]
    public void Pictures_take_turns_and_fade_into_each_other()
    {
        using var ui = new TestUi();
        var picture = ui.Show(new Picture());
        picture.Object.Add(new AutoFadeCarousel(picture, "a", "b", "c"));
        var shown = new List<string>();
        for (int i = 0; i < 4; i++)
        {
            ui.Run(5.5f);
            var overlay = picture.Object.Children[0].Get<Picture>()!;
            Assert.InRange(overlay.Color.A, 0.3f, 0.7f);
            shown.Add($"{picture.Sprite!.Name}{overlay.Sprite!.Name}");
            ui.Run(0.55f);
        }

        Assert.Equal(["ab", "bc", "ca", "ab"], shown);
        using var log = Log.Record();
        ui.Show(new Element()).Object.Add(new AutoFadeCarousel(null, "a"));
        ui.Show(new Picture()).Object.Add(new AutoFadeCarousel(null));
        ui.Run(0.1f);
        Assert.Equal((1, 1), (log.Errors.Count(), log.Warnings.Count()));
    }

    [Theory]
    [InlineData(1920, 1080, 1)]
    [InlineData(1920, 1200, 2)]
    [InlineData(2560, 1080, 3)]
    public void Sparks_have_a_size_for_each_shape_of_screen(int width, int height, float size)
    {
        using var ui = new TestUi(width: width, height: height);
        ui.Show(new ScreenFrame());
        ui.Run(0.1f);
        var sparks = ui.Show(new UiParticles("glow", count: 3));
        sparks.Object.Add(new ParticleEffectSizingForUI(sparks) { SizeFor16to10 = new(2), SizeFor21to9 = new(3) });
        ui.Step();
        Assert.Equal(new Vector2(size), sparks.SizeMultiplier);
    }
}
