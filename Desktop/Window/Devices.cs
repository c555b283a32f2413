using System.Text;
using SDL;
using static SDL.SDL3;

namespace Kelvara.Desktop;

/// <summary>Forwards SDL's keyboard, mouse, touch and gamepad events to the input system. Positions are in pixels from the lower left.</summary>
sealed unsafe class Devices : IDisposable
{
    sealed class Gamepad(SDL_Gamepad* handle, InputDevice device)
    {
        public readonly SDL_Gamepad* Handle = handle;
        public readonly InputDevice Device = device;
        public readonly float[] Axes = new float[6];
        public readonly bool?[] HasRested = new bool?[6];    // Null until the axis is first heard of.
        public readonly HashSet<SDL_GamepadButton> Held = [];
        public bool IsLeftPulled, IsRightPulled;
        public Vector2 Cross, Walk, Aim;    // as the game knows them
        public Vector2 LastAim;    // where the right stick was pushed the last time, and when
        public ulong AimedAt;
    }

    // A stick that nobody touches is never quite still, and one that is let go springs past its middle. That must neither turn the
    // player round nor move a selection back. So a new way begins with a clear push, and goes on until the stick is almost at rest.
    const float DeadZone = 0.25f, ClearPush = InputAction.PressPoint;
    const ulong SpringNanoseconds = 200_000_000;

    static readonly string[] mouseButtons = ["", "leftButton", "middleButton", "rightButton", "backButton", "forwardButton"];
    static readonly string[] repeatedEdits = ["backspace", "delete", "leftArrow", "rightArrow"];

    readonly GameWindow window;
    readonly InputSystem input;
    readonly InputDevice keyboard, mouse;
    readonly Dictionary<uint, Gamepad> gamepads = [];
    readonly SDL_FingerID?[] fingers = new SDL_FingerID?[Finger.All.Length];
    InputDevice? touchscreen;
    Gamepad? inHands;    // Null while the player uses the keyboard.
    readonly StringBuilder typed = new();
    Vector2 mouseMoved, wheel;
    bool cursorShown = true, cursorLocked, isTouched;

