using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Player;

namespace Kelvara.Weapons;

/// <summary>Describes a projectile hit for listeners. A hit without a projectile is identified by a name instead.</summary>
public interface IBulletHitArg
{
    string BulletString { get; }
    BaseBullet? BaseBullet { get; }
}

public readonly record struct CharacterBulletHitArg(string BulletString, BaseBullet? BaseBullet, BaseCharacter Character) : IBulletHitArg
{
    public CharacterBulletHitArg(BaseBullet bullet, BaseCharacter character) : this("", bullet, character) { }
    public CharacterBulletHitArg(string bulletString, BaseCharacter character) : this(bulletString, null, character) { }
}

public readonly record struct ObjectBulletHitArg(string BulletString, BaseBullet? BaseBullet, SceneObject Object) : IBulletHitArg
{
    public ObjectBulletHitArg(BaseBullet bullet, SceneObject o) : this("", bullet, o) { }
    public ObjectBulletHitArg(string bulletString, SceneObject o) : this(bulletString, null, o) { }
}

/// <summary>The base class of all player and enemy projectiles. The owner takes one from a pool, initialises it and starts it. It returns to the pool
/// when its flight has ended and its particles have faded.</summary>
public abstract class BaseBullet : Component
{
    const float SamePlace = 1e-10f;

    /// <summary>The damage that a hit deals. This is a struct, so make any changes to it before starting the projectile.</summary>
    public DamageInfo damage;

    protected Vector3 startPos, targetPos;
    protected SceneObject? transformTargetPos;
    protected bool isMove;

    /// <summary>The layers that count as obstacles for the projectile.</summary>
    public int obstructionLayerMask { get; init; } = LayerMasks.Obstruction;

    public float speed { get; set; }

    /// <summary>The model, which is hidden at the end of the flight while the particles are still fading.</summary>
    public ModelView? view { get; init; }

    /// <summary>The particle effect that plays on impact.</summary>
    public ParticleEffect? hitParticleEffect { get; init; }

    /// <summary>The trail and glow effects. By default these are all child particle effects except the hit effect.</summary>
    public List<ParticleEffect> particleEffects { get; set; } = [];

    /// <summary>An optional callback for when the projectile hits the player. Set it after Initialize, which may clear it.</summary>
    public Action? onHitPlayer { get; set; }

    public float GetDamage() => damage.damage;

    protected override void OnCreate()
    {
        if (particleEffects.Count == 0) particleEffects = [.. Object.GetInChildren<ParticleEffect>().Where(p => p != hitParticleEffect)];
    }

    public virtual void Initialize(DamageInfo damage, Vector3 startPos, Vector3 target, float speed)
    {
        onHitPlayer = null;
        targetPos = target;
        transformTargetPos = null;
        Place(damage, startPos, target, speed);
    }

    public virtual void Initialize(DamageInfo damage, Vector3 startPos, SceneObject target, float speed)
    {
        transformTargetPos = target;
        Place(damage, startPos, target.Position, speed);
    }

    void Place(in DamageInfo damage, Vector3 from, Vector3 to, float speed)
    {
        this.damage = damage;
        startPos = from;
        this.speed = speed;
        Object.Position = from;
        if (Vector3.DistanceSquared(from, to) >= SamePlace && Maths.LookAlong(to - from) is { } ahead) Object.Rotation = ahead;
        foreach (var particle in particleEffects) SetActive(particle, on: false);
    }

    public virtual void StartMove()
    {
        Object.Active = true;
        if (view != null) view.Visible = true;
        foreach (var particle in particleEffects)
        {
            SetActive(particle, on: true);
            particle.Alive()?.Play();
        }

        isMove = true;
    }

    /// <summary>Stops the projectile and returns it to its pool once its particles have faded.</summary>
    public virtual void DeActiveBullet()
    {
        isMove = false;
        if (view != null) view.Visible = false;
        if (Object.ActiveInHierarchy) RunAndForget(Retire());
    }

    IEnumerator<Wait> Retire()
    {
        StopParticles();
        do yield return Wait.Frame;
        while (!IsFaded());    // A trail has no fixed duration to wait for.
        Object.Active = false;
    }

    bool IsFaded()
    {
        foreach (var particle in particleEffects)
        {
            if (particle.IsAlive() && particle.HasParticles) return false;
        }
        return true;
    }

    protected void StopParticles()
    {
        foreach (var particle in particleEffects) particle.Alive()?.Stop();
    }

    /// <summary>Moves one physics step towards the target position. Returns true
    /// when the squared distance is at most <paramref name="reach"/>.</summary>
    protected bool Step(float reach)
    {
        Object.Position = Maths.MoveTowards(Object.Position, targetPos, speed * Time.PhysicsDelta);
        return Vector3.DistanceSquared(Object.Position, targetPos) <= reach;
    }

    protected override void OnPhysicsStep() { if (isMove && Time.Scale != 0) Move(); }

    protected override void OnTriggerEnter(Collider other)
    {
        // ORDER: an object on an obstacle layer counts as an obstacle, even if it is a character.
        if ((Layers.Mask(other.Object.Layer) & obstructionLayerMask) != 0)
        {
            OnHitObstruction(other.Object);
            ActionManager.OnBulletHit?.Invoke(new ObjectBulletHitArg(this, other.Object));
        }
        else if (other.Get<PlayerCharacter>() is { } player)
        {
            OnHitPlayer(player);
            onHitPlayer?.Invoke();
            ActionManager.OnBulletHit?.Invoke(new CharacterBulletHitArg(this, player));
        }
        else if (other.Get<EnemyCharacter>() is { } enemy)
        {
            OnHitEnemy(enemy);
            ActionManager.OnBulletHit?.Invoke(new CharacterBulletHitArg(this, enemy));
        }
    }

    /// <summary>Moves the projectile by one physics step.</summary>
    protected abstract void Move();
    protected abstract void OnHitPlayer(PlayerCharacter player);
    protected abstract void OnHitEnemy(EnemyCharacter enemy);
    protected abstract void OnHitObstruction(SceneObject obstruction);

    // A particle effect may be on the projectile's own object, which must not be deactivated with it.
    void SetActive(ParticleEffect particle, bool on) { if (particle.IsAlive() && particle.Object != Object) particle.Object.Active = on; }
}
