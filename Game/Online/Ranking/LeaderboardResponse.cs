namespace Kelvara.Online;

/// <summary>The answer to a request for the leaderboard.</summary>
public sealed class LeaderboardResponse;
