namespace Kelvara.Ui;

/// <summary>Maps the control paths of one kind of input device to their glyph sprites.</summary>
public abstract class GlyphTable(string prefix, IReadOnlyDictionary<string, string> names)
{
    readonly SpriteAsset _spriteAsset = new(prefix);

    public SpriteAsset GetSpriteAsset() => _spriteAsset;

    /// <summary>Returns the glyph's sprite name for a control path, or an empty string if the control has none.</summary>
    public string GetAssetName(string controlPath) => names.GetValueOrDefault(controlPath, "");
}

public sealed class KeyboardAndMouseSpriteAsset() : GlyphTable("key_", new Dictionary<string, string>(MouseSpriteAsset.Names)
{
    ["<Keyboard>/w"] = "W",
    ["<Keyboard>/a"] = "A",
    ["<Keyboard>/s"] = "S",
    ["<Keyboard>/d"] = "D",
    ["<Keyboard>/e"] = "E",
    ["<Keyboard>/q"] = "Q",
    ["<Keyboard>/r"] = "R",
    ["<Keyboard>/c"] = "C",
    ["<Keyboard>/f"] = "F",
    ["<Keyboard>/1"] = "Number1",
    ["<Keyboard>/2"] = "Number2",
    ["<Keyboard>/upArrow"] = "UpArrow",
    ["<Keyboard>/leftArrow"] = "LeftArrow",
    ["<Keyboard>/rightArrow"] = "RightArrow",
    ["<Keyboard>/downArrow"] = "DownArrow",
    ["<Keyboard>/space"] = "Space",
    ["*/{Submit}"] = "Enter",
    ["<Keyboard>/escape"] = "Escape",
    ["*/{Cancel}"] = "Escape",
});

public sealed class MouseSpriteAsset() : GlyphTable("", Names)
{
    internal static readonly Dictionary<string, string> Names = new()
    {
        ["<Mouse>/leftButton"] = "mouse_LeftButton",
        ["<Mouse>/middleButton"] = "mouse_MiddleButton",
        ["<Mouse>/rightButton"] = "mouse_RightButton",
        ["<Mouse>/scroll"] = "mouse_Scroll",
    };
}

public sealed class GamepadSpriteAsset(string prefix) : GlyphTable(prefix, names)
{
    static readonly Dictionary<string, string> names = new()
    {
        ["<Gamepad>/buttonSouth"] = "ButtonSouth",
        ["*/{Submit}"] = "ButtonSouth",
        ["<Gamepad>/buttonNorth"] = "ButtonNorth",
        ["<Gamepad>/buttonEast"] = "ButtonEast",
        ["*/{Cancel}"] = "ButtonEast",
        ["<Gamepad>/buttonWest"] = "ButtonWest",
        ["<Gamepad>/start"] = "ButtonStart",
        ["<Gamepad>/select"] = "ButtonSelect",
        ["<Gamepad>/leftTrigger"] = "LeftTrigger",
        ["<Gamepad>/rightTrigger"] = "RightTrigger",
        ["<Gamepad>/leftShoulder"] = "LeftShoulder",
        ["<Gamepad>/rightShoulder"] = "RightShoulder",
        ["<Gamepad>/dpad/down"] = "DpadDown",
        ["<Gamepad>/dpad/up"] = "DpadUp",
        ["<Gamepad>/dpad/left"] = "DpadLeft",
        ["<Gamepad>/dpad/right"] = "DpadRight",
        ["<Gamepad>/leftStick/down"] = "LeftStickDown",
        ["<Gamepad>/leftStick/up"] = "LeftStickUp",
        ["<Gamepad>/rightStick/down"] = "RightStickDown",
        ["<Gamepad>/rightStick/up"] = "RightStickUp",
    };
}

/// <summary>The glyph tables of all devices.</summary>
public sealed class InputSpriteBindingData
{
    public KeyboardAndMouseSpriteAsset KeyboardAndMouse { get; } = new();
    public MouseSpriteAsset Mouse { get; } = new();
    public GamepadSpriteAsset Xbox { get; } = new("xbox_");
    public GamepadSpriteAsset PS4 { get; } = new("ps4_");
}
