using Kelvara.Engine.Ui;
using Kelvara.Ui;

namespace Kelvara.DevTools;

/// <summary>Presses keys, gamepad buttons and the mouse at random, often several within a moment.</summary>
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
    readonly InputDevice keyboard, mouse, pad;
    readonly List<(double Time, Action Act)> planned = [];
    double nextPressTime;

    public RandomHands(World world, Rng random)
    {
        this.world = world;
        this.random = random;
        keyboard = world.Input.Add(new(DeviceLayout.Keyboard));
        mouse = world.Input.Add(new(DeviceLayout.Mouse));
        pad = world.Input.Add(new(DeviceLayout.XInputController));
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
        else UseMouse();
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

    /// <summary>Mostly aims at a control, also at those of the screens below.</summary>
    void UseMouse()
    {
        if (!UICanvasManager.hasInstance) return;

        var canvas = UICanvasManager.Instance.Canvas;
        var controls = canvas.Object.GetInChildren<Selectable>(includeInactive: false).ToList();
        var at = Chance(0.85f) && controls.Count > 0 ? random.Pick(controls).CanvasCentre : new(random.Range(0f, 1920f), random.Range(0f, 1080f));

        // After keyboard input, the first movement only shows the cursor.
        mouse.Set("position", canvas.ToPixels(at) + Vector2.One);
        mouse.Set("position", canvas.ToPixels(at));
        OnPress?.Invoke($"mouse at {at.X:0},{at.Y:0}");
        if (Chance(0.1f)) mouse.Set("scroll", new Vector2(0, random.Range(-3, 4)));
        else Plan(0.001f, () => Press(mouse, "leftButton", Vector2.UnitX));
    }

    void Plan(float delay, Action act) => planned.Add((Now + delay, act));
}
