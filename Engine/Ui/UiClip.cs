namespace Kelvara.Engine.Ui;

/// <summary>A short UI animation made of curves. A null curve leaves its property unchanged. X and Y are offsets from the rest position.</summary>
public sealed class UiClip(float seconds)
{
    public float Seconds => seconds;
    public Curve? Alpha { get; init; }
    public Curve? X { get; init; }
    public Curve? Y { get; init; }
    public Curve? Scale { get; init; }

    public void Show(Element e, Vector2 rest, float time)
    {
        if (Alpha != null) e.Alpha = Math.Clamp(Alpha.At(time), 0, 1);
        if (X != null || Y != null) e.AnchoredPosition = rest + new Vector2(X?.At(time) ?? 0, Y?.At(time) ?? 0);
        if (Scale != null) e.Scale = new(Scale.At(time));
    }
}
