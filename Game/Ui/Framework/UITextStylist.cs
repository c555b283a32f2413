using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Player;

namespace Kelvara.Ui;

/// <summary>Gives texts the signs they show in line: keys and buttons of the device in use, damage and stat icons.</summary>
public sealed class UITextStylist : Component
{
    public enum SpriteAssetType { Default = 0, IconInput = 1, IconDamage = 2, IconGameInfo = 3 }

    static readonly Dictionary<string, (string Keyboard, string Pad)> glyphs = new()
    {
        ["Submit"] = ("key_Space", "xbox_ButtonSouth"),
        ["Cancel"] = ("key_Escape", "xbox_ButtonEast"),
        ["Reset"] = ("key_R", "xbox_ButtonNorth"),
        ["Reroll"] = ("key_R", "xbox_ButtonNorth"),
        ["Toggle Lock State"] = ("key_Q", "xbox_ButtonWest"),
        ["Toggle Stat Menu"] = ("key_F", "xbox_RightTrigger"),
        ["Dash"] = ("key_Space", "xbox_ButtonSouth"),
        ["UseSkill"] = ("key_E", "xbox_ButtonEast"),
    };

    /// <summary>The picture of the key or button that performs an action on the device in use.</summary>
    public static Sprite? GlyphOf(string action)
    {
        if (!glyphs.TryGetValue(action, out var glyph)) return null;
        var device = CoreGameManager.hasInstance ? CoreGameManager.Instance.InputManager.CurrentDevice : Device.Keyboard;
        return device is Device.XboxController or Device.Ps4Controller ? glyph.Pad : glyph.Keyboard;
    }
}
