namespace Kelvara.Online;

/// <summary>Would register a device for push notifications. A computer has no push service, so it only logs that.</summary>
public sealed class PushNotificationManager : Component
{
    /// <summary>Call it once the save is loaded, which holds the consent.</summary>
    public void Register() => Log.Info(GameCore.GeneralData.IsConsentAllowed
        ? "[PushNotificationManager] Push notifications are not available on this computer."
        : "[PushNotificationManager] Push set-up is aborted: the player has not given consent.");
}
