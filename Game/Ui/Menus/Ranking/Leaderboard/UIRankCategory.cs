using System.Globalization;
using Kelvara.Engine.Ui;
using Kelvara.Online;

namespace Kelvara.Ui;

/// <summary>The four category tabs of the leaderboard. They start the fetch and tell the rest of the screen which category to show.</summary>
public sealed class UIRankCategory : Element
{
    const float TabSize = 92, ClosedTabAlpha = 0.55f;

    readonly UISlotButton[] tabs = Make(RankCategoryLook.All.Count, static () => new UISlotButton(TabSize));
    readonly Text timestampText;

    /// <summary>Raised for a chosen tab, and whenever the data has changed.</summary>
    public Action<RankType>? OnSelectCategory;

    /// <param name="timestampText">Shows when the server built the board.</param>
    public UIRankCategory(Text timestampText)
    {
        this.timestampText = timestampText;
        Layout = new LineLayout(Axis.Horizontal, spacing: 8);
        Add(tabs);
    }

    public RankType ActiveCategory { get; private set; }
    public IReadOnlyList<UISlotButton> Tabs => tabs;

    /// <summary>Formats a timestamp without converting its time zone. Returns an empty string if it cannot be parsed.</summary>
    public static string FormatTimestamp(string? stamp) =>
        DateTimeOffset.TryParse(stamp, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal, out var time)
            ? string.Format(CultureInfo.InvariantCulture, "{0:yyyy-MM-dd} ( {1:HH:mm}  UTC )", time, time)
            : "";

    protected override void OnEnable()
    {
        for (int i = 0; i < tabs.Length; i++)
        {
            tabs[i].SetSlotData(RankCategoryLook.All[i]);
            tabs[i].OnButtonSubmit += OnSubmitCategory;
        }
        OnSubmitCategory(tabs[(int)RankType.EndlessTime]);
    }

    protected override void OnDisable()
    {
        foreach (var tab in tabs) tab.OnButtonSubmit -= OnSubmitCategory;
    }

    protected override void OnStart()
    {
        if (!LeaderboardFetcher.hasInstance) return;
        timestampText.Value = FormatTimestamp(LeaderboardFetcher.Instance.GetLocalDataGenerateAt());
        LeaderboardFetcher.Instance.FetchLeaderboard(onSuccess: ShowResponse, onSessionSuccess: ShowResponse, onFailure: ShowFailure);
    }

    public void OnSubmitCategory(UISlotButton button)
    {
        foreach (var tab in tabs)
        {
            tab.IsSubmitted = tab == button;
            tab.Alpha = tab == button ? 1 : ClosedTabAlpha;
        }
        ActiveCategory = ((RankCategoryLook)button.GetSlotData()!).Category;
        OnSelectCategory?.Invoke(ActiveCategory);
    }

    void ShowFailure(LeaderboardResponse local, string message)
    {
        Log.Warning($"Data Session: FetchLeaderboard failed: {message}");
        ShowResponse(local);
    }

    void ShowResponse(LeaderboardResponse response)
    {
        if (!this.IsAlive()) return;    // the player left before the answer came
        OnSelectCategory?.Invoke(ActiveCategory);
        timestampText.Value = FormatTimestamp(response.data?.dataGeneratedAt);
    }
}
