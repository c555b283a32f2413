using System.Text.Json.Serialization;
using Kelvara.Core;

namespace Kelvara.Enemies;

/// <summary>When a boss may take one of its actions, as designers wrote it.</summary>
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

    /// <summary>The state that it guards.</summary>
    [JsonIgnore] public string Key { get; init; } = "";

    public abstract BaseEnemyCondition GetEnemyCondition(EnemyCharacter enemy);

    /// <summary>One that is not makes no condition.</summary>
    public abstract bool IsConditionValid();

    protected EnemyConditionData DataOf(EnemyCharacter enemy) => new(enemy, isRequired);
}

/// <summary>What the boss has reached so far allows it.</summary>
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

/// <summary>The boss lost such a share of its HP within so many seconds.</summary>
public sealed record DamageInSecondSurtrEnemyConditionConfig : EnemyConditionConfig
{
    public float DamageScale { get; init; }
    public float Duration { get; init; }

    public override bool IsConditionValid() => DamageScale > 0 && Duration > 0;
    public override BaseEnemyCondition GetEnemyCondition(EnemyCharacter enemy) => new DamageInSecondSurtrCondition(DataOf(enemy), DamageScale, Duration);
}

public sealed class DamageInSecondSurtrCondition(EnemyConditionData data, float minDamageScale, float duration) : BaseEnemyCondition(data)
{
    readonly float _maxHp = data.EnemyCharacter.GetFinalStatClampedValue(CharacterStatType.MAX_HP);

    public override bool Condition(EnemyCharacter enemy)
    {
        if (CoreGameManager.Instance.RunProgressionData is { IsEndless: true }) return false;
        if (enemy.CalculateTotalDamageInTimeRange(duration) / _maxHp < minDamageScale) return false;
        enemy.ClearCachedDamageInfo();    // one burst counts once
        return true;
    }
}

/// <summary>Compares the share of the chamber's time that is left.</summary>
public sealed record GameTimerSurtrEnemyConditionConfig : EnemyConditionConfig
{
    public float TimeScale { get; init; }
    public bool IsLessThan { get; init; }

    public override bool IsConditionValid() => TimeScale > 0;
    public override BaseEnemyCondition GetEnemyCondition(EnemyCharacter enemy) => new GameTimerSurtrCondition(DataOf(enemy), TimeScale, IsLessThan);
}

public sealed class GameTimerSurtrCondition(EnemyConditionData data, float gameTimerScale, bool isLessThan) : BaseEnemyCondition(data)
{
    readonly GameController? _gameController = CoreGameManager.Instance.CurrentGameController;
    readonly float _maxGameTime = CoreGameManager.Instance.CurrentGameController?.GetFullGameTime() ?? 0;

    public override bool Condition(EnemyCharacter enemy)
    {
        float left = (_gameController.Alive()?.GetTime() ?? 0) / _maxGameTime;
        return isLessThan ? left < gameTimerScale : gameTimerScale < left;
    }
}

/// <summary>Compares the seconds since the chamber began.</summary>
public sealed record GameTimerTotalSurtrEnemyConditionConfig : EnemyConditionConfig
{
    public float TotalSeconds { get; init; }
    public bool IsLessThan { get; init; }

    public override bool IsConditionValid() => TotalSeconds > 0;
    public override BaseEnemyCondition GetEnemyCondition(EnemyCharacter enemy) => new GameTimerTotalSurtrCondition(DataOf(enemy), TotalSeconds, IsLessThan);
}

public sealed class GameTimerTotalSurtrCondition(EnemyConditionData data, float totalSeconds, bool isLessThan) : BaseEnemyCondition(data)
{
    readonly GameController? _gameController = CoreGameManager.Instance.CurrentGameController;
    readonly float _maxGameTime = CoreGameManager.Instance.CurrentGameController?.GetFullGameTime() ?? 0;

    public override bool Condition(EnemyCharacter enemy)
    {
        float passed = _maxGameTime - (_gameController.Alive()?.GetTime() ?? 0);
        return isLessThan ? passed < totalSeconds : totalSeconds < passed;
    }
}

/// <summary>Compares the share of HP that is left.</summary>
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

/// <summary>So many times in a fight.</summary>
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

public sealed record MinDificultySurtrEnemyConditionConfig : EnemyConditionConfig
{
    public DifficultyLevel DifficultyLevel { get; init; }

    public override bool IsConditionValid() => true;
    public override BaseEnemyCondition GetEnemyCondition(EnemyCharacter enemy) => new MinDifficultySurtrCondition(DataOf(enemy), DifficultyLevel);
}

public sealed class MinDifficultySurtrCondition(EnemyConditionData data, DifficultyLevel difficultyLevel) : BaseEnemyCondition(data)
{
    public override bool Condition(EnemyCharacter enemy) => CoreGameManager.Instance.DifficultyLevel >= difficultyLevel;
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
