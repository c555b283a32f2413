using System.Text.Json.Serialization;
using Kelvara.Core;

namespace Kelvara.Enemies;

/// <summary>One kind of enemy as designers wrote it.</summary>
public record EnemyCharacterConfigSO : BaseCharacterConfigSO
{
    public EnemyType EnemyType { get; init; }
    [Between(0, 100)] public float ConsumableDropRate { get; init; }
    [Between(0, 100)] public float ItemDropRate { get; init; }
    /// <summary>Kept for each life; nothing drops rerolls yet.</summary>
    [Between(0, 100)] public float RerollDropRate { get; init; }
    public int CoinDropAmount { get; init; }
    public float ExpDropAmount { get; init; }

    /// <summary>What each floor after <see cref="StartGrowth"/> adds.</summary>
    public IReadOnlyDictionary<CharacterStatType, float> Growth { get; init; } = new Dictionary<CharacterStatType, float>();

    public int StartGrowth { get; init; } = 1;

    [JsonIgnore]
    public IReadOnlyList<CharacterStat> EnemyGrowths =>
        field ??= [.. Growth.Select(stat => new CharacterStat(stat.Key, StatModifierType.FLAT, GetBaseValue(stat.Key, stat.Value)))];

    public Ref<AuraEffectConfigSO>? AuraEffectConfigSo { get; init; }

    /// <summary>Seconds for which it runs after the player before it gives an attack up.</summary>
    public float MaxWaitAttackTime { get; init; } = 7;

    /// <summary>The effect that announces its arrival; none without a name.</summary>
    public string SpawnVFX { get; init; } = "";
    public float SpawnVFXDelay { get; init; }

    /// <summary>The effect of its death and the seconds before it. For kinds that stage their own; none does yet.</summary>
    public string DieVFX { get; init; } = "";
    public float DieVFXDelay { get; init; }

    /// <summary>The shock of an announced arrival, as a multiple of its damage.</summary>
    public float SpawnDamageScale { get; init; } = 1;
    public float SpawnDamageRadius { get; init; } = 8;

    /// <summary>When it takes each of its moves, for kinds that decide by conditions. Their class says which place is which move.</summary>
    public IReadOnlyList<EnemyConditionConfigSO> ConditionConfigSo { get; init; } = [];

    /// <summary>Set when the game's content is loaded. A kind made elsewhere keeps its figures as written.</summary>
    [JsonIgnore] public Balance Balance { get; internal set; } = new();

    protected override string NameId => $"enemy.{Id}";

    protected override float GetBaseValue(CharacterStatType type, float written) => written * Balance.GetFactor(type);
}
