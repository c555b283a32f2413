namespace Kelvara.Enemies;

/// <summary>How an enemy that decides by conditions builds and steps its machine.</summary>
public static class EnemyDecisions
{
    public static bool HasStateTransition(this EnemyCharacter enemy) =>
        enemy._finiteStateMachine != null && enemy.GetEnemyConfig() is { ConditionConfigSo.Count: > 0 };

    /// <summary>Anew for each life.</summary>
    internal static void InitFiniteStateMachine(this EnemyCharacter enemy)
    {
        enemy.LimitationAddOn.Clear();
        enemy.CooldownAddOn.Clear();
        enemy._finiteStateMachine = enemy.GetEnemyTransitions() is { } transitions ? new(enemy, transitions) : null;
    }

    /// <summary>Once in each physics step.</summary>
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

    /// <summary>The transition into the state of that name. Null, and a log line, without settings for it.</summary>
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
