namespace Kelvara.Engine.Ui;

/// <summary>A rich text element with the tags b, color=#RRGGBB, size=NN% and sprite name=x. It shows either a localised key, which updates when the
/// language changes, or a literal value.</summary>
public sealed class Text : Graphic
{
    /// <summary>No text shrinks below this size: ten pixels in a window of 1280 x 720.</summary>
    public const float SmallestSize = 15;

    const float NarrowestWrap = 120;

    string value = "";
    float rise;

    public Text(TextStyle style, string? key = null)
    {
        Style = style;
        Color = style.Color;
        Key = key;
    }

    public TextStyle Style
    {
        get;
        set
        {
            field = value;
            MarkStale();
        }
    }
    /// <summary>The name of a font file that overrides the style's font, or null.</summary>
    public string? Font
    {
        get;
        set
        {
            field = value;
            MarkStale();
        }
    }
    /// <summary>The icon set that is searched first for inline sprites.</summary>
    public SpriteAsset? Sprites
    {
        get;
        set
        {
            field = value;
            MarkStale();
        }
    }
    public TextAlign Align { get; set; }
    public bool Wraps
    {
        get;
        set
        {
            field = value;
            MarkStale();
        }
    }
    /// <summary>A text that does not fit its element gets smaller instead of sticking out, down to <see cref="SmallestSize"/>.</summary>
    public bool Shrinks { get; set; } = true;

    public string? Key
    {
        get;
        set
        {
            field = value;
            if (value != null) Value = Locales.Get(value);
        }
    }

    public string Value
    {
        get => value;
        set
        {
            if (this.value != value)
            {
                this.value = value;
                MarkStale();
            }
        }
    }

    /// <summary>The type size after the last layout. It is smaller than the style's when the text had to shrink.</summary>
    public float DrawnSize { get; private set; }

    /// <summary>True when the text is taller than its element.</summary>
    public bool IsOverflowing => PreferredSize(Size.X).Y > Size.Y + 0.5f;

    /// <summary>Returns the size that the text needs when it is wrapped at the given width.</summary>
    public Vector2 PreferredSize(float width = float.PositiveInfinity) =>
        (Canvas?.TextMeasure ?? TextMeasure.Plain).Measure(value, Resolved, Wraps ? width : float.PositiveInfinity);

    internal Vector2 PreferredSizeOf(string part) =>
        part.Length == 0 ? default : (Canvas?.TextMeasure ?? TextMeasure.Plain).Measure(part, Resolved, float.PositiveInfinity);

    TextStyle Resolved => Style with { Font = Font ?? Style.Font ?? Style.Role?.Font, Sprites = Sprites ?? Style.Sprites };

    protected override void OnEnable()
    {
        Locales.OnChanged += Reload;
        Reload();
    }
    protected override void OnDisable() => Locales.OnChanged -= Reload;

    void Reload()
    {
        if (Key != null) Value = Locales.Get(Key);
        MarkStale();    // The new language may use another font.
    }

    protected override float MeasureContent(int axis)
    {
        if (value.Length == 0) return axis == 0 ? 0 : Style.Size * 1.3f;
        return MathF.Ceiling(PreferredSize(axis == 1 ? Size.X : float.PositiveInfinity)[axis]);
    }

    internal override float Slack(int axis)
    {
        if (!Shrinks || value.Length == 0 || !(axis == 0 ? FitX : FitY)) return 0;
        if (axis == 1) return Wraps ? MathF.Max(0, Wanted.Y - HeightAt(Smallest)) : 0;
        return Wraps ? MathF.Max(0, Wanted.X - NarrowestWrap) : Wanted.X * (1 - Smallest / Style.Size);
    }

    protected override void OnLayout()
    {
        DrawnSize = Style.Size;
        rise = 0;
        if (!Shrinks || value.Length == 0) return;
        if (!Wraps)
        {
            // Half steps keep the number of sizes in the glyph atlas small.
            if (Wanted.X > Size.X + 1) DrawnSize = MathF.Max(Smallest, MathF.Floor(2 * Style.Size * Size.X / Wanted.X) / 2);
            return;
        }
        if (Wanted.Y <= Size.Y + 1) return;
        while (DrawnSize > Smallest && HeightAt(DrawnSize) > Size.Y + 1) DrawnSize = MathF.Max(Smallest, DrawnSize - 1);
        // Smaller letters may need a line less. Its room belongs below the text, not above it.
        if (Align == TextAlign.Left) rise = MathF.Max(0, Size.Y - HeightAt(DrawnSize)) / 2;
    }

    float Smallest => MathF.Min(SmallestSize, Style.Size);

    float HeightAt(float typeSize) => MathF.Ceiling((Canvas?.TextMeasure ?? TextMeasure.Plain).Measure(value, Resolved with { Size = typeSize }, Size.X).Y);

    protected override void Paint(Painter p, in Matrix3x2 m, float alpha)
    {
        if (value.Length == 0) return;
        var style = Resolved;
        if (DrawnSize > 0) style = style with { Size = DrawnSize };
        p.Text(value, style, Matrix3x2.CreateTranslation(0, rise) * m, Size, Align, Wraps, Color * Tint, alpha);
    }
}
