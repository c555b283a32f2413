namespace Kelvara.Online;

/// <summary>The place of a desktop store's service. It has fixed answers, calls every achievement unlocked, and is in no build.
/// Not placed in any scene.</summary>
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

/// <summary>The place of that store's achievements. It does nothing. Not placed in any scene.</summary>
public abstract class BaseDesktopStoreAchievement : Component;

/// <summary>The achievements of the desktop store. Not placed in any scene.</summary>
public sealed class DesktopStoreAchievementManager : BaseDesktopStoreAchievement;
