using System.Text.RegularExpressions;

namespace Kelvara.Tests.Ui;

/// <summary>Compares every language with English. The fonts are checked in <see cref="TextTests"/>.</summary>
public sealed partial class TranslationTests
{
    // A language may write small numbers as digits where English spells them out.
    const int LargestSpelledNumber = 12;

    static readonly string texts = Path.Combine(ContentFolder.Path, "texts");
    static readonly string[] variableTables = ["stats", "keyword", "gameinfo"], developerTables = ["gallery"];

    /// <summary>New or changed English texts that still wait for their translations.</summary>
    static readonly HashSet<string> untranslated =
        [.. File.ReadLines(Path.Combine(texts, "untranslated.txt")).Where(line => line != "" && !line.StartsWith('#'))];

    public static TheoryData<string> Languages =>
        [.. Locales.Available.Skip(1).Select(locale => locale.Code)];

    [Theory, MemberData(nameof(Languages))]
    public void A_language_has_the_keys_places_tags_and_numbers_of_English(string code)
    {
        var locale = Locales.Available.Single(l => l.Code == code);
        var englishVariables = VariablesOf(Locales.English);
        var variables = VariablesOf(locale);
        var faults = new List<string>();
        foreach (string table in Directory.GetFiles(Path.Combine(texts, "en")).Select(file => Path.GetFileNameWithoutExtension(file)).Except(developerTables))
        {
            var english = Locales.Table(Locales.English, table)!;
            var translated = Locales.Table(locale, table) ?? new Dictionary<string, string>();
            faults.AddRange(english.Keys.Except(translated.Keys).Select(key => $"{table}.{key}: is missing"));
            if (!variableTables.Contains(table)) faults.AddRange(translated.Keys.Except(english.Keys).Select(key => $"{table}.{key}: is not in English"));
            foreach (string key in english.Keys.Intersect(translated.Keys))
            {
                var found = Compare(SmartText.Format(english[key], englishVariables), SmartText.Format(translated[key], variables), locale);
                faults.AddRange(found.Select(fault => $"{table}.{key}: {fault}"));
            }
        }

        faults.RemoveAll(fault => untranslated.Contains(fault[..fault.IndexOf(':')]));
        Assert.True(faults.Count == 0, $"{faults.Count} faults in {code}:\n{string.Join('\n', faults.Take(80))}");
    }

    static Dictionary<string, VariableGroup> VariablesOf(Locale locale) => variableTables.ToDictionary(table => table, table =>
    {
        var group = new VariableGroup();
        foreach (var (key, text) in Locales.Table(locale, table) ?? new Dictionary<string, string>()) group[key] = text;
        return group;
    });

    static IEnumerable<string> Compare(string english, string translated, Locale locale)
    {
        if (english.Length == 0 != (translated.Length == 0)) yield return "only one of the two texts is empty";
        if (SmartText.HasUnknownVariable(translated)) yield return "names a variable that does not exist";
        if (english == translated && Word().Count(Markup().Replace(english, "")) >= 4) yield return "is still English";

        var wanted = Markup().Matches(english).Select(match => match.Value).ToHashSet();
        var present = Markup().Matches(translated).Select(match => match.Value).ToHashSet();
        foreach (string lost in wanted.Except(present)) yield return $"lacks {lost}";
        foreach (string extra in present.Except(wanted)) yield return $"has {extra}, which English has not";
        foreach (string tag in (string[])["color", "size", "b"])
            if (Regex.Count(translated, $"<{tag}[=>]") != Regex.Count(translated, $"</{tag}>")) yield return $"does not close each <{tag}>";

        foreach (Match plural in PluralForms().Matches(translated))
        {
            string name = plural.Groups["name"].Value;
            if (!wanted.Contains($"<{name}>") && !wanted.Contains($"%{name}%")) yield return $"has plural forms for '{name}', which is no value";
            if (plural.Value.Split('|').Length != (locale.Plurals == PluralRule.Russian ? 3 : 2)) yield return "has the wrong number of plural forms";
        }

        foreach (string fault in CompareNumbers(NumbersOf(english, Locales.English), NumbersOf(translated, locale))) yield return fault;
        if (UnbrokenRun().IsMatch(Markup().Replace(translated, ""))) yield return "has a long run without a place to break the line; run Art/texts/segment.py";
    }

    static IEnumerable<string> CompareNumbers(List<decimal> english, List<decimal> translated)
    {
        // Many languages say 1 with an article or with nothing.
        foreach (decimal number in english) if (!translated.Remove(number) && number != 1) yield return $"lacks the number {number}";
        foreach (decimal number in translated)
        {
            if (number > LargestSpelledNumber && !english.Contains(number)) yield return $"has the number {number}, which English has not";
        }
    }

    static List<decimal> NumbersOf(string text, Locale locale)
    {
        string point = Regex.Escape(locale.Culture.NumberFormat.NumberDecimalSeparator);
        return [.. Regex.Matches(Markup().Replace(text, " "), $"[0-9]+({point}[0-9]+)?").Select(match => decimal.Parse(match.Value, locale.Culture))];
    }

    /// <summary>Tags, the places for values, and a version number: all are the same in every language.</summary>
    [GeneratedRegex(@"OpenGL 3\.3|<[^<>]+>|%[a-z]+%|\{[0-9]\}|\[INPUT\]")]
    private static partial Regex Markup();

    [GeneratedRegex(@"\{(?<name>\w+):[^{}]*\}")]
    private static partial Regex PluralForms();

    [GeneratedRegex("[A-Za-z]{2,}")]
    private static partial Regex Word();

    /// <summary>Letters of a language without spaces, with no U+200B between them.</summary>
    [GeneratedRegex("[\u0E00-\u0E7F\u1000-\u109F]{32}|[\u3000-\u9FFF]{15}")]
    private static partial Regex UnbrokenRun();
}
