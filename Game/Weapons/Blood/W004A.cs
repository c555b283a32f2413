/*
 * Carries one throw of the blood star from the player to the target and deals its area damage
 * there. W004 takes an idle instance, sets its effects, activates it and calls Attack, which
 * starts the flight. Swing then plays the animation, and ApplyDamageInSphere hits whatever is in
 * range after a short delay. Instances are pooled, so effects that belong to one throw are cleared
 * on disable.
 */
using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>One throw of the blood star. It flies from the player to its target and deals area damage there.</summary>
public sealed class W004A : Component, IAttackable, IAttackAugment
{
    const int MostHits = 500;
    static readonly int propInteractMask = Layers.Mask(Layers.PropInteract);

    WeaponAnimation? swing;
    /// <summary>
    /// Kept from Attack until the landing, where Hit applies its damage info to each enemy.
    /// </summary>
    AttackInfo attackInfo;
    FearEffectSO? fearEffect;
    TormentTokenEffectSO? tormentTokenEffect;
    ObjectTemplate? hitEffectPrefab;
    float fearChance, fearDuration, tormentTokenDuration;
    int tormentMaxStacks;

    /// <summary>The distance at which the flight takes one second.</summary>
    public float maxDistance { get; init; } = 50;

    /// <summary>The seconds from the start of the swing to the damage.</summary>
    public float animationTime { get; init; } = 0.2f;
    public int enemyLayer { get; init; } = LayerMasks.Enemy;
    /// <summary>
    /// BloodTemplate sets 3.5 for the blood star, so this default applies only where no radius is
    /// given.
    /// </summary>
    public float bombRadius { get; init; } = 100;

    /// <summary>Never raised, because the star deals area damage only.</summary>
    public event Action<EnemyCharacter>? OnHit { add { } remove { } }

    protected override void OnCreate() => swing = Object.Get<WeaponAnimation>();
    /// <summary>
    /// W004 sets these effects only while their augments are on, so a reused star would otherwise
    /// keep an old one. The chances and durations may stay, since Hit ignores them when the effect
    /// is null.
    /// </summary>
    protected override void OnDisable()
    {
        fearEffect = null;
        tormentTokenEffect = null;
    }

    // ---- what the augments add to this throw ----

    public void SetHitEffect(ObjectTemplate? effect) => hitEffectPrefab = effect;
    public void SetFearData(FearEffectSO? effect, float chance, float duration)
    {
        fearEffect = effect;
        fearChance = chance;
        fearDuration = duration;
    }

    public void SetTormentData(TormentTokenEffectSO? effect, float duration, int maxStacks)
    {
        tormentTokenEffect = effect;
        tormentTokenDuration = duration;
        tormentMaxStacks = maxStacks;
    }

    // ---- the throw ----

    public void Attack(AttackInfo atkInfo)
    {
        attackInfo = atkInfo;
        if (atkInfo.target.Alive() is not { } target || atkInfo.player.Alive() is not { } player) return;
        Vector3 from = player.Object.Position, to = target.Position;
        Object.Rotation = Maths.Turn(Maths.Yaw(to - from) + 90);    // The model swings sideways.
        Object.Position = from;
        Run(Thrown.Fly(Object, target, to, Thrown.GetSeconds(from, to, maxDistance), Swing));
    }

    /// <summary>
    /// Damage is timed by animationTime and not by the animation, so it also lands when there is no
    /// WeaponAnimation.
    /// </summary>
    void Swing()
    {
        swing?.Attack();
        After(animationTime, ApplyDamageInSphere);
    }

    /// <summary>
    /// Measures from where the star is now and not from the target, so enemies are hit even if the
    /// target has gone.
    /// </summary>
    void ApplyDamageInSphere()
    {
        RunEffects.Show(hitEffectPrefab, Object.Position);
        using var colliders = GlobalBuffers.ColliderBuffer;
        int count = World.Physics.OverlapSphere(Object.Position, bombRadius, colliders.Value, enemyLayer | propInteractMask);
        for (int i = 0; i < count && i < MostHits; i++)
        {
            // The mask covers enemies and interactive props, so a collider without an enemy is
            // tried as a prop and triggered.
            if (colliders.Value[i].Get<EnemyCharacter>() is { } enemy) Hit(enemy);
            else colliders.Value[i].Get<BaseObjectInteraction>()?.ActivateInteraction();
        }
    }

    void Hit(EnemyCharacter enemy)
    {
        enemy.TakeDamage(attackInfo.dmgInfo);
        // The damage may have killed the enemy, and a dead one gets no fear or torment.
        if (enemy.isDie) return;
        if (fearEffect != null && World.Random.Value < fearChance) enemy.ApplyStatusEffect(fearEffect, fearDuration);
        if (tormentTokenEffect != null) AddTorment(enemy, tormentTokenEffect);
    }

    void AddTorment(EnemyCharacter enemy, TormentTokenEffectSO effect)
    {
        // An enemy that already has a token only gains a stack, so its count builds up across
        // throws.
        if (enemy.GetStatus<TormentTokenEffectSO>() is { } running)
        {
            running.AddStack(tormentTokenDuration);
            return;
        }

        // Each enemy needs its own copy, because the stacks are counted on the effect object.
        // Initialize passes the stack limit before the first stack is added.
        var token = (TormentTokenEffectSO)effect.CloneFresh();
        token.Initialize(enemy.Object, tormentMaxStacks);
        token.AddStack(tormentTokenDuration);
        enemy.ApplyStatusEffect(token);
    }
}
