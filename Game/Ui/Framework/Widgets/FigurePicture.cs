using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>The upper part of a full-figure picture of a character, god or weapon. It fades into the colour below it, so that text can follow.</summary>
public sealed class FigurePicture : Element
{
    const float HeightPerWidth = 760f / 480;

    public FigurePicture(Color below, float fadeHeight)
    {
        Clips = true;
        Add(Picture.Pin(Top),
            new Picture("fade_up") { Color = below }.Across(Bottom, fadeHeight, -2),
            new Picture("fade_up") { Color = below }.Across(Bottom, fadeHeight / 2, -2));
    }

    public Picture Picture { get; } = new();

    /// <summary>Moves a picture whose subject is off centre. Set it together with <see cref="Skipped"/>.</summary>
    public Vector2 Offset { get; set; }

    /// <summary>The share of the picture's height that is cut off at the top.</summary>
    public float Skipped
    {
        get;
        set
        {
            field = value;
            MarkStale();
        }
    }

    protected override void OnLayout()
    {
        var size = new Vector2(Size.X, Size.X * HeightPerWidth);
        Picture.AnchoredPosition = Offset + new Vector2(0, Skipped * size.Y);
        if (Picture.SizeDelta != size) Picture.SizeDelta = size;
    }
}
