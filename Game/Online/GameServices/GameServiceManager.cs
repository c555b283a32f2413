using Kelvara.Core;

namespace Kelvara.Online;

/// <summary>The front to the platform's achievements and player names. No platform is configured: it is usable at once,
/// keeps no achievements and knows nobody.</summary>
public sealed class GameServiceManager : MonoSingleton<GameServiceManager>
{
    const float ResultSeconds = 2;

    public void InitializeGameService() => After(ResultSeconds, () => ActionManager.OnGameServiceSuccess?.Invoke());
    public bool IsGameServerValid() => true;
    public void UnlockAchievement(AchievementType achievement) { }

    public IEnumerator<Wait> IsAchievementUnlocked(AchievementType achievement, Action<bool>? answer)
    {
        answer?.Invoke(false);
        yield break;
    }
}
