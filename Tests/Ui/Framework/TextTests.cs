using System.Text.RegularExpressions;
using HarfBuzzSharp;
using Kelvara.Core;
using Kelvara.Desktop;
using Kelvara.Engine.Ui;
using Kelvara.Player;
using Kelvara.Ui;

namespace Kelvara.Tests.Ui;

public sealed partial class TextTests : IDisposable
{
    static readonly string texts = Path.Combine(ContentFolder.Path, "texts");
    readonly TestUi ui = new();

    public void Dispose()
    {
        ui.Dispose();
        Locales.Groups.Clear();
        Locales.Load(texts);
        Locales.Select(Locales.Available[0]);
    }

    [Theory]
    [InlineData("{stats.hp} left", "Health left")]
    [InlineData("{0} of {stats.none}, {odd", "{0} of {stats.none}, {odd")]
    [InlineData("<value> and %amount%", "<value> and %amount%")]
    [InlineData("at {date.now:HH}", "at HH")]
    [InlineData("{{stats.hp}}", "{Health}")]
    public void Variables_are_filled_in_and_all_else_stays(string text, string expected)
    {
        var groups = new Dictionary<string, VariableGroup> { ["stats"] = new() { ["hp"] = "Health" }, ["date"] = new() };
        groups["date"].Set("now", static format => format ?? "");
        Assert.Equal(expected, SmartText.Format(text, groups));
    }

    [Theory]
    [InlineData("en", 1, "1 a")]
    [InlineData("en", 0, "0 b")]
    [InlineData("en", 1.5f, "1.5 b")]
    [InlineData("fr-FR", 1.5f, "1,5 a")]
    [InlineData("ru", 21, "21 a")]
    [InlineData("ru", 23, "23 b")]
    [InlineData("ru", 12, "12 c")]
    [InlineData("ru", 0.5f, "0,5 b")]
    public void A_number_is_written_with_the_marks_and_plural_form_of_the_language(string code, float value, string expected)
    {
        LocalizeManager.ChangeLanguage(code);
        Assert.Equal(expected + " <other> {other:x|y}", "<value> {value:a|b|c} <other> {other:x|y}".Fill(value));
    }

