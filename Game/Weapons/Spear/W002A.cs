/*
 * Runs one pooled spear from its appearance to its return. W002 calls Init, UpdateWeaponStat and
 * Attack in that order, and Attack starts the Strike coroutine, which aims, moves the object and
 * finally deactivates it. While the collider is on, OnTriggerEnter deals the hits. The active flag
 * doubles as the pool's state, because W002 reuses a spear only when its object is inactive.
 */
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>The distances, speed and timing of a spear's stab.</summary>
public readonly record struct StabDetails(float stabOffset, float stabDistance, float stabSpeed, float stabEndLifetime, float stabPrepareTime)
{
    public override string ToString() =>
        $"StabDetails(stabOffset: {stabOffset}, stabDistance: {stabDistance}, stabTime: {stabSpeed}, stabEndLifetime: {stabEndLifetime})";
}

/// <summary>One spear. It aims for a moment, stabs at its target's position and disappears, damaging each enemy in its path once.</summary>
public sealed class W002A : Component, IAttackAugment
{
    const float Reached = 0.01f, Scatter = 3, LeastHeight = 3, MostHeight = 4;

    /// <summary>
    /// The enemies hit by the current stab, so that one with several colliders, or one that enters
    /// again, is damaged once.
    /// </summary>
    readonly List<EnemyCharacter> enemyCharacters = [];
    WeaponAnimation? weaponAnimation;
    IDamageModifier? damageModifier;
    AttackInfo atkInfo;
    StabDetails stab;

    public required Collider attackCollider { get; init; }

    /// <summary>The trail that is shown during the stab.</summary>
    public SceneObject? attackVfx { get; init; }
    public ObjectTemplate? hitEffect { get; init; }

    public event Action<EnemyCharacter>? OnHit;

    protected override void OnCreate()
    {
        weaponAnimation = Object.Get<WeaponAnimation>();
        damageModifier = Object.Get<IDamageModifier>();
    }

    /// <summary>
    /// Resets the spear however the stab ended, so that its next use starts with the collider and
    /// trail off.
    /// </summary>
    protected override void OnDisable()
    {
        enemyCharacters.Clear();
        Show(stabbing: false);
    }

    public void Init(Vector3 position) => UpdateBasePosition(position);
    public void UpdateBasePosition(Vector3 position) => Object.Position = position;
    public void UpdateWeaponStat(StabDetails details, AttackInfo info)
    {
        stab = details;
        atkInfo = info;
    }

    // ---- strikes ----

    public void Attack(AttackInfo info)
    {
        enemyCharacters.Clear();
        if (info.target.Alive() is not { } target)
        {
            Object.Active = false;
            return;
        }

        // Replaces the data from UpdateWeaponStat, because W002 splits the damage and adds the
        // bonuses only after that call.
        atkInfo = info;
        Object.Active = true;
        Run(Strike(target));
    }

    IEnumerator<Wait> Strike(SceneObject target)
    {
        // The scatter shifts the height by up to 3 either way and the lift adds 3 to 4, so the
        // spear starts 0 to 7 above its base position.
        Object.Position += World.Random.InUnitSphere() * Scatter + Vector3.UnitY * World.Random.Range(LeastHeight, MostHeight);
        ActionManager.OnAttackAugment?.Invoke(this);
        var point = target.Position;
        Object.LookAt(Maths.Flat(point));
        yield return Wait.Seconds(stab.stabPrepareTime);

        // The target may move or disappear while the spear aims. If it is gone, the stab goes to
        // the position stored before the wait. From here on the point is fixed, so a moving target
        // can leave it.
        if (target.IsAlive()) point = target.Position;
        weaponAnimation?.Attack();
        Show(stabbing: true);
        Object.LookAt(point);
        while (Vector3.Distance(Object.Position, point) > Reached)
        {
            Object.Position = Maths.MoveTowards(Object.Position, point, stab.stabSpeed * Time.Delta);
            yield return Wait.Frame;
        }

        weaponAnimation?.End();
        Object.Position = point;
        // The collider stays on during this wait, so an enemy that walks into the spear is still
        // hit.
        yield return Wait.Seconds(stab.stabEndLifetime);
        Object.Active = false;
    }

    void Show(bool stabbing)
    {
        attackCollider.Enabled = stabbing;
        if (attackVfx != null) attackVfx.Active = stabbing;
    }

    // ---- hits ----

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Get<EnemyCharacter>() is not { } enemy)
        {
            other.Get<BaseObjectInteraction>()?.ActivateInteraction();
            return;
        }

        if (enemyCharacters.Contains(enemy)) return;
        enemyCharacters.Add(enemy);
        // Listeners run before the spear's damage, so they see the enemy as it was before this
        // hit.
        OnHit?.Invoke(enemy);
        RunEffects.Show(hitEffect, other.ClosestPoint(Object.Position), Object.Rotation);
        enemy.TakeDamage(damageModifier?.ModifyDamage(atkInfo.dmgInfo) ?? atkInfo.dmgInfo);
    }
}
