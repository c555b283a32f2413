using Kelvara.Engine.Ui;
using Kelvara.Online;

namespace Kelvara.Ui;

/// <summary>Shows how many players are online. Without a presence server it stays hidden.</summary>
public sealed class OnlineUserUI : Element
{
    readonly Text countText = Value(Style.Strong);

    public OnlineUserUI()
    {
        Layout = new LineLayout(Axis.Horizontal, spacing: 10);
        Add(Icon("g_people", 34, Style.Good), countText);
    }

    static string format => LocalizeManager.Get("ranked.online");

    protected override void OnEnable()
    {
        Rendered = ServiceSettings.Current.HasPresence;
        OnlineUserTracker.OnOnlineCountUpdated += UpdateUI;
        UpdateUI(OnlineUserTracker.CurrentOnlineCount);
    }

    protected override void OnDisable() => OnlineUserTracker.OnOnlineCountUpdated -= UpdateUI;

    public void UpdateUI(int count) => countText.Value = format.Replace("{0}", count.ToString("N0", Locales.Selected.Culture));
}
