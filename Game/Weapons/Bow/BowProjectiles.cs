using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>A homing arrow. It damages only its target, on arrival, and may then bounce to another enemy.</summary>
public sealed class W008Bullet : BaseBullet, IAttackAugment, IBounceAble
{
    const float Reached = 1, BounceRadius = 15, GaleSpeed = 20, GaleSeconds = 5;
    static readonly Vector3 chest = new(0, 1.5f, 0);

    EnemyCharacter? targetEnemyCharacter;
    Vector3 lastDirection;
    int bounceCount;

    /// <summary>The gale that follows this arrow until it arrives, or null.</summary>
    public GaleShotProjectile? galeShotProjectile { get; set; }

    public bool hasChainLightning { get; set; }
    public DamageInfo chainLightningDamage { get; set; }
    public int chainLightningBounceCount { get; set; }

    public event Action<EnemyCharacter>? OnHit;

    public override void Initialize(DamageInfo damage, Vector3 startPos, SceneObject target, float speed)
    {
        galeShotProjectile = null;
        hasChainLightning = false;
        bounceCount = 0;
        base.Initialize(damage, startPos, target, speed);
        targetEnemyCharacter = target.Get<EnemyCharacter>();
    }

    public void SetBounce(int amount) { if (amount > 0) bounceCount = amount; }

    protected override void OnDisable()
    {
        if (galeShotProjectile.Alive() is { } gale) gale.Object.Active = false;
        galeShotProjectile = null;
    }

    protected override void Move()
    {
        if (transformTargetPos.Alive() is { } target) targetPos = target.Position + chest;
        var way = targetPos - Object.Position;
        lastDirection = Maths.Normalize(way);
        Step(reach: 0);
        Object.Rotation = Maths.LookAlong(way) ?? Object.Rotation;
        galeShotProjectile.Alive()?.FollowArrow(Object);
        if (way.Length() < Reached) Arrive();
    }

    void Arrive()
    {
        if (galeShotProjectile.Alive() is { } gale)
        {
            float spellDamage = GameCore.Player?.GetFinalStatValue(CharacterStatType.SPELL_DAMAGE) ?? 0;
            gale.Initialize(new(damage: spellDamage + 50, isWeapon: true), Maths.Normalize(Maths.Flat(lastDirection)), GaleSpeed, GaleSeconds);
            galeShotProjectile = null;
        }

        if (targetEnemyCharacter.Alive() is { isDie: false } enemy) Hit(enemy);
        if (bounceCount-- > 0 && GetNearestEnemyByObject.FindNearestEnemy(Object.Position, BounceRadius, targetEnemyCharacter) is { } next)
        {
            transformTargetPos = next;
            targetEnemyCharacter = next.Get<EnemyCharacter>();
        }
        else
        {
            DeActiveBullet();
        }
    }

    void Hit(EnemyCharacter enemy)
    {
        var at = enemy.Object.Position;
        World.Single<Drawables>().Burst("arrow_hit", Object.Position, lastDirection);
        OnHit?.Invoke(enemy);
        enemy.TakeDamage(damage);
        if (!hasChainLightning) return;
        GameCore.AbilityManager.chainLightning.CastChainLightning(chainLightningDamage, at, chainLightningBounceCount);
        ActionManager.OnAttackAugmentString?.Invoke(W008.EVENT_chainLightning, enemy.Object);
    }

    protected override void OnHitPlayer(PlayerCharacter player) { }
    protected override void OnHitEnemy(EnemyCharacter enemy) { }
    protected override void OnHitObstruction(SceneObject obstruction) { }
}

/// <summary>A heavy arrow that flies in an arc to a position and stuns the enemies there when it lands.</summary>
public sealed class W008A1Bullet : BaseBullet, IAttackAugment
{
    const float Height = 5, GroundHeight = 0.5f, CircleDelay = 0.2f, HideDelay = 3;

    float elapsedTime, duration = 1;

    public required ApplyAoeOnHit applyAoe { get; init; }

    /// <summary>The circle effect that is shown where the arrow lands.</summary>
    public required SceneObject spawnStunCircle { get; init; }

    /// <summary>Never raised, because the arrow deals area damage only.</summary>
    public event Action<EnemyCharacter>? OnHit { add { } remove { } }

    public override void Initialize(DamageInfo damage, Vector3 startPos, Vector3 target, float speed)
    {
        base.Initialize(damage, startPos, target, speed);
        elapsedTime = 0;
        duration = Vector3.Distance(startPos, target) / speed;
    }

    protected override void OnDisable() => spawnStunCircle.Active = false;

    protected override void Move()
    {
        var last = Object.Position;
        elapsedTime += Time.PhysicsDelta;
        var track = Maths.MoveTowards(last with { Y = GroundHeight }, targetPos, speed * Time.PhysicsDelta);
        if (elapsedTime < duration)
        {
            Object.Position = track + Vector3.UnitY * (Height * duration * MathF.Sin(MathF.PI * elapsedTime / duration));
            Object.Rotation = Maths.LookAlong(Object.Position - last) ?? Object.Rotation;
            return;
        }

        isMove = false;
        Object.Position = track with { Y = 0 };
        Run(Land());
    }

