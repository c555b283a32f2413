using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Online;

namespace Kelvara.Ui;

/// <summary>The player's own best run of the shown category, with its rank among all runs of the month.</summary>
public sealed class UITopScore : Element
{
    public UITopScore(UIRankCategory category)
    {
        Layout = new LineLayout(Axis.Vertical, spacing: 4) { Align = 0 };
        Add(Label("ranked.yourBest", Style.Caption), BestRow);
        category.OnSelectCategory += UpdateTopScore;
    }

    public UILeaderBoardList BestRow { get; } = new() { Color = Style.OpenTab };

    /// <summary>Shows the player's name until the first leaderboard arrives.</summary>
    protected override void OnCreate()
    {
        if (GameDataCenter.leaderboardData == null) BestRow.SetMyName();
    }

    public void UpdateTopScore(RankType rankType)
    {
        if (GameDataCenter.leaderboardData is not { } board) return;
        if (board.myBest?.Of(rankType) is not { matchId.Length: > 0 } myBest)
        {
            BestRow.SetMyName();
            return;
        }

        if (board.Top(rankType).Count == 0) return;
        BestRow.SetDetails(myBest, RankTexts.Score(myBest, rankType), RankingUtility.RankOf(myBest, board, rankType), isMyTop: false);
    }
}
