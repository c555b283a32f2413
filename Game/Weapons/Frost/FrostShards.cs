/*
 * Moves the frost projectiles and decides whom they hit. The normal and the freezing shard share
 * FrostShard, where the first enemy touched triggers a search for all enemies in a cone.
 * W003A2Bullet instead damages the enemies it meets and flies on until its lifetime is over, and
 * the icicle measures the distance to its one target. Setup has to come before activation or
 * movement, because the flight relies on the start, target and speed stored by it.
 */
using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>The base of the frost shards. A shard flies straight at its target's position and shatters on the first enemy it touches, damaging the
/// enemies around the target position that are inside a cone along the shot.</summary>
public abstract class FrostShard : BaseBullet, IAttackAugment
{
    const float FlyOn = 1, HideDelay = 3;

    Vector3 direction;
    float shatterRadius, coneAngle;
    int shatterLayers;
    bool isHit;

    public ObjectTemplate? hitEffect { get; init; }
    public ParticleEffect? mainParticleSystem { get; init; }

    public event Action<EnemyCharacter>? OnHit;

    protected void SetShatter(float radius, float angle, in DamageInfo damage, int layers)
    {
        shatterRadius = radius;
        coneAngle = angle;
        this.damage = damage;
        shatterLayers = layers;
    }

    /// <summary>Sets the frost token that the shard applies on a hit, or null for none.</summary>
    public void SetFrostToken(FrostTokenStatusEffectSO? token) => Object.Require<ApplyFrostTokenDebuff>().FrostTokenStatusEffect = token;

    /// <summary>
    /// Reads targetPos and speed, so both must be set before the shard is activated. The flight
    /// aims at height 1, but the rotation follows only the horizontal part, because Shatter uses
    /// Object.Forward as the axis of its cone.
    /// </summary>
    protected override void OnEnable()
    {
        direction = Maths.Normalize(targetPos with { Y = 1 } - Object.Position);
        if (Maths.LookAlong(Maths.Flat(direction)) is { } ahead) Object.Rotation = ahead;
        isHit = false;
        Run(Expire());
    }

    protected override void Move() { if (!isHit) Object.Position += direction * (speed * Time.PhysicsDelta); }

    /// <summary>Hides a shard shortly after it has passed its target position, in case it missed.</summary>
    IEnumerator<Wait> Expire()
    {
        // The time needed to reach the target: 14 units at a speed of 28 take 0.5 seconds, and
        // with FlyOn the shard is hidden after 1.5. A speed of zero skips the wait, as it can't be
        // divided by.
        if (speed > 0) yield return Wait.Seconds(Vector3.Distance(Object.Position, targetPos with { Y = 1 }) / speed);
        mainParticleSystem?.Stop();
        yield return Wait.Seconds(FlyOn);
        Object.Active = false;
    }

    protected override void OnHitPlayer(PlayerCharacter player) { }
    protected override void OnHitObstruction(SceneObject obstruction) { }

    protected override void OnHitEnemy(EnemyCharacter enemy)
    {
        RunEffects.Show(hitEffect, Object.Position, Object.Rotation);
        Shatter();
        Run(Hide());
    }

    /// <summary>
    /// The search is centred on the aimed position, not on the point of contact, while the cone
    /// opens from startPos. With a coneAngle of 60, a collider counts if it lies within 30 degrees
    /// to either side of the shot.
    /// </summary>
    void Shatter()
    {
        using var hitColliders = GlobalBuffers.ColliderBuffer;
        int count = World.Physics.OverlapSphere(targetPos, shatterRadius, hitColliders.Value, shatterLayers);
        for (int i = 0; i < count; i++)
        {
            // The angle ignores height. Otherwise close enemies would fall below the cone, which starts at the player's hands.
            var way = Maths.Flat(hitColliders.Value[i].Object.Position - startPos);
            if (Maths.Angle(way, Object.Forward) <= coneAngle / 2) Cut(hitColliders.Value[i]);
        }
    }

