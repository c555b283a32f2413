using Kelvara.Engine.Ui;
using Kelvara.Ui;

namespace Kelvara.DevTools;

/// <summary>Presses keys, gamepad buttons, the mouse and a touch screen at random, often several within a moment.</summary>
sealed class RandomHands
{
    static readonly string[] onwardKeys = ["enter", "space", "c"];
    static readonly string[] otherKeys = ["w", "a", "s", "d", "upArrow", "downArrow", "leftArrow", "rightArrow", "q", "e", "r", "f", "1", "2"];
    static readonly string[] padButtons =
    [
        "buttonSouth", "buttonSouth", "buttonSouth", "buttonNorth", "buttonWest", "buttonEast",
        "leftShoulder", "rightShoulder", "leftTrigger", "rightTrigger", "select",
    ];
    static readonly string[] padSticks = ["leftStick", "leftStick", "dpad", "rightStick"];
    static readonly Vector2[] directions = [Vector2.UnitX, -Vector2.UnitX, Vector2.UnitY, -Vector2.UnitY];

    readonly World world;
    readonly Rng random;
    readonly InputDevice keyboard, mouse, pad, screen;
    readonly List<(double Time, Action Act)> planned = [];
    double nextPressTime;

    public RandomHands(World world, Rng random)
    {
        this.world = world;
        this.random = random;
        keyboard = world.Input.Add(new(DeviceLayout.Keyboard));
        mouse = world.Input.Add(new(DeviceLayout.Mouse));
        pad = world.Input.Add(new(DeviceLayout.XInputController));
        screen = world.Input.Add(new(DeviceLayout.Touchscreen));
    }

    /// <summary>The share of presses that pause or go back. A player with few of them gets further into a run.</summary>
    public float EscapeShare { get; init; }
    /// <summary>Called with the name of each press.</summary>
    public Action<string>? OnPress { get; init; }

    double Now => world.Time.RealNow;

    /// <summary>Call it once a frame.</summary>
    public void Act()
    {
        foreach (var step in planned.Where(step => step.Time <= Now).ToList())
        {
            planned.Remove(step);
            step.Act();
        }

        if (Now < nextPressTime) return;

        nextPressTime = Now + (Chance(0.4f) ? random.Range(0f, 0.1f) : random.Range(0.1f, 0.6f));
        if (Chance(EscapeShare)) PressPause();
        else if (Chance(0.25f)) Press(keyboard, random.Pick(onwardKeys), Vector2.UnitX);
        else if (Chance(0.3f)) Press(keyboard, random.Pick(otherKeys), Vector2.UnitX);
        else if (Chance(0.3f)) Press(pad, random.Pick(padButtons), Vector2.UnitX);
        else if (Chance(0.3f)) Press(pad, random.Pick(padSticks), random.Pick(directions));
        else if (Chance(0.5f)) UseMouse();
        else UseFinger();
    }

    bool Chance(float share) => random.Range(0f, 1f) < share;

    void PressPause()
    {
        if (Chance(0.7f)) Press(keyboard, "escape", Vector2.UnitX);
        else Press(pad, "start", Vector2.UnitX);
    }

    void Press(InputDevice device, string control, Vector2 value)
    {
        OnPress?.Invoke(control);
        device.Set(control, value);
        Plan(Chance(0.1f) ? random.Range(0.3f, 1.5f) : random.Range(0f, 0.1f), () => device.Set(control, Vector2.Zero));
        if (control.Length == 1 && world.Input.IsTyping) UICanvasManager.Instance.Canvas.Events.Input.Typed += control;
    }

    void UseMouse()
    {
        if (ChoosePlace() is not { } at) return;

        // After keyboard input, the first movement only shows the cursor.
        mouse.Set("position", at + Vector2.One);
        mouse.Set("position", at);
        OnPress?.Invoke($"mouse at {at.X:0},{at.Y:0}");
        if (Chance(0.1f)) mouse.Set("scroll", new Vector2(0, random.Range(-3, 4)));
        else Plan(0.001f, () => Press(mouse, "leftButton", Vector2.UnitX));
    }

    /// <summary>Puts a finger down, moves it now and then, and lifts it later, while others may still lie there.</summary>
    void UseFinger()
    {
        if (ChoosePlace() is not { } at) return;

        var finger = random.Pick(Finger.All);
        OnPress?.Invoke($"finger at {at.X:0},{at.Y:0}");
        finger.Touch(screen, at);
        if (Chance(0.3f)) Plan(random.Range(0f, 0.3f), () => finger.Touch(screen, at + new Vector2(random.Range(-200f, 200f), random.Range(-200f, 200f))));
        Plan(Chance(0.2f) ? random.Range(0.3f, 3f) : random.Range(0f, 0.2f), () =>
        {
            if (Chance(0.9f)) finger.Lift(screen);
            else finger.Cancel(screen);
        });
    }

    /// <summary>Returns the place of a control in pixels, also of the screens below, or now and then any place.</summary>
    Vector2? ChoosePlace()
    {
        if (!UICanvasManager.hasInstance) return null;

        var canvas = UICanvasManager.Instance.Canvas;
        var controls = canvas.Object.GetInChildren<Selectable>(includeInactive: false).ToList();
        return canvas.ToPixels(Chance(0.85f) && controls.Count > 0 ? random.Pick(controls).CanvasCentre : new(random.Range(0f, 1920f), random.Range(0f, 1080f)));
    }

    void Plan(float delay, Action act) => planned.Add((Now + delay, act));
}
