namespace Kelvara.Engine.Ui;

/// <summary>What the player's hands do to the UI in this frame, whatever the device. The game's input fills it before the step; a test does so by hand.</summary>
public sealed class UiInput
{
    internal bool Pressed, Released, Submitted;
    internal Vector2 Moved;      // the way that began in this frame

    /// <summary>Canvas units, y up.</summary>
    public Vector2 Pointer { get; set; } = new(-1, -1);
    /// <summary>Notches in this frame, up is positive.</summary>
    public Vector2 Wheel { get; set; }
    /// <summary>False while keys or pad are in use: no cursor, no hover, but a frame round the selected.</summary>
    public bool UsesPointer { get; set; } = true;
    public bool IsHeld { get; private set; }
    /// <summary>The direction that is held by keys, pad or stick; its longer half counts.</summary>
    public Vector2 Way { get; private set; }
    /// <summary>Typed since the last frame, for the input field that is being edited.</summary>
    public string Typed { get; set; } = "";

    /// <summary>The pointer goes down. Down and up within one frame is a whole click.</summary>
    public void Press() => IsHeld = Pressed = true;
    public void Release() { Released |= IsHeld; IsHeld = false; }
    public void Submit() => Submitted = true;

    public void Navigate(Vector2 way)
    {
        way = way.LengthSquared() < 0.25f ? default : MathF.Abs(way.X) > MathF.Abs(way.Y) ? new(MathF.Sign(way.X), 0) : new(0, MathF.Sign(way.Y));
        if (way != Way && way != default) Moved = way;
        Way = way;
    }

    internal void EndFrame()
    {
        Pressed = Released = Submitted = false;
        Moved = Wheel = default;
        Typed = "";
    }
}
