using Kelvara.Core;

namespace Kelvara.Online;

/// <summary>Reminds the player outside the game, where the platform can. A computer has nothing that would wake up for it: there the reminder is only noted.</summary>
public sealed class NotificationManager : MonoSingleton<NotificationManager>
{
    public void SendScheduleNotification(string title, string body, int fireAfterSeconds)
    {
        if (!CoreGameManager.Instance.GeneralData.IsConsentAllowed) return;
        Log.Info($"[Mock Notif] Scheduled: '{title}' to fire in {fireAfterSeconds} seconds.");
    }
}
