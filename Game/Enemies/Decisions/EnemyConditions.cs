using System.Text.Json.Serialization;
using Kelvara.Core;

namespace Kelvara.Enemies;

/// <summary>The weight and conditions of one boss action, as defined in the content.</summary>
public sealed record EnemyConditionConfigSO
{
    [Between(0, 1000)] public float Weight { get; init; }
    public bool IsAny { get; init; }
    public bool IsInstantTrigger { get; init; }
    [JsonPropertyName("conditions")] public IReadOnlyList<EnemyConditionConfig> surtrEnemyConditionConfigs { get; init; } = [];

    public IReadOnlyList<EnemyConditionConfig> GetEnemyConditionConfig() => surtrEnemyConditionConfigs;
}

public abstract record EnemyConditionConfig
{
    [JsonPropertyName("isRequired")] public bool isRequired { get; init; }

    /// <summary>The name of the state that this condition belongs to.</summary>
    [JsonIgnore] public string Key { get; init; } = "";

    public abstract BaseEnemyCondition GetEnemyCondition(EnemyCharacter enemy);

    /// <summary>Returns false if the settings are incomplete, in which case the condition is skipped.</summary>
    public abstract bool IsConditionValid();

    protected EnemyConditionData DataOf(EnemyCharacter enemy) => new(enemy, isRequired);
}

/// <summary>True if the highest phase that the boss has reached allows the action.</summary>
public sealed class PhaseCondition(EnemyConditionData data, EnemyPhase phase) : BaseEnemyCondition(data)
{
    public override bool Condition(EnemyCharacter enemy) => EnemyFiniteStateMachine.IsPhaseAllowed(enemy.MaxPhaseReach, phase);
}

public sealed record CooldownSurtrEnemyConditionConfig : EnemyConditionConfig
{
    public float Cooldown { get; init; }

    public override bool IsConditionValid() => Cooldown > 0;
    public override BaseEnemyCondition GetEnemyCondition(EnemyCharacter enemy) => new CooldownSurtrCondition(DataOf(enemy), Cooldown, Key);
}

public sealed class CooldownSurtrCondition(EnemyConditionData data, float cooldown, string key) : BaseEnemyCondition(data)
{
    public override bool Condition(EnemyCharacter enemy) => !enemy.CooldownAddOn.IsCooldown(key, cooldown);
}

/// <summary>The settings of a condition that compares the fraction of HP that is left.</summary>
public sealed record HPSurtrEnemyConditionConfig : EnemyConditionConfig
{
    public float HpScale { get; init; }
    public bool IsLessThan { get; init; }

    public override bool IsConditionValid() => HpScale > 0;
    public override BaseEnemyCondition GetEnemyCondition(EnemyCharacter enemy) => new HPSurtrCondition(DataOf(enemy), HpScale, IsLessThan);
}

public sealed class HPSurtrCondition(EnemyConditionData data, float hpScale, bool isLessThan) : BaseEnemyCondition(data)
{
    readonly float _maxHp = data.EnemyCharacter.GetFinalStatClampedValue(CharacterStatType.MAX_HP);

    public override bool Condition(EnemyCharacter enemy)
    {
        float left = enemy.CurrentHp / _maxHp;
        return isLessThan ? left < hpScale : left > hpScale;
    }
}

/// <summary>The settings of a condition that limits how often an action is used in a fight.</summary>
public sealed record LimitSurtrEnemyConditionConfig : EnemyConditionConfig
{
    public int Limit { get; init; }

    public override bool IsConditionValid() => Limit > 0;

    public override BaseEnemyCondition GetEnemyCondition(EnemyCharacter enemy)
    {
        enemy.LimitationAddOn.SetLimit(Key, Limit);
        return new LimitSurtrCondition(DataOf(enemy), Key);
    }
}

public sealed class LimitSurtrCondition(EnemyConditionData data, string limitKey) : BaseEnemyCondition(data)
{
    public override bool Condition(EnemyCharacter enemy) => !enemy.LimitationAddOn.IsLimit(limitKey);
}

public sealed record PlayerRangeSurtrEnemyConditionConfig : EnemyConditionConfig
{
    public float Distance { get; init; }
    public bool IsLessThan { get; init; }

    public override bool IsConditionValid() => Distance > 0;
    public override BaseEnemyCondition GetEnemyCondition(EnemyCharacter enemy) => new PlayerRangeSurtrConditon(DataOf(enemy), Distance, IsLessThan);
}

public sealed class PlayerRangeSurtrConditon(EnemyConditionData data, float attackDistance, bool isLessThan) : BaseEnemyCondition(data)
{
    public override bool Condition(EnemyCharacter enemy) => enemy.PlayerDistance(attackDistance, isLessThan);
}
