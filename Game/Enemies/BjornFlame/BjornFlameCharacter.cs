using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Enemies;

public sealed record BjornFlameConfigSO : EnemyCharacterConfigSO
{
    /// <summary>The name of the attack's particle effect.</summary>
    public string VfxAttack { get; init; } = "claw_fire";
    /// <summary>Seconds of walking between two changes of stance.</summary>
    [Between(0.1, 60)] public float SwitchStateInterval { get; init; } = 8;
    public float ValueStateSpeed { get; init; }
    public float ValueStateArmor { get; init; }
    public float AggressiveAddAttackRange { get; init; } = 2;
    public bool ShowAttackVFX { get; init; }
    public bool ShowDamageVisual { get; init; } = true;
}

/// <summary>An ember bear that alternates between an aggressive stance (more speed and range) and a defensive stance (more armour).</summary>
public sealed class BjornFlameCharacter : EnemyCharacter
{
    public enum StateType { AGRESSIVE = 0, DEFENSIVE = 1 }
    public enum AnimationType { CHANGE_STATE_AGRESSIVE = 0, CHANGE_STATE_DEFENSIVE = 1 }

    public const float WarningTime = 0.6f;

    /// <summary>The reach at which the attack's particle effect is shown in its own size.</summary>
    const float EffectReach = 5;
    const float ChangeTime = 0.005f;

    BjornFlameConfigSO config = null!;    // set by EnemyInitialize
    Routine? stance;
    StateType currentState;
    float damage, attackRange, switchStateTimer;
    int currentStateIndex;
    bool isStateAdded;

    /// <summary>Raised with "AGRESSIVE" or "DEFENSIVE" when the stance changes.</summary>
    public event Action<string>? OnStateActionEvent;
    public event Action? OnAttack;

    /// <summary>The object that marks the centre of the attack area.</summary>
    public required SceneObject attackOffset { get; init; }
    public required GroundIndicator warning { get; init; }
    public bool IsAllowedMove { get; private set; } = true;
    public StrikeTimer BlowTimer => field ??= new(warning);

    public float Reach => currentState == StateType.AGRESSIVE ? attackRange + config.AggressiveAddAttackRange : attackRange;

    public static SceneObject Build(EnemyCharacterConfigSO config)
    {
        var (enemy, model, collider) = EnemyTemplates.BuildBody(config, "bjorn_flame");
        var center = new Vector3(0, 0, 1.2f);
        var attackOffset = new SceneObject("Blow") { LocalPosition = center };
        enemy.Add(attackOffset);
        enemy.Add(new BjornFlameState());
        enemy.Add(new BjornFlameCharacter
        {
            model = model,
            enemyCollider = collider,
            animationFeedbacks = EnemyFeedbacks.Build(enemy, model),
            attackOffset = attackOffset,
            warning = EnemyTemplates.AddSign(enemy, new GroundIndicator(SignShape.Circle) { Alpha = 0.7f }, center),
        });
        enemy.Add(new BjornFlameSoundListenerListener());
        return enemy;
    }

    public override IEnumerator<Wait> EnemyInitialize(EnemyCharacterConfigSO configSO, PlayerCharacter? playerCharacter, DifficultyLevel level)
    {
        config = (BjornFlameConfigSO)configSO;
        currentStateIndex = 0;
        switchStateTimer = 0;
        isStateAdded = false;
        IsAllowedMove = true;
        BlowTimer.Reset();
        stance?.Stop();
        yield return Wait.For(base.EnemyInitialize(configSO, playerCharacter, level));
        damage = GetFinalStatClampedValue(CharacterStatType.PHYSICAL_DAMAGE);
        attackRange = GetFinalStatClampedValue(CharacterStatType.ATTACK_RANGE);
        SetStateType((StateType)World.Random.Range(0, 2));
    }

    public void SetStateType(StateType type)
    {
        stance?.Stop();
        stance = Run(ChangeStance(type));
    }

