using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Player;

namespace Kelvara.Ui;

/// <summary>Says whether a binding is shown as an icon, as text or as both, and on which side the icon is.</summary>
public readonly record struct ElementVisibility(bool IsShowIcon, bool IsShowText, bool IconOnLeft);

/// <summary>Provides the inline sprites of texts: keys and buttons of the current device, damage icons and stat icons.</summary>
public sealed class UITextStylist : Component
{
    public enum SpriteAssetType { Default = 0, IconInput = 1, IconDamage = 2, IconGameInfo = 3 }

    static readonly InputSpriteBindingData _inputSpriteData = new();
    static readonly SpriteAsset _iconDamageSpriteAsset = new(""), _iconGameInfoSpriteAsset = new("");
    PlayerControls? definition;

    /// <summary>Every binding of the game's actions, in their order.</summary>
    public IEnumerable<InputBinding> Bindings => (definition ??= new()).bindings;

    public static Device CurrentDevice => CoreGameManager.hasInstance ? GameCore.InputManager.CurrentDevice : Device.Keyboard;

    /// <summary>True while the player uses a touch screen, which has no keys to show and cannot point without pressing.</summary>
    public static bool UsesTouch => CoreGameManager.hasInstance && GameCore.InputManager.UsesTouch;

    public static SpriteAsset GetInputSpriteAsset(Device device) => TableOf(device).GetSpriteAsset();

    public static void UpdateSpriteAsset(Text text, Device device) => text.Sprites = GetInputSpriteAsset(device);

    public static void UpdateSpriteAsset(Text text, SpriteAssetType type) => text.Sprites = type switch
    {
        SpriteAssetType.IconGameInfo => _iconGameInfoSpriteAsset,
        SpriteAssetType.IconDamage => _iconDamageSpriteAsset,
        SpriteAssetType.IconInput => GetInputSpriteAsset(CurrentDevice),
        _ => text.Sprites,
    };

    /// <summary>Returns the rich text for one binding: its sprite tag, its name or both.</summary>
    public static string GetInputStylishText(Device device, string controlPath, string displayText, ElementVisibility visibility)
    {
        string icon = visibility.IsShowIcon ? $"<sprite name=\"{TableOf(device).GetAssetName(controlPath)}\">" : "";
        if (!visibility.IsShowText) return icon;
        string gap = icon.Length > 0 ? " " : "";
        return visibility.IconOnLeft ? icon + gap + displayText : displayText + gap + icon;
    }

    /// <summary>The picture of the key or button that performs an action on the device in use.</summary>
    public Sprite? GlyphOf(string action)
    {
        var device = CurrentDevice == Device.Pointer ? Device.Keyboard : CurrentDevice;    // a mouse player also has a keyboard
        var table = TableOf(device);
        foreach (var binding in Bindings)
            if (binding.Action == action && table.GetAssetName(binding.Path) is { Length: > 0 } sign) return SignOf(table, sign);
        return null;
    }

    static Sprite SignOf(GlyphTable table, string sign) => sign.Contains('_') ? Sprite.Get(sign) : table.GetSpriteAsset().Get(sign);

    static GlyphTable TableOf(Device device) => device switch
    {
        Device.Pointer => _inputSpriteData.Mouse,
        Device.XboxController => _inputSpriteData.Xbox,
        Device.Ps4Controller => _inputSpriteData.PS4,
        _ => _inputSpriteData.KeyboardAndMouse,
    };
}
