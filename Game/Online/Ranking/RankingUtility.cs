namespace Kelvara.Online;

/// <summary>Versions and ranks as the leaderboard counts them.</summary>
public static class RankingUtility
{
    /// <summary>Versions that begin with the same three characters share a leaderboard: 1.2.7 and 1.2.9, but not 1.3.0.</summary>
    public static string? ConvertTrimVersion(string? version) => version is { Length: > 3 } ? version[..3] : version;

    /// <summary>The place of the player's best run: its position in the top list, or an estimate when it is not listed.</summary>
    public static int RankOf(RankingData best, LeaderboardData board, RankType category)
    {
        var top = board.Top(category);
        int position = top.FindIndex(row => row.matchId == best.matchId) + 1;
        if (position > 0) return position;
        return EstimateRank(best.Score(category), top[0].Score(category), board.stats?.Ladder(category) ?? [], board.totalRecords);
    }

    /// <summary>Places a score between two steps of the ladder, each of which stands for an equal share of all runs.</summary>
    static int EstimateRank(float score, float topScore, List<float> ladder, int totalRecords)
    {
        int step = ladder.FindIndex(threshold => score >= threshold);
        if (step < 0) return totalRecords;

        float upper = step == 0 ? topScore : ladder[step - 1];
        float span = upper - ladder[step];
        double runsPerStep = (double)totalRecords / ladder.Count;
        if (MathF.Abs(span) < 8 * float.Epsilon) return (int)Math.Round(runsPerStep * step) + 1;

        float share = Math.Clamp((upper - score) / span, 0, 1);
        return Math.Max((int)Math.Round(runsPerStep * (step + share)), LeaderboardFetcher.MAX_TOP_LIST + 1);
    }
}
