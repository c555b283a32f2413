using System.Text.RegularExpressions;

namespace Kelvara.Tests.Ui;

/// <summary>Finds the key of a text that a screen shows, for the messages of tests.</summary>
static partial class TextKeys
{
    /// <summary>The entry of the selected language that has the most letters in common with the text. Null when none is in it.</summary>
    public static string? Find(string shown)
    {
        string plain = Tag().Replace(shown, "");
        string? best = null;
        int most = 1;
        foreach (string file in Directory.GetFiles(Path.Combine(ContentFolder.Path, "texts", "en"), "*.json"))
        {
            string table = Path.GetFileNameWithoutExtension(file);
            foreach (var (entry, text) in Locales.Table(Locales.Selected, table) ?? new Dictionary<string, string>())
            {
                string[] parts = TagOrPlace().Split(text);
                int length = parts.Sum(static part => part.Trim().Length);
                if (length <= most || !parts.All(plain.Contains)) continue;
                most = length;
                best = $"{table}.{entry}";
            }
        }
        return best;
    }

    [GeneratedRegex("<[^>]*>")]
    private static partial Regex Tag();

    [GeneratedRegex(@"<[^>]*>|\{(?:[^{}]|\{[^{}]*\})*\}|%\w+%|\[\w+\]")]
    private static partial Regex TagOrPlace();
}
