namespace Kelvara.Core;

/// <summary>Where the game finds its definitions. They are read from the content once, on first use or when the program starts.</summary>
public static class GameDataCenter
{
    public static Balance Balance => field ??= GameContent.LoadBalance();
    public static Assets Assets => field ??= GameContent.Load();
    public static GameConfigSO GameConfig => field ??= Assets.All<GameConfigSO>().Single();
    public static ItemConfigDatabase ItemConfigDatabase => field ??= new(Assets);
    public static CharacterConfigDatabase CharacterConfigDatabase => field ??= new(Assets, GameConfig);
    public static WeaponConfigDatabase WeaponConfigDatabase => field ??= new(Assets);
    public static WeaponAugmentConfigDatabase WeaponAugmentConfigDatabase => field ??= new(Assets);
    public static GodsTrailsConfigDatabase GodsTrailsConfigDatabase => field ??= new(Assets);
    public static PermaStatItemDatabase PermaStatItemDatabase => field ??= new(Assets);
}
