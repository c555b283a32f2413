using Kelvara.Core;

namespace Kelvara.Online;

/// <summary>Fetches the month's ranked runs. No server is configured: every fetch fails at once.</summary>
public sealed class LeaderboardFetcher : MonoSingleton<LeaderboardFetcher>
{
    protected override void OnRegister() => GameDataCenter.ClearAllData();

    public void FetchLeaderboard(Action<LeaderboardResponse>? onSuccess = null, Action<LeaderboardResponse>? onSessionSuccess = null,
        Action<LeaderboardResponse?, string>? onFailure = null, string? playerUid = null) => onFailure?.Invoke(null, "No server is configured.");
}
