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
        using (var pad = new VirtualGamepad())
        {
            Frame();
            pad.Press(SDL_GamepadButton.SDL_GAMEPAD_BUTTON_SOUTH, true);
            pad.Press(SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_UP, true);
            pad.Move(SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTX, 1);
            Frame();
            var device = world.Input.Devices.Single(d => d.IsGamepad);
            Assert.True(device.IsDown("buttonSouth") && device.IsDown("dpad/up"));
            Assert.Equal(1, device.Get("leftStick").X, 0.01);
            world.Input.Rumble(1, 0.5f, 0.2f);
            Assert.Equal((65535, 32767), VirtualGamepad.Rumble);
        }
        Frame();
        Frame();
        Assert.DoesNotContain(world.Input.Devices, d => d.IsGamepad);
    }

    [Fact]
    public void A_window_is_never_larger_than_the_monitor()
    {
        var monitor = window.Monitor;
        Assert.True(window.SetMode(FullScreenMode.Windowed, new(monitor.Width * 2, monitor.Height / 2)));
        Assert.Equal((monitor.Width, monitor.Height / 2), (window.Width, window.Height));
    }

    void Frame()
    {
        devices.Read();
        world.Step(0.016f);
    }

    void Push(SDL_Scancode key, bool down)
    {
        SDL_Event e = default;
        e.type = (uint)(down ? SDL_EventType.SDL_EVENT_KEY_DOWN : SDL_EventType.SDL_EVENT_KEY_UP);
        e.key.scancode = key;
        e.key.down = down;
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
        readonly SDL_JoystickID id;
        readonly SDL_Joystick* joystick;

        public VirtualGamepad()
        {
            fixed (byte* name = "Test pad\0"u8)
            {
                var about = new SDL_VirtualJoystickDesc
                {
                    version = (uint)sizeof(SDL_VirtualJoystickDesc),
                    type = (ushort)SDL_JoystickType.SDL_JOYSTICK_TYPE_GAMEPAD,
                    naxes = 6,
                    nbuttons = 15,
                    axis_mask = 63,
                    button_mask = 0x7fff,
                    name = name,
                    Rumble = &OnRumble,
                };
                id = SDL_AttachVirtualJoystick(&about);
            }
            joystick = SDL_OpenJoystick(id);
        }

        public static (int Low, int High) Rumble { get; private set; }

        // Reports the change at once. Otherwise a press and its release in one frame would cancel out.
        public void Press(SDL_GamepadButton button, bool down)
        {
            SDL_SetJoystickVirtualButton(joystick, (int)button, down);
            SDL_UpdateJoysticks();
        }

        public void Move(SDL_GamepadAxis axis, float value)
        {
            SDL_SetJoystickVirtualAxis(joystick, (int)axis, (short)(value * 32767));
            SDL_UpdateJoysticks();
        }

        public void Dispose()
        {
            SDL_CloseJoystick(joystick);
            SDL_DetachVirtualJoystick(id);
        }

        [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
        static SDLBool OnRumble(nint user, ushort low, ushort high)
        {
            Rumble = (low, high);
            return true;
        }
    }
}
