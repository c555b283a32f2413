namespace Kelvara.Tests.Engine;

public class InputTests : EngineTest
{
    const string Document = """
        { "version": 1, "name": "Test", "maps": [ { "name": "Play", "actions": [
            { "name": "Jump", "type": "Button" },
            { "name": "Move", "type": "PassThrough", "processors": "StickDeadzone" },
            { "name": "Aim", "type": "PassThrough" },
            { "name": "Turn", "type": "Button" },
            { "name": "Scroll", "type": "PassThrough" },
            { "name": "Back", "type": "Button" },
            { "name": "Click", "type": "PassThrough", "initialStateCheck": true },
            { "name": "Drag", "type": "PassThrough" } ],
          "bindings": [
            { "path": "<Keyboard>/space", "action": "Jump" }, { "path": "<Gamepad>/buttonSouth", "action": "Jump" },
            { "name": "Keys", "path": "2DVector", "action": "Move", "isComposite": true },
            { "name": "up", "path": "<Keyboard>/w", "action": "Move", "isPartOfComposite": true },
            { "name": "up", "path": "<Keyboard>/upArrow", "action": "Move", "isPartOfComposite": true },
            { "name": "right", "path": "<Keyboard>/d", "action": "Move", "isPartOfComposite": true },
            { "name": "left", "path": "<Gamepad>/leftStick/left", "action": "Move", "isPartOfComposite": true },
            { "name": "Stick", "path": "2DVector(mode=2)", "processors": "InvertVector2", "action": "Aim", "isComposite": true },
            { "name": "up", "path": "<Gamepad>/rightStick/up", "action": "Aim", "isPartOfComposite": true },
            { "name": "right", "path": "<Gamepad>/rightStick/right", "action": "Aim", "isPartOfComposite": true },
            { "name": "Axis", "path": "1DAxis", "processors": "Invert", "action": "Turn", "isComposite": true },
            { "name": "negative", "path": "<Keyboard>/q", "action": "Turn", "isPartOfComposite": true },
            { "name": "positive", "path": "<Keyboard>/e", "action": "Turn", "isPartOfComposite": true },
            { "name": "Axis", "path": "1DAxis", "action": "Scroll", "isComposite": true },
            { "name": "negative", "path": "<Gamepad>/rightStick/down", "action": "Scroll", "isPartOfComposite": true },
            { "name": "positive", "path": "<Gamepad>/rightStick/up", "action": "Scroll", "isPartOfComposite": true },
            { "path": "*/{Cancel}", "action": "Back" },
            { "path": "<Mouse>/leftButton", "action": "Click" }, { "path": "<Touchscreen>/touch*/press", "action": "Click" },
            { "path": "<Mouse>/delta", "processors": "InvertVector2", "action": "Drag" } ] } ] }
        """;

    readonly InputDevice keys, mouse, pad;
    readonly InputMap map;

    public InputTests()
    {
        keys = World.Input.Add(new(DeviceLayout.Keyboard));
        mouse = World.Input.Add(new(DeviceLayout.Mouse));
        pad = World.Input.Add(new(DeviceLayout.DualShockGamepad));
        var actions = InputActions.Parse(Document, World);
        map = actions.FindMap("Play");
        foreach (var action in actions)
        {
            action.Started += c => Calls.Add($"{action.Name}+");
            action.Performed += c => Calls.Add(FormattableString.Invariant($"{action.Name}({c.Value.X:0.##},{c.Value.Y:0.##})"));
            action.Canceled += c => Calls.Add($"{action.Name}-");
        }
        map.Enable();
    }

    [Fact]
    public void Devices_become_actions()
    {
        var cases = new (string Expected, Action Do)[]
        {
            ("Jump+ Jump(1,0) Jump-", () => keys.Tap("space")),
            ("Jump+ Jump(1,0)", () => keys.Press("space")),
            ("", () => pad.Press("buttonSouth")),                       // it is down already
            ("", () => keys.Release("space")),
            ("Jump-", () => pad.Release("buttonSouth")),
            ("Move(0,1)", () => keys.Press("w")),
            ("Move(0.71,0.71)", () => keys.Press("d")),
            ("", () => keys.Press("upArrow")),
            ("Move(1,0)", () =>
            {
                keys.Release("w");
                keys.Release("upArrow");
            }),
            ("Move(0,0)", () => pad.Set("leftStick", new Vector2(-0.9f, 0))),
            ("Move(-1,0)", () => keys.Release("d")),
            ("Aim(-0.9,-0.25)", () => pad.Set("rightStick", new Vector2(0.9f, 0.25f))),
            ("Aim(-0.25,-0.9) Scroll(1,0)", () => pad.Set("rightStick", new Vector2(0.25f, 0.9f))),
            ("Turn+ Turn(1,0)", () => keys.Press("q")),
            ("Turn-", () => keys.Press("e")),                           // both held: nothing
            ("Turn+ Turn(-1,0)", () => keys.Release("q")),
            ("Back+ Back(1,0) Back-", () => keys.Tap("escape")),
            ("Back+ Back(1,0)", () => pad.Press("buttonEast")),
            ("Drag(-3,2)", () => mouse.Set("delta", new Vector2(3, -2))),
            ("Drag(0,0)", () => { }),
            ("", () => { }),
            ("Jump+ Jump(1,0)", () => keys.Press("space")),
            ("Jump- Move(0,0) Turn- Back- Click- Drag-", () => { map.Disable(); }),
        };
        cases[^1].Expected = "Jump- Move- Aim- Turn- Scroll- Back- Drag-";
        for (int i = 0; i < cases.Length; i++)
        {
            cases[i].Do();
            World.Step(Frame);
            Assert.Equal($"{i}: {cases[i].Expected}", $"{i}: {Take()}");
        }
    }

    [Fact]
    public void What_is_held_when_a_map_goes_on_counts_only_where_the_action_asks_for_it()
    {
        map.Disable();
        keys.Press("space");
        mouse.Press("leftButton");
        World.Step(Frame);
        map.Enable();
        Assert.Equal("Click(1,0)", Take());
        keys.Release("space");
        World.Step(Frame);
        Assert.Equal("", Take());
        keys.Press("space");
        World.Step(Frame);
        Assert.Equal("Jump+ Jump(1,0)", Take());
    }

    [Fact]
    public void The_key_that_switches_a_map_on_does_nothing_in_it()
    {
        var other = InputActions.Parse(Document, World);
        other.FindAction("Back")!.Performed += _ => Calls.Add("again");
        map.Find("Back")!.Performed += _ =>
        {
            map.Disable();
            other.Enable();
        };
        keys.Press("escape");
        World.Step(Frame);
        Assert.Equal("Back+ Back(1,0) Back-", Take());
        keys.Release("escape");
        keys.Press("escape");
        World.Step(Frame);
        Assert.Equal("again", Take());
    }
}