    IEnumerator<Wait> Land()
    {
        StopParticles();
        applyAoe.ApplyAoePos();
        yield return Wait.Seconds(CircleDelay);
        spawnStunCircle.Rotation = Quaternion.Identity;
        spawnStunCircle.Active = true;
        ActionManager.OnAttackAugmentString?.Invoke(W008.STUNT_SPAWN, Object);
        yield return Wait.Seconds(HideDelay);
        Object.Active = false;
    }

    protected override void OnHitPlayer(PlayerCharacter player) { }
    protected override void OnHitEnemy(EnemyCharacter enemy) { }
    protected override void OnHitObstruction(SceneObject obstruction) { }
}

/// <summary>A gale that follows an arrow to its target, then flies straight on and damages each enemy in its path once.</summary>
public sealed class GaleShotProjectile : Component
{
    readonly HashSet<EnemyCharacter> hitEnemies = [];
    Vector3 direction;
    DamageInfo damageInfo;
    float speed;
    bool isReleased;

    /// <summary>The trigger collider, which is enabled only after the gale has left the arrow.</summary>
    public required Collider edge { get; init; }

    public void FollowArrow(SceneObject arrow)
    {
        Object.Position = arrow.Position;
        Object.Rotation = arrow.Rotation;
    }

    public void Initialize(DamageInfo damage, Vector3 dir, float spd, float life)
    {
        damageInfo = damage;
        direction = dir;
        speed = spd;
        isReleased = true;
        hitEnemies.Clear();
        StopRoutines();
        Object.Active = true;
        Object.Rotation = Maths.LookAlong(dir) ?? Object.Rotation;
        edge.Enabled = true;
        After(life, () => Object.Active = false);
    }

    protected override void OnEnable()
    {
        isReleased = false;
        edge.Enabled = false;
    }
    protected override void OnFrame() { if (isReleased) Object.Position += direction * (speed * Time.Delta); }

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Get<EnemyCharacter>() is { } enemy && hitEnemies.Add(enemy)) enemy.TakeDamage(damageInfo);
    }
}

/// <summary>A poison cloud that drifts around the player until it is given a target, then flies to that enemy and poisons it.</summary>
public sealed class ToxicCloudProjectile : Component
{
    const float BurstSeconds = 0.4f;

    SceneObject? player;
    EnemyCharacter? target;
    PoisonEffectSO? poisonEffect;
    float damage, randomOrbitDuration;

    public required MissileMovement missileMovement { get; init; }
    public required ParticleEffect VFX { get; init; }
    public required SceneObject endVFX { get; init; }
    public float orbitRadius { get; init; } = 3;
    public float orbitDuration { get; init; } = 0.5f;
    public float moveDuration { get; init; } = 0.5f;

    public void Initialize(SceneObject player, float damage, PoisonEffectSO? poisonEffect)
    {
        this.player = player;
        this.damage = damage;
        this.poisonEffect = poisonEffect;
        target = null;
        randomOrbitDuration = Effects.Random.Range(orbitDuration, orbitDuration + 0.4f);
        Vector2 way = Maths.Normalize(Effects.Random.InUnitCircle()), place = Effects.Random.InUnitCircle() * orbitRadius;
        float drift = Effects.Random.Range(1f, 7f);
        Object.Position = player.Position + new Vector3(place.X, 2, place.Y);
        Object.Active = true;
        Object.MoveTo(Object.Position + new Vector3(way.X * drift, 0.3f * drift + 2, way.Y * drift), randomOrbitDuration).Ease(Ease.OutBack);
    }

    public void SetTarget(EnemyCharacter enemy)
    {
        target = enemy;
        if (enemy.IsAlive()) Object.LookAt(enemy.Object.Position);
        Run(Play());
    }

    protected override void OnEnable()
    {
        endVFX.Active = false;
        VFX.Play();
    }

    IEnumerator<Wait> Play()
    {
        yield return Wait.Seconds(randomOrbitDuration - moveDuration);
        if (player.Alive() is { } start)
        {
            var arc = new Vector3(Effects.Random.Range(-3, 3), 3, 0);
            missileMovement.Init(start, target.Alive()?.Object, arc, Object.Position - start.Position, moveDuration);
            missileMovement.StartMovement();
        }

        yield return Wait.Seconds(moveDuration);
        Complete();
        VFX.Stop();
        endVFX.Active = true;
        yield return Wait.Seconds(BurstSeconds);
        Object.Active = false;
    }

    public void Complete()
    {
        if (target.Alive() is not { isDie: false } enemy) return;
        enemy.TakeDamage(new(damage: damage, isWeapon: true));
        if (poisonEffect != null) enemy.ApplyStatusEffect(poisonEffect);
    }
}
