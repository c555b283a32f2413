using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Player;

namespace Kelvara.Weapons;

/// <summary>What a projectile hit. Hits without a projectile of their own have a name instead.</summary>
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

/// <summary>The base of every projectile, the player's and the enemies'. Its owner takes it from a pool, initialises and starts it;
/// it flies, reacts to what it touches, and goes back to the pool when its particles have faded.</summary>
public abstract class BaseBullet : Component
{
    const float SamePlace = 1e-10f;

    /// <summary>The hit as it is dealt. A value: change it before the start.</summary>
    public DamageInfo damage;

    protected Vector3 startPos, targetPos;
    protected SceneObject? transformTargetPos;
    protected bool isMove;

    /// <summary>Layers that stop it.</summary>
    public int obstructionLayerMask { get; init; } = LayerMasks.Obstruction;

    public float speed { get; set; }

    /// <summary>Goes out of sight at the end of the flight, before its particles do.</summary>
    public ModelView? view { get; init; }

    /// <summary>Shown where it hit.</summary>
    public ParticleEffect? hitParticleEffect { get; init; }

    /// <summary>Trail and glow: everything below its object but the hit, unless the template says which.</summary>
    public IReadOnlyList<ParticleEffect> particleEffects { get; set; } = [];

    /// <summary>What else the owner does when the player is hit. Set it after Initialize.</summary>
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

    /// <summary>Stops it and gives it back to its pool once the last particle is gone.</summary>
    public virtual void DeActiveBullet()
    {
        isMove = false;
        if (view != null) view.Visible = false;
        if (Object.ActiveInHierarchy) Run(Retire());
    }

    IEnumerator<Wait> Retire()
    {
        StopParticles();
        yield return Wait.Until(IsFaded);    // a trail has no length of its own
        Object.Active = false;
    }

    bool IsFaded()
    {
        foreach (var particle in particleEffects) if (particle.IsAlive() && particle.HasParticles) return false;
        return true;
    }

    protected void StopParticles() { foreach (var particle in particleEffects) particle.Alive()?.Stop(); }

    /// <summary>A step towards the target point. True when it is there.</summary>
    protected bool Step(float reach)
    {
        Object.Position = Maths.MoveTowards(Object.Position, targetPos, speed * Time.PhysicsDelta);
        return Vector3.DistanceSquared(Object.Position, targetPos) <= reach;
    }

    protected override void OnPhysicsStep() { if (isMove && Time.Scale != 0) Move(); }

    protected override void OnTriggerEnter(Collider other)
    {
        // ORDER: a layer that stops it comes first, whoever stands on it.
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

    /// <summary>One physics step of its flight.</summary>
    protected abstract void Move();
    protected abstract void OnHitPlayer(PlayerCharacter player);
    protected abstract void OnHitEnemy(EnemyCharacter enemy);
    protected abstract void OnHitObstruction(SceneObject obstruction);

    // A template may carry its particles on the projectile's own object, which must not go off with them.
    void SetActive(ParticleEffect particle, bool on) { if (particle.IsAlive() && particle.Object != Object) particle.Object.Active = on; }
}
