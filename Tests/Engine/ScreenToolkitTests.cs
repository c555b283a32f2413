using Kelvara.Engine.Ui;
using static Kelvara.Engine.Ui.Build;
using static Kelvara.Engine.Ui.Pin;

namespace Kelvara.Tests.Engine;

public class ScreenToolkitTests
{
    readonly World world = new(seed: 1);
    readonly UiCanvas canvas = new(1920, 1080);

    public ScreenToolkitTests() => world.Add(canvas.Object);

    void Step(params Element[] shown)
    {
        canvas.Add(shown);
        world.Step(0.01f);
    }

    [Fact]
    public void A_stick_that_is_held_aslant_moves_the_selection_once()
    {
        var input = new UiInput();
        for (int i = 0; i < 20; i++) input.Navigate(Maths.Normalize(new Vector2(i % 2 == 0 ? 0.4f : 0.7f, 0.5f)));
        Assert.Equal([Vector2.UnitY], input.Presses);
    }

    /// <summary>A thumb that rolls on from right to up rarely ends exactly there.</summary>
    [Fact]
    public void A_stick_that_rolls_on_to_the_next_way_moves_the_selection_there()
    {
        var input = new UiInput();
        foreach (var way in (Vector2[])[new(1, 0), new(0.8f, 0.6f), new(0.4f, 0.9f)]) input.Navigate(way);
        Assert.Equal([Vector2.UnitX, Vector2.UnitY], input.Presses);
    }

    /// <summary>A thumb that presses right may touch the upper side for a moment, and a thumb that rolls on to it touches both on its way.</summary>
    [Fact]
    public void Two_sides_of_a_directional_pad_at_once_do_not_move_the_selection()
    {
        var input = new UiInput();
        foreach (var way in (Vector2[])[new(1, 0), new(1, 1), new(1, 0), new(1, 1), new(0, 1)]) input.Navigate(way);
        Assert.Equal([Vector2.UnitX, Vector2.UnitY], input.Presses);
    }

    [Fact]
    public void Places_count_from_the_lower_left_and_pins_go_inwards()
    {
        var box = new Element().Size(100, 50).Pin(TopLeft, 40, 110);
        Step(box);
        Assert.Equal((new Vector2(40, 920), new Vector2(140, 970)), box.Bounds);
    }

    [Fact]
    public void A_row_shares_what_is_left_and_passes_over_what_is_hidden()
    {
        Element fixedSize = new Element().Size(100, 20), rest = new Element().Size(0, 20).Grow(), last = new Element().Size(50, 20);
        Step(Row(10, fixedSize, rest, last).Size(300, 20));
        Assert.Equal(130, rest.Size.X);
        fixedSize.Visible = false;
        Step();
        Assert.Equal(240, rest.Size.X);
    }

    [Theory]
    [InlineData(30, 240, 16)]
    [InlineData(40, 300, Text.SmallestSize)]
    public void A_row_that_is_too_long_takes_it_from_its_texts_while_they_can_be_read(int letters, float width, float typeSize)
    {
        var icon = new Element().Size(50, 50);
        var text = Value(new TextStyle(20, Color.White), new string('x', letters));
        Step(Row(10, icon, text).Size(300, 50));
        Assert.Equal((50, width, typeSize), (icon.Size.X, MathF.Round(text.Size.X), text.DrawnSize));
    }

    [Fact]
    public void A_text_that_shrank_by_a_line_begins_directly_below_what_stands_above_it()
    {
        var text = Value(new TextStyle(20, Color.White), new string('x', 100)).Wrapped();
        Step(new Element(new LineLayout(Axis.Vertical, spacing: 0) { Stretch = true }, new Element().Size(0, 50), text).Size(200, 150));
        var painter = new TextPainter();
        canvas.Draw(painter);
        Assert.Equal(16, text.DrawnSize);
        Assert.Equal(canvas.Size.Y - text.Bounds.Max.Y, painter.TopOfText, tolerance: 0.5f);
    }

