using Kelvara.Core;
using Kelvara.Player;

namespace Kelvara.Enemies;

public sealed record TreasureBoxConfigSO : EnemyCharacterConfigSO
{
    /// <summary>The base value in coins, to which each floor adds.</summary>
    public int Worth { get; init; } = 50;
    /// <summary>The number of hits that kills it.</summary>
    [Between(1, 100)] public int HitAmount { get; init; } = 5;
    public float EscapeDelay { get; init; } = 5;
    /// <summary>The seconds after a hit before it tries to escape again.</summary>
    public float EscapeExtendOnDamage { get; init; } = 3;
    /// <summary>The bonus movement speed after the first hit, as a fraction of its speed.</summary>
    public float IncreaseSpeedScale { get; init; } = 1.3f;
}

/// <summary>A walking chest that flees from the player and drops coins when hit. It teleports away unless it is hit in time.</summary>
public class TreasureBoxCharacter : EnemyCharacter
{
    public enum AnimationType { SPAWN = 0, DESPAWN = 1, IDLE = 2, RUN = 3, TELEPORTING = 4 }

    const int WorthPerFloor = 20;

    TreasureBoxConfigSO treasureBoxConfigSo = null!;    // set by EnemyInitialize
    Routine? escape;
    float keepDistance;
    int hitCount;
    bool isEscaped, isModifiedValue;

    public event Action? OnCoinDrop;
    public event Action? OnTeleporting;
    public event Action? OnWalking;

    public ParticleEffect? vfxHit { get; init; }
    public ParticleEffect? vfxTeleport { get; init; }
    public AnimationType CurrentAnimation { get; private set; } = AnimationType.SPAWN;

    public static SceneObject Build(EnemyCharacterConfigSO config)
    {
        var (enemy, model, collider) = EnemyTemplates.BuildBody(config, "treasure_box");
        enemy.Add(new TreasureBoxState());
        enemy.Add(new TreasureBoxCharacter
        {
            model = model,
            enemyCollider = collider,
            animationFeedbacks = EnemyFeedbacks.Build(enemy, model),
            vfxHit = EnemyTemplates.AddEffect(enemy, "coin_burst"),
            vfxTeleport = EnemyTemplates.AddEffect(enemy, "teleport"),
        });
        enemy.Add(new TreasureBoxSoundListener());
        return enemy;
    }

    public override IEnumerator<Wait> EnemyInitialize(EnemyCharacterConfigSO configSO, PlayerCharacter? playerCharacter, DifficultyLevel level)
    {
        treasureBoxConfigSo = (TreasureBoxConfigSO)configSO;
        isModifiedValue = false;
        isEscaped = false;
        CurrentAnimation = AnimationType.SPAWN;    // The animator has begun anew, too.
        hitCount = treasureBoxConfigSo.HitAmount;
        yield return Wait.For(base.EnemyInitialize(configSO, playerCharacter, level));
        keepDistance = GetFinalStatClampedValue(CharacterStatType.ATTACK_RANGE) * 0.8f;
        StopEscape();
        escape = Run(Appear());
    }

    public override float GetKeepDistance() => keepDistance;
    public int GetTreasureWorth() => treasureBoxConfigSo.Worth + GameCore.CurrentFloor * WorthPerFloor;

    /// <summary>Returns the coins that a hit drops. The fewer hits remain, the more each one drops.</summary>
    public int GetNurseCoinDropAmount() => GetTreasureWorth() / Math.Max(1, hitCount);

    public void SetAnimation(AnimationType type)
    {
        if (isDie || type == CurrentAnimation) return;
        CurrentAnimation = type;
        AnimTrigger(type.ToString());
    }

    public override void TakeDamage(DamageInfo damageInfo)
    {
        if (isEscaped || isDie) return;
        if (--hitCount >= 0) Pay();
        base.TakeDamage(damageInfo);
    }

    void Pay()
    {
        var off = World.Random.InUnitSphere() * treasureBoxConfigSo.SpawnDamageRadius;
        GameCore.CurrentItemSpawner?.SpawnCoin(new(Object.Position.X + off.X, 1, Object.Position.Z + off.Z), GetNurseCoinDropAmount());
        if (!isModifiedValue)
        {
            isModifiedValue = true;
            AddFlatStatValue(
                CharacterStatType.MOVEMENT_SPEED,
                GetFinalStatClampedValue(CharacterStatType.MOVEMENT_SPEED) * treasureBoxConfigSo.IncreaseSpeedScale);
        }

        vfxHit?.Restart();
        OnCoinDrop?.Invoke();
        StopEscape();
        StartWalking();
        if (hitCount > 0) escape = Run(Escape(treasureBoxConfigSo.EscapeExtendOnDamage));
        else currentHp = 0;    // This hit kills it.
    }

    void StartWalking()
    {
        SetAnimation(AnimationType.RUN);
        OnWalking?.Invoke();
    }

    IEnumerator<Wait> Appear()
    {
        SetAnimation(AnimationType.SPAWN);
        yield return Wait.Seconds(1);
        StartWalking();
        escape = Run(Escape(treasureBoxConfigSo.EscapeDelay));
    }

    IEnumerator<Wait> Escape(float delay)
    {
        yield return Wait.Seconds(delay);
        stateController?.ResetPath();
        SetAnimation(AnimationType.TELEPORTING);
        vfxTeleport?.Play();
        OnTeleporting?.Invoke();
        yield return Wait.Seconds(3);
        SetAnimation(AnimationType.DESPAWN);
        vfxTeleport?.Stop();
        yield return Wait.Seconds(1.633f);
        isEscaped = true;
        vfxHit?.Stop();
        yield return Wait.Seconds(0.2f);
        if (isDie) yield break;
        isCanDrop = false;
        GameCore.CurrentEnemySpawner?.Forget(this);
        Object.Active = false;
    }

    void StopEscape()
    {
        vfxTeleport?.Stop();
        escape?.Stop();
    }

    public override void Die(DamageCauseType cause = DamageCauseType.DEFAULT)
    {
        StopEscape();
        base.Die(cause);
    }
}

public sealed class TreasureBoxState : StateController<TreasureBoxIdleState, TreasureBoxMovingState, TreasureBoxAttackState, TreasureBoxDieState>;

public sealed class TreasureBoxIdleState : RestlessIdleState;

/// <summary>Runs away from the player when they are near, and wanders otherwise.</summary>
public sealed class TreasureBoxMovingState : MovingState
{
    const float Arrived = 2;

    Vector3 target;

    public override void OnEnter(StateController controller)
    {
        base.OnEnter(controller);
        target = character.GetRandomPoint();
    }

    public override void OnUpdate()
    {
        if (((TreasureBoxCharacter)character).CurrentAnimation != TreasureBoxCharacter.AnimationType.RUN) return;
        if (character.GetDistanceType() == EnemyMovement.DistanceType.TOO_CLOSE)
        {
            character.KeepDistanceFromTarget();
            return;
        }

        if (sc.GetSqrMagnitude(target) < Arrived * Arrived) target = character.GetRandomPoint();
        sc.MoveToTarget(target, -1);
    }
}

public sealed class TreasureBoxAttackState : AttackState
{
    public override BaseState? GetNextState() => sc.GetState(StateController.Moving);
}

public sealed class TreasureBoxDieState : DieState;
