namespace Kelvara.Engine.Ui;

/// <summary>Text with tags: b, color=#RRGGBB, size=NN%, sprite name=x. Either by key, then it follows the language, or as given.</summary>
public sealed class Text : Graphic
{
    string value = "";

    public Text(TextStyle style, string? key = null) { (Style, Color) = (style, style.Color); Key = key; }

    public TextStyle Style { get; set { field = value; MarkStale(); } }
    /// <summary>A font file that wins over the style's role.</summary>
    public string? Font { get; set { field = value; MarkStale(); } }
    /// <summary>Where signs in the text are looked up first.</summary>
    public SpriteAsset? Sprites { get; set { field = value; MarkStale(); } }
    public TextAlign Align { get; set; }
    public bool Wraps { get; set { field = value; MarkStale(); } }
    /// <summary>A text wider than its element gets smaller instead of sticking out.</summary>
    public bool Shrinks { get; set; } = true;

    public string? Key { get; set { field = value; if (value != null) Value = Locales.Get(value); } }

    public string Value
    {
        get => value;
        set { if (this.value != value) { this.value = value; MarkStale(); } }
    }

    /// <summary>The text is taller than its element.</summary>
    public bool IsOverflowing => PreferredSize(Size.X).Y > Size.Y + 0.5f;

    /// <summary>The room that the text wants at a width.</summary>
    public Vector2 PreferredSize(float width = float.PositiveInfinity) =>
        (Canvas?.TextMeasure ?? TextMeasure.Plain).Measure(value, Resolved, Wraps ? width : float.PositiveInfinity);

    internal Vector2 PreferredSizeOf(string part) => part.Length == 0 ? default : (Canvas?.TextMeasure ?? TextMeasure.Plain).Measure(part, Resolved, float.PositiveInfinity);

    TextStyle Resolved => Style with { Font = Font ?? Style.Font ?? Style.Role?.Font, Sprites = Sprites ?? Style.Sprites };

    protected override void OnEnable() { Locales.OnChanged += Reload; Reload(); }
    protected override void OnDisable() => Locales.OnChanged -= Reload;

    void Reload()
    {
        if (Key != null) Value = Locales.Get(Key);
        MarkStale();      // the font may be another one
    }

    protected override float MeasureContent(int axis)
    {
        if (value.Length == 0) return axis == 0 ? 0 : Style.Size * 1.3f;
        return MathF.Ceiling(PreferredSize(axis == 1 ? Size.X : float.PositiveInfinity)[axis]);
    }

    protected override void Paint(Painter p, in Matrix3x2 m, float alpha)
    {
        if (value.Length == 0) return;
        var style = Resolved;
        if (Shrinks && !Wraps && Wanted.X > Size.X + 1) style = style with { Size = style.Size * Size.X / Wanted.X };
        p.Text(value, style, m, Size, Align, Wraps, Color * Tint, alpha);
    }
}
