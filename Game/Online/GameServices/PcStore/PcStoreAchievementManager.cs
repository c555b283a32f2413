using Kelvara.Core;

namespace Kelvara.Online;

/// <summary>Loads the player's achievements from the store after the sign-in, and unlocks them there.</summary>
public sealed class PcStoreAchievementManager : Component
{
    const string Marker = PcStoreServiceObject.LogMarker;

    readonly Dictionary<string, bool> _achievementStatusCache = [];    // as of the sign-in: unlocks do not change it
    IStoreAchievements? _achievementsInterface;
    string? _localUserId;
    bool _isCacheReady;

    public required PcStoreLoginManager storeLoginManager { get; init; }
    public bool IsCacheReady => _isCacheReady;

    protected override void OnEnable() => ActionManager.OnGameServiceSuccess += QueryAchievements;
    protected override void OnDisable() => ActionManager.OnGameServiceSuccess -= QueryAchievements;

    public void UnlockAchievement(AchievementType achievement)
    {
        if (_achievementsInterface == null || _localUserId == null)
        {
            Log.Error($"{Marker} Achievements interface not ready or user not logged in.");
            return;
        }

        _achievementsInterface.Unlock(_localUserId, [achievement.ToString()], static (result, count) =>
        {
            // The rules repeat an unlock whenever its condition holds, so only news is logged.
            if (result != StoreResult.Success) Log.Error($"{Marker} Failed to unlock achievement: {result}");
            else if (count > 0) Log.Info($"{Marker} Achievements unlocked: {count}");
        });
    }

    public bool IsAchievementUnlocked(AchievementType achievement)
    {
        if (!_isCacheReady)
        {
            Log.Warning($"{Marker} Achievement cache is not ready yet. Querying in progress or failed.");
            return false;
        }

        bool isUnlocked = _achievementStatusCache.GetValueOrDefault(achievement.ToString());
        Log.Info($"{Marker} Is {achievement} unlocked? {isUnlocked}");
        return isUnlocked;
    }

    void QueryAchievements()
    {
        Log.Info($"{Marker} Querying achievements.");
        _localUserId = storeLoginManager.GetProductUserId();
        _achievementsInterface = storeLoginManager.GetAchievementsInterface();
        _achievementsInterface?.QueryDefinitions(_localUserId ?? "", QueryPlayerAchievements);
    }

    void QueryPlayerAchievements(StoreResult definitions)
    {
        if (definitions != StoreResult.Success)
        {
            Log.Error($"{Marker} Failed to fetch achievement definitions: {definitions}");
            return;
        }

        Log.Info($"{Marker} Achievement definitions fetched.");
        _achievementsInterface!.QueryPlayerAchievements(_localUserId ?? "", result =>
        {
            if (result == StoreResult.Success) FetchAndCacheAchievements();
            else Log.Error($"{Marker} Failed to fetch player achievements: {result}");
        });
    }

    void FetchAndCacheAchievements()
    {
        _achievementStatusCache.Clear();
        int count = _achievementsInterface!.CountPlayerAchievements(_localUserId ?? "");
        Log.Info($"{Marker} Player achievements fetched: {count}");
        if (storeLoginManager.GetProductUserId() is not { Length: > 0 } user)
        {
            Log.Error($"{Marker} Cannot copy achievements because the ProductUserID is invalid!");
            return;
        }

        for (int i = 0; i < count; i++)
        {
            var result = _achievementsInterface.CopyPlayerAchievement(user, i, out var achievement);
            if (result != StoreResult.Success || achievement == null)
            {
                Log.Error($"{Marker} Error {result}");
                continue;
            }

            bool isUnlocked = achievement.UnlockTime != null;
            _achievementStatusCache[achievement.Id] = isUnlocked;
            Log.Info($"{Marker} {achievement.Id}: {achievement.Progress * 100:F0}%, unlocked: {isUnlocked}");
        }

        _isCacheReady = true;
        Log.Info($"{Marker} Achievement cache is ready!");
    }
}
