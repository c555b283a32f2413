using Kelvara.Engine.Ui;
using Kelvara.Online;

namespace Kelvara.Ui;

/// <summary>The podium: the first in the middle, the second to the left, the third to the right.</summary>
public sealed class Top3Ranking : Element
{
    /// <summary>The distance on the screen between the podium's stands.</summary>
    const float StandDistance = 286;

    readonly Top3RankingList top1, top2, top3;

    /// <param name="places">Where the three models stand in the scene.</param>
    public Top3Ranking(IReadOnlyList<SceneObject> places)
    {
        top1 = new(places[0], medal: "rank_1", standHeight: 156);
        top2 = new(places[1], medal: "rank_2", standHeight: 102);
        top3 = new(places[2], medal: "rank_3", standHeight: 61);
        Add(top1.Pin(Top), top2.Pin(Top, -StandDistance), top3.Pin(Top, StandDistance));
    }

    public void UpdateTop3(List<RankingData> rows, RankType rankType)
    {
        top1.UpdateTopRank(rows.ElementAtOrDefault(0), rankType, rankIndex: 1);
        top2.UpdateTopRank(rows.ElementAtOrDefault(1), rankType, rankIndex: 2);
        top3.UpdateTopRank(rows.ElementAtOrDefault(2), rankType, rankIndex: 3);
    }
}
