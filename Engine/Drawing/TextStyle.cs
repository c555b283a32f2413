namespace Kelvara.Engine.Drawing;

/// <summary>What a font is for (titles, names, text, numbers). Each language fills it with a font file of its own.</summary>
public sealed class FontRole(string name)
{
    public string Name => name;
    /// <summary>File name in Content/fonts without ending; null for the default font.</summary>
    public string? Font { get; set; }
}

/// <summary>How a text looks. The outline and shadow are in the same units as the size.</summary>
public readonly record struct TextStyle(float Size, Color Color, FontRole? Role = null, float Outline = 0, float Shadow = 0)
{
    /// <summary>The font file. What the painter gets has it filled in from the role.</summary>
    public string? Font { get; init; }
    /// <summary>Where the inline signs of the text are looked up first.</summary>
    public SpriteAsset? Sprites { get; init; }
    /// <summary>Shows tags as the characters they are. For whatever a player typed or a server sent.</summary>
    public bool IsPlain { get; init; }
}

public enum TextAlign { Left, Centre, Right }
