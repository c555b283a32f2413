using Kelvara.Core;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Enemies;

public sealed record FlameFiendConfigSO : EnemyCharacterConfigSO
{
    [Between(0.5, 20)] public float ExplosionRadius { get; init; } = 4.5f;
}

/// <summary>An enemy that runs up to the player, lights its fuse and explodes. If it is killed in time, it deals no damage and drops loot.</summary>
public sealed class FlameFiendCharacter : EnemyCharacter
{
    const string PoolKey = "FLAME_FIEND_AOE_ATTACK_HANDLER_";

    AOEExplosionHandler? tmpAOEAttackHandler;    // Null unless the fuse is burning.
    float explosionRadius;
    bool ignoreKnockback;

    /// <summary>Raised when the fuse is lit.</summary>
    public event Action<FlameFiendCharacter>? OnExplode;
    /// <summary>Raised when a burning fuse goes out before the explosion.</summary>
    public event Action? OnFuseCancelled;

    public ObjectTemplate aoeExplosionHandler { get; init; } = AOEExplosionHandler.Template;
    public bool IsFuseLit => tmpAOEAttackHandler != null;

    public static SceneObject Build(EnemyCharacterConfigSO config)
    {
        var (enemy, model, collider) = EnemyTemplates.BuildBody(config);
        enemy.Add(new FlameFiendState());
        enemy.Add(new FlameFiendCharacter { model = model, enemyCollider = collider, animationFeedbacks = EnemyFeedbacks.Build(enemy, model) });
        enemy.Add(new FlameFiendSoundListener());
        return enemy;
    }

    public override IEnumerator<Wait> EnemyInitialize(EnemyCharacterConfigSO configSO, PlayerCharacter? playerCharacter, DifficultyLevel level)
    {
        yield return Wait.For(base.EnemyInitialize(configSO, playerCharacter, level));
        explosionRadius = ((FlameFiendConfigSO)configSO).ExplosionRadius;
        tmpAOEAttackHandler = null;
        ignoreKnockback = false;
    }

    /// <summary>Lights the fuse. The explosion happens at this position, even if the enemy is moved.</summary>
    public void Explosion()
    {
        if (IsFuseLit || TakeEffect(aoeExplosionHandler, PoolKey + enemyGUID) is not { } blast) return;
        AnimPlayByHash(ANIM_CHARGE);
        ignoreKnockback = true;
        blast.Position = Object.Position;
        tmpAOEAttackHandler = blast.Require<AOEExplosionHandler>();
        tmpAOEAttackHandler.SetRadiusVFXExplosion(explosionRadius);
        tmpAOEAttackHandler.Initialize(this, GetFinalStatClampedValue(CharacterStatType.PHYSICAL_DAMAGE), explosionRadius);
        tmpAOEAttackHandler.OnFillIndicatorDone = BlowUp;
        tmpAOEAttackHandler.Active(GetFinalStatClampedValue(CharacterStatType.ATTACK_DELAY));
        OnExplode?.Invoke(this);
    }

    /// <summary>Removes the enemy when it explodes. That is not a kill, so it drops nothing.</summary>
    void BlowUp()
    {
        isCanDrop = false;
        isDie = true;
        tmpAOEAttackHandler = null;
        if (enemyCollider != null) enemyCollider.Enabled = false;
        ActiveOnDead();
        foreach (var effect in statusEffects.ToArray()) effect.OnPop(Object);
        DropStatusEffects();
        Object.Active = false;
    }

    public override void Die(DamageCauseType cause = DamageCauseType.DEFAULT)
    {
        isCanDrop = true;
        base.Die(cause);
        CancelFuse();
    }

    /// <summary>Cancels a burning fuse, for example when the chamber is cleared.</summary>
    protected override void OnDisable()
    {
        base.OnDisable();
        CancelFuse();
    }

    void CancelFuse()
    {
        if (!IsFuseLit) return;
        tmpAOEAttackHandler.Alive()?.Cancel();
        tmpAOEAttackHandler = null;
        OnFuseCancelled?.Invoke();
    }

    public override void ApplyKnockback(DamageInfo damageInfo)
    {
        if (!ignoreKnockback) base.ApplyKnockback(damageInfo);
    }
}

public sealed class FlameFiendState : StateController<FlameFiendIdleState, FlameFiendMovingState, FlameFiendAttackState, FlameFiendDieState>;

public sealed class FlameFiendIdleState : IdleState
{
    /// <summary>After a stun it stays with its burning fuse, even if the player has run away.</summary>
    public override BaseState? GetNextState() =>
        sc.GetState(character.IsInAttackRange() || ((FlameFiendCharacter)character).IsFuseLit ? StateController.Attack : StateController.Moving);
}

public sealed class FlameFiendMovingState : ChasingState;

public sealed class FlameFiendAttackState : AttackState
{
    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        isAttacking = false;
    }

    public override void OnUpdate()
    {
        if (isAttacking) return;
        isAttacking = true;
        sc.ResetPath();
        sc.SetVelocity(Vector3.Zero);
        ((FlameFiendCharacter)character).Explosion();
    }
}

public sealed class FlameFiendDieState : DieState;
