namespace Kelvara.Engine.Ui;

/// <summary>Keys, mouse buttons and gamepad buttons in one list, so that one action takes any of them.</summary>
public enum Key : byte
{
    None, W, A, S, D, Up, Left, Down, Right, Space, Enter, Escape, Tab, E, F, Q, R, X, Shift, MouseLeft, MouseRight,
    PadSouth, PadEast, PadWest, PadNorth, PadUp, PadLeft, PadDown, PadRight, PadLeftShoulder, PadRightShoulder, PadStart, Count,
}

/// <summary>Something the player can do, whatever the device. The hints are the sprites that show how.</summary>
public sealed class InputAction(string keyHint, string padHint, params Key[] keys)
{
    public Sprite Hint(bool pad) => pad ? padHint : keyHint;
    public ReadOnlySpan<Key> Keys => keys;
}

/// <summary>The actions of menus.</summary>
public static class UiActions
{
    public static readonly InputAction
        Up = new("", "", Key.W, Key.Up, Key.PadUp), Down = new("", "", Key.S, Key.Down, Key.PadDown),
        Left = new("", "", Key.A, Key.Left, Key.PadLeft), Right = new("", "", Key.D, Key.Right, Key.PadRight),
        Submit = new("key_space", "pad_a", Key.Space, Key.Enter, Key.PadSouth), Cancel = new("key_esc", "pad_b", Key.Escape, Key.PadEast),
        Extra = new("key_r", "pad_x", Key.R, Key.PadWest), Detail = new("key_f", "pad_y", Key.F, Key.PadNorth),
        TabLeft = new("key_q", "pad_lb", Key.Q, Key.PadLeftShoulder), TabRight = new("key_e", "pad_rb", Key.E, Key.PadRightShoulder);
}

/// <summary>The devices in this frame. The window fills it, a test presses keys on it.</summary>
public sealed class Controls
{
    readonly bool[] down = new bool[(int)Key.Count], pressed = new bool[(int)Key.Count], released = new bool[(int)Key.Count], spent = new bool[(int)Key.Count];

    /// <summary>Canvas units, y up.</summary>
    public Vector2 Pointer { get; set { if (field != value) { field = value; (UsesPointer, UsesPad) = (true, false); } } } = new(-1, -1);
    public Vector2 Wheel { get; set; }
    /// <summary>The device used last decides the glyphs.</summary>
    public bool UsesPad { get; private set; }
    /// <summary>False while keys or pad are in use: no cursor, no hover, but a selection frame.</summary>
    public bool UsesPointer { get; private set; } = true;

    public void Press(Key k)
    {
        if (down[(int)k]) return;
        down[(int)k] = pressed[(int)k] = true;
        UsesPad = k >= Key.PadSouth;
        UsesPointer = k is Key.MouseLeft or Key.MouseRight;
    }

    public void Release(Key k) { if (down[(int)k]) released[(int)k] = true; down[(int)k] = spent[(int)k] = false; }
    /// <summary>Down and up within the frame, as a quick player does.</summary>
    public void Tap(Key k) { Press(k); Release(k); }

    public bool IsDown(Key k) => down[(int)k] && !spent[(int)k];
    public bool IsPressed(Key k) => pressed[(int)k] && !spent[(int)k];
    public bool IsReleased(Key k) => released[(int)k];

    public bool IsDown(InputAction a) { foreach (var k in a.Keys) if (IsDown(k)) return true; return false; }
    public bool IsPressed(InputAction a) { foreach (var k in a.Keys) if (IsPressed(k)) return true; return false; }

    /// <summary>What is held now counts for nobody until it is let go: called whenever the focus changes hands.</summary>
    public void SpendHeld()
    {
        for (int i = 0; i < down.Length; i++) { spent[i] |= down[i]; pressed[i] = false; }
    }

    internal void EndFrame()
    {
        Array.Clear(pressed);
        Array.Clear(released);
        Wheel = default;
    }
}
