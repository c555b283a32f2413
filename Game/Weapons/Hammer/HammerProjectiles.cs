/*
 * Moves two projectiles and applies their hits: an ice fang, which strikes whatever its trigger
 * touches, and a burning star, which strikes one chosen enemy by distance. A fang needs Initialize
 * and then StartMove, while Initialize alone launches a star. Both end by switching their object
 * off instead of destroying it, so the state of one flight must be reset before the next: the fang
 * does so in OnEnable, the star in Initialize.
 */
using Kelvara.Combat;
using Kelvara.Enemies;
using Kelvara.Items;

namespace Kelvara.Weapons;

/// <summary>An ice projectile that flies straight, damaging and freezing each enemy in its path once.</summary>
public sealed class W001_IceFangsProjectile : Component
{
    /// <summary>
    /// The enemies hit in the current flight, so that touching one again does no second damage.
    /// </summary>
    readonly List<EnemyCharacter> hitEnemies = [];
    Vector3 direction;
    float damage;
    FreezeEffectSO? freezeEffect;

    public float speed { get; init; } = 20;
    public float lifetime { get; init; } = 3;

    public void Initialize(Vector3 direction, float dmg, FreezeEffectSO? effect)
    {
        this.direction = direction;
        damage = dmg;
        freezeEffect = effect;
        // This rotation steers the flight, because OnFrame moves along Object.Forward; the stored
        // direction only aims the hit effect. If LookAlong yields nothing, the fang flies the way
        // it already faced.
        if (Maths.LookAlong(direction) is { } ahead) Object.Rotation = ahead;
    }

    public void StartMove()
    {
        Object.Active = true;
        // At the default speed a fang covers 20 * 3 = 60 units before it is switched off.
        After(lifetime, () => Object.Active = false);
    }

    protected override void OnEnable() => hitEnemies.Clear();
    protected override void OnFrame() => Object.Position += Object.Forward * (speed * Time.Delta);

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Get<EnemyCharacter>() is not { } enemy)
        {
            // Objects in the way are triggered but do not stop the fang. They are not remembered,
            // so a new contact triggers them again.
            other.Get<BaseObjectInteraction>()?.ActivateInteraction();
            return;
        }

        if (hitEnemies.Contains(enemy)) return;
        hitEnemies.Add(enemy);
        World.Single<Drawables>().Burst("ice_hit", enemy.Object.Position + Vector3.UnitY, direction);
        enemy.TakeDamage(new(GameCore.Player, damage, isWeapon: true));
        if (freezeEffect != null) enemy.ApplyStatusEffect(freezeEffect);
    }
}

/// <summary>A star that falls on one enemy and sets it on fire.</summary>
public sealed class W001_BurningStarProjectile : Component
{
    /// <summary>
    /// Reached is compared with a squared distance, so the star lands within about 0.32 units. From
    /// a height of 20 at the default speed of 40, it falls for about half a second.
    /// </summary>
    const float Height = 20, Reached = 0.1f, BurnSeconds = 3;

    EnemyCharacter? target;
    Vector3 targetPosition;
    BurnEffectSO? burnEffect;
    float damage;
    /// <summary>
    /// Keeps OnFrame from moving the star or calling Impact again during the second before it is
    /// switched off.
    /// </summary>
    bool isComplete;

    public ParticleEffect? particle { get; set; }
    public float fallSpeed { get; init; } = 40;

    /// <summary>The model, which is hidden on impact.</summary>
    public ModelView? view { get; init; }

    protected override void OnCreate() => particle ??= Object.GetInChildren<ParticleEffect>().FirstOrDefault();

    public void Initialize(EnemyCharacter enemy, float dmg, BurnEffectSO? effect)
    {
        target = enemy;
        damage = dmg;
        burnEffect = effect;
        isComplete = false;
        targetPosition = enemy.Object.Position;
        Object.Position = targetPosition + Vector3.UnitY * Height;
        if (view != null) view.Visible = true;
        Object.Active = true;
    }

    protected override void OnFrame()
    {
        if (isComplete) return;
        // Follows the enemy while it is there. Otherwise the star falls on the last known place
        // and Impact harms nobody.
        if (target.Alive() is { Object.ActiveInHierarchy: true } enemy) targetPosition = enemy.Object.Position;
        Object.Position = Maths.MoveTowards(Object.Position, targetPosition, fallSpeed * Time.Delta);
        if (Vector3.DistanceSquared(Object.Position, targetPosition) < Reached) Impact();
    }

    public void Impact()
    {
        isComplete = true;
        After(1, () => Object.Active = false);    // ORDER: before the damage, which may end the fight and switch the star off.
        if (target.Alive() is { Object.ActiveInHierarchy: true } enemy)
        {
            enemy.TakeDamage(new(GameCore.Player, damage, isWeapon: true));
            if (burnEffect != null) enemy.ApplyStatusEffect(burnEffect, BurnSeconds);
        }

        World.Single<Drawables>().Burst("star_impact", Object.Position);
        if (view != null) view.Visible = false;
        particle.Alive()?.Stop();
    }
}
