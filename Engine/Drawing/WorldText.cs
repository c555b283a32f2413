namespace Kelvara.Engine.Drawing;

/// <summary>Camera-facing rich text at a world position, such as damage numbers, names and prices. The font size is in canvas units regardless of
/// distance, multiplied by the object's scale.</summary>
public sealed class WorldText : Component
{
    public string Text { get; set; } = "";
    public TextStyle Style { get; set; } = new(30, Color.White, Outline: 4);
    public Color Tint { get; set; } = Color.White;
    public float Alpha { get; set; } = 1;
    /// <summary>The offset from the object's screen position, in canvas units with y up.</summary>
    public Vector2 Offset { get; set; }

    protected override void OnEnable() => World.Single<Drawables>().Texts.Add(this);
    protected override void OnDisable() => World.Single<Drawables>().Texts.Remove(this);
}
