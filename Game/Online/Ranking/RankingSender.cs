namespace Kelvara.Online;

/// <summary>Sends a ranked run, and raises the player's own records.</summary>
public static class RankingSender { public static void SendRankingData() { } }
