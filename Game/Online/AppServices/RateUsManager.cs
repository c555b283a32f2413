/*
 * Gates the review prompt on a store address and two values in the saved game, the accepted flag
 * and the time of the last refusal. Callers ask CanShowReviewPrompt first, then report the answer
 * through one of the two OnUser methods, which update those values and save.
 */
using System.Globalization;

namespace Kelvara.Online;

/// <summary>Decides whether the player may be asked for a review, and opens the shop's page.</summary>
public sealed class RateUsManager : Component
{
    const double DaysAfterDecline = 4;

    DateTime Now => Time.UtcNow;

    public bool CanShowReviewPrompt()
    {
        if (RemoteConfigService.StoreUrl.Length == 0) return false;    // there is no page to write a review on
        if (GameCore.GeneralData.HasSeenReviewPrompt)
        {
            Log.Info("[RateUsManager] Player already accepted the review prompt. Skipping.");
            return false;
        }

        double days = (Now - GameCore.GeneralData.LastReviewPromptTime).TotalDays;
        // Exactly four days is enough. After 1.5 days the log shows (4 - 1.5) * 24 = 60.0 hours.
        if (days >= DaysAfterDecline) return true;
        Log.Info(string.Create(
            CultureInfo.InvariantCulture,
            $"[RateUsManager] Player declined recently. Wait {(DaysAfterDecline - days) * 24:F1} hours before asking again."));
        return false;
    }

    public void OnUserAcceptedReview()
    {
        Log.Info("[RateUsManager] User accepted review. Showing OS prompt.");
        ShowReviewPrompt();
        GameCore.GeneralData.HasSeenReviewPrompt = true;
        GameCore.SaveLoadSystem.SaveGame(false);
    }

    public void OnUserDeclinedReview()
    {
        Log.Info("[RateUsManager] User declined review. Starting 4-day delay.");
        // The accepted flag stays false, so the prompt can return once the wait is over.
        GameCore.GeneralData.LastReviewPromptTime = Now;
        GameCore.SaveLoadSystem.SaveGame(false);
    }

    /// <summary>
    /// Needs a non-empty StoreUrl, which CanShowReviewPrompt checks.
    /// </summary>
    public void ShowReviewPrompt() => World.Machine.OpenLink(RemoteConfigService.StoreUrl);
}
