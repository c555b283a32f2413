namespace Kelvara.Online;

/// <summary>Sends the summary of a casual run.</summary>
public static class GameSessionSender { public static void SendGameSession() { } }
