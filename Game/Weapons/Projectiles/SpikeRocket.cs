/*
 * Flies a homing rocket along a randomly bent path, then turns its trigger collider into a short
 * blast. A caller runs Initialize and then StartMove, after which Move picks one of two phases on
 * each call. Fly advances by elapsed time until CompleteFlight calls Explode, and FadeOut then
 * counts down the blast and the trails before DeActiveBullet. Damage is dealt only in OnHitEnemy,
 * while isExploding is set.
 */
using Kelvara.Audio;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>A rocket that flies in a random arc to one enemy and deals area damage where it lands.</summary>
public sealed class SpikeRocket : BaseBullet
{
    const float DAMAGE_RADIUS = 3, NearTarget = 3, LeastTurn = 0.01f;
    const int EXPLOSION_PHYSICS_FRAMES = 2;

    public static readonly ObjectTemplate Template = new("SpikeRocket", Build);

    /// <summary>
    /// Holds the enemies this blast has already damaged, so that a repeated contact does not hurt
    /// them twice. Explode empties it for the next blast.
    /// </summary>
    readonly List<EnemyCharacter> damagedEnemies = new(16);
    Trail[] trailRenderers = [];
    EnemyCharacter? targetEnemy;
    Vector3 currentParabolic;
    float movementDuration, elapsedTime, trailFadeTimer;
    bool isStopped, hasHit, isExploding;
    int explosionPhysicsFramesRemaining;

    /// <summary>The blast's trigger collider, which is enabled only during the explosion.</summary>
    public required Collider damageCollider { get; init; }
    public ObjectTemplate? hitEffect { get; init; }

    /// <summary>The minimum and maximum of the random offset from a straight line at the middle of the flight.</summary>
    public Vector3 parabolicMin { get; init; } = new(-1, 4, -1);
    public Vector3 parabolicMax { get; init; } = new(1, 6, 1);

    public event Action<EnemyCharacter>? OnHit;

    static SceneObject Build()
    {
        var o = new SceneObject("SpikeRocket");
        // The collider starts disabled so that enemies passed in flight are not caught by the
        // blast radius.
        var blast = o.Add(new Collider(Shape.Sphere(DAMAGE_RADIUS)) { IsTrigger = true, Enabled = false });
        var body = new SceneObject("Model") { LocalScale = new(1.3f) };
        var view = body.Add(WeaponModel.Create("spike_rocket"));
        body.Add(new Trail { Width = 0.22f, Seconds = 0.3f, Color = Color.Hex(0x5fe3ff), Glow = 2 });
        body.Add(new ParticleEffect("rocket_trail"));
        o.Add(new SpikeRocket { damageCollider = blast, view = view, hitEffect = EffectTemplates.Burst("rocket_burst") });
        o.Add(body);
        return o;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        trailRenderers = [.. Object.GetInChildren<Trail>()];
    }

    /// <summary>
    /// Must run before StartMove on each reuse. StartMove resets neither elapsedTime nor hasHit, so
    /// a rocket that has already landed would neither fly nor explode again.
    /// </summary>
    public void Initialize(DamageInfo damage, Vector3 startPos, Vector3 destination, EnemyCharacter? target, float speed)
    {
        Initialize(damage, startPos, destination, speed);
        targetEnemy = target;
        currentParabolic = new(Between(parabolicMin.X, parabolicMax.X), Between(parabolicMin.Y, parabolicMax.Y), Between(parabolicMin.Z, parabolicMax.Z));
        // The time is fixed here from the first distance: 20 units at speed 10 take 2 seconds,
        // even if the target then moves away. The lower limits prevent a division by zero here and
        // in Fly.
        movementDuration = MathF.Max(Vector3.Distance(startPos, destination) / MathF.Max(speed, 0.01f), 0.01f);
        elapsedTime = 0;
        isStopped = hasHit = false;
        EndExplosion();
    }

    static float Between(float least, float most) => World.Current.Random.Range(least, most);

    public override void StartMove()
    {
        EndExplosion();
        base.StartMove();
        foreach (var trail in trailRenderers)
        {
            trail.Clear();
            trail.Emitting = true;
        }
    }

    protected override void Move()
    {
        // The blast is tested first because elapsedTime stays at or above movementDuration after
        // landing.
        if (isExploding) FadeOut();
        else if (elapsedTime >= movementDuration) CompleteFlight();
        else Fly();
    }

