using SDL;
using static SDL.SDL3;

namespace Kelvara.Desktop;

/// <summary>Maps SDL's scancodes and gamepad buttons to the control names used in input bindings.</summary>
static unsafe class KeyNames
{
    static readonly Dictionary<SDL_Scancode, string> keys = Build();

    static readonly Dictionary<SDL_GamepadButton, string> buttons = new()
    {
        [SDL_GamepadButton.SDL_GAMEPAD_BUTTON_SOUTH] = "buttonSouth",
        [SDL_GamepadButton.SDL_GAMEPAD_BUTTON_EAST] = "buttonEast",
        [SDL_GamepadButton.SDL_GAMEPAD_BUTTON_WEST] = "buttonWest",
        [SDL_GamepadButton.SDL_GAMEPAD_BUTTON_NORTH] = "buttonNorth",
        [SDL_GamepadButton.SDL_GAMEPAD_BUTTON_LEFT_SHOULDER] = "leftShoulder",
        [SDL_GamepadButton.SDL_GAMEPAD_BUTTON_RIGHT_SHOULDER] = "rightShoulder",
        [SDL_GamepadButton.SDL_GAMEPAD_BUTTON_LEFT_STICK] = "leftStickPress",
        [SDL_GamepadButton.SDL_GAMEPAD_BUTTON_RIGHT_STICK] = "rightStickPress",
        [SDL_GamepadButton.SDL_GAMEPAD_BUTTON_START] = "start",
        [SDL_GamepadButton.SDL_GAMEPAD_BUTTON_BACK] = "select",
    };

    public static string? Find(SDL_Scancode key) => keys.GetValueOrDefault(key);
    public static string? Find(SDL_GamepadButton button) => buttons.GetValueOrDefault(button);

    /// <summary>Returns the button with the print that Xbox gamepads have at this place. Nintendo's have A and B, and X and Y, the other way round.</summary>
    public static SDL_GamepadButton AsPrinted(SDL_Gamepad* pad, SDL_GamepadButton button) => SDL_GetGamepadButtonLabel(pad, button) switch
    {
        SDL_GamepadButtonLabel.SDL_GAMEPAD_BUTTON_LABEL_A => SDL_GamepadButton.SDL_GAMEPAD_BUTTON_SOUTH,
        SDL_GamepadButtonLabel.SDL_GAMEPAD_BUTTON_LABEL_B => SDL_GamepadButton.SDL_GAMEPAD_BUTTON_EAST,
        SDL_GamepadButtonLabel.SDL_GAMEPAD_BUTTON_LABEL_X => SDL_GamepadButton.SDL_GAMEPAD_BUTTON_WEST,
        SDL_GamepadButtonLabel.SDL_GAMEPAD_BUTTON_LABEL_Y => SDL_GamepadButton.SDL_GAMEPAD_BUTTON_NORTH,
        _ => button,
    };

    /// <summary>Returns what is printed on a letter key of this keyboard. Keys keep their place on all keyboards, but a French one has A where others
    /// have Q. Letters that are not Latin share their key with a Latin one.</summary>
    public static string PrintOn(char letter) =>
        SDL_GetKeyName(SDL_GetKeyFromScancode(SDL_Scancode.SDL_SCANCODE_A + (letter - 'A'), SDL_Keymod.SDL_KMOD_NONE, true)) switch
        {
            "," => "Comma",
            "." => "Period",
            "'" => "Quote",
            var print => print ?? "",
        };

    static Dictionary<SDL_Scancode, string> Build()
    {
        var names = new Dictionary<SDL_Scancode, string>
        {
            [SDL_Scancode.SDL_SCANCODE_0] = "0",
            [SDL_Scancode.SDL_SCANCODE_RETURN] = "enter",
            [SDL_Scancode.SDL_SCANCODE_KP_ENTER] = "numpadEnter",
            [SDL_Scancode.SDL_SCANCODE_ESCAPE] = "escape",
            [SDL_Scancode.SDL_SCANCODE_BACKSPACE] = "backspace",
            [SDL_Scancode.SDL_SCANCODE_DELETE] = "delete",
            [SDL_Scancode.SDL_SCANCODE_TAB] = "tab",
            [SDL_Scancode.SDL_SCANCODE_SPACE] = "space",
            [SDL_Scancode.SDL_SCANCODE_UP] = "upArrow",
            [SDL_Scancode.SDL_SCANCODE_DOWN] = "downArrow",
            [SDL_Scancode.SDL_SCANCODE_LEFT] = "leftArrow",
            [SDL_Scancode.SDL_SCANCODE_RIGHT] = "rightArrow",
            [SDL_Scancode.SDL_SCANCODE_HOME] = "home",
            [SDL_Scancode.SDL_SCANCODE_END] = "end",
            [SDL_Scancode.SDL_SCANCODE_PAGEUP] = "pageUp",
            [SDL_Scancode.SDL_SCANCODE_PAGEDOWN] = "pageDown",
            [SDL_Scancode.SDL_SCANCODE_LSHIFT] = "leftShift",
            [SDL_Scancode.SDL_SCANCODE_RSHIFT] = "rightShift",
            [SDL_Scancode.SDL_SCANCODE_LCTRL] = "leftCtrl",
            [SDL_Scancode.SDL_SCANCODE_RCTRL] = "rightCtrl",
            [SDL_Scancode.SDL_SCANCODE_LALT] = "leftAlt",
            [SDL_Scancode.SDL_SCANCODE_RALT] = "rightAlt",
            [SDL_Scancode.SDL_SCANCODE_MINUS] = "minus",
            [SDL_Scancode.SDL_SCANCODE_EQUALS] = "equals",
            [SDL_Scancode.SDL_SCANCODE_COMMA] = "comma",
            [SDL_Scancode.SDL_SCANCODE_PERIOD] = "period",
            [SDL_Scancode.SDL_SCANCODE_SLASH] = "slash",
            [SDL_Scancode.SDL_SCANCODE_GRAVE] = "backquote",
        };
        for (int i = 0; i < 26; i++) names[SDL_Scancode.SDL_SCANCODE_A + i] = ((char)('a' + i)).ToString();
        for (int i = 0; i < 9; i++) names[SDL_Scancode.SDL_SCANCODE_1 + i] = ((char)('1' + i)).ToString();
        for (int i = 0; i < 12; i++) names[SDL_Scancode.SDL_SCANCODE_F1 + i] = $"f{i + 1}";
        return names;
    }
}
