namespace Kelvara.Online;

/// <summary>The month's ranked runs as the server lists them.</summary>
public sealed class LeaderboardData;
