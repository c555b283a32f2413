namespace Kelvara.Enemies;

/// <summary>The enemy that a condition belongs to, and whether the condition is mandatory or optional.</summary>
public readonly record struct EnemyConditionData(EnemyCharacter EnemyCharacter, bool IsRequired);

public abstract class BaseEnemyCondition(EnemyConditionData conditionData)
{
    public EnemyConditionData ConditionData { get; } = conditionData;

    public bool IsRequired() => ConditionData.IsRequired;
    public abstract bool Condition(EnemyCharacter enemy);
}

/// <summary>One action that an enemy can take, with its conditions.</summary>
public abstract class BaseEnemyTransition(EnemyCharacter enemyCharacter, BaseEnemyCondition[]? conditions)
{
    /// <summary>If true, it may be picked at random when no transition qualifies.</summary>
    public bool IsAllowRandom { get; set; } = true;
    /// <summary>If true, one optional condition is enough. Otherwise all of them must be met.</summary>
    public bool IsAny { get; init; }
    /// <summary>If true, it takes priority over all other transitions as soon as it qualifies.</summary>
    public bool IsInstantTrigger { get; init; }
    public float Weight { get; init; }
    public EnemyPhase EnemyPhase { get; init; }

    public abstract void OnEnter();
    public abstract void OnExit();

    public bool ConditionUpdate()
    {
        if (conditions == null) return false;
        foreach (var condition in conditions)
        {
            if (condition.IsRequired() && !condition.Condition(enemyCharacter)) return false;
        }

        // ORDER: every optional condition is evaluated, because some have side effects when they are met.
        bool any = false, all = true, hasOptional = false;
        foreach (var condition in conditions)
        {
            if (condition.IsRequired()) continue;
            bool holds = condition.Condition(enemyCharacter);
            hasOptional = true;
            any |= holds;
            all &= holds;
        }

        return !hasOptional || (IsAny ? any : all);
    }
}

public sealed class EnemyActionTransition(EnemyCharacter enemyCharacter, BaseEnemyCondition[]? conditions, Action? entryAction, Action? exitAction)
    : BaseEnemyTransition(enemyCharacter, conditions)
{
    public override void OnEnter() => entryAction?.Invoke();
    public override void OnExit() => exitAction?.Invoke();
}

/// <summary>Tracks the cooldowns of an enemy's actions, in real time from the end of each action's first use.</summary>
public sealed class CooldownAddOn(EnemyCharacter enemy)
{
    readonly Dictionary<string, double> _cooldown = [];

    /// <summary>Records the time of the first use only, so a cooldown applies just once per fight.</summary>
    public void SetLastUse(string key) => _cooldown.TryAdd(key, enemy.Time.RealNow);
    public bool IsCooldown(string key, float seconds) => _cooldown.TryGetValue(key, out double since) && enemy.Time.RealNow < since + seconds;
    public void Clear() => _cooldown.Clear();
}

/// <summary>How often an enemy may still take each of its actions.</summary>
public sealed class LimitationAddOn
{
    readonly Dictionary<string, int> _limits = [];

    /// <summary>Sets the number of uses of an action, unless it already has a limit.</summary>
    public void SetLimit(string key, int limit) => _limits.TryAdd(key, limit);
    public void DecreaseLimit(string key) { if (_limits.TryGetValue(key, out int left)) _limits[key] = left - 1; }
    /// <summary>Returns true if the action has no uses left or was never given a limit.</summary>
    public bool IsLimit(string key) => !_limits.TryGetValue(key, out int left) || left < 1;
    public void Clear() => _limits.Clear();
}
