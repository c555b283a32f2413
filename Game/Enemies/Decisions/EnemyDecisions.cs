namespace Kelvara.Enemies;

/// <summary>Builds and updates the state machine of an enemy that chooses its actions by conditions.</summary>
public static class EnemyDecisions
{
    public static bool HasStateTransition(this EnemyCharacter enemy) =>
        enemy._finiteStateMachine != null && enemy.GetEnemyConfig() is { ConditionConfigSo.Count: > 0 };

    /// <summary>Builds a new state machine and clears the limits and cooldowns. Called at each spawn.</summary>
    internal static void InitFiniteStateMachine(this EnemyCharacter enemy)
    {
        enemy.LimitationAddOn.Clear();
        enemy.CooldownAddOn.Clear();
        enemy._finiteStateMachine = enemy.GetEnemyTransitions() is { } transitions ? new(enemy, transitions) : null;
    }

    /// <summary>Updates the state machine. Call it once per physics step.</summary>
    public static void ProcessNextStateRequest(this EnemyCharacter enemy)
    {
        if (!enemy._isEnableTestMoveMode && enemy.HasStateTransition()) enemy._finiteStateMachine!.OnUpdate();
    }

    public static EnemyConditionConfigSO GetStateTransitionConfig(this EnemyCharacter enemy, int index) => enemy.GetEnemyConfig()!.ConditionConfigSo[index];

    public static IEnumerable<BaseEnemyCondition> GetStateConditions(this EnemyCharacter enemy, int index, string key, EnemyPhase phase)
    {
        yield return new PhaseCondition(new(enemy, IsRequired: true), phase);
        foreach (var written in enemy.GetStateTransitionConfig(index).GetEnemyConditionConfig())
        {
            var config = written with { Key = key };
            if (config.IsConditionValid()) yield return config.GetEnemyCondition(enemy);
        }
    }

    /// <summary>Builds the transition into a state. Logs an error and returns null if the config has no settings at that index.</summary>
    public static EnemyActionTransition? BuildTransition<TState>(this EnemyCharacter enemy, int index,
        TState stateKey, EnemyPhase enemyPhase) where TState : struct, Enum
    {
        string key = stateKey.ToString();
        if (enemy.GetEnemyConfig() is not { } kind || index >= kind.ConditionConfigSo.Count)
        {
            Log.Error($"[{enemy.GetType().Name}] No settings {index} for '{key}': it never comes.");
            return null;
        }

        var config = enemy.GetStateTransitionConfig(index);
        return new(enemy, [.. enemy.GetStateConditions(index, key, enemyPhase)], () => enemy.OnNextStateEnter(key), () => enemy.OnNextStateExit(key))
        {
            Weight = config.Weight,
            IsAny = config.IsAny,
            IsInstantTrigger = config.IsInstantTrigger,
            EnemyPhase = enemyPhase,
        };
    }
}
