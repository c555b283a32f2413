using System.Text.Json.Serialization;
using Kelvara.Core;

namespace Kelvara.Enemies;

/// <summary>One kind of enemy as designers wrote it.</summary>
public record EnemyCharacterConfigSO : BaseCharacterConfigSO
{
    public EnemyType EnemyType { get; init; }
    [Between(0, 100)] public float ConsumableDropRate { get; init; }
    [Between(0, 100)] public float ItemDropRate { get; init; }
    public int CoinDropAmount { get; init; }
    public float ExpDropAmount { get; init; }

    /// <summary>What each floor after <see cref="StartGrowth"/> adds.</summary>
    public IReadOnlyDictionary<CharacterStatType, float> Growth { get; init; } = new Dictionary<CharacterStatType, float>();

    public int StartGrowth { get; init; } = 1;

    [JsonIgnore]
    public IReadOnlyList<CharacterStat> EnemyGrowths =>
        field ??= [.. Growth.Select(stat => new CharacterStat(stat.Key, StatModifierType.FLAT, GetBaseValue(stat.Key, stat.Value)))];

    protected override string NameId => $"enemy.{Id}";

    protected override float GetBaseValue(CharacterStatType type, float written) => written * GameDataCenter.Balance.GetFactor(type);
}