    /// <summary>
    /// OnHit is raised before the damage, so its listeners are told of the enemy before this hit
    /// lands. Colliders without an EnemyCharacter are passed over.
    /// </summary>
    protected virtual void Cut(Collider other)
    {
        if (other.Get<EnemyCharacter>() is not { } enemy) return;
        OnHit?.Invoke(enemy);
        enemy.TakeDamage(damage);
    }

    /// <summary>
    /// The shard is made invisible but stays active for a while, so that its particles can run out.
    /// Expire is still counting as well, and whichever finishes first deactivates the shard.
    /// </summary>
    IEnumerator<Wait> Hide()
    {
        isHit = true;
        if (view != null) view.Visible = false;
        mainParticleSystem?.Stop();
        yield return Wait.Seconds(HideDelay);
        Object.Active = false;
    }
}

/// <summary>The normal shard, which slows enemies and breaks breakable props.</summary>
public sealed class W003Bullet : FrostShard
{
    static readonly int propInteractMask = Layers.Mask(Layers.PropInteract);

    public void SetBrokenShard(float radius, float angle, DamageInfo damage, int layers, SlowEffectSO effect)
    {
        // The added layer lets the shatter search return breakable props too, which the override
        // of Cut below then activates.
        SetShatter(radius, angle, damage, layers | propInteractMask);
        Object.Require<ApplySlowDebuff>().SlowEffect = effect;
    }

    protected override void OnHitObstruction(SceneObject obstruction) => obstruction.Get<BaseObjectInteraction>()?.ActivateInteraction();

    protected override void Cut(Collider other)
    {
        base.Cut(other);
        other.Get<BaseObjectInteraction>()?.ActivateInteraction();
    }
}

/// <summary>The shard that freezes enemies instead of slowing them.</summary>
public sealed class W003A1Bullet : FrostShard
{
    public void SetBrokenShard(float radius, float angle, DamageInfo damage, int layers, FreezeEffectSO effect)
    {
        SetShatter(radius, angle, damage, layers);
        Object.Require<ApplyFreezeDebuff>().FreezeEffect = effect;
    }
}

/// <summary>A shard that weaves through the chamber, bounces off walls and damages every enemy in its path.</summary>
public sealed class W003A2Bullet : BaseBullet, IAttackAugment
{
    Vector3 moveDir;
    float lifeTime, maxLifeTime;

    public float frequency { get; init; } = 5;
    public float amplitude { get; init; } = 0.1f;
    public int obstacleLayer { get; init; } = LayerMasks.Obstruction;

    public event Action<EnemyCharacter>? OnHit;

    public void Initialize(DamageInfo damage, Vector3 start, Vector3 target, float speed, float maxLifetime)
    {
        Initialize(damage, start, target, speed);
        // A reused shard still holds the time of its last flight and would expire early without
        // this.
        lifeTime = 0;
        maxLifeTime = maxLifetime;
        moveDir = Maths.Normalize(target - start);
    }

    public void SetOnHitEffect(SlowEffectSO? effect) => Object.Require<ApplySlowDebuff>().SlowEffect = effect;

    protected override void Move()
    {
        lifeTime += Time.PhysicsDelta;
        if (lifeTime >= maxLifeTime)
        {
            DeActiveBullet();
            return;
        }

        float step = speed * Time.PhysicsDelta;
        // Looking two steps ahead turns the shard before it enters the wall. At a speed of 10 and
        // a physics step of 0.02 seconds, it moves 0.2 and looks 0.4 ahead. A shard heading (1, 0,
        // 0) into a wall with the normal (-1, 0, 0) leaves as (-1, 0, 0).
        if (World.Physics.Raycast(Object.Position, moveDir, step * 2, out var wall, obstacleLayer))
        {
            moveDir = Vector3.Reflect(moveDir, wall.Normal);
            Object.Rotation = Maths.LookAlong(moveDir) ?? Object.Rotation;
        }

        // The sway changes only the position and leaves moveDir alone, so it does not bend the
        // course. The amplitude is a distance per physics step, not the width of the whole swing.
        // With a frequency of 5, one swing takes 2 * pi / 5, about 1.26 seconds.
        var side = Maths.Normalize(Vector3.Cross(moveDir, Vector3.UnitY));
        Object.Position += side * (amplitude * MathF.Sin(lifeTime * frequency)) + moveDir * step;
    }

