namespace Kelvara.Online;

public enum RankType { EndlessTime = 0, Kill = 1, TakeDamage = 2, Coin = 3 }

/// <summary>The player's own best ranked runs.</summary>
public sealed class LocalRanking
{
    /// <summary>A personal best that a run has beaten.</summary>
    public record struct NewRecordInfo(RankType RankType, float CurrentRecord, float NewRecord);
}
