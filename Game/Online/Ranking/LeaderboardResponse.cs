using System.Text.Json;

namespace Kelvara.Online;

/// <summary>The answer to a request for the leaderboard, and what the cache holds.</summary>
public sealed class LeaderboardResponse
{
    public string? status;
    public string? message;
    public string? timestamp;
    public LeaderboardData? data;

    /// <summary>Parses a response and checks that its four top lists are present.</summary>
    /// <exception cref="JsonException">The text is anything else.</exception>
    public static LeaderboardResponse Parse(string json)
    {
        var response = OnlineJson.Read<LeaderboardResponse>(json);
        if (response?.data is not { } board) throw new JsonException("The reply has no data.");
        foreach (var category in LeaderboardData.Categories)
        {
            if (board.Top(category) is not { } rows || rows.Contains(null!)) throw new JsonException($"The {category} list is missing or broken.");
        }

        // A number that is too large is read as infinity, which the cache cannot write again.
        if (!NumbersOf(board).All(float.IsFinite)) throw new JsonException("A score is out of range.");
        return response;
    }

    static IEnumerable<float> NumbersOf(LeaderboardData board)
    {
        var ofRows = board.AllRows().SelectMany(row => new[] { row.endlessTime, row.totalGold, row.totalGoldUse, row.damageResult, row.damageReceived });
        var ofLadders = LeaderboardData.Categories.SelectMany(category => board.stats?.Ladder(category) ?? []);
        return ofRows.Concat(ofLadders);
    }
}
