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
        public Vector2 Cross;
    }

    static readonly string[] mouseButtons = ["", "leftButton", "middleButton", "rightButton", "backButton", "forwardButton"];

    readonly GameWindow window;
    readonly InputSystem input;
    readonly InputDevice keyboard, mouse;
    readonly Dictionary<uint, Gamepad> gamepads = [];
    readonly SDL_FingerID?[] fingers = new SDL_FingerID?[Finger.All.Length];
    InputDevice? touchscreen;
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

    void Rumble(float low, float high, float seconds)
    {
        foreach (var pad in gamepads.Values) SDL_RumbleGamepad(pad.Handle, Strength(low), Strength(high), (uint)(MathF.Max(0, seconds) * 1000));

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
                if (!e.key.repeat && KeyNames.Find(e.key.scancode) is { } key) keyboard.Set(key, e.key.down ? 1 : 0);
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
                if (gamepads.TryGetValue((uint)e.gaxis.which, out var moved)) Move(moved, e.gaxis.axis, e.gaxis.value / 32767f);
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
        gamepads[(uint)id] = new(handle, input.Add(new(layout, SDL_GetGamepadName(handle) ?? "")));
    }

    static void Press(Gamepad pad, SDL_GamepadButton button, bool down)
    {
        if (KeyNames.Find(button) is { } name)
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
        pad.Cross = Vector2.Clamp(pad.Cross + (down ? way : -way), -Vector2.One, Vector2.One);
        pad.Device.Set("dpad", pad.Cross);
    }

    static void Move(Gamepad pad, int axis, float value)
    {
        if (axis >= pad.Axes.Length) return;
        pad.Axes[axis] = value;
        if (axis < 4) pad.Device.Set(axis < 2 ? "leftStick" : "rightStick", new Vector2(pad.Axes[axis & 2], -pad.Axes[(axis & 2) + 1]));
        else pad.Device.Set(axis == 4 ? "leftTrigger" : "rightTrigger", value);
    }
}
