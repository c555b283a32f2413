namespace Kelvara.Online;

/// <summary>For a game without a platform: it is usable at once and keeps no achievements.</summary>
public sealed class DefaultServiceObject : BaseGameServiceObject
{
    public override void InitializeGameService()
    {
        base.InitializeGameService();
        OnGameServiceSuccess();
    }

    public override void UnlockAchievement(AchievementType achievement) { }

    public override IEnumerator<Wait> IsAchievementUnlocked(AchievementType achievement, Action<bool>? answer)
    {
        answer?.Invoke(false);
        yield break;
    }

    public override bool IsGameServerValid() => true;
    public override string GetUserId() => "0";
    public override string GetUserDisplayName() => "Kelvara";
    public override string GetUserCountry() => "NULL";
}
