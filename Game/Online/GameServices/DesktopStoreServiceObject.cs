namespace Kelvara.Online;

/// <summary>A placeholder for a desktop store's service. It gives fixed answers
/// and reports every achievement as unlocked. Not placed in any scene.</summary>
public sealed class DesktopStoreServiceObject : BaseGameServiceObject
{
    public override void InitializeGameService()
    {
        base.InitializeGameService();
        OnGameServiceSuccess();
    }

    public override void UnlockAchievement(AchievementType achievement) { }

    public override IEnumerator<Wait> IsAchievementUnlocked(AchievementType achievement, Action<bool>? answer)
    {
        answer?.Invoke(true);
        yield break;
    }

    public override bool IsGameServerValid() => true;
    public override string GetUserId() => "0";
    public override string GetUserDisplayName() => "PLAYERNAME";
    public override string GetUserCountry() => "NULL";
}

/// <summary>A placeholder for that store's achievements. It does nothing. Not placed in any scene.</summary>
public abstract class BaseDesktopStoreAchievement : Component;

/// <summary>The achievements of the desktop store. Not placed in any scene.</summary>
public sealed class DesktopStoreAchievementManager : BaseDesktopStoreAchievement;
