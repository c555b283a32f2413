using System.Collections.Concurrent;
using System.Text.Json;
using Microsoft.Data.Sqlite;

namespace Kelvara.Server;

/// <summary>Reads a month's leaderboard. Lists and totals are always current; the ladders of a large board are up to a minute old.</summary>
sealed class Leaderboards(Database database)
{
    const int TopListLength = 50, LadderSteps = 100, ShownUidLength = 12;
    /// <summary>Up to this many runs the ladders are cheap enough to build for each request.</summary>
    const int SmallBoard = 5000;

    // The score columns. Only these constants are ever put into the text of a statement.
    const string EndlessTime = "endless_time", Kills = "kills", Gold = "gold", Damage = "damage";
    const string SelectRows = "SELECT runs.id, player, name, flag, created_at, report FROM runs JOIN players ON uid = player";

    static readonly TimeSpan ladderLifetime = TimeSpan.FromMinutes(1);

    readonly ConcurrentDictionary<long, LadderCache> caches = new();

    public object Read(string month, string version, string? playerUid)
    {
        using var connection = database.Open();
        using var snapshot = connection.BeginTransaction(deferred: true);
        var (board, total) = connection
            .Query("SELECT id, total FROM boards WHERE month = $1 AND trimmed_version = $2", month, Fields.TrimVersion(version))
            .Select(row => (row.GetInt64(0), row.GetInt32(1)))
            .FirstOrDefault();
        var ladders = total == 0 ? new Ladders(Total: 0, Utc.Now, [], [], [], []) : GetLadders(board, total);
        var top = new[] { EndlessTime, Kills, Gold, Damage }.ToDictionary(score => score, Top);
        return new
        {
            monthId = month,
            version,
            totalRecords = total,
            stats = new
            {
                monthId = month,
                totalRecords = ladders.Total,
                percentiles = Enumerable.Range(1, ladders.Time.Length),
                ladders.Time,
                ladders.Kills,
                ladders.Gold,
                ladders.DamageReceived,
                updatedAt = new { _seconds = ladders.BuiltAt.ToUnixTimeSeconds(), _nanoseconds = 0 },
            },
            topEndlessTime = top[EndlessTime],
            topKills = top[Kills],
            topGold = top[Gold],
            topDamageReceived = top[Damage],
            myBest = new { endlessTime = Best(EndlessTime), kills = Best(Kills), gold = Best(Gold), damageReceived = Best(Damage) },
            dataGeneratedAt = Utc.NowText,
        };

        // Of two equal scores the earlier run ranks higher.
        List<RunReport> Top(string score) => [.. connection
            .Query($"{SelectRows} WHERE board = $1 AND {score} > 0 ORDER BY {score} DESC, runs.id LIMIT {TopListLength}", board)
            .Select((row, index) => ReadRow(row, month, playerUid) with { Rank = index + 1 })];

        // Outside the top list the rank stays 0, and the game estimates it from the ladder.
        RunReport? Best(string score) => connection
            .Query($"""
                {SelectRows} WHERE runs.id = (
                    SELECT id FROM runs INDEXED BY runs_by_player WHERE board = $1 AND player = $2 AND {score} > 0
                    ORDER BY {score} DESC, id LIMIT 1)
                """, board, playerUid)
            .Select(row => ReadRow(row, month, playerUid))
            .Select(best => top[score].Find(listed => listed.Id == best.Id) ?? best)
            .FirstOrDefault();
    }

    static RunReport ReadRow(SqliteDataReader row, string month, string? askingUid)
    {
        string uid = row.GetString(1);
        return JsonSerializer.Deserialize<RunReport>(row.GetString(5), JsonSerializerOptions.Web)! with
        {
            Id = row.GetString(0),
            MonthId = month,
            // Whoever knows a whole id can act as that player.
            PlayerUid = uid == askingUid ? uid : uid[^ShownUidLength..],
            PlayerName = row.GetString(2),
            NationalFlag = row.IsDBNull(3) ? null : row.GetString(3),
            CreatedAt = row.GetString(4),
            // No screen shows these, and they are most of a report's size.
            Augments = null,
            FateFlavors = null,
            Items = null,
            ProphetChoice = null,
            Chambers = null,
        };
    }

    Ladders GetLadders(long board, int total)
    {
        if (total <= SmallBoard) return BuildLadders(board);

        var cache = caches.GetOrAdd(board, static _ => new());
        lock (cache)
        {
            var latest = cache.Latest ??= BuildLadders(board);
            bool isStale = Utc.Now - latest.BuiltAt > ladderLifetime;
            if (isStale && cache.Refresh.IsCompleted) cache.Refresh = Task.Run(() => cache.Latest = BuildLadders(board));
            return latest;
        }
    }

    Ladders BuildLadders(long board)
    {
        using var connection = database.Open();
        using var snapshot = connection.BeginTransaction(deferred: true);
        long total = (long)connection.Scalar("SELECT total FROM boards WHERE id = $1", board)!;
        return new((int)total, Utc.Now, Ladder(EndlessTime), Ladder(Kills), Ladder(Gold), Ladder(Damage));

        // Step n holds the lowest score among the best n percent of the runs.
        float[] Ladder(string score)
        {
            var steps = new float[LadderSteps];
            int filled = 0;
            long place = 0;
            foreach (var row in connection.Query($"SELECT {score} FROM runs WHERE board = $1 ORDER BY {score} DESC", board))
            {
                place++;
                while (filled < LadderSteps && place * LadderSteps >= total * (filled + 1)) steps[filled++] = row.GetFloat(0);
            }
            return steps;
        }
    }

    sealed record Ladders(int Total, DateTimeOffset BuiltAt, float[] Time, float[] Kills, float[] Gold, float[] DamageReceived);

    sealed class LadderCache
    {
        public volatile Ladders? Latest;
        public Task Refresh = Task.CompletedTask;
    }
}
