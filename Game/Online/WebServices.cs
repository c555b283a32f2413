namespace Kelvara.Online;

/// <summary>The components that talk to the web API and the presence server. The boot scene adds them, and they survive every scene.</summary>
public static class WebServices
{
    public static SceneObject Build() => new("WebServices")
    {
        new APIController(),
        new LeaderboardFetcher(),
        new LocalRanking(),
        new RankingSender(),
        new PlayerNameUpdater(),
        new GameSessionSender(),
        new BugGameSessionSender(),
        new RedeemManager(),
        new OnlineUserTracker(),
    };
}
