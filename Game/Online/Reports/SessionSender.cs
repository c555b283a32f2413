using Kelvara.Core;

namespace Kelvara.Online;

/// <summary>Posts the summary of a run, and posts the same summary again up to three times when that fails.</summary>
public abstract class SessionSender<T>(string endpoint) : MonoSingleton<T> where T : SessionSender<T>
{
    const int maxRetries = 3;
    const float RetrySeconds = 5;

    int retryCount;    // since the last accepted summary
    Routine? retry;

    /// <summary>Whether the summary may be sent. It is checked before every attempt.</summary>
    protected virtual bool MaySend => true;

    protected static GameSessionData? BuildSummary()
    {
        var summary = GameSessionData.OfCurrentRun();
        if (summary == null) Log.Error("CoreGameManager or essential components are null. Cannot send session data.");
        return summary;
    }

    protected void Send(GameSessionData summary)
    {
        if (!APIController.CanWrite || !MaySend) return;
        try
        {
            APIController.Instance.SendRequest(endpoint, "POST", summary, reply => HandleReply(reply, summary));
        }
        catch (Exception e)
        {
            Log.Error($"Unexpected error while sending game session: {e.Message}");
        }
    }

    void HandleReply(string? reply, GameSessionData summary)
    {
        if (!string.IsNullOrEmpty(reply))
        {
            retryCount = 0;
            return;
        }

        Log.Error("Failed to send game session data. Retrying in 5 seconds...");
        RetrySending(summary);
    }

    void RetrySending(GameSessionData summary)
    {
        if (retryCount >= maxRetries)
        {
            Log.Error("Max retry limit reached. Game session data not sent.");
            return;
        }

        retryCount++;
        Log.Warning($"Retrying GameSession send... Attempt {retryCount}/{maxRetries}");
        retry?.Stop();
        retry = After(RetrySeconds, () => Send(summary));
    }
}
