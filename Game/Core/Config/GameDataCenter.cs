using Kelvara.Online;

namespace Kelvara.Core;

/// <summary>Gives access to all config databases. The content is loaded once, at startup or on first use.</summary>
public static class GameDataCenter
{
    static GameContent? content;

    public static ItemConfigDatabase ItemConfigDatabase => field ??= new(Assets);
    public static CharacterConfigDatabase CharacterConfigDatabase => field ??= new(Assets, GameConfig);
    public static WeaponConfigDatabase WeaponConfigDatabase => field ??= new(Assets);
    public static WeaponAugmentConfigDatabase WeaponAugmentConfigDatabase => field ??= new(Assets);
    public static GodsTrailsConfigDatabase GodsTrailsConfigDatabase => field ??= new(Assets);
    public static PermaStatItemDatabase PermaStatItemDatabase => field ??= new(Assets);

    public static GameConfigSO GameConfig => field ??= Assets.All<GameConfigSO>().Single();
    public static Assets Assets => Content.Assets;
    public static Balance Balance => Content.Balance;

    /// <summary>The month's leaderboard as last fetched.</summary>
    public static LeaderboardData? leaderboardData { get; set; }

    /// <summary>Holds the player's own ranked runs.</summary>
    public static LeaderboardResponse? localLeaderboardResponse { get; set; }

    static GameContent Content => content ??= GameContent.Load(ContentFolder.Path);

    /// <summary>Loads the content at startup, so that invalid content stops the program there with a list of all errors.</summary>
    public static void Load() => content = GameContent.Load(ContentFolder.Path);

    public static void ClearAllData()
    {
        leaderboardData = null;
        localLeaderboardResponse = null;
    }
}