    protected override void OnHitEnemy(EnemyCharacter enemy)
    {
        OnHit?.Invoke(enemy);
        enemy.TakeDamage(damage);
    }

    protected override void OnHitPlayer(PlayerCharacter player) { }
    protected override void OnHitObstruction(SceneObject obstruction) { }
}

/// <summary>An icicle that falls towards one enemy, freezes it and stays stuck in the ground.</summary>
public sealed class W003_GlacialRainProjectile : Component
{
    /// <summary>
    /// Flying moves and looks for the target, Piercing moves on without looking, and Lingering
    /// stands still.
    /// </summary>
    enum ProjectileState { Flying, Piercing, Lingering }

    const float Reached = 1.5f;

    ProjectileState currentState;
    EnemyCharacter? target;
    Vector3 direction;
    DamageInfo damageInfo;
    FreezeEffectSO? freezeEffectInstance;

    public FreezeEffectSO? freezeEffectSO { get; init; }
    public ParticleEffect? particle { get; init; }
    public float speed { get; init; } = 30;
    public float totalLifetime { get; init; } = 3;
    public float pierceDuration { get; init; } = 0.05f;
    public float baseDamage { get; init; } = 200;
    /// <summary>The bonus damage per point of spell damage.</summary>
    public float spellDamageRatio { get; init; } = 3;
    public float freezeDuration { get; init; } = 1;

    public void Initialize(Vector3 start, EnemyCharacter target)
    {
        var player = GameCore.Player;
        this.target = target;
        currentState = ProjectileState.Flying;
        // Fixed at launch, so the icicle does not follow a target that moves away; if it misses,
        // totalLifetime removes it. From 3 above the player to an enemy 4 away on level ground, it
        // points 0.8 sideways and 0.6 down.
        direction = Maths.Normalize(target.Object.Position - start);
        damageInfo = new(player, baseDamage + (player?.GetFinalStatValue(CharacterStatType.SPELL_DAMAGE) ?? 0) * spellDamageRatio, isWeapon: true);
        // The duration is written to a clone, so that the effect held in freezeEffectSO keeps its
        // own.
        freezeEffectInstance = (FreezeEffectSO?)freezeEffectSO?.CloneFresh();
        if (freezeEffectInstance != null) freezeEffectInstance.Duration = freezeDuration;
        Object.Position = start;
        Object.Rotation = Maths.LookAlong(direction) ?? Object.Rotation;
        Object.Active = true;
        After(totalLifetime, () => Object.Active = false);
    }

    protected override void OnFrame()
    {
        if (currentState == ProjectileState.Lingering) return;
        Object.Position += direction * (speed * Time.Delta);
        if (currentState != ProjectileState.Flying || target.Alive() is not { } enemy) return;
        if (Vector3.DistanceSquared(Object.Position, enemy.Object.Position) < Reached * Reached) Hit(enemy);
    }

    void Hit(EnemyCharacter enemy)
    {
        // Leaving Flying first limits the icicle to one hit per launch.
        currentState = ProjectileState.Piercing;
        if (enemy.Object.ActiveInHierarchy)
        {
            enemy.TakeDamage(damageInfo);
            if (freezeEffectInstance != null) enemy.ApplyStatusEffect(freezeEffectInstance);
        }

        World.Single<Drawables>().Burst("ice_hit", Object.Position, direction);
        particle.Alive()?.Stop();
        if (!Object.ActiveInHierarchy) return;    // The hit may have ended the fight, which deactivates the icicle.
        // Until this fires the icicle keeps moving: 30 * 0.05 = 1.5 units with the defaults, the
        // same length as Reached, which brings it to about where the target stands.
        After(pierceDuration, () => currentState = ProjectileState.Lingering);
    }
}
