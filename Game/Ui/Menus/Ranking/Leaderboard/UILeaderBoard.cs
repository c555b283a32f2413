using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Online;

namespace Kelvara.Ui;

/// <summary>The tabs with the category's name, and the list of its best runs. It also fills the podium.</summary>
public sealed class UILeaderBoard : Element
{
    const int showList = LeaderboardFetcher.MAX_TOP_LIST;
    const float HeaderWidth = 430, HeaderHeight = 104, ScrollbarRoom = 16;

    readonly Text header = Label("general.loading", Style.Heading).Width(HeaderWidth);
    readonly Text supHeader = Label("general.loading", Style.Flavour).Wrapped(HeaderWidth);
    readonly Text log = Label("general.loading", Style.Large with { Color = Style.Ash });
    readonly UILeaderBoardList[] leaderBoardLists = Make(showList, static () => new UILeaderBoardList().Hidden());
    readonly ScrollView contentScrollRect;
    readonly Top3Ranking top3Ranking;
    int _inputScrollDirection;    // 0 while no key or stick scrolls

    public UILeaderBoard(UIRankCategory uiRankCategory, Top3Ranking podium)
    {
        top3Ranking = podium;
        contentScrollRect = Widgets.Scroll(List(4, leaderBoardLists).Width(UILeaderBoardList.RowWidth));
        contentScrollRect.Content.Pin(TopLeft);
        this.Width(UILeaderBoardList.RowWidth + ScrollbarRoom);
        Add(Row(0, Lines(0, header, supHeader), Gap(), uiRankCategory).Across(Top, HeaderHeight - 12),
            contentScrollRect.Stretch(top: HeaderHeight),
            log.Pin(Centre, 0, -HeaderHeight / 2));
        uiRankCategory.OnSelectCategory += OnSelectCategory;
    }

    public IEnumerable<UILeaderBoardList> ShownRows => leaderBoardLists.Where(row => row.Visible);

    public void OnSelectCategory(RankType rankType)
    {
        if (GameDataCenter.leaderboardData is not { } board) return;
        var rankingDatas = board.Top(rankType);
        var myBest = board.myBest?.Of(rankType);
        header.Key = RankCategoryLook.Of(rankType).TitleKey;
        supHeader.Key = RankCategoryLook.Of(rankType).DescriptionKey;
        log.Key = "general.noData";
        log.Visible = rankingDatas.Count == 0;
        top3Ranking.UpdateTop3(rankingDatas, rankType);

        for (int i = 0; i < leaderBoardLists.Length; i++)
        {
            leaderBoardLists[i].Visible = i < rankingDatas.Count;
            if (i >= rankingDatas.Count) continue;
            var run = rankingDatas[i];
            leaderBoardLists[i].SetDetails(run, RankTexts.Score(run, rankType), rank: i + 1, isMyTop: myBest != null && run.matchId == myBest.matchId);
        }
        contentScrollRect.Position = 1;
    }

    public void PerformedVerticalScrollingActionProcess(InputContext context) => _inputScrollDirection = MathF.Sign(context.Axis);

    public void StopScrolling() => _inputScrollDirection = 0;

    protected override void OnFrame()
    {
        if (_inputScrollDirection != 0) contentScrollRect.Velocity = new(0, contentScrollRect.Sensitivity * _inputScrollDirection * 100);
    }
}
