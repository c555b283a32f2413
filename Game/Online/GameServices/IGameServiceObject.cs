namespace Kelvara.Online;

/// <summary>What the game asks of a platform's game service: sign-in, achievements and who is playing.</summary>
public interface IGameServiceObject
{
    void InitializeGameService();
    void UnInitializeGameService();
    void UnlockAchievement(AchievementType achievement);

    /// <summary>The answer comes when the caller runs the routine.</summary>
    IEnumerator<Wait> IsAchievementUnlocked(AchievementType achievement, Action<bool>? answer);

    bool IsGameServerValid();

    // These three are null before the player is signed in.
    string? GetUserId();
    string? GetUserDisplayName();
    string? GetUserCountry();

    void OnGameServiceSuccess();
    void OnGameServiceFailed(string result);
}
