using System.Text.Json;
using Kelvara.Core;

namespace Kelvara.Online;

public sealed record ScheduledNotification(string Title, string Text, DateTime FireTimeUtc);

/// <summary>Schedules reminders. They are kept in the preferences, so they survive a restart, and the main menu shows those that are due.</summary>
public sealed class NotificationManager : MonoSingleton<NotificationManager>
{
    /// <summary>The game's one channel of notifications. Here it is the preference that holds their schedule.</summary>
    public const string ANDROID_CHANNEL_ID = "game_alerts_channel";

    List<ScheduledNotification> schedule = [];

    protected override void OnRegister()
    {
        Log.Info("[NotificationManager] The instance was created.");
        try
        {
            schedule = JsonSerializer.Deserialize<List<ScheduledNotification>>(World.Preferences.GetString(ANDROID_CHANNEL_ID, "[]")) ?? [];
            schedule.RemoveAll(static notification => notification?.Title == null || notification.Text == null);
        }
        catch (JsonException e)
        {
            Log.Warning($"[NotificationManager] The stored reminders cannot be read and are dropped: {e.Message}");
            Save();
        }
    }

    /// <summary>Does nothing without the player's consent.</summary>
    public void SendScheduleNotification(string title, string body, int fireAfterSeconds)
    {
        if (!GameCore.GeneralData.IsConsentAllowed) return;
        Log.Info($"[Mock Notif] Scheduled: '{title}' to fire in {fireAfterSeconds} seconds.");
        schedule.RemoveAll(earlier => earlier.Title == title);    // the player has acted on it before it was shown
        schedule.Add(new(title, body, Time.UtcNow.AddSeconds(fireAfterSeconds)));
        Save();
    }

    /// <summary>Does nothing: the window's icon has no badge.</summary>
    public void ClearBadge() { }

    /// <summary>Removes one reminder whose time has come and returns it; null when there is none.</summary>
    public ScheduledNotification? TakeDue()
    {
        foreach (var notification in schedule)
        {
            if (notification.FireTimeUtc > Time.UtcNow) continue;
            schedule.Remove(notification);
            Save();
            return notification;
        }

        return null;
    }

    void Save()
    {
        World.Preferences.Set(ANDROID_CHANNEL_ID, JsonSerializer.Serialize(schedule));
        World.Preferences.Flush();
    }
}
