namespace Kelvara.Online;

/// <summary>The game service of a PC store: its sign-in and its achievements.</summary>
public sealed class PcStoreServiceObject : BaseGameServiceObject
{
    public const string LogMarker = "[OnlineServices]";

    public PcStoreServiceObject(IStoreSdk sdk, PcStoreServiceConfigSO config, IReadOnlyList<string> commandLine)
    {
        loginManager = new(sdk, commandLine) { gameServiceObject = this, storeServiceConfig = config };
        achievementManager = new() { storeLoginManager = loginManager };
    }

    public PcStoreLoginManager loginManager { get; }
    public PcStoreAchievementManager achievementManager { get; }

    public override bool AreAchievementsReady => achievementManager.IsCacheReady;

    /// <summary>The login begins as soon as this object is in the world.</summary>
    protected override void OnCreate()
    {
        Object.Add(loginManager);
        Object.Add(achievementManager);
    }

    public override void UnlockAchievement(AchievementType achievement) => achievementManager.UnlockAchievement(achievement);

    public override IEnumerator<Wait> IsAchievementUnlocked(AchievementType achievement, Action<bool>? answer)
    {
        answer?.Invoke(achievementManager.IsAchievementUnlocked(achievement));
        yield break;
    }

    public override bool IsGameServerValid() => loginManager.GetUserInfoData() != null;
    public override string? GetUserId() => loginManager.GetUserInfoData()?.AccountId;
    public override string? GetUserDisplayName() => loginManager.GetUserInfoData()?.DisplayName;
    public override string? GetUserCountry() => loginManager.GetUserInfoData()?.Country;
}
