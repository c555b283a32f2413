using Kelvara.Core;
using Kelvara.Player;
using Kelvara.Weapons;

namespace Kelvara.Enemies;

public sealed record CherryAssassinConfigSO : EnemyCharacterConfigSO
{
    /// <summary>The model name of its projectile.</summary>
    public string knifeBullet { get; init; } = "knife";
    public float knifeRange { get; init; }
    [Between(1, 100)] public float knifeSpeed { get; init; } = 12;
    public int knifeCount { get; init; }
    /// <summary>The fraction of incoming damage that it ignores while spinning.</summary>
    [Between(0, 1)] public float SpinDamageFactor { get; init; } = 1;
}

/// <summary>Stops near the player, spins, and throws a ring of knives.</summary>
public sealed class CherryAssassinCharacter : EnemyCharacter
{
    const string PoolKey = "CHERRY_KNIFE";
    const float HandHeight = 1.5f;

    CherryAssassinConfigSO cherryAssassinConfig = null!;    // set by EnemyInitialize

    public event Action<CherryAssassinCharacter>? OnSpinShoot;

    public bool IsSpinning { get; set; }

    public static SceneObject Build(EnemyCharacterConfigSO config)
    {
        var (enemy, model, collider) = EnemyTemplates.BuildBody(config, "cherry_assassin");
        enemy.Add(new CherryAssassinState());
        enemy.Add(new CherryAssassinCharacter { model = model, enemyCollider = collider, animationFeedbacks = EnemyFeedbacks.Build(enemy, model) });
        enemy.Add(new CherryAssassinSoundListener());
        return enemy;
    }

    public override IEnumerator<Wait> EnemyInitialize(EnemyCharacterConfigSO configSO, PlayerCharacter? playerCharacter, DifficultyLevel level)
    {
        cherryAssassinConfig = (CherryAssassinConfigSO)configSO;
        IsSpinning = false;
        yield return Wait.For(base.EnemyInitialize(configSO, playerCharacter, level));
    }

    public override void TakeDamage(DamageInfo damageInfo)
    {
        if (IsSpinning) damageInfo.damage -= damageInfo.damage * cherryAssassinConfig.SpinDamageFactor;
        base.TakeDamage(damageInfo);
    }

    /// <summary>It ignores knockback while spinning. Knockback restarts the spin, so against most weapons it would otherwise never throw.</summary>
    public override void ApplyKnockback(DamageInfo damageInfo)
    {
        if (!IsSpinning) base.ApplyKnockback(damageInfo);
    }

    /// <summary>Throws all knives at once in an evenly spaced ring.</summary>
    public void Attack(Action onAttackDone)
    {
        AnimPlayByHash(ANIM_ATK);
        var hit = new DamageInfo(this, GetFinalStatClampedValue(CharacterStatType.PHYSICAL_DAMAGE));
        for (int i = 0; i < cherryAssassinConfig.knifeCount; i++)
        {
            if (TakeEffect(EnemyBulletTemplates.Of(cherryAssassinConfig.knifeBullet), PoolKey) is not { } knife) break;
            int angle = 360 / cherryAssassinConfig.knifeCount * i - 180 + 45;
            var off = Vector3.Transform(Object.Forward * cherryAssassinConfig.knifeRange, Maths.Turn(angle));
            var bullet = knife.Require<NormalBullet>();
            bullet.Initialize(hit, Object.Position + new Vector3(0, HandHeight, 0), Object.Position + off, cherryAssassinConfig.knifeSpeed);
            bullet.StartMove();
        }

        onAttackDone();
        OnSpinShoot?.Invoke(this);
    }
}

public sealed class CherryAssassinState
    : StateController<CherryAssassinIdleState, CherryAssassinMovingState, CherryAssassinAttackState, CherryAssassinDieState>;

public sealed class CherryAssassinIdleState : IdleState
{
    public override BaseState? GetNextState() => sc.GetState(character.IsInAttackRange() ? StateController.Attack : StateController.Moving);
}

public sealed class CherryAssassinMovingState : ChasingState;

/// <summary>Spins once, throws one ring of knives and returns to the moving state.</summary>
public sealed class CherryAssassinAttackState : AttackState
{
    const float Rest = 0.5f;

    CherryAssassinCharacter enemy = null!;    // set by OnEnter
    float attackTimer, attackDelay, exitTimer;

    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        enemy = (CherryAssassinCharacter)character;
        attackTimer = 0;
        exitTimer = 0;
        isAttacking = false;
        attackDelay = character.GetFinalStatClampedValue(CharacterStatType.ATTACK_DELAY);
        sc.ResetPath();
        enemy.AnimPlayByHash(EnemyCharacter.ANIM_CHARGE);
        enemy.IsSpinning = true;
    }

    public override void OnUpdate()
    {
        if (isAttacking)
        {
            exitTimer += sc.Time.Delta;
            return;
        }

        attackTimer += sc.Time.Delta;
        if (attackTimer < attackDelay) return;
        enemy.IsSpinning = false;
        enemy.Attack(() => isAttacking = true);
    }

    public override void OnExit() => enemy.IsSpinning = false;
    public override BaseState? GetNextState() => exitTimer >= Rest ? sc.GetState(StateController.Moving) : this;
}

public sealed class CherryAssassinDieState : DieState;
