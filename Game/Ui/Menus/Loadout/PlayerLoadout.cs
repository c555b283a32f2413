using Kelvara.Core;
using Kelvara.Gods;
using Kelvara.Items;

namespace Kelvara.Ui;

/// <summary>What the player takes into a run.</summary>
public enum PlayerLoadout { Character = 0, Weapon = 1, GodsTrails = 2 }

public static class PlayerLoadoutExtensions
{
    /// <summary>Returns the translated heading of this kind's list.</summary>
    public static string ToDescriptionString(this PlayerLoadout kind) => kind switch
    {
        PlayerLoadout.Character => LocalizeManager.Get("general.characters"),
        PlayerLoadout.Weapon => LocalizeManager.Get("general.weapons"),
        PlayerLoadout.GodsTrails => LocalizeManager.Get("general.godTrails"),
        _ => "",
    };
}

/// <summary>The player's last chosen character, weapon and god. Falls back to
/// the first of each kind if none is saved or it no longer exists.</summary>
public static class RecentLoadout
{
    public const string CharacterKey = PreferenceKeys.RecentCharacter, WeaponKey = PreferenceKeys.RecentWeapon, GodKey = PreferenceKeys.RecentGod;

    public static PlayerCharacterConfigSO Character => Find(GameDataCenter.CharacterConfigDatabase.GetAll(), CharacterKey);
    public static WeaponConfigSO Weapon => Find(GameDataCenter.WeaponConfigDatabase.GetAll(), WeaponKey);
    public static GodsTrailsSO God => Find(GameDataCenter.GodsTrailsConfigDatabase.GetAll(), GodKey);

    static T Find<T>(List<T> all, string key) where T : Asset => all.Find(element => element.Id == World.Current.Preferences.GetString(key)) ?? all[0];
}
