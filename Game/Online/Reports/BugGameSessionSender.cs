using Kelvara.Core;

namespace Kelvara.Online;

/// <summary>Reports a run in which something went wrong. No server is configured: nothing is sent.</summary>
public sealed class BugGameSessionSender : MonoSingleton<BugGameSessionSender>
{
    public void SendBugGameSession() { }
}
