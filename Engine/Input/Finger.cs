namespace Kelvara.Engine;

/// <summary>One of the fingers that a touch screen tells apart. Its control names are built once, because they are read every frame.</summary>
public sealed class Finger
{
    public static readonly Finger[] All = [.. Enumerable.Range(0, 10).Select(static i => new Finger(i))];

    readonly string press, position;

    Finger(int index)
    {
        press = $"touch{index}/press";
        position = $"touch{index}/position";
    }

    /// <summary>Puts the finger on a place in pixels, or moves it there.</summary>
    public void Touch(InputDevice screen, Vector2 at)
    {
        if (IsDown(screen)) screen.Set("delta", at - PlaceOn(screen));
        screen.Set("position", at);
        screen.Set(position, at);
        screen.Set(press, 1);
    }

    public void Lift(InputDevice screen) => screen.Release(press);
    /// <summary>Lifts the finger without a click, for example when the system takes the touch for a gesture of its own.</summary>
    public void Cancel(InputDevice screen) => screen.Cancel(press);

    public bool IsDown(InputDevice screen) => screen.IsDown(press);
    /// <summary>Returns true if the finger was put on the screen in this frame.</summary>
    public bool IsPressed(InputDevice screen) => screen.IsPressed(press);
    /// <summary>Returns true if the touch was cancelled in this frame.</summary>
    public bool IsCancelled(InputDevice screen) => screen.IsCancelled(press);
    public Vector2 PlaceOn(InputDevice screen) => screen.Get(position);
}
