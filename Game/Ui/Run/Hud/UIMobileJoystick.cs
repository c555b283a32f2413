using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>The walking stick for touch screens. It moves under the finger that lies in its corner of the
/// screen and follows only that one, so that others can press buttons.</summary>
public sealed class UIMobileJoystick : Element
{
    const float Radius = 120, DeadZone = 0.2f;

    static readonly Vector2 restingPlace = new(240, 250);

    readonly Picture knob = new Picture("orb") { Color = Style.Teal }.Size(110, 110);
    readonly Element stick;
    Finger? finger;

    public UIMobileJoystick()
    {
        IsTarget = true;
        stick = new Picture("disc") { Color = Style.Ink.Fade(0.3f) }.With(new Picture("ring").Stretch(), knob.Pin(Centre)).Size(Radius * 2, Radius * 2);
        stick.Alpha = 0.75f;    // Dangers on the ground must be seen through it.
        Add(stick);
        PutAt(restingPlace);
    }

    /// <summary>Where the stick is pushed: x to the right and y up, of length 1 at most. Zero while no finger holds it.</summary>
    public Vector2 Direction { get; private set; }

    protected override void OnFrame()
    {
        if (World.Input.Find(DeviceLayout.Touchscreen) is not { } screen || Canvas is not { } canvas) return;
        // In a slow frame, a finger may have been lifted and put down elsewhere.
        if (finger != null && (!finger.IsDown(screen) || finger.IsPressed(screen))) LetGo();
        if (Direction == default) LookForFinger(screen, canvas);
        if (finger == null) return;

        var push = (canvas.FromPixels(finger.PlaceOn(screen)) - stick.CanvasCentre) / Radius;
        if (push.Length() > 1) push = Vector2.Normalize(push);
        knob.AnchoredPosition = push * Radius;
        Direction = push.Length() < DeadZone ? default : push;
    }

    protected override void OnDisable() => LetGo();

    /// <summary>Takes a finger that lies here and holds no button. It may have landed before the stick was shown.
    /// A new touch also replaces one that does not push, because that may be the hand that holds the screen.</summary>
    void LookForFinger(InputDevice screen, UiCanvas canvas)
    {
        var events = canvas.Events;
        foreach (var next in Finger.All)
        {
            if (!next.IsDown(screen) || (next == events.Input.Finger && events.Held != null)) continue;
            if (finger != null && !next.IsPressed(screen)) continue;
            var at = canvas.FromPixels(next.PlaceOn(screen));
            if (events.TargetAt(at) != this) continue;
            events.Input.Take(next);
            finger = next;
            PutAt(Vector2.Max(at, new(DeadZone * Radius)));    // At the edge there must be room to push it out of its dead zone.
            return;
        }
    }

    void LetGo()
    {
        finger = null;
        knob.AnchoredPosition = default;
        PutAt(restingPlace);
        Direction = default;
    }

    void PutAt(Vector2 place) => stick.Pin(BottomLeft, place.X - Radius, place.Y - Radius);
}