    IEnumerator<Wait> ChangeStance(StateType type)
    {
        OnStateActionEvent?.Invoke(type.ToString());
        SetAnimation(type == StateType.AGRESSIVE ? AnimationType.CHANGE_STATE_AGRESSIVE : AnimationType.CHANGE_STATE_DEFENSIVE);
        IsAllowedMove = false;
        if (isStateAdded) RemoveStatValue(BonusOf(currentState));
        isStateAdded = false;
        yield return Wait.Seconds(ChangeTime);
        currentState = type;
        AddStatValue(BonusOf(type));
        isStateAdded = IsAllowedMove = true;
    }

    StatModifier BonusOf(StateType type) => type == StateType.AGRESSIVE
        ? new(CharacterStatType.MOVEMENT_SPEED, StatModifierType.FLAT, config.ValueStateSpeed)
        : new(CharacterStatType.ARMOR, StatModifierType.FLAT, config.ValueStateArmor);

    public void SetAnimation(AnimationType type)
    {
        GetAnimator()?.Set("PHASE_NUM", type == AnimationType.CHANGE_STATE_AGRESSIVE ? 1 : 2);
        AnimTrigger("PHASE");
    }

    /// <summary>Advances the stance timer and switches stance when it runs out. Call
    /// it every frame while walking; the first call picks aggressive.</summary>
    public void UpdateStateSwitch()
    {
        switchStateTimer -= Time.Delta;
        if (switchStateTimer > 0) return;
        switchStateTimer = config.SwitchStateInterval;
        SetStateType((StateType)(currentStateIndex++ % 2));
    }

    public bool CanAttack() => this.PlayerDistance(Reach, isLessThan: true);

    public void Warn(float fill)
    {
        warning.Radius = Reach;
        BlowTimer.Warn(fill);
    }

    public void Attack()
    {
        BlowTimer.Restart(GetFinalStatClampedValue(CharacterStatType.ATTACK_DELAY));
        BlowTimer.HideWarning();
        AnimPlayByHash(ANIM_ATK, fade: 0.05f, from: 0.4f);
        var blow = this.DoSphereDamage(0.2f, damage, attackOffset.Position, Reach).ShowDamageVisual(config.ShowDamageVisual);
        if (config.ShowAttackVFX)
        {
            blow.SetDamageRotation(Object.Rotation).SetParticle(EffectTemplates.Playing(config.VfxAttack), 3, ParticleMode.OnInit)
                .SetParticleSize(new(Reach / EffectReach));
        }

        OnAttack?.Invoke();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        BlowTimer.HideWarning();
    }
}

public sealed class BjornFlameState : StateController<BjornFlameIdleState, BjornFlameMovingState, BjornFlameAttackState, BjornFlameDieState>;

public sealed class BjornFlameIdleState : RestlessIdleState
{
    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        ((BjornFlameCharacter)character).BlowTimer.HideWarning();
    }
}

public sealed class BjornFlameMovingState : MovingState
{
    BjornFlameCharacter Bear => (BjornFlameCharacter)character;

    public override void OnUpdate()
    {
        if (!Bear.IsAllowedMove) return;
        sc.MoveToTarget(-1);
        Bear.UpdateStateSwitch();
        Bear.Warn(GetArrivalWarningFill(Bear.Reach, Bear.BlowTimer, BjornFlameCharacter.WarningTime));
    }

    public override BaseState? GetNextState() => Bear.CanAttack() ? sc.GetState(StateController.Attack) : this;
}

/// <summary>Attacks whenever the cooldown allows, for as long as the player is in range.</summary>
public sealed class BjornFlameAttackState : AttackState
{
    BjornFlameCharacter bear = null!;    // set by OnEnter

    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        bear = (BjornFlameCharacter)character;
        sc.ResetPath();
    }

    public override void OnUpdate()
    {
        float fill = bear.BlowTimer.GetWarningFill(BjornFlameCharacter.WarningTime);
        if (fill == 0) sc.LookAtTarget();    // It stops turning once the warning shows.
        if (bear.BlowTimer.SecondsUntilStrike > 0) bear.Warn(fill);
        else bear.Attack();
    }

    public override BaseState? GetNextState() => bear.CanAttack() ? this : sc.GetState(StateController.Moving);
}

public sealed class BjornFlameDieState : DieState
{
    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        ((BjornFlameCharacter)character).BlowTimer.HideWarning();
    }
}
