using Kelvara.Core;

namespace Kelvara.Online;

public enum GameServiceType { NONE = 0, DESKTOP_STORE = 1, PC_STORE = 2, CONSOLE = 3 }

public static class GameServiceConfig
{
    public const GameServiceType CurrentService = GameServiceType.NONE;
}

/// <summary>The game's access point to the platform's game service. It forwards every call to the first of its service objects.</summary>
public sealed class GameServiceManager : MonoSingleton<GameServiceManager>, IGameServiceObject
{
    public GameServiceType GameServiceType { get; private set; }
    public required BaseGameServiceObject[] serviceObjects { get; init; }

    /// <summary>False until the service knows the player's achievements. Before that it drops unlocks and answers every question with false.</summary>
    public bool AreAchievementsReady => GetGameService().AreAchievementsReady;

    public void InitializeGameService() => GetGameService().InitializeGameService();
    public void UnInitializeGameService() { }
    public void UnlockAchievement(AchievementType achievement) => GetGameService().UnlockAchievement(achievement);

    public IEnumerator<Wait> IsAchievementUnlocked(AchievementType achievement, Action<bool>? answer) =>
        GetGameService().IsAchievementUnlocked(achievement, answer);

    public bool IsGameServerValid() => GetGameService().IsGameServerValid();
    public string? GetUserId() => GetGameService().GetUserId();
    public string? GetUserDisplayName() => GetGameService().GetUserDisplayName();
    public string? GetUserCountry() => GetGameService().GetUserCountry();
    public void OnGameServiceSuccess() { }
    public void OnGameServiceFailed(string result) { }

    BaseGameServiceObject GetGameService()
    {
        GameServiceType = GameServiceConfig.CurrentService;
        return serviceObjects[0];
    }
}
