using Kelvara.Core;
using Kelvara.Online;

namespace Kelvara.Ui;

/// <summary>Shows reminders that are due while the main menu is open.</summary>
public sealed class UIMainMenuReminders : Component
{
    protected override void OnFrame()
    {
        if (!NotificationManager.hasInstance || SceneLoader.Instance.IsLoading) return;
        if (NotificationManager.Instance.TakeDue() is { } reminder) UICanvasManager.Instance.Notices.Show("g_sprout", reminder.Title, reminder.Text);
    }
}
