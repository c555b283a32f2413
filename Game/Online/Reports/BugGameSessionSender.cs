namespace Kelvara.Online;

/// <summary>Reports the run in which a scene could not be set up.</summary>
public sealed class BugGameSessionSender() : SessionSender<BugGameSessionSender>(ENDPOINT)
{
    public const string ENDPOINT = "addBugFunction";

    public void SendBugGameSession()
    {
        if (BuildSummary() is not { } summary) return;
        summary.playerName ??= "Unknown Player : " + DeviceId.Get();
        summary.time = -1;
        summary.endlessTime = 0;
        Send(summary);
    }
}
