using System.Text;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Kelvara.DevTools;

/// <summary>A made-up language for trying screens: English with accents on its vowels and longer words. It stands in for German until disposed.</summary>
public sealed partial class PseudoLanguage : IDisposable
{
    /// <summary>What to write in place of a language's code.</summary>
    public const string Code = "long";

    const string Vowels = "aeiouAEIOU", Accented = "áéíóúÁÉÍÓÚ";

    static readonly string realTexts = Path.Combine(ContentFolder.Path, "texts");
    readonly string folder = Directory.CreateTempSubdirectory("kelvara-texts-").FullName;

    /// <param name="growth">How much longer than English its texts are.</param>
    public PseudoLanguage(float growth = 0.4f)
    {
        Directory.CreateDirectory(Path.Combine(folder, "en"));
        Directory.CreateDirectory(Path.Combine(folder, Locale.Code));
        foreach (string file in Directory.GetFiles(Path.Combine(realTexts, "en"), "*.json"))
        {
            string name = Path.GetFileName(file);
            var english = JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllBytes(file), Assets.Options)!;
            var madeUp = english.ToDictionary(entry => entry.Key, entry => Translate(entry.Value, growth));
            File.Copy(file, Path.Combine(folder, "en", name));
            using var table = File.Create(Path.Combine(folder, Locale.Code, name));
            JsonSerializer.Serialize(table, madeUp);
        }
        Locales.Load(folder);
    }

    public Locale Locale { get; } = Locales.Available.Single(locale => locale.Code == "de");

    /// <summary>Whether any of a text is in this language.</summary>
    public static bool IsIn(string text) => text.AsSpan().ContainsAny(Accented);

    public void Dispose()
    {
        Locales.Select(Locales.Available[0]);
        Locales.Load(realTexts);
        Directory.Delete(folder, recursive: true);
    }

    static string Translate(string text, float growth)
    {
        var result = new StringBuilder();
        float owed = 0.5f;
        foreach (Match piece in Pieces().Matches(text))
        {
            if (piece.Length > 1)
            {
                result.Append(piece.Value);
                continue;
            }
            char letter = piece.Value[0];
            int vowel = Vowels.IndexOf(letter);
            result.Append(vowel < 0 ? letter : Accented[vowel]);
            owed += growth;
            for (; owed >= 1 && char.IsAsciiLetter(letter); owed--) result.Append(char.ToLowerInvariant(letter));
        }
        return result.ToString();
    }

    /// <summary>A tag, a place for a value, or one letter.</summary>
    [GeneratedRegex(@"<[^>]*>|\{(?:[^{}]|\{[^{}]*\})*\}|%\w+%|\[\w+\]|.", RegexOptions.Singleline)]
    private static partial Regex Pieces();
}