    void Fly()
    {
        // Once the target is dead or gone, targetPos keeps its last value and the rocket lands
        // there.
        if (targetEnemy.Alive() is { isDie: false } enemy) targetPos = enemy.Object.Position;
        if (!isStopped && Vector3.DistanceSquared(Object.Position, targetPos) <= NearTarget * NearTarget)
        {
            // Only records that the particles were stopped, so that it happens once. The rocket
            // itself keeps flying.
            isStopped = true;
            StopParticles();
        }

        elapsedTime += Time.PhysicsDelta;
        float t = Math.Clamp(elapsedTime / movementDuration, 0, 1);
        // The sine is 0 at both ends and 1 halfway, so the bend fades out at the target. A Y
        // offset of 5 lifts the rocket by about 3.5 at t = 0.25 and by 5 at t = 0.5.
        var next = Vector3.Lerp(startPos, targetPos, t) + currentParabolic * MathF.Sin(t * MathF.PI);
        var way = next - Object.Position;
        // Tiny steps give no reliable direction, so the old rotation is kept.
        if (way.Length() > LeastTurn) Object.Rotation = Maths.LookAlong(way) ?? Object.Rotation;
        Object.Position = next;
        if (t >= 1) CompleteFlight();
    }

    void CompleteFlight()
    {
        // The target's collider only helps to place the hit effect. It does not decide who takes
        // damage.
        if (!hasHit) Explode(targetEnemy.Alive() is { isDie: false } enemy ? enemy.Object.Get<Collider>() : null);
    }

    /// <summary>
    /// Explodes at the rocket's current position, wherever it is on its path.
    /// </summary>
    public void ExplodeAtDestination() { if (!hasHit) Explode(null); }

    void Explode(Collider? hit)
    {
        hasHit = isExploding = true;
        explosionPhysicsFramesRemaining = EXPLOSION_PHYSICS_FRAMES;
        damagedEnemies.Clear();
        trailFadeTimer = 0;
        foreach (var trail in trailRenderers)
        {
            trail.Emitting = false;
            // The longest trail sets the wait, because deactivating the object earlier would cut
            // that trail off.
            trailFadeTimer = MathF.Max(trailFadeTimer, trail.Seconds);
        }

        if (view != null) view.Visible = false;
        foreach (var particle in particleEffects) particle.Alive()?.Clear();
        SoundManager.PlaySoundAt(SoundManager.Sounds.SFX_PLAYER_ABILITY_ROCKET_HIT, Object.Position);
        RunEffects.Show(hitEffect, hit?.ClosestPoint(Object.Position) ?? Object.Position);
        damageCollider.Enabled = true;
    }

    void FadeOut()
    {
        // With a count of 2, the first call leaves 1 and the second disables the collider. The
        // first test keeps the count from going below 0.
        if (explosionPhysicsFramesRemaining > 0 && --explosionPhysicsFramesRemaining == 0) damageCollider.Enabled = false;
        trailFadeTimer -= Time.PhysicsDelta;
        if (explosionPhysicsFramesRemaining == 0 && trailFadeTimer <= 0) DeActiveBullet();
    }

    protected override void OnHitEnemy(EnemyCharacter enemy)
    {
        if (!isExploding || enemy.isDie || damagedEnemies.Contains(enemy)) return;
        damagedEnemies.Add(enemy);
        // Listeners run before the damage, so they still see the enemy as it was before this blow.
        OnHit?.Invoke(enemy);
        enemy.TakeDamage(damage);
    }

    /// <summary>Returns the rocket to its pool at once, because its trail has already faded.</summary>
    public override void DeActiveBullet()
    {
        isMove = false;
        Object.Active = false;
    }

    /// <summary>
    /// Keeps a rocket that is deactivated in the middle of a blast from returning with its collider
    /// enabled.
    /// </summary>
    protected override void OnDisable() => EndExplosion();

    void EndExplosion()
    {
        isExploding = false;
        explosionPhysicsFramesRemaining = 0;
        trailFadeTimer = 0;
        damageCollider.Enabled = false;
    }

    protected override void OnHitPlayer(PlayerCharacter player) { }
    protected override void OnHitObstruction(SceneObject obstruction) { }
}
