namespace Kelvara.Core;

/// <summary>The keys of the stored preferences that more than one class reads or writes.</summary>
public static class PreferenceKeys
{
    public const string AttackRangeIndicator = "ATTACK_RANGE_INDICATOR";
    public const string AutoAim = "AUTO_AIM";
    public const string AutoGod = "AUTO_GOD";
    public const string Bloom = "HDR_KEY";
    public const string DamageNumbers = "TEXT_DAMAGE_KEY";
    public const string RecentCharacter = "RecentCharacter";
    public const string RecentGod = "RecentGod";
    public const string RecentWeapon = "RecentWeapon";
    public const string ScreenShake = "SCREEN_SHAKE_KEY";
    public const string TutorialShown = "UI_TUTORIAL_DISPLAY";
    public const string Vibration = "DEVICE_SHAKE_KEY";
}
