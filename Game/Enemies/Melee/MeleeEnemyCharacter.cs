using Kelvara.Audio;
using Kelvara.Core;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Enemies;

/// <summary>The base of melee enemies, which walk up to the player and attack
/// repeatedly while in range. Subclasses can change the timing of the attack.</summary>
public abstract class MeleeEnemyCharacter : EnemyCharacter
{
    /// <summary>The seconds for which the bite effect stays visible after its single frame of damage.</summary>
    protected const float FangTime = 0.3f;

    Routine? strike;

    public SceneObject vfxFangAttack { get; private set; } = null!;                 // these three are set by Build
    public DamageDealerAttack damageDealerAttack { get; private set; } = null!;
    public GroundIndicator warning { get; private set; } = null!;
    public bool isAttackCompleted { get; protected set; } = true;
    public StrikeTimer BiteTimer => field ??= new(warning);

    /// <summary>The distance that is added to the attack range when it chases and attacks.</summary>
    public virtual float ExtraRange => 0;

    public static SceneObject Build<TCharacter, TState, TSounds>(EnemyCharacterConfigSO config)
        where TCharacter : MeleeEnemyCharacter, new()
        where TState : StateController, new()
        where TSounds : BaseEnemyCharacterStateListener, new()
    {
        var (enemy, model, collider) = EnemyTemplates.BuildBody(config);
        float range = config.Stats.GetValueOrDefault(CharacterStatType.ATTACK_RANGE, 2);
        float size = model.Model?.Height ?? 1;

        float reach = range * 0.5f + 0.35f;
        var ahead = new Vector3(0, 0, range * 0.5f);
        enemy.Add(new TState());
        enemy.Add(new TCharacter
        {
            model = model,
            enemyCollider = collider,
            animationFeedbacks = EnemyFeedbacks.Build(enemy, model),
            vfxFangAttack = FangAttack.Build(enemy, new(0, size * 0.55f, range * 0.55f), 0.5f + size * 0.14f),
            damageDealerAttack = EnemyTemplates.AddStrike(enemy, Shape.Sphere(reach), ahead with { Y = 0.9f }),
            warning = EnemyTemplates.AddSign(enemy, new GroundIndicator(SignShape.Circle) { Radius = reach, Alpha = 0.7f }, ahead),
        });
        enemy.Add(new TSounds());
        return enemy;
    }

    public override IEnumerator<Wait> EnemyInitialize(EnemyCharacterConfigSO configSO, PlayerCharacter? playerCharacter, DifficultyLevel level)
    {
        BiteTimer.Reset();
        yield return Wait.For(base.EnemyInitialize(configSO, playerCharacter, level));
        damageDealerAttack.SetDamage(this, GetFinalStatClampedValue(CharacterStatType.PHYSICAL_DAMAGE));
    }

    public void Attack()
    {
        strike?.Stop();
        isAttackCompleted = false;
        BiteTimer.Restart(GetFinalStatClampedValue(CharacterStatType.ATTACK_DELAY));
        BiteTimer.HideWarning();
        AnimPlayByHash(ANIM_ATK, fade: 0.05f, from: 0.4f);
        strike = Run(Strike());
    }

    public virtual void StopAttack()
    {
        strike?.Stop();
        damageDealerAttack.SetDamageDealerActive(false);
        isAttackCompleted = true;
    }

    public override void Die(DamageCauseType cause = DamageCauseType.DEFAULT)
    {
        StopAttack();
        BiteTimer.HideWarning();
        base.Die(cause);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        StopAttack();
        BiteTimer.HideWarning();
        vfxFangAttack.Active = false;
    }

    /// <summary>Runs one attack. By default it deals damage at once, for one frame.</summary>
    protected virtual IEnumerator<Wait> Strike()
    {
        vfxFangAttack.Active = true;
        damageDealerAttack.SetDamageDealerActive(true);
        yield return Wait.Frame;
        After(FangTime, () => vfxFangAttack.Active = false);
        damageDealerAttack.SetDamageDealerActive(false);
        isAttackCompleted = true;
    }
}
