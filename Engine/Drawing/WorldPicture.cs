namespace Kelvara.Engine.Drawing;

/// <summary>A picture in the world that faces the camera: an icon over a head, a bar.</summary>
public sealed class WorldPicture(string sprite) : Component
{
    /// <summary>By file name; an unknown one draws nothing.</summary>
    public Sprite Sprite { get; set; } = sprite;
    /// <summary>In interface units.</summary>
    public Vector2 Size { get; set; } = new(48, 48);
    public Color Tint { get; set; } = Color.White;
    public float Alpha { get; set; } = 1;
    /// <summary>Shown from the left up to this share.</summary>
    public float Fill { get; set; } = 1;
    public Vector2 Offset { get; set; }

    protected override void OnEnable() => World.Single<Drawables>().Pictures.Add(this);
    protected override void OnDisable() => World.Single<Drawables>().Pictures.Remove(this);
}
