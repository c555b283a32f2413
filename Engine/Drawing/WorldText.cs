namespace Kelvara.Engine.Drawing;

/// <summary>A text in the world that faces the camera: damage numbers, names, prices. Takes the same tags as texts on screens.
/// The style's size is that of the interface, whatever the distance; the object's size scales it.</summary>
public sealed class WorldText : Component
{
    public string Text { get; set; } = "";
    public TextStyle Style { get; set; } = new(30, Color.White, Outline: 4);
    public Color Tint { get; set; } = Color.White;
    public float Alpha { get; set; } = 1;
    /// <summary>From the object's place on the screen, in interface units, y up.</summary>
    public Vector2 Offset { get; set; }

    protected override void OnEnable() => World.Single<Drawables>().Texts.Add(this);
    protected override void OnDisable() => World.Single<Drawables>().Texts.Remove(this);
}