    [Fact]
    public void A_missing_or_broken_text_is_shown_in_English_with_one_warning()
    {
        string folder = Directory.CreateTempSubdirectory("kelvara-texts-").FullName;
        WriteTable(folder, "en", "general", """{ "good": "Good", "absent": "Absent", "broken": "Broken" }""");
        WriteTable(folder, "de", "general", """{ "good": "Gut", "broken": "Kaputt {stats.misspelt}" }""");
        WriteTable(folder, "en", "menu", """{ "back": "Back" }""");
        WriteTable(folder, "de", "menu", """{ "back": "Zur""");
        foreach (string table in (string[])["stats", "keyword", "gameinfo"]) WriteTable(folder, "de", table, "{}");
        Locales.Load(folder);
        ui.Run(0.1f);
        LocalizeManager.ChangeLanguage("de");

        using var log = Log.Record();
        string[] ids = ["general.good.ignored", "general.absent", "general.broken", "menu.back", "general"];
        for (int i = 0; i < 2; i++) Assert.Equal(["Gut", "Absent", "Broken", "Back", ""], ids.Select(LocalizeManager.Get));
        Assert.Equal(3, log.Warnings.Count());
        Assert.Equal("general.nothing", LocalizeManager.Get("general.nothing"));
        Assert.Equal("unknown.text", LocalizeManager.Get("unknown.text"));
        Assert.Contains(Path.Combine("en", "unknown.json"), log.Warnings.Last());
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Of_two_quick_changes_of_the_language_only_the_last_is_told()
    {
        string folder = Directory.CreateTempSubdirectory("kelvara-texts-").FullName;
        foreach (var (code, health) in ((string, string)[])[("en", "Health"), ("de", "Leben"), ("ja", "体力")])
        {
            WriteTable(folder, code, "stats", $$"""{ "hp": "{{health}}" }""");
            WriteTable(folder, code, "general", """{ "left": "{stats.hp}!" }""");
            WriteTable(folder, code, "keyword", "{}");
            WriteTable(folder, code, "gameinfo", "{}");
        }

        Locales.Load(folder);
        LocalizeManager.ChangeLanguage("en");
        var shown = ui.Show(new Text(Style.Body, "general.left"));
        ui.Run(0.1f);
        var told = new List<string>();
        LocalizeManager.OnTableUpdated += Tell;
        using var log = Log.Record();
        LocalizeManager.ChangeLanguage("de");
        LocalizeManager.ChangeLanguage("ja");
        LocalizeManager.ChangeLanguage("xx");
        ui.Run(0.1f);
        LocalizeManager.OnTableUpdated -= Tell;
        Directory.Delete(folder, recursive: true);
        Assert.Equal(["ja"], told);
        Assert.Equal("体力!", shown.Value);
        Assert.Equal(["Locale loading was canceled."], log.Warnings);
        Assert.Equal(["Language code \" xx \" is null."], log.Errors);

        void Tell(Locale locale) => told.Add(locale.Code);
    }

    [Fact]
    public void Sentences_name_stats_and_effects_by_the_words_of_the_language()
    {
        Assert.Equal("<sprite name=GameInfo_Armor>Armour", Locales.Groups["stats"]["armor"]);
        Assert.Equal($"Gain +10 {Locales.Groups["stats"]["armor"]} while you stand still.", LocalizeManager.Get("item.T2004_effect"));
        Assert.All((string[])["keyword", "gameinfo"], group => Assert.True(Locales.Groups[group].Count > 0));
    }

    [Theory]
    [InlineData("zh", "法术强度")]
    [InlineData("zh-TW", "法術強度")]
    [InlineData("ja", "魔法攻撃力")]
    public void No_line_ends_within_the_name_of_a_stat(string code, string name)
    {
        LocalizeManager.ChangeLanguage(code);
        string text = LocalizeManager.Get("fate.G02_F01_1");
        int start = text.IndexOf(name[0]);
        Assert.Equal(name, text.Substring(start, name.Length));
        int end = text.IndexOf(name[^1], start);
        Assert.DoesNotContain(Enumerable.Range(start + 1, end - start), at => LineBreak.IsAllowed(text, at));
    }

    [Fact]
    public void A_glyph_text_follows_the_device()
    {
        using var log = Log.Record();
        var text = ui.Show(new Text(Style.Body));
        text.Object.Add(new UITextInputSprite(text, "[INPUT] Reroll [INPUT]", "Reroll"));
        ui.Step();
        Assert.Equal(("<sprite name=\"R\"> Reroll ", "key_"), (text.Value, text.Sprites?.Prefix));
        Assert.Single(log.Errors);
        CoreGameManager.Instance.InputManager.OnDeviceChange?.Invoke(Device.Ps4Controller);
        Assert.Equal(("<sprite name=\"ButtonNorth\"> Reroll ", "ps4_"), (text.Value, text.Sprites?.Prefix));
    }

    [Theory]
    [InlineData(true, true, true, "<sprite name=\"Space\"> Submit")]
    [InlineData(true, true, false, "Submit <sprite name=\"Space\">")]
    [InlineData(true, false, true, "<sprite name=\"Space\">")]
    [InlineData(false, true, true, "Submit")]
    public void A_glyph_stands_beside_its_name(bool icon, bool text, bool left, string expected) =>
        Assert.Equal(expected, UITextStylist.GetInputStylishText(Device.Keyboard, "<Keyboard>/space", "Submit", new(icon, text, left)));

    /// <summary>Finds every "table.entry" in the game's code whose table exists.</summary>
    [Fact]
    public void Every_text_that_the_code_names_exists()
    {
        string game = Path.Combine(Path.GetDirectoryName(ContentFolder.Path)!, "Game");
        var tables = Directory.GetFiles(Path.Combine(texts, "en")).Select(Path.GetFileNameWithoutExtension).ToHashSet();
        var missing = new List<string>();
        foreach (string file in Directory.GetFiles(game, "*.cs", SearchOption.AllDirectories))
        {
            if (file.Contains("/obj/", StringComparison.Ordinal)) continue;
            foreach (Match id in TextId().Matches(File.ReadAllText(file)))
                if (tables.Contains(id.Groups[1].Value) && !Locales.Has(id.Groups[0].Value.Trim('"'))) missing.Add($"{Path.GetFileName(file)}: {id.Value}");
        }

        missing.AddRange(LocalizeKeys.General_LoadingDescriptions.Concat(LocalizeKeys.General_ResultVictorys)
            .Concat(LocalizeKeys.General_ResultLoses).Where(id => !Locales.Has(id)));
        Faults.AssertNone(missing);
    }

    /// <summary>Reads the fonts themselves: a letter that neither the language's fonts nor the plain one have would be an empty box.</summary>
    [Fact]
    public void The_fonts_of_each_language_have_every_letter_of_its_name_and_texts()
    {
        var fonts = GameContent.Load(ContentFolder.Path).Assets.Get<FontDataSO>("default");
        var missing = new HashSet<string>();
        foreach (var locale in Locales.Available)
        {
            string folder = Path.Combine(texts, locale.Code);
            string[] tables = Directory.Exists(folder) ? Directory.GetFiles(folder, "*.json") : [];
            string letters = locale.Name + string.Concat(tables.SelectMany(file => Locales.Table(locale, Path.GetFileNameWithoutExtension(file))!.Values));
            foreach (var type in Enum.GetValues<FontDataSO.TextFontType>())
            {
                var faces = new[] { Open(fonts.GetFontAsset(locale.Code, type)!), Open("text") };
                foreach (var letter in letters.EnumerateRunes())
                {
                    if (letter.Value is not ('\n' or 0x200B) && !faces.Any(f => f.TryGetNominalGlyph(letter.Value, out uint glyph) && glyph != 0))
                    {
                        missing.Add($"{locale} {type}: {letter}");
                    }
                }
            }
        }

        Faults.AssertNone(missing);

        static HarfBuzzSharp.Font Open(string name)
        {
            using var blob = Blob.FromFile(Directory.GetFiles(Path.Combine(ContentFolder.Path, "fonts"), name + ".?tf").Single());
            return new(new Face(blob, 0));
        }
    }

    static void WriteTable(string folder, string code, string table, string json)
    {
        Directory.CreateDirectory(Path.Combine(folder, code));
        File.WriteAllBytes(Path.Combine(folder, code, table + ".json"), System.Text.Encoding.UTF8.GetBytes(json));
    }

    [GeneratedRegex("\"([a-z]+)\\.[A-Za-z0-9_]*[A-Za-z0-9]\"")]
    private static partial Regex TextId();
}
