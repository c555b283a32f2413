namespace Kelvara.Engine.Drawing;

/// <summary>A camera-facing picture at a world position, such as an overhead icon or a health bar.</summary>
public sealed class WorldPicture(string sprite) : Component
{
    /// <summary>The picture to draw. An unknown file name draws nothing.</summary>
    public Sprite Sprite { get; set; } = sprite;
    /// <summary>The size in canvas units.</summary>
    public Vector2 Size { get; set; } = new(48, 48);
    public Color Tint { get; set; } = Color.White;
    public float Alpha { get; set; } = 1;
    /// <summary>The visible fraction of the picture, from the left.</summary>
    public float Fill { get; set; } = 1;
    public Vector2 Offset { get; set; }

    protected override void OnEnable() => World.Single<Drawables>().Pictures.Add(this);
    protected override void OnDisable() => World.Single<Drawables>().Pictures.Remove(this);
}
