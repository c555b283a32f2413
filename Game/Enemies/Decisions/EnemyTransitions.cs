namespace Kelvara.Enemies;

/// <summary>Whose condition it is, and whether all depends on it.</summary>
public readonly record struct EnemyConditionData(EnemyCharacter EnemyCharacter, bool IsRequired);

public abstract class BaseEnemyCondition(EnemyConditionData conditionData)
{
    public EnemyConditionData ConditionData { get; } = conditionData;

    public bool IsRequired() => ConditionData.IsRequired;
    public abstract bool Condition(EnemyCharacter enemy);
}

/// <summary>One action that an enemy can take, and when.</summary>
public abstract class BaseEnemyTransition(EnemyCharacter enemyCharacter, BaseEnemyCondition[]? conditions)
{
    /// <summary>May be chosen when nothing qualifies.</summary>
    public bool IsAllowRandom { get; set; } = true;
    /// <summary>One optional condition is enough; else all of them must hold.</summary>
    public bool IsAny { get; init; }
    /// <summary>Comes next whatever else qualifies.</summary>
    public bool IsInstantTrigger { get; init; }
    public float Weight { get; init; }
    public EnemyPhase EnemyPhase { get; init; }

    public abstract void OnEnter();
    public abstract void OnExit();

    public bool ConditionUpdate()
    {
        if (conditions == null) return false;
        foreach (var condition in conditions) if (condition.IsRequired() && !condition.Condition(enemyCharacter)) return false;

        // ORDER: every optional one is asked, for some of them change something when they hold.
        bool any = false, all = true, hasOptional = false;
        foreach (var condition in conditions)
        {
            if (condition.IsRequired()) continue;
            bool holds = condition.Condition(enemyCharacter);
            hasOptional = true;
            any = any | holds;
            all = all & holds;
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

/// <summary>When an enemy first ended each of its actions, in real time.</summary>
public sealed class CooldownAddOn(EnemyCharacter enemy)
{
    readonly Dictionary<string, double> _cooldown = [];

    /// <summary>Later uses leave the first time in place: a cooldown blocks once in a fight.</summary>
    public void SetLastUse(string key) => _cooldown.TryAdd(key, enemy.Time.RealNow);
    public bool IsCooldown(string key, float seconds) => _cooldown.TryGetValue(key, out double since) && enemy.Time.RealNow < since + seconds;
    public void Clear() => _cooldown.Clear();
}

/// <summary>How often an enemy may still take each of its actions.</summary>
public sealed class LimitationAddOn
{
    readonly Dictionary<string, int> _limits = [];

    /// <summary>The first limit of a key stays.</summary>
    public void SetLimit(string key, int limit) => _limits.TryAdd(key, limit);
    public void DecreaseLimit(string key) { if (_limits.TryGetValue(key, out int left)) _limits[key] = left - 1; }
    /// <summary>It is used up, or was never allowed.</summary>
    public bool IsLimit(string key) => !_limits.TryGetValue(key, out int left) || left < 1;
    public void Clear() => _limits.Clear();
}
