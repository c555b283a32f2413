using System.Text.Json.Serialization;
using Kelvara.Core;

namespace Kelvara.Enemies;

/// <summary>The definition of one kind of enemy in the content.</summary>
public record EnemyCharacterConfigSO : BaseCharacterConfigSO
{
    IReadOnlyList<CharacterStat>? enemyGrowths;

    public EnemyType EnemyType { get; init; }
    [Between(0, 100)] public float ConsumableDropRate { get; init; }
    [Between(0, 100)] public float ItemDropRate { get; init; }
    /// <summary>Copied to each spawned enemy, but nothing drops rerolls yet.</summary>
    [Between(0, 100)] public float RerollDropRate { get; init; }
    public int CoinDropAmount { get; init; }
    public float ExpDropAmount { get; init; }

    /// <summary>The stat increase for each floor after <see cref="StartGrowth"/>.</summary>
    public IReadOnlyDictionary<CharacterStatType, float> Growth
    {
        get;
        init
        {
            field = value;
            enemyGrowths = null;
        }
    } = new Dictionary<CharacterStatType, float>();

    public int StartGrowth { get; init; } = 1;

    [JsonIgnore]
    public IReadOnlyList<CharacterStat> EnemyGrowths =>
        enemyGrowths ??= [.. Growth.Select(stat => new CharacterStat(stat.Key, StatModifierType.FLAT, GetBaseValue(stat.Key, stat.Value)))];

    public Ref<AuraEffectConfigSO>? AuraEffectConfigSo { get; init; }

    /// <summary>The seconds for which it chases the player before it gives up an attack.</summary>
    public float MaxWaitAttackTime { get; init; } = 7;

    /// <summary>The name of the particle effect that announces its spawn, or empty for the default.</summary>
    public string SpawnVFX { get; init; } = "";
    public float SpawnVFXDelay { get; init; }

    /// <summary>The name of a custom death effect, followed by its delay. No enemy uses these yet.</summary>
    public string DieVFX { get; init; } = "";
    public float DieVFXDelay { get; init; }

    /// <summary>The area damage of a spawn with its own <see cref="SpawnVFX"/>, as a multiple of the enemy's damage.</summary>
    public float SpawnDamageScale { get; init; } = 1;
    public float SpawnDamageRadius { get; init; } = 8;

    /// <summary>The conditions of each move, for enemies with a state machine. The enemy's class maps the list indices to moves.</summary>
    public IReadOnlyList<EnemyConditionConfigSO> ConditionConfigSo { get; init; } = [];

    /// <summary>The balance multipliers, set when the content is loaded. A config created in code keeps its stats unchanged.</summary>
    [JsonIgnore] public Balance Balance { get; internal set; } = new();

    protected override string NameId => $"enemy.{Id}";

    protected override float GetBaseValue(CharacterStatType type, float written) => written * Balance.GetFactor(type);
}
