namespace Kelvara.Ui;

/// <summary>The four fonts of a language, by file name: big titles, names, text, numbers.</summary>
public sealed record Font(string id, string h1, string h2, string c1, string c2);

/// <summary>Which font each language takes for each kind of text.</summary>
public sealed record FontDataSO : Asset
{
    public enum TextFontType { h1 = 0, h2 = 1, c1 = 2, c2 = 3 }

    /// <summary>The font roles that text styles refer to. The selected language assigns their fonts.</summary>
    public static readonly FontRole H1 = new("h1"), H2 = new("h2"), C1 = new("c1"), C2 = new("c2");

    public IReadOnlyList<Font> fonts { get; init; } = [];

    public string? GetFontAsset(string id, TextFontType type)
    {
        var font = fonts.FirstOrDefault(f => f.id == id);
        return type switch
        {
            TextFontType.h1 => font?.h1,
            TextFontType.h2 => font?.h2,
            TextFontType.c1 => font?.c1,
            TextFontType.c2 => font?.c2,
            _ => null,
        };
    }

    /// <summary>Assigns a language's fonts to the roles. A language without an entry keeps the previous fonts.</summary>
    internal void Apply(string id)
    {
        if (fonts.FirstOrDefault(f => f.id == id) is { } font)
        {
            H1.Font = font.h1;
            H2.Font = font.h2;
            C1.Font = font.c1;
            C2.Font = font.c2;
        }
    }
}
