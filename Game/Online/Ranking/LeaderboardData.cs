namespace Kelvara.Online;

/// <summary>The month's ranked runs as the server lists them. Field names are the JSON keys.</summary>
public sealed class LeaderboardData
{
    public static IReadOnlyList<RankType> Categories { get; } = Enum.GetValues<RankType>();

    public string? monthId;
    public string? version;
    public int totalRecords;
    public LeaderboardStats? stats;

    // Best first. Missing only in a broken reply, which LeaderboardResponse.Parse refuses.
    public List<RankingData> topEndlessTime = null!;
    public List<RankingData> topKills = null!;
    public List<RankingData> topGold = null!;
    public List<RankingData> topDamageReceived = null!;

    public MyBestStats? myBest;
    public string? dataGeneratedAt;

    public static LeaderboardData Empty() => new() { topEndlessTime = [], topKills = [], topGold = [], topDamageReceived = [], myBest = new() };

    public List<RankingData> Top(RankType category) => category switch
    {
        RankType.EndlessTime => topEndlessTime,
        RankType.Kill => topKills,
        RankType.TakeDamage => topDamageReceived,
        _ => topGold,
    };

    public IEnumerable<RankingData> TopRows() => new[] { topEndlessTime, topKills, topGold, topDamageReceived }.SelectMany(rows => rows ?? []);

    /// <summary>The top lists, then the player's best rows.</summary>
    public IEnumerable<RankingData> AllRows() => TopRows().Concat(myBest?.Rows() ?? []);

    /// <summary>True when a row shows this run with its endless part, which is reported later than the victory.</summary>
    public bool Shows(RankingData run) => AllRows().Any(row => row.matchId == run.matchId && row.endlessTime >= run.endlessTime);
}

/// <summary>The player's best run of each category.</summary>
public sealed class MyBestStats
{
    public RankingData? endlessTime;
    public RankingData? kills;
    public RankingData? gold;
    public RankingData? damageReceived;

    public ref RankingData? Of(RankType category)
    {
        if (category == RankType.EndlessTime) return ref endlessTime;
        if (category == RankType.Kill) return ref kills;
        if (category == RankType.TakeDamage) return ref damageReceived;
        return ref gold;
    }

    public IEnumerable<RankingData> Rows() => new[] { endlessTime, kills, gold, damageReceived }.OfType<RankingData>();
}

/// <summary>How the month's scores are spread: for each category a ladder of scores at even steps, highest first.</summary>
public sealed class LeaderboardStats
{
    public string? monthId;
    public int totalRecords;
    public List<int>? percentiles;
    public List<float>? time;
    public List<float>? kills;
    public List<float>? gold;
    public List<float>? damageReceived;
    public TimestampInfo? updatedAt;

    public List<float>? Ladder(RankType category) => category switch
    {
        RankType.EndlessTime => time,
        RankType.Kill => kills,
        RankType.TakeDamage => damageReceived,
        _ => gold,
    };
}

public sealed class TimestampInfo
{
    public long _seconds;
    public long _nanoseconds;
}
