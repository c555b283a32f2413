namespace Kelvara.Engine.Drawing;

/// <summary>The purpose of a font, such as titles, names, body text or numbers. Each language assigns its own font file to it.</summary>
public sealed class FontRole(string name)
{
    public string Name => name;
    /// <summary>The file name in Content/fonts without extension, or null for the default font.</summary>
    public string? Font { get; set; }
}

/// <summary>How a text looks. The outline and shadow are in the same units as the size.</summary>
public readonly record struct TextStyle(float Size, Color Color, FontRole? Role = null, float Outline = 0, float Shadow = 0)
{
    /// <summary>The name of the font file. If it is null, it is filled in from the role before the text is drawn.</summary>
    public string? Font { get; init; }
    /// <summary>The icon set that is searched first for inline sprites.</summary>
    public SpriteAsset? Sprites { get; init; }
    /// <summary>Disables rich text, so that tags appear literally. Use it for text that a player typed or a server sent.</summary>
    public bool IsPlain { get; init; }
}

public enum TextAlign { Left, Centre, Right }
