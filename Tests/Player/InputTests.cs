using Kelvara.Player;

namespace Kelvara.Tests.Player;

/// <summary>The devices with the game's own bindings.</summary>
public class InputTests
{
    readonly World world = new();
    readonly PlayerControls controls;
    readonly Dictionary<string, InputDevice> devices = [];

    public InputTests()
    {
        controls = new();
        foreach (var layout in Enum.GetValues<DeviceLayout>()) devices[layout.ToString()] = world.Input.Add(new(layout));
        devices["Gamepad"] = devices["XInputController"];
        devices["Pointer"] = devices["Mouse"];
        devices["*"] = devices["Keyboard"];
    }

    /// <summary>True for bindings of devices that the game does not support.</summary>
    static bool IsMissing(InputBinding binding) => binding.Path.StartsWith("<XRController>", StringComparison.Ordinal);

    [Fact]
    public void Every_binding_drives_its_action()
    {
        controls.Enable();
        var silent = new List<string>();
        foreach (var map in controls.asset.Maps)
        {
            foreach (var binding in map.Bindings.Where(b => !b.IsComposite && !IsMissing(b)))
            {
                var action = map.Find(binding.Action)!;
                bool isHeard = false;
                action.Performed += Hear;
                Move(binding.Path);
                action.Performed -= Hear;
                if (!isHeard) silent.Add($"{map.Name}/{binding.Action}: {binding.Path}");

                void Hear(InputContext context) => isHeard = true;
            }
        }

        Faults.AssertNone(silent);
        Assert.Equal((8, 21), (controls.Gameplay.Get().Actions.Count, controls.UI.Get().Actions.Count));
    }

    [Theory]
    [InlineData("Keyboard", "q", "Rotate", 1)]
    [InlineData("Keyboard", "e", "Rotate", -1)]
    [InlineData("Gamepad", "leftTrigger", "Rotate", 1)]
    [InlineData("Keyboard", "upArrow", "Vertical Scrolling", -1)]
    [InlineData("Keyboard", "downArrow", "Vertical Scrolling", 1)]
    public void Inverted_actions_read_the_other_way(string device, string control, string action, float value)
    {
        controls.UI.Enable();
        devices[device].Press(control);
        world.Step(0.01f);
        Assert.Equal(value, controls.FindAction("UI/" + action)!.Value.X);
    }

    [Fact]
    public void The_cursor_hides_from_the_keys_and_comes_back_where_it_was()
    {
        var input = new InputManager();
        devices["Mouse"].Set("position", new Vector2(300, 200));
        Step(0.5f);
        devices["Keyboard"].Tap("d");
        Step(0.01f);
        Assert.False(input.IsCursorVisible);
        devices["Mouse"].Set("delta", new Vector2(1, 0));    // locking the cursor causes one
        Step(0.01f);
        Assert.False(input.IsCursorVisible);
        devices["Mouse"].Set("delta", new Vector2(2, 0));
        Step(0.01f);
        Assert.True(input.IsCursorVisible);
        Assert.Equal(new Vector2(300, 200), world.Input.Cursor.MoveTo);
        input.Dispose();

        void Step(float seconds)
        {
            for (; seconds > 0; seconds -= 0.05f)
            {
                world.Step(MathF.Min(seconds, 0.05f));
                input.Tick();
            }
        }
    }

    [Fact]
    public void The_device_in_use_is_known()
    {
        var input = new InputManager();
        var changes = new List<Device>();
        input.OnDeviceChange += changes.Add;
        input.EnableGameplayActions(isSetByPlayerController: true);
        foreach (var (device, control) in new[]
        {
            ("Keyboard", "space"),
            ("Keyboard", "space"),
            ("XInputController", "buttonSouth"),
            ("DualShockGamepad", "buttonSouth"),
            ("Mouse", "leftButton"),
        })
        {
            devices[device].Tap(control);
            world.Step(0.01f);
        }

        input.Dispose();
        Assert.Equal([Device.Keyboard, Device.XboxController, Device.Ps4Controller, Device.Pointer], changes);
    }

    [Fact]
    public void Only_a_new_touch_changes_to_the_touch_screen()
    {
        var input = new InputManager();
        input.EnableGameplayActions(isSetByPlayerController: true);
        InputDevice screen = devices["Touchscreen"], keyboard = devices["Keyboard"];
        Finger thumb = Finger.All[0], other = Finger.All[1];
        (Action Use, bool IsTouch)[] steps =
        [
            (() => thumb.Touch(screen, new(50, 50)), true),
            (() => keyboard.Press("w"), false),
            (() => thumb.Touch(screen, new(60, 50)), false),
            (input.EnableUIActions, false),
            (() => other.Touch(screen, new(90, 50)), true),
            (() => keyboard.Release("w"), true),
            (() => devices["Gamepad"].Set("leftStick", Vector2.UnitX), false),
            (() => thumb.Lift(screen), false),
        ];
        var seen = new List<bool>();
        foreach (var (use, _) in steps)
        {
            use();
            world.Step(0.01f);
            input.Tick();
            seen.Add(input.UsesTouch);
        }

        input.Dispose();
        Assert.Equal(steps.Select(static step => step.IsTouch), seen);
    }

    void Move(string path)
    {
        string[] parts = path.Split('/', 2);
        var device = devices[parts[0].Trim('<', '>')];
        string control = parts[1].Replace("*", "0").Replace("{Cancel}", "escape");
        // Sides of a stick are moved by moving the stick.
        (control, var value) = control.Split('/') is ["leftStick" or "rightStick" or "dpad", var side]
            ? (control.Split('/')[0], side switch { "up" => Vector2.UnitY, "down" => -Vector2.UnitY, "left" => -Vector2.UnitX, _ => Vector2.UnitX })
            : (control, Vector2.UnitX);
        device.Set(control, value);
        world.Step(0.01f);
        device.Set(control, default(Vector2));
        world.Step(0.01f);
    }
}
