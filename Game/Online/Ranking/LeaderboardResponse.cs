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

        if (!board.AllRows().All(HasFiniteScores)) throw new JsonException("A score is out of range.");
        return response;
    }

    static bool HasFiniteScores(RankingData row) => LeaderboardData.Categories.All(category => float.IsFinite(row.Score(category)));
}
