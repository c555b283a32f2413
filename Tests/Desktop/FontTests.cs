using System.Text;
using System.Text.Json;
using Kelvara.Desktop;

namespace Kelvara.Tests.Desktop;

public class FontTests
{
    readonly FontBook fonts = new(Path.Combine(ContentFolder.Path, "fonts"));

    [Fact]
    public void Every_letter_of_every_text_and_player_name_has_a_glyph()
    {
        var set = fonts.Get(null);
        var missing = new SortedSet<string>();
        string[] texts = Directory.GetFiles(Path.Combine(ContentFolder.Path, "texts"), "*.json", SearchOption.AllDirectories);
        foreach (string file in texts.Append(Path.Combine(ContentFolder.Path, "names", "letters.json")))
        {
            using var table = JsonDocument.Parse(File.ReadAllBytes(file));
            foreach (var entry in table.RootElement.EnumerateObject())
            {
                foreach (var letter in (entry.Value.GetString() ?? "").EnumerateRunes())
                {
                    var face = set.Faces[set.Pick(letter.Value, -1)];
                    if (!Rune.IsControl(letter) && letter.Value != 0x200B && !(face.Has(letter.Value) && face.Bold.Has(letter.Value)))
                    {
                        missing.Add($"{letter} in {Path.GetFileName(file)}: {entry.Name}");
                    }
                }
            }
        }
        Faults.AssertNone(missing);
    }

    [Theory]
    [InlineData("text", "vi")]
    [InlineData("text-hi", "hi")]
    [InlineData("text-my", "my")]
    [InlineData("text-th", "th")]
    public void Letters_do_not_reach_into_the_next_line(string font, string language)
    {
        var text = new TextRenderer(fonts.Get, new GlyphAtlas());
        var style = new TextStyle(100, Color.White) { Font = font };
        using var table = JsonDocument.Parse(File.ReadAllBytes(Path.Combine(ContentFolder.Path, "texts", language, "statsdesc.json")));
        float top = float.MaxValue, bottom = 0, height = 0;
        foreach (var entry in table.RootElement.EnumerateObject())
        {
            var line = text.Layout(entry.Value.GetString()!, style, scale: 1);
            height = line.Height / line.Lines;
            foreach (var letter in line.Items.Where(item => item.Y < height))
            {
                letter.Face!.Shaper.TryGetGlyphExtents(letter.Glyph, out var ink);
                float high = letter.Y - ink.YBearing * letter.Size / letter.Face.UnitsPerEm;
                top = MathF.Min(top, high);
                bottom = MathF.Max(bottom, high - ink.Height * letter.Size / letter.Face.UnitsPerEm);
            }
        }
        Assert.InRange(bottom - top, 0, height + 3);
    }

    [Fact]
    public void Bold_words_in_a_title_are_written_in_the_plain_font() =>
        Assert.Same(fonts.Get("text").Faces[0].Bold, fonts.Get("title").Faces[0].Bold);

    [Fact]
    public void Wrapped_text_stays_within_its_width_and_loses_nothing()
    {
        var text = new TextRenderer(fonts.Get, new GlyphAtlas());
        var style = new TextStyle(20, Color.White);
        const string words = "Your hammer strikes <color=#7fe3a0>twice</color>, <size=80%>and what falls lies still</size>.";
        var whole = text.Layout(words, style, scale: 1);
        for (float width = 90; width < whole.Width; width += 25)
        {
            var block = text.Layout(words, style, scale: 1, width);
            Assert.True(block.Width <= width && block.Lines > 1, $"{width}: {block.Width}, {block.Lines} lines");
            Assert.Equal(whole.Items.Length, block.Items.Length);
        }
        Assert.Equal(text.Layout("a < b", style, 1).Items.Length, text.Layout("a < <b>b</b></color><unknown>", style, 1).Items.Length);
    }
}