    public Devices(GameWindow window, InputSystem input)
    {
        this.window = window;
        this.input = input;
        keyboard = input.Add(new(DeviceLayout.Keyboard));
        mouse = input.Add(new(DeviceLayout.Mouse));
        input.OnRumble += Rumble;
        // Otherwise each touch would also be a mouse click, and each click of a pen also a touch.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
        SDL_SetHint(SDL_HINT_PEN_TOUCH_EVENTS, "0");
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD)) Log.Info($"[Devices] Gamepads do not work here: {SDL_GetError()}");
    }

    /// <summary>The unfinished text that the system's input method is composing.</summary>
    public string Composing { get; private set; } = "";

    /// <summary>Processes all events since the last frame and returns the text that was typed.</summary>
    public string Read()
    {
        mouseMoved = wheel = default;
        SDL_Event e;
        while (SDL_PollEvent(&e))
        {
            window.OnEvent(e);
            Take(e);
        }
        if (mouseMoved != default) mouse.Set("delta", mouseMoved);
        if (wheel != default) mouse.Set("scroll", wheel);
        ShowCursor();
        if (typed.Length == 0) return "";
        string text = typed.ToString();
        typed.Clear();
        return text;
    }

    /// <summary>Starts or stops the system's text input (IME).</summary>
    public void TakeText(bool on)
    {
        if (on == SDL_TextInputActive(window.Handle)) return;
        Composing = "";
        if (on) SDL_StartTextInput(window.Handle); else SDL_StopTextInput(window.Handle);
    }

    public void Dispose()
    {
        input.OnRumble -= Rumble;
        foreach (var pad in gamepads.Values) SDL_CloseGamepad(pad.Handle);
        gamepads.Clear();
        // SDL's gamepad system is not shut down: Wine crashes when XInput is unloaded.
    }

    /// <summary>Only the gamepad in the player's hands vibrates, not one that lies on the table.</summary>
    void Rumble(float low, float high, float seconds)
    {
        foreach (var pad in gamepads.Values)
        {
            float share = pad == inHands ? 1 : 0;
            SDL_RumbleGamepad(pad.Handle, Strength(low * share), Strength(high * share), (uint)(MathF.Max(0, seconds) * 1000));
        }

        static ushort Strength(float v) => (ushort)(Math.Clamp(v, 0, 1) * ushort.MaxValue);
    }

    void ShowCursor()
    {
        var cursor = input.Cursor;
        bool shows = cursor.IsVisible && !isTouched;    // The arrow would rest where the mouse was last.
        if (shows != cursorShown)
        {
            cursorShown = shows;
            if (cursorShown) SDL_ShowCursor(); else SDL_HideCursor();
        }
        if (cursor.IsLocked != cursorLocked) SDL_SetWindowRelativeMouseMode(window.Handle, cursorLocked = cursor.IsLocked);
        if (cursor.MoveTo is { } to) SDL_WarpMouseInWindow(window.Handle, to.X / window.PixelDensity, (window.Height - to.Y) / window.PixelDensity);
        cursor.MoveTo = null;
    }

    void Take(in SDL_Event e)
    {
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_KEY_DOWN or SDL_EventType.SDL_EVENT_KEY_UP:
                TakeKey(e.key);
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                typed.Append(e.text.GetText());
                Composing = "";
                break;
            case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                Composing = e.edit.GetText() ?? "";
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                isTouched = false;
                mouse.Set("position", Place(e.motion.x, e.motion.y));
                mouseMoved += new Vector2(e.motion.xrel, -e.motion.yrel) * window.PixelDensity;
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                mouse.Set("position", Place(e.button.x, e.button.y));
                if (e.button.button < mouseButtons.Length) mouse.Set(mouseButtons[e.button.button], e.button.down ? 1 : 0);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                wheel += new Vector2(e.wheel.x, e.wheel.y);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:    // The key-up events will go to another window.
                keyboard.ReleaseAll();
                mouse.ReleaseAll();
                touchscreen?.ReleaseAll();
                Array.Clear(fingers);
                break;
            case SDL_EventType.SDL_EVENT_AUDIO_DEVICE_REMOVED when !e.adevice.recording:
                Log.Info("[Devices] A sound device was removed. The sound goes on with the next one.");
                break;
            case SDL_EventType.SDL_EVENT_FINGER_DOWN or SDL_EventType.SDL_EVENT_FINGER_MOTION
                or SDL_EventType.SDL_EVENT_FINGER_UP or SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                TakeFinger(e.tfinger);
                break;
            default:
                TakeGamepad(e);
                break;
        }
    }

    void TakeKey(in SDL_KeyboardEvent e)
    {
        inHands = null;
        if (KeyNames.Find(e.scancode) is not { } key) return;
        if (key == "enter" && e.down && (e.mod & SDL_Keymod.SDL_KMOD_ALT) != 0) return;    // Alt+Enter is meant for the window, not for a button.
        if (e.repeat)
        {
            if (!input.IsTyping || !repeatedEdits.Contains(key)) return;
            keyboard.Release(key);
        }

        keyboard.Set(key, e.down ? 1 : 0);
    }

    void TakeFinger(in SDL_TouchFingerEvent e)
    {
        bool isTouchpad = SDL_GetTouchDeviceType(e.touchID)
            is SDL_TouchDeviceType.SDL_TOUCH_DEVICE_INDIRECT_ABSOLUTE or SDL_TouchDeviceType.SDL_TOUCH_DEVICE_INDIRECT_RELATIVE;
        if (isTouchpad) return;    // It already moves the mouse.
        isTouched = true;
        touchscreen ??= input.Add(new(DeviceLayout.Touchscreen));
        int index = Array.IndexOf(fingers, e.fingerID);
        if (e.type is SDL_EventType.SDL_EVENT_FINGER_UP or SDL_EventType.SDL_EVENT_FINGER_CANCELED)
        {
            if (index < 0) return;
            fingers[index] = null;
            if (e.type == SDL_EventType.SDL_EVENT_FINGER_UP) Finger.All[index].Lift(touchscreen);
            else Finger.All[index].Cancel(touchscreen);
            return;
        }

        if (index < 0 && e.type == SDL_EventType.SDL_EVENT_FINGER_DOWN) index = Array.IndexOf(fingers, null);
        if (index < 0) return;
        fingers[index] = e.fingerID;
        Finger.All[index].Touch(touchscreen, new(e.x * window.Width, (1 - e.y) * window.Height));
    }

    Vector2 Place(float x, float y) => new(x * window.PixelDensity, window.Height - y * window.PixelDensity);

    void TakeGamepad(in SDL_Event e)
    {
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_GAMEPAD_ADDED:
                Open(e.gdevice.which);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_REMOVED:
                if (!gamepads.Remove((uint)e.gdevice.which, out var gone)) break;
                input.Remove(gone.Device);
                SDL_CloseGamepad(gone.Handle);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_DOWN or SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_UP:
                if (gamepads.TryGetValue((uint)e.gbutton.which, out var pad)) Press(pad, (SDL_GamepadButton)e.gbutton.button, e.gbutton.down);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_AXIS_MOTION:
                if (gamepads.TryGetValue((uint)e.gaxis.which, out var moved)) Move(moved, e.gaxis.axis, e.gaxis.value);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_UPDATE_COMPLETE:    // Both axes of a stick have moved.
                if (gamepads.TryGetValue((uint)e.gdevice.which, out var pushed)) Steer(pushed, e.gdevice.timestamp);
                break;
        }
    }

    void Open(SDL_JoystickID id)
    {
        if (gamepads.ContainsKey((uint)id)) return;
        var handle = SDL_OpenGamepad(id);
        if (handle == null) return;
        bool isDualShock = SDL_GetGamepadType(handle)
            is SDL_GamepadType.SDL_GAMEPAD_TYPE_PS3 or SDL_GamepadType.SDL_GAMEPAD_TYPE_PS4 or SDL_GamepadType.SDL_GAMEPAD_TYPE_PS5;
        var layout = isDualShock ? DeviceLayout.DualShockGamepad : DeviceLayout.XInputController;
        var pad = gamepads[(uint)id] = new(handle, input.Add(new(layout, SDL_GetGamepadName(handle) ?? "")));
        ReadAxes(pad);
    }

    /// <summary>Notes where the axes are, as far as SDL knows. An event will tell of the others.</summary>
    static void ReadAxes(Gamepad pad)
    {
        using var parts = SDL_GetGamepadBindings(pad.Handle);
        for (int i = 0; i < parts?.Count; i++)
        {
            var part = parts[i];
            if (part.output_type != SDL_GamepadBindingType.SDL_GAMEPAD_BINDTYPE_AXIS) continue;
            bool isButton = part.input_type != SDL_GamepadBindingType.SDL_GAMEPAD_BINDTYPE_AXIS;    // as are the triggers of simple gamepads
            if (!isButton && !SDL_GetJoystickAxisInitialState(SDL_GetGamepadJoystick(pad.Handle), part.input.axis.axis, null)) continue;
            var axis = part.output.axis.axis;
            Move(pad, (int)axis, SDL_GetGamepadAxis(pad.Handle, axis));
        }
    }

    void Press(Gamepad pad, SDL_GamepadButton button, bool down)
    {
        // Of a directional pad that is an axis, SDL releases both sides, also the one that was not held.
        if (!(down ? pad.Held.Add(button) : pad.Held.Remove(button))) return;
        inHands = pad;
        if (KeyNames.Find(KeyNames.AsPrinted(pad.Handle, button)) is { } name)
        {
            pad.Device.Set(name, down ? 1 : 0);
            return;
        }
        var way = button switch
        {
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_UP => Vector2.UnitY,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_DOWN => -Vector2.UnitY,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_LEFT => -Vector2.UnitX,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_RIGHT => Vector2.UnitX,
            _ => default,
        };
        if (way == default) return;
        pad.Cross += down ? way : -way;
        pad.Device.Set("dpad", pad.Cross);
    }

    /// <summary>Notes where an axis is. One that is pushed from the start may be broken, so it waits until it has been at rest.</summary>
    static void Move(Gamepad pad, int axis, short raw)
    {
        if (axis >= pad.Axes.Length) return;
        float value = raw / 32767f;
        bool isPushed = MathF.Abs(value) >= ClearPush;    // A worn stick rests a little beside its middle.
        if (isPushed && pad.HasRested[axis] == null)
        {
            string? name = SDL_GetGamepadStringForAxis((SDL_GamepadAxis)axis);
            Log.Warning($"[Devices] The gamepad '{pad.Device.Name}' was connected with its axis {name} pushed. That counts once it has been at rest.");
        }

        pad.HasRested[axis] = !isPushed || pad.HasRested[axis] == true;
        if (pad.HasRested[axis] == true) pad.Axes[axis] = value;
    }

    void Steer(Gamepad pad, ulong now)
    {
        var axes = pad.Axes;
        Pull(pad.Device, "leftTrigger", axes[4], ref pad.IsLeftPulled);
        Pull(pad.Device, "rightTrigger", axes[5], ref pad.IsRightPulled);
        pad.Walk = Push(pad, "leftStick", new(axes[0], -axes[1]), pad.Walk);

        // Small pushes aim too, but not while the stick springs back or the gamepad lies on the table.
        var aim = new Vector2(axes[2], -axes[3]);
        if (pad.Aim != default) pad.AimedAt = now;
        bool takesSmall = pad == inHands && now > pad.AimedAt + SpringNanoseconds;
        pad.Aim = Push(pad, "rightStick", aim, takesSmall ? aim : pad.LastAim);
        if (pad.Aim != default) pad.LastAim = pad.Aim;
    }

    /// <summary>Presses a trigger like a button, only once if the finger trembles.</summary>
    static void Pull(InputDevice device, string trigger, float value, ref bool isPulled)
    {
        isPulled = value >= (isPulled ? DeadZone : ClearPush);
        device.Set(trigger, isPulled ? 1 : 0);
    }

    /// <summary>Tells the game how far a stick is pushed, and returns it. It is zero if the push does not count.</summary>
    /// <param name="way">The way in which a small push counts too.</param>
    Vector2 Push(Gamepad pad, string stick, Vector2 push, Vector2 way)
    {
        if (push.Length() < (Vector2.Dot(push, way) > 0 ? DeadZone : ClearPush)) push = default;
        else inHands = pad;
        pad.Device.Set(stick, push);
        return push;
    }
}
