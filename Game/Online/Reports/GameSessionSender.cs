namespace Kelvara.Online;

/// <summary>Sends the summary of a casual run, when the player has allowed it.</summary>
public sealed class GameSessionSender() : SessionSender<GameSessionSender>(ENDPOINT)
{
    public const string ENDPOINT = "addSummaryFunction";

    protected override bool MaySend => GameCore.GeneralData.IsConsentAllowed;

    public void SendGameSession()
    {
        if (BuildSummary() is { } summary) Send(summary);
    }
}
