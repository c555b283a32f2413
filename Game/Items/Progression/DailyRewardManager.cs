using Kelvara.Core;
using Kelvara.Online;
using Kelvara.Persistence;

namespace Kelvara.Items;

/// <summary>Gives away a pack of fertilizer, once every 20 hours of real time.</summary>
public sealed class DailyRewardManager : MonoSingleton<DailyRewardManager>
{
    const int DAILY_FERTILIZER_AMOUNT = 200;
    const int DAILY_RESET_HOURS = 20;

    static readonly TimeSpan pause = TimeSpan.FromHours(DAILY_RESET_HOURS);

    public int DailyFertilizerAmount => DAILY_FERTILIZER_AMOUNT;

    public bool IsDailyFertilizerAvailable() => General() is { } general && IsDue(general);

    /// <summary>Gives the daily fertilizer if it is available, and returns whether it did.</summary>
    public bool ClaimDailyFertilizer()
    {
        if (General() is not { } general) return false;
        if (GameCore.CurrencyData == null)
        {
            Log.Error("[DailyRewardManager] CurrencyData is null");
            return false;
        }

        if (!IsDue(general))
        {
            Log.Info("[DailyRewardManager] Daily fertilizer is not available yet");
            return false;
        }

        var core = CoreGameManager.Instance;
        core.CurrencyData.AddFertilizer(new(DAILY_FERTILIZER_AMOUNT));
        general.LastDailyFertilizerClaimTime = Time.UtcNow;
        core.SaveLoadSystem.SaveGame(false);
        ActionManager.OnDailyRewardFertilizer?.Invoke(DAILY_FERTILIZER_AMOUNT);
        ScheduleReminder();
        Log.Info($"[DailyRewardManager] Successfully claimed {DAILY_FERTILIZER_AMOUNT} fertilizer");
        return true;
    }

    /// <summary>Returns the time until the next claim. It exceeds 20 hours if the clock was set back since the last one.</summary>
    public TimeSpan GetTimeUntilNextClaim()
    {
        if (GeneralForTimes() is not { } general || IsDue(general)) return TimeSpan.Zero;
        return general.LastDailyFertilizerClaimTime + pause - Time.UtcNow;
    }

    /// <summary>Returns the time of the last claim, or <see cref="DateTime.MinValue"/> if there was none.</summary>
    public DateTime GetLastClaimTime() => GeneralForTimes()?.LastDailyFertilizerClaimTime ?? DateTime.MinValue;

    bool IsDue(GeneralData general) =>
        general.LastDailyFertilizerClaimTime == DateTime.MinValue || Time.UtcNow - general.LastDailyFertilizerClaimTime >= pause;

    static GeneralData? General()
    {
        if (!CoreGameManager.hasInstance)
        {
            Log.Error("[DailyRewardManager] CoreGameManager.Instance is null");
            return null;
        }

        if (GameCore.GeneralData is { } general) return general;
        Log.Error("[DailyRewardManager] GeneralData is null");
        return null;
    }

    static GeneralData? GeneralForTimes()
    {
        if (CoreGameManager.hasInstance && GameCore.GeneralData is { } general) return general;
        Log.Error("[DailyRewardManager] CoreGameManager or GeneralData is null");
        return null;
    }

    static void ScheduleReminder()
    {
        if (!NotificationManager.hasInstance)
        {
            Log.Warning("[DailyRewardManager] NotificationManager.Instance is null. Notification skipped.");
            return;
        }

        try
        {
            NotificationManager.Instance.SendScheduleNotification(
                TextOr("notification.daily_reward_reset_header", "Free Fertilizer Ready!"),
                TextOr("notification.daily_reward_reset_detail", "Your free daily Fertilizer pack is ready! Claim it now!"),
                (int)pause.TotalSeconds);
        }
        catch (Exception e) { Log.Error("[DailyRewardManager] Failed to schedule notification: " + e.Message); }    // The claim still counts.
    }

    static string TextOr(string id, string otherwise) => Locales.Get(id) is { Length: > 0 } text ? text : otherwise;
}
