using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Kelvara.Desktop;
using SDL;
using static SDL.SDL3;

namespace Kelvara.Tests.Desktop;

/// <summary>Real events of the window system, from its queue to the game's input. Needs no display.</summary>
public sealed unsafe class DeviceTests : IDisposable
{
    readonly World world = new(seed: 1);
    readonly GameWindow window;
    readonly Devices devices;

    public DeviceTests()
    {
        Launcher.DrawWithoutDisplay();
        window = new("Test", 640, 360, isShown: true);
        devices = new(window, world.Input);
    }

    InputDevice Keyboard => world.Input.Find(DeviceLayout.Keyboard)!;
    InputDevice Mouse => world.Input.Find(DeviceLayout.Mouse)!;

    public void Dispose()
    {
        devices.Dispose();
        window.Dispose();
    }

    [Fact]
    public void A_key_tapped_within_one_frame_is_seen_once()
    {
        Push(SDL_Scancode.SDL_SCANCODE_SPACE, down: true);
        Push(SDL_Scancode.SDL_SCANCODE_SPACE, down: false);
        Frame();
        Assert.True(Keyboard.IsPressed("space") && !Keyboard.IsDown("space"));
        Frame();
        Assert.False(Keyboard.IsPressed("space"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_held_key_repeats_only_to_edit_a_text(bool isTyping)
    {
        world.Input.IsTyping = isTyping;
        Push(SDL_Scancode.SDL_SCANCODE_BACKSPACE, down: true);
        Frame();
        Push(SDL_Scancode.SDL_SCANCODE_BACKSPACE, down: true, isRepeat: true);
        Frame();
        Assert.Equal(isTyping, Keyboard.IsPressed("backspace"));
    }

    [Fact]
    public void A_click_has_its_place_from_the_lower_left()
    {
        SDL_Event e = default;
        e.type = (uint)SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN;
        e.button.windowID = SDL_GetWindowID(window.Handle);
        e.button.button = 1;
        e.button.down = true;
        e.button.x = 100;
        e.button.y = 60;
        SDL_PushEvent(&e);
        Frame();
        Assert.True(Mouse.IsDown("leftButton"));
        Assert.Equal(new Vector2(100, 300), Mouse.Get("position"));
    }

    [Fact]
    public void Keys_are_let_go_when_the_window_loses_the_focus()
    {
        Push(SDL_Scancode.SDL_SCANCODE_W, down: true);
        Frame();
        Assert.True(Keyboard.IsDown("w"));
        SDL_Event e = default;
        e.type = (uint)SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST;
        SDL_PushEvent(&e);
        Frame();
        Frame();
        Assert.False(Keyboard.IsDown("w"));
    }

    [Theory]
    [InlineData(SDL_EventType.SDL_EVENT_FINGER_UP, false)]
    [InlineData(SDL_EventType.SDL_EVENT_FINGER_CANCELED, true)]
    [InlineData(SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST, true)]
    public void A_finger_is_gone_however_its_touch_ends(SDL_EventType end, bool isCancelled)
    {
        var finger = Finger.All[0];
        Push(SDL_EventType.SDL_EVENT_FINGER_DOWN, finger: 70, 0.25f, 0.25f);
        Frame();
        var screen = world.Input.Find(DeviceLayout.Touchscreen)!;
        Assert.Equal((true, new Vector2(160, 270)), (finger.IsDown(screen), finger.PlaceOn(screen)));
        Assert.False(Mouse.IsDown("leftButton"));
        Push(end, finger: 70, 0.25f, 0.25f);
        Push(SDL_EventType.SDL_EVENT_FINGER_MOTION, finger: 70, 0.3f, 0.25f);    // The focus may go while the finger stays.
        Frame();
        Assert.Equal((false, isCancelled), (finger.IsDown(screen), finger.IsCancelled(screen)));
    }

    [Fact]
    public void Ten_fingers_are_told_apart_and_an_eleventh_is_ignored()
    {
        for (ulong i = 1; i <= 11; i++) Push(SDL_EventType.SDL_EVENT_FINGER_DOWN, i, i / 16f, 0);
        Push(SDL_EventType.SDL_EVENT_FINGER_UP, finger: 4, 0, 0);
        Push(SDL_EventType.SDL_EVENT_FINGER_MOTION, finger: 5, 0.5f, 0);
        Push(SDL_EventType.SDL_EVENT_FINGER_DOWN, finger: 12, 0.75f, 0);
        Frame();
        var screen = world.Input.Find(DeviceLayout.Touchscreen)!;
        Assert.All(Finger.All, finger => Assert.True(finger.IsDown(screen)));
        Assert.Equal([40, 80, 120, 480, 320, 240, 280, 320, 360, 400], Finger.All.Select(finger => finger.PlaceOn(screen).X));
    }

    [Fact]
    public void A_gamepad_steers_rumbles_and_can_be_pulled_out()
    {
        InputDevice device;
        using (var pad = new VirtualGamepad())
        {
            Frame();
            pad.Press(SDL_GamepadButton.SDL_GAMEPAD_BUTTON_SOUTH, true);
            pad.Press(SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_UP, true);
            pad.Move(SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTX, 1);
            Frame();
            device = world.Input.Devices.Single(d => d.IsGamepad);
            Assert.True(device.IsDown("buttonSouth") && device.IsDown("dpad/up"));
            Assert.Equal(1, device.Get("leftStick").X, 0.01);
            world.Input.Rumble(1, 0.5f, 0.2f);
            Assert.Equal((65535, 32767), VirtualGamepad.Rumble);
        }
        Frame();
        Frame();
        Assert.DoesNotContain(world.Input.Devices, d => d.IsGamepad);
        Assert.False(device.IsDown("buttonSouth") || device.IsDown("dpad/up") || device.IsDown("leftStick"));
    }

    /// <summary>A stick is never quite still, and springs push it past its middle when it is let go.</summary>
    [Fact]
    public void Only_a_held_stick_pushes()
    {
        using var pad = new VirtualGamepad();
        Frame();
        int events = 0;
        world.Input.OnEvent += _ => events++;
        Assert.Equal([0, 0, 0.9f, 0.3f, 0, 0, 0, -0.6f], MoveLeftStick(pad, 0.08f, 0.3f, 0.9f, 0.3f, -0.3f, 0.15f, -0.08f, -0.6f));
        Assert.Equal(3, events);
    }

    [Theory]
    [InlineData("leftTrigger", false)]
    [InlineData("leftTrigger", true)]
    [InlineData("leftStick", true)]
    public void What_is_pushed_slowly_is_pressed_once(string control, bool isInOneFrame)
    {
        using var pad = new VirtualGamepad();
        Frame();
        int presses = 0;
        world.Input.OnEvent += device => presses += device.Get(control) == default ? 1 : 0;
        foreach (float push in (float[])[0.3f, 0.52f, 0.42f, 0.55f, 0.1f])
        {
            if (control == "leftStick") pad.Move(SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTX, push);
            else pad.Move(SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFT_TRIGGER, push * 2 - 1);
            if (!isInOneFrame) Frame();    // A fast gamepad reports several times in a frame.
        }

        Frame();
        Assert.Equal((1, default), (presses, world.Input.Devices.Single(d => d.IsGamepad).Get(control)));
    }

    [Fact]
    public void A_stick_moves_both_ways_at_once()
    {
        using var pad = new VirtualGamepad();
        Frame();
        int events = 0;
        world.Input.OnEvent += _ => events++;
        pad.Move((SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTX, 0.7f), (SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTY, 0.7f));
        Frame();
        Assert.Equal(1, events);
    }

    [Fact]
    public void Small_pushes_aim_except_while_the_stick_springs_back()
    {
        using var pad = new VirtualGamepad();
        Frame();
        var device = world.Input.Devices.Single(d => d.IsGamepad);
        var seen = new List<float>();
        foreach (var (milliseconds, x) in new[] { (1000, 0), (1010, 0.9f), (1500, 0), (1550, -0.3f), (1600, 0), (1900, -0.3f) })
        {
            SDL_Event e = default;
            e.type = (uint)SDL_EventType.SDL_EVENT_GAMEPAD_AXIS_MOTION;
            e.gaxis.which = pad.Id;
            e.gaxis.axis = (byte)SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHTX;
            e.gaxis.value = (short)(x * 32767);
            SDL_PushEvent(&e);
            e = default;
            e.type = (uint)SDL_EventType.SDL_EVENT_GAMEPAD_UPDATE_COMPLETE;
            e.gdevice.which = pad.Id;
            e.gdevice.timestamp = (ulong)milliseconds * 1_000_000;
            SDL_PushEvent(&e);
            Frame();
            seen.Add(MathF.Round(device.Get("rightStick").X, 1));
        }

        Assert.Equal([0, 0.9f, 0, 0, 0, -0.3f], seen);
    }

    [Fact]
    public void A_broken_axis_does_nothing_until_it_has_been_at_rest()
    {
        using var log = Log.Record();
        using var pad = new VirtualGamepad(leftX: 1);
        Frame();
        Assert.Equal([0, 0, 0, 0, 0.9f], MoveLeftStick(pad, 0.9f, 1, 0.9f, 0, 0.9f));
        Assert.Contains("leftx", Assert.Single(log.Entries).Message);
    }

    [Fact]
    public void A_worn_stick_that_rests_beside_its_middle_works_at_once()
    {
        using var pad = new VirtualGamepad(leftX: 0.3f);
        Frame();
        var device = world.Input.Devices.Single(d => d.IsGamepad);
        Assert.Equal(default, device.Get("leftStick"));
        pad.Move(SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTX, 0.9f);
        Frame();
        Assert.Equal(0.9f, device.Get("leftStick").X, 0.01);
    }

    [Fact]
    public void Buttons_do_what_is_printed_on_them()
    {
        using var pad = new VirtualGamepad(vendor: 0x057e, product: 0x2009);    // a Nintendo gamepad, with A at the right
        Frame();
        pad.Press(SDL_GamepadButton.SDL_GAMEPAD_BUTTON_EAST, true);
        Frame();
        Assert.True(world.Input.Devices.Single(d => d.IsGamepad).IsDown("buttonSouth"));
    }

    /// <summary>SDL releases both sides of a pad with such an axis, also the one that was not held.</summary>
    [Fact]
    public void A_directional_pad_that_is_an_axis_can_be_let_go()
    {
        using var pad = new VirtualGamepad(vendor: 1, mapping: "dpleft:-a0,dpright:+a0");
        Frame();
        var seen = new List<float>();
        foreach (float x in (float[])[1, 0, -1, 0])
        {
            pad.Move(SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTX, x);
            Frame();
            seen.Add(world.Input.Devices.Single(d => d.IsGamepad).Get("dpad").X);
        }

        Assert.Equal([1, 0, -1, 0], seen);
    }

    [Fact]
    public void A_trigger_that_is_a_button_counts_from_the_first_pull()
    {
        using var pad = new VirtualGamepad(vendor: 1, mapping: "leftx:a0,lefty:a1,lefttrigger:b0", leftX: null);
        Frame();
        pad.Press(SDL_GamepadButton.SDL_GAMEPAD_BUTTON_SOUTH, true);
        Frame();
        Assert.True(world.Input.Devices.Single(d => d.IsGamepad).IsDown("leftTrigger"));
    }

    [Fact]
    public void A_gamepad_that_nobody_touches_does_not_vibrate()
    {
        using var pad = new VirtualGamepad();
        Frame();
        pad.Press(SDL_GamepadButton.SDL_GAMEPAD_BUTTON_SOUTH, true);
        Push(SDL_Scancode.SDL_SCANCODE_W, down: true);
        Frame();
        world.Input.Rumble(1, 1, 1);
        Assert.Equal((0, 0), VirtualGamepad.Rumble);
    }

    [Fact]
    public void A_window_is_never_larger_than_the_monitor()
    {
        var monitor = window.Monitor;
        Assert.True(window.SetMode(FullScreenMode.Windowed, new(monitor.Width * 2, monitor.Height / 2)));
        Assert.InRange(window.Width, monitor.Width * 0.9f, monitor.Width);    // Windows has a frame at the sides.
        Assert.Equal(monitor.Height / 2, window.Height);
    }

    void Frame()
    {
        devices.Read();
        world.Step(0.016f);
    }

    /// <summary>Moves the stick sideways, a place each frame, and returns what the game sees.</summary>
    List<float> MoveLeftStick(VirtualGamepad pad, params float[] places)
    {
        var seen = new List<float>();
        foreach (float x in places)
        {
            pad.Move(SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTX, x);
            Frame();
            seen.Add(MathF.Round(world.Input.Devices.Single(d => d.IsGamepad).Get("leftStick").X, 1));
        }

        return seen;
    }

    void Push(SDL_Scancode key, bool down, bool isRepeat = false)
    {
        SDL_Event e = default;
        e.type = (uint)(down ? SDL_EventType.SDL_EVENT_KEY_DOWN : SDL_EventType.SDL_EVENT_KEY_UP);
        e.key.scancode = key;
        e.key.down = down;
        e.key.repeat = isRepeat;
        SDL_PushEvent(&e);
    }

    static void Push(SDL_EventType type, ulong finger, float x, float y)
    {
        SDL_Event e = default;
        e.type = (uint)type;
        e.tfinger.fingerID = (SDL_FingerID)finger;
        e.tfinger.x = x;
        e.tfinger.y = y;
        SDL_PushEvent(&e);
    }

    /// <summary>A gamepad that exists only in SDL.</summary>
    sealed class VirtualGamepad : IDisposable
    {
        readonly SDL_Joystick* joystick;

        /// <param name="leftX">Where its left stick is. Null if it does not tell before it is touched.</param>
        /// <param name="mapping">What its axes and buttons are, in SDL's words. It then holds for all gamepads of that vendor.</param>
        public VirtualGamepad(ushort vendor = 0, ushort product = 0, float? leftX = 0, string? mapping = null)
        {
            fixed (byte* name = "Test pad\0"u8)
            {
                var about = new SDL_VirtualJoystickDesc
                {
                    version = (uint)sizeof(SDL_VirtualJoystickDesc),
                    type = (ushort)SDL_JoystickType.SDL_JOYSTICK_TYPE_GAMEPAD,
                    vendor_id = vendor,
                    product_id = product,
                    naxes = 6,
                    nbuttons = 15,
                    axis_mask = 63,
                    button_mask = 0x7fff,
                    name = name,
                    Rumble = &OnRumble,
                };
                Id = SDL_AttachVirtualJoystick(&about);
            }
            if (mapping != null) Assert.True(SDL_SetGamepadMapping(Id, $"0,Test pad,{mapping}"));
            joystick = SDL_OpenJoystick(Id);
            if (leftX is { } x) Move((SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTX, x), (SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTY, 0));
        }

        public SDL_JoystickID Id { get; }

        public static (int Low, int High) Rumble { get; private set; }

        // Reports the change at once. Otherwise a press and its release in one frame would cancel out.
        public void Press(SDL_GamepadButton button, bool down)
        {
            SDL_SetJoystickVirtualButton(joystick, (int)button, down);
            SDL_UpdateJoysticks();
        }

        public void Move(SDL_GamepadAxis axis, float value) => Move((axis, value));

        public void Move(params ReadOnlySpan<(SDL_GamepadAxis Axis, float Value)> moves)
        {
            foreach (var (axis, value) in moves) SDL_SetJoystickVirtualAxis(joystick, (int)axis, (short)(value * 32767));
            SDL_UpdateJoysticks();
        }

        public void Dispose()
        {
            SDL_CloseJoystick(joystick);
            SDL_DetachVirtualJoystick(Id);
        }

        [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
        static SDLBool OnRumble(nint user, ushort low, ushort high)
        {
            Rumble = (low, high);
            return true;
        }
    }
}
