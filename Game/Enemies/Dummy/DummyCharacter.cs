using Kelvara.Core;

namespace Kelvara.Enemies;

/// <summary>A training dummy that measures the damage it takes and never loses HP.</summary>
public sealed class DummyCharacter : EnemyCharacter
{
    public required EnemyCharacterConfigSO enemyCharacterConfig { get; init; }

    /// <summary>The assumed hits per minute, from which the damage per second is calculated.</summary>
    public float rpm { get; set; } = 600;

    public int listHitDamage { get; private set; }
    public int dpsDamage { get; private set; }
    public int totalDamage { get; private set; }
    /// <summary>True once <see cref="Die"/> was called directly. Hits never kill it.</summary>
    public bool IsReadyDie { get; private set; }

    public static SceneObject Build(EnemyCharacterConfigSO config)
    {
        var (enemy, model, collider) = EnemyTemplates.BuildBody(config);
        enemy.Add(new DummyState());
        enemy.Add(new DummyCharacter { enemyCharacterConfig = config, model = model, enemyCollider = collider });
        return enemy;
    }

    protected override void OnEnable() => Run(EnemyInitialize(enemyCharacterConfig, GameCore.Player, DifficultyLevel.Normal));

    public override void TakeDamage(DamageInfo damageInfo)
    {
        float factor = (float)(1.0 / (GetFinalStatClampedValue(CharacterStatType.ARMOR) / 15.0 + 1));
        listHitDamage = Maths.Round(damageInfo.damage * factor);
        totalDamage += listHitDamage;
        dpsDamage = Maths.Round(rpm / 60 * listHitDamage);
    }

    public override void Die(DamageCauseType cause = DamageCauseType.DEFAULT)
    {
        IsReadyDie = true;
        base.Die(cause);
    }
}

public sealed record DummyConfigSO : EnemyCharacterConfigSO;

public sealed class DummyState : StateController
{
    protected override void InitializeState(Dictionary<string, BaseState> states)
    {
        states.Add(Idle, new DummyIdleState());
        states.Add(Die, new DieState());
    }
}

public sealed class DummyIdleState : IdleState;
