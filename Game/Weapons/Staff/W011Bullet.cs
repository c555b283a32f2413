using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>The staff's homing star. It launches in a random direction, curves
/// towards its target, explodes there and may bounce to another enemy.</summary>
public sealed class W011Bullet : BaseBullet, IAttackAugment, IBounceAble
{
    const float BurstSeconds = 0.5f, LostSeconds = 1, BounceRadius = 10, CloseRange = 3, CloseTurn = 5, Reached = 0.5f, FastestFactor = 1.5f;
    static readonly Vector3 chest = Vector3.UnitY;

    EnemyCharacter? targetEnemyCharacter;
    Vector3 currentVelocity;
    float currentSpeed, timeElapsed;
    int bounceCount;
    bool isExploding;

    /// <summary>The visible star.</summary>
    public required SceneObject bomb { get; init; }
    public ObjectTemplate? hitEffect { get; init; }
    public float bombRadius { get; init; } = 3;
    /// <summary>The turn rate in radians per second.</summary>
    public float turnSpeed { get; init; } = 20;
    public float homingDelay { get; init; } = 0.1f;
    /// <summary>The launch speed as a fraction of the normal speed.</summary>
    public float ejectionForce { get; init; } = 0.5f;
    public float maxLifetime { get; init; } = 3;
    public int enemyLayer { get; init; } = LayerMasks.Enemy;

    /// <summary>The burning ground to leave on a hit, or null. It is reset for each flight.</summary>
    public ObjectTemplate? fireGround { get; set; }

    public event Action<EnemyCharacter>? OnHit;

    public override void Initialize(DamageInfo damage, Vector3 startPos, SceneObject target, float speed)
    {
        base.Initialize(damage, startPos, target, speed);
        targetEnemyCharacter = target.Get<EnemyCharacter>();
        bounceCount = 0;
        fireGround = null;
        Launch();
    }

    public void SetBounce(int amount) { if (amount > 0) bounceCount = amount; }

    void Launch()
    {
        isExploding = false;
        timeElapsed = 0;
        currentSpeed = speed * ejectionForce;
        var way = World.Current.Random.OnUnitSphere();
        currentVelocity = Maths.Normalize(way with { Y = MathF.Abs(way.Y) / 2 }) * currentSpeed;
        Object.Rotation = Maths.LookAlong(currentVelocity) ?? Object.Rotation;
    }

    protected override void OnEnable() => bomb.Active = true;
    protected override void OnDisable() => fireGround = null;

    // ---- flight ----

    protected override void Move()
    {
        if (isExploding) return;
        timeElapsed += Time.PhysicsDelta;
        bool hasTarget = transformTargetPos.Alive() is { ActiveInHierarchy: true };
        if (timeElapsed > maxLifetime || (!hasTarget && timeElapsed > LostSeconds))
        {
            Run(Explode());
            return;
        }

        float distance = float.PositiveInfinity;
        if (hasTarget) distance = TurnTo(transformTargetPos!.Position + chest);
        Object.Position += currentVelocity * Time.PhysicsDelta;
        Object.Rotation = Maths.LookAlong(currentVelocity) ?? Object.Rotation;
        if (distance < currentSpeed * Time.PhysicsDelta + Reached) Hit();
    }

    /// <summary>Steers and accelerates towards a point and returns the remaining distance to it.</summary>
    float TurnTo(Vector3 aim)
    {
        var way = aim - Object.Position;
        float distance = way.Length();
        if (timeElapsed <= homingDelay) return distance;
        currentSpeed = Maths.MoveTowards(currentSpeed, speed * FastestFactor, speed * Time.PhysicsDelta);
        float turn = turnSpeed * (distance < CloseRange ? CloseTurn : 1) * Time.PhysicsDelta * 180 / MathF.PI;
        currentVelocity = Maths.RotateTowards(Maths.Normalize(currentVelocity), Maths.Normalize(way), turn) * currentSpeed;
        return distance;
    }

    // ---- explosions ----

    void Hit()
    {
        isExploding = true;
        if (targetEnemyCharacter.IsAlive()) OnHit?.Invoke(targetEnemyCharacter);
        RunEffects.Show(fireGround, Object.Position with { Y = 1 });
        if (bounceCount <= 0)
        {
            Run(Explode());
            return;
        }

        Burst();
        MoveToNewTarget();
    }

    void MoveToNewTarget()
    {
        bounceCount--;
        if (GetNearestEnemyByObject.FindNearestEnemy(Object.Position, BounceRadius, targetEnemyCharacter) is not { } next)
        {
            Run(Explode());
            return;
        }

        transformTargetPos = next;
        targetEnemyCharacter = next.Get<EnemyCharacter>();
        Launch();
    }

    IEnumerator<Wait> Explode()
    {
        isExploding = true;
        Burst();
        bomb.Active = false;
        yield return Wait.Seconds(BurstSeconds);
        DeActiveBullet();
    }

    void Burst()
    {
        if (RunEffects.Show(hitEffect, Object.Position) is { } blast) blast.LocalScale = new(bombRadius);
        using var colliders = GlobalBuffers.ColliderBuffer;
        int count = World.Physics.OverlapSphere(Object.Position, bombRadius, colliders.Value, enemyLayer | Layers.Mask(Layers.PropInteract));
        for (int i = 0; i < count; i++)
        {
            if (colliders.Value[i].Get<EnemyCharacter>() is { } enemy) enemy.TakeDamage(damage);
            else colliders.Value[i].Get<BaseObjectInteraction>()?.ActivateInteraction();
        }
    }

    protected override void OnHitPlayer(PlayerCharacter player) { }
    protected override void OnHitEnemy(EnemyCharacter enemy) { }
    protected override void OnHitObstruction(SceneObject obstruction) { }
}