    [Fact]
    public void A_text_decides_the_height_of_what_holds_it_at_once_when_asked()
    {
        var text = Value(new TextStyle(20, Color.White), new string('x', 100)).Wrapped(200);
        var panel = List(0, text).Width(200);
        canvas.Add(panel);
        panel.Rebuild();
        Assert.Equal(5 * 26, panel.Size.Y);
        text.Value = "x";
        panel.Rebuild();
        Assert.Equal(26, panel.Size.Y);
    }

    [Fact]
    public void What_lies_on_top_is_hit_first_and_looked_through_when_told()
    {
        Element low = new Button().Size(100, 100).Pin(BottomLeft), shade = new Picture { IsTarget = true }.Stretch();
        Step(low, shade);
        var found = new List<Element>();
        canvas.HitAll(new(50, 50), found);
        Assert.Equal([shade, low], found);
        shade.BlocksPointer = false;
        Assert.Same(low, canvas.Hit(new(50, 50)));
        canvas.PutOnTop(low);
        shade.BlocksPointer = true;
        Assert.Same(low, canvas.Hit(new(50, 50)));
        canvas.HitAll(new(50, 50), found);
        Assert.Equal([low, shade], found);
    }

    [Fact]
    public void A_shaken_element_ends_where_it_lies_even_when_it_is_laid_out_meanwhile()
    {
        var e = new Element().Size(50, 50);
        var row = Row(0, e).Size(200, 50);
        Step(row);
        var at = e.Bounds;
        e.Shake(new ShakeArgs(Seconds: 0.5f, Strength: 20));
        e.Punch();
        world.Run(0.1);
        Assert.NotEqual(at, e.Bounds);
        row.MarkStale();
        world.Run(1);
        Assert.Equal(at, e.Bounds);
    }

    [Fact]
    public void A_follower_stays_with_its_source_after_every_layout()
    {
        Element source = new Element().Size(50, 50).Pin(TopRight, 10, 10), follower = new Element().Size(20, 20).Pin(BottomLeft);
        follower.Object.Add(new FollowConstraint { Source = source });
        Step(source, Layered(follower).Size(400, 400).Pin(Left, 30));
        source.AnchoredPosition -= new Vector2(300, 200);
        Step();
        var pivots = (Vector2.Transform(source.Size * source.Pivot, source.ToCanvas), Vector2.Transform(follower.Size * follower.Pivot, follower.ToCanvas));
        Assert.Equal(0, Vector2.Distance(pivots.Item1, pivots.Item2), 0.01f);
    }

    [Theory]
    [InlineData(true, "1 1")]
    [InlineData(false, "0 0")]
    public void A_feedback_player_ends_at_the_far_end_of_its_way(bool forward, string expected)
    {
        float first = 0.5f, second = 0.5f;
        int completed = 0;
        var player = canvas.Object.Add(new FeedbackPlayer(new MoveStep(t => first = t) { Seconds = 0.5f },
            new MoveStep(t => second = t) { Start = 0.3f, Seconds = 0.5f })
        { Unscaled = true, DurationMultiplier = 0.5f });
        player.Completed += () => completed++;
        player.Play(forward);
        world.Time.Scale = 0;
        world.Run(0.3);
        Assert.True(player.IsPlaying);
        world.Run(0.2);
        Assert.Equal((expected, 1, false), ($"{first} {second}", completed, player.IsPlaying));
        new FeedbackPlayer().Play();      // an empty one ends at once
    }

    sealed class TextPainter : Painter
    {
        /// <summary>How far below the upper edge of the window the last text begins.</summary>
        public float TopOfText { get; private set; }

        public override void Text(string text, in TextStyle style, in Matrix3x2 m, Vector2 size, TextAlign align, bool wrap, Color tint, float alpha)
        {
            float height = TextMeasure.Plain.Measure(text, style, size.X).Y;
            TopOfText = Vector2.Transform(new(0, (size.Y + height) / 2), m).Y;
        }

        public override void Quad(Sprite sprite, in Corner a, in Corner b, in Corner c, in Corner d, uint color) { }
        public override bool PushClip(in Matrix3x2 m, Vector2 size) => true;
        public override void PopClip() { }
    }
}
