namespace Kelvara.Engine.Ui;

public enum FillMode { None, Right, Left, Up, Radial, Disc }

/// <summary>An element with a sprite: plain, nine-sliced (the sprite says so) or partly filled.</summary>
public class Picture : Element
{
    public Picture() { }
    public Picture(Sprite? sprite, float width = 0, float height = 0)
    {
        Sprite = sprite;
        if (width > 0) SizeDelta = new(width, height > 0 ? height : width);
    }

    public Sprite? Sprite { get; set; }
    public Color Color { get; set; } = Color.White;
    /// <summary>Multiplied with the colour; button states fade it.</summary>
    public Color Tint { get; set; } = Color.White;
    /// <summary>Size of a nine-slice's border against the texture.</summary>
    public float BorderScale { get; set; } = 1;
    public FillMode FillMode { get; set; }
    public bool Clockwise { get; set; } = true;
    public float Fill { get; set; } = 1;

    protected override float MeasureContent(int axis) => axis == 0 ? Sprite?.Width ?? 0 : Sprite?.Height ?? 0;

    protected override void Paint(Painter p, in Matrix3x2 m, float alpha)
    {
        if (Sprite is not { } s) return;
        uint color = (Color * Tint).Pack(alpha);
        if (color >> 24 == 0) return;
        float f = Math.Clamp(Fill, 0, 1), w = Size.X, h = Size.Y;
        switch (FillMode)
        {
            case FillMode.Right: p.Patch(s, m, 0, 0, w * f, h, 0, 0, s.Width * f, s.Height, color); break;
            case FillMode.Left: p.Patch(s, m, w * (1 - f), 0, w, h, s.Width * (1 - f), 0, s.Width, s.Height, color); break;
            case FillMode.Up: p.Patch(s, m, 0, 0, w, h * f, 0, s.Height * (1 - f), s.Width, s.Height, color); break;
            case FillMode.Radial when f < 1: p.Radial(s, m, Size, f, Clockwise, color); break;
            case FillMode.Disc: p.Disc(s, m, Size, color); break;
            default:
                if (s.Border > 0) p.Sliced(s, m, Size, BorderScale, color); else p.Image(s, m, Size, color);
                break;
        }
    }
}

/// <summary>Text with tags: b, color=#RRGGBB, size=NN%, sprite name=x. Either by key, then it follows the language, or as given.</summary>
public sealed class Text : Element
{
    string value = "";

    public Text(TextStyle style, string? key = null) { (Style, Color) = (style, style.Color); Key = key; }

    public TextStyle Style { get; set { field = value; MarkStale(); } }
    /// <summary>Begins as the style's.</summary>
    public Color Color { get; set; }
    public TextAlign Align { get; set; }
    public bool Wraps { get; set { field = value; MarkStale(); } }
    /// <summary>A text wider than its element gets smaller instead of sticking out.</summary>
    public bool Shrinks { get; set; } = true;

    public string? Key { get; set { field = value; if (value != null) Value = Texts.Get(value); } }

    public string Value
    {
        get => value;
        set { if (this.value != value) { this.value = value; MarkStale(); } }
    }

    protected override void OnEnable() { Texts.OnChanged += Reload; Reload(); }
    protected override void OnDisable() => Texts.OnChanged -= Reload;
    void Reload() { if (Key != null) Value = Texts.Get(Key); }

    protected override float MeasureContent(int axis)
    {
        if (value.Length == 0) return axis == 0 ? 0 : Style.Size * 1.3f;
        float width = Wraps && axis == 1 ? Size.X : float.PositiveInfinity;
        var size = (Canvas?.TextMeasure ?? new()).Measure(value, Style, width);
        return MathF.Ceiling(size[axis]);
    }

    protected override void Paint(Painter p, in Matrix3x2 m, float alpha)
    {
        if (value.Length == 0) return;
        var style = Style;
        if (Shrinks && !Wraps && Wanted.X > Size.X + 1) style = style with { Size = style.Size * Size.X / Wanted.X };
        p.Text(value, style, m, Size, Align, Wraps, Color, alpha);
    }
}

/// <summary>The texts of the selected language, by "table.entry".</summary>
public static class Texts
{
    static Dictionary<string, string> entries = [];
    public static event Action? OnChanged;

    public static void Load(Dictionary<string, string> table) { entries = table; OnChanged?.Invoke(); }
    /// <summary>A missing entry shows its key.</summary>
    public static string Get(string key) => entries.GetValueOrDefault(key, key);
    public static string Get(string key, object value) => Get(key).Replace("<value>", value.ToString());
}
