using Kelvara.Core;

namespace Kelvara.Online;

/// <summary>The base of the settings of one game service.</summary>
public abstract record GameServiceConfigSO : Asset;

/// <summary>One platform's game service. It announces the result of a sign-in to the game two seconds after it has learnt of it.</summary>
public abstract class BaseGameServiceObject : Component, IGameServiceObject
{
    public const float GAME_RESULT_LATENCY = 2;

    public virtual bool AreAchievementsReady => IsGameServerValid();

    public virtual void InitializeGameService() => Object.Active = true;
    public void UnInitializeGameService() => Object.Active = false;

    public abstract void UnlockAchievement(AchievementType achievement);
    public abstract IEnumerator<Wait> IsAchievementUnlocked(AchievementType achievement, Action<bool>? answer);
    public abstract bool IsGameServerValid();
    public abstract string? GetUserId();
    public abstract string? GetUserDisplayName();
    public abstract string? GetUserCountry();

    public virtual void OnGameServiceSuccess() => After(GAME_RESULT_LATENCY, static () => ActionManager.OnGameServiceSuccess?.Invoke());
    public virtual void OnGameServiceFailed(string result) => After(GAME_RESULT_LATENCY, () => ActionManager.OnGameServiceFailed?.Invoke(result));
}
