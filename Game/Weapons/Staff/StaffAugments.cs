/*
 * Switches the staff's augments on and off and runs the ones that act by themselves. Classes based
 * on BaseAugmentComponent<W011> receive the staff in Switch, where they set its flags, manage its
 * effects or start routines on it, and they take their settings from it. The repeating staff
 * routines test their flag as they loop and end once it is false. The other augments keep their
 * own settings and state, start in Activate and are stopped in Deactivate. Much of what they spawn
 * is announced through ActionManager, so listeners can react to it.
 */
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>The first star of every 10th attack leaves burning ground.</summary>
public sealed class W011_PheonixFlameAugment : BaseAugmentComponent<W011>
{
    protected override void Switch(W011 staff, bool on) => staff.isPheonixFlameActive = on;
}

/// <summary>The player leaves icy ground behind while walking during a fight.</summary>
public sealed class W011_IceGroundAugment : BaseAugmentComponent<W011>
{
    protected override void Switch(W011 staff, bool on)
    {
        staff.isCountWhenMoving = on;
        if (on) staff.Run(CheckDistanceFromOldDistance(staff));
    }

    /// <summary>
    /// Adds up the distance walked during a fight and lays one patch of ice whenever the sum
    /// reaches travelProcDistance. The loop ends at the first check after isCountWhenMoving turns
    /// false.
    /// </summary>
    IEnumerator<Wait> CheckDistanceFromOldDistance(W011 staff)
    {
        var lastPosition = Player.Object.Position;
        float distanceCount = 0;
        while (true)
        {
            yield return Wait.Seconds(staff.recheckInterval);
            if (!staff.isCountWhenMoving) yield break;
            if (!Ability.IsAttacking) continue;
            // This is the straight line between two checks, so a curved path counts as shorter
            // than it was, and a longer recheckInterval makes the measure coarser.
            distanceCount += Vector3.Distance(Player.Object.Position, lastPosition);
            lastPosition = Player.Object.Position;
            if (distanceCount < staff.travelProcDistance) continue;
            // The surplus is dropped: with a threshold of 5, a sum of 5.4 lays one patch and
            // counting restarts at 0, not 0.4.
            distanceCount = 0;
            staff.LayIce();
        }
    }
}

/// <summary>Every 10 seconds a ring of ice flies out around the player.</summary>
public sealed class W011_AutoIceBulletAugment : BaseAugmentComponent<W011>
{
    const float BaseDamage = 30;

    protected override void Switch(W011 staff, bool on)
    {
        staff.autoFireIceBullet = on;
        if (on) staff.Run(AutoIceBulletFromFront(staff));
    }

    IEnumerator<Wait> AutoIceBulletFromFront(W011 staff)
    {
        while (true)
        {
            // The wait comes first, so no ring appears at the moment of switching on. A tick
            // outside a fight is skipped, and the next chance comes a full interval later.
            yield return Wait.Seconds(staff.reActiveIceInterval);
            if (!staff.autoFireIceBullet) yield break;
            if (Ability.IsAttacking && EffectTemplates.RunPool is { } pool) FireRing(staff, pool);
        }
    }

    void FireRing(W011 staff, Dictionary<int, List<SceneObject>> pool)
    {
        // calculateAmount is a percentage: a stat of 80 with an amount of 50 gives 40, plus 30
        // makes 70. The bolts of a ring share this one hit.
        DamageInfo hit = new(Player, Player.GetFinalStatValue(staff.calFromStat) * staff.calculateAmount / 100 + BaseDamage, isWeapon: true);
        for (int i = 0; i < staff.bulletAmount; i++)
        {
            // If no object is available or it lacks a W011IceBullet, the rest of the ring is given
            // up, while bolts already started keep flying.
            if (Tools.UseObjectPooling(pool, staff.autoFireIceBulletPrefabs)?.Get<W011IceBullet>() is not { } bolt) return;
            // With 8 bolts the step is 45 degrees. The float literal keeps the division from being
            // cut to a whole number.
            float angle = 360f / staff.bulletAmount * i;
            // Both ends use the same angle and differ only in distance, so each bolt flies
            // straight outwards. StartMove follows once the path and the hit are set.
            bolt.Initialize(hit, staff.CalculatePosition(angle, 1), staff.CalculatePosition(angle, staff.autoIcebulletDistance), staff.iceBulletSpeed);
            bolt.StartMove();
            ActionManager.OnAttackAugment?.Invoke(bolt);
        }
    }
}

/// <summary>Six orbs circle the player and burst when an enemy touches them.</summary>
public sealed class W011_BombOrbAugment : BaseAugmentComponent<W011>
{
    protected override void Switch(W011 staff, bool on) { if (on) staff.Run(SpawnOrbs(staff)); }

    IEnumerator<Wait> SpawnOrbs(W011 staff)
    {
        for (int i = 0; i < staff.numberOfOrbs; i++)
        {
            if (SpawnOrb(staff, FindPlace(staff)) is { } orb) staff.orbs.Add(orb);
            // Orbs already placed keep circling during this delay, so the next angle is worked out
            // from the last orb's current position and not from i.
            yield return Wait.Seconds(staff.spawnDelay);
        }
    }

    /// <summary>Returns the start angle of the next orb. All orbs turn at the same rate, so it is measured from the previous orb.</summary>
    float FindPlace(W011 staff)
    {
        // The first orb starts at angle 0, and so does one whose predecessor has been destroyed.
        if (staff.orbs is not [.., var last] || !last.IsAlive()) return 0;
        var way = last.Position - Player.Object.Position;
        // Atan2 takes Z before X to match SpawnOrb, which puts the cosine on X and the sine on Z.
        // With six orbs and the last one straight along Z, the result is 90 + 60 = 150 degrees.
        return MathF.Atan2(way.Z, way.X) * 180 / MathF.PI + 360 / staff.numberOfOrbs;
    }

    SceneObject? SpawnOrb(W011 staff, float angle)
    {
        if (staff.orbPrefab == null) return null;
        var orb = World.Add(staff.orbPrefab.Create());
        var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
        // Init keeps only the direction of this offset and applies the orb's own orbitRadius, so
        // spawnRadius affects just the first position. It must not be 0, or there would be no
        // direction to keep.
        orb.Require<W011A4>().Init(Player, Player.Object.Position + new Vector3(cos, 0, sin) * staff.spawnRadius);
        return orb;
    }
}

/// <summary>Attacks have a chance to drop meteors on three random enemies.</summary>
public sealed class W011_MagicMeteorAugment : BaseAugmentComponent<W011>
{
    protected override void Switch(W011 staff, bool on) => staff.enableMagicMeteor = on;
}

/// <summary>Every 4th attack sends poison spirits at random enemies.</summary>
public sealed class W011_PoisonSpiritAugment : BaseAugmentComponent<W011>
{
    protected override void Switch(W011 staff, bool on)
    {
        staff.enablePoisonSpirit = on;
        // The previous effect is destroyed first, so switching on twice leaves one effect in the
        // world. Switching off leaves the field null.
        staff.activeA6VFX.Alive()?.Object.Destroy();
        staff.activeA6VFX = on && staff.a6VFX != null ? World.Add(staff.a6VFX.Create()).Require<W011A6SkillVFX>() : null;
    }
}

/// <summary>Periodically breathes a cone of fire at the nearest enemy. Attack speed shortens the interval.</summary>
public sealed class W011_FireBreathAugment : BaseAugmentComponent<W011>
{
    const float WindUp = 0.25f;
    static readonly int propInteractMask = Layers.Mask(Layers.PropInteract);

    protected override void Switch(W011 staff, bool on)
    {
        // The flag has to be set before the routine starts, because its loop tests the flag before
        // the first wait.
        staff.enableFireBreath = on;
        if (on) staff.Run(AutoCastFireBreaths(staff));
    }

    IEnumerator<Wait> AutoCastFireBreaths(W011 staff)
    {
        while (staff.enableFireBreath)
        {
            if (!Ability.IsAttacking)
            {
                // Outside a fight the loop polls each frame instead of waiting a whole period, so
                // a breath starts promptly when attacking begins.
                yield return Wait.Frame;
                continue;
            }

            float speed = Player.GetFinalStatValue(CharacterStatType.ATTACK_SPEED) / 100;
            // With a timer of 3, a speed of 0.5 gives 3 / 1.5 = 2 seconds and a speed of -0.5
            // gives 3 * 1.5 = 4.5. The second form avoids dividing by zero at -1, and both agree
            // at 0.
            float period = speed >= 0 ? staff.fireBreathTimer / (1 + speed) : staff.fireBreathTimer * (1 - speed);
            // The direction is fixed here and reused by Burn after the wind-up, so the damage
            // follows the flames already shown even if the enemy moves. Without an enemy the
            // breath goes straight ahead.
            var way = staff.FindNearestEnemy() is { } enemy ? Maths.Normalize(Maths.Flat(enemy.Position - Player.Object.Position)) : Player.Object.Forward;
            if (RunEffects.Show(staff.breatheFireEffect, Player.Object.Position, Maths.LookAlong(way)) is { } flames)
                ActionManager.OnAttackAugmentString?.Invoke(W011.FIRE_BREATH, flames);
            yield return Wait.Seconds(WindUp);
            Burn(staff, way);
            // The wind-up is part of the period, so it is subtracted here to keep the time between
            // breaths equal to period.
            yield return Wait.Seconds(period - WindUp);
        }
    }

    void Burn(W011 staff, Vector3 way)
    {
        DamageInfo hit = new(Player, staff.flameBaseDamage + DamageModifier.ShareOf(staff.flameMod), isWeapon: true);
        using var colliders = GlobalBuffers.ColliderBuffer;
        // The query finds everything in a full sphere, and the angle test below cuts it down to a
        // cone. Only the first count entries of the shared buffer belong to this query.
        int count = World.Physics.OverlapSphere(Player.Object.Position, staff.breathRange, colliders.Value, LayerMasks.Enemy | propInteractMask);
        for (int i = 0; i < count; i++)
        {
            var other = colliders.Value[i];
            // The angle is the full width of the cone, so 90 lets through objects less than 45
            // degrees to either side. It is measured to the object's position, not to the edge of
            // its collider.
            if (Maths.Angle(way, other.Object.Position - Player.Object.Position) >= staff.angle / 2) continue;
            if (other.Get<EnemyCharacter>() is { } enemy)
            {
                enemy.TakeDamage(hit);
                if (staff.breatheFireburnEffect != null) enemy.ApplyStatusEffect(staff.breatheFireburnEffect);
            }
            else
            {
                other.Get<BaseObjectInteraction>()?.ActivateInteraction();
            }
        }
    }
}

/// <summary>Periodically places a freezing trap at the player's feet. Works with any weapon, as do the augments below.</summary>
public sealed class W011_FrozenTrapAugment : BaseAugmentComponent
{
    Routine? spawnCoroutine;

    /// <summary>The template of the trap, which needs a <see cref="W011_FrozenTrap"/> component.</summary>
    public ObjectTemplate? frozenTrapPrefab { get; init; }
    public float spawnCooldown { get; init; } = 8;

    public override void Activate()
    {
        if (frozenTrapPrefab == null) Log.Error("Frozen Trap prefab is not assigned in W011_FrozenTrapAugment.");
        else spawnCoroutine = Run(SpawnTrapRoutine());
    }

    /// <summary>
    /// The handle is null if Activate found no template, which is why the call is conditional.
    /// </summary>
    public override void Deactivate() => spawnCoroutine?.Stop();

    IEnumerator<Wait> SpawnTrapRoutine()
    {
        while (true)
        {
            // Traps are tried on a fixed beat. A beat outside a fight places nothing and is not
            // made up for later.
            yield return Wait.Seconds(spawnCooldown);
            if (Ability.IsAttacking && Player.IsAlive()) SpawnTrap();
        }
    }

    void SpawnTrap()
    {
        if (RunEffects.Show(frozenTrapPrefab, Player.Object.Position) is { } trap)
            ActionManager.OnAttackAugmentString?.Invoke(W011.FROZEN_TRAP, trap);
    }
}

/// <summary>Damages and knocks back nearby enemies when the player takes damage. Has a cooldown.</summary>
public sealed class W011_MagicCycloneAugment : BaseAugmentComponent
{
    bool onCooldown;

    public float cooldownDuration { get; init; } = 10;
    public float effectRadius { get; init; } = 9;
    public float baseDamage { get; init; } = 200;
    /// <summary>The bonus damage per point of spell damage.</summary>
    public float spellDamageRatio { get; init; } = 1.5f;
    public float knockbackForce { get; init; } = 15;
    public ObjectTemplate? magicCycloneVfxPrefab { get; init; }

    public override void Activate() => ActionManager.OnPlayerAfterTakeDamage += HandlePlayerAttacked;
    public override void Deactivate() => ActionManager.OnPlayerAfterTakeDamage -= HandlePlayerAttacked;

    /// <summary>
    /// Runs after each hit the player takes, between Activate and Deactivate. The visual effect is
    /// optional: the damage is dealt even if Show returns nothing.
    /// </summary>
    public void HandlePlayerAttacked(DamageInfo hit, PlayerCharacter player)
    {
        if (onCooldown || !player.IsAlive()) return;
        onCooldown = true;    // ORDER: the cooldown starts first, because a dying enemy may damage the player again.
        After(cooldownDuration, () => onCooldown = false);
        var center = player.Object.Position;
        if (RunEffects.Show(magicCycloneVfxPrefab, center) is { } cyclone)
            ActionManager.OnAttackAugmentString?.Invoke(W011.MAGIC_CYCLONE, cyclone);
        // With 40 spell damage this is 200 + 40 * 1.5 = 260.
        float damage = baseDamage + player.GetFinalStatValue(CharacterStatType.SPELL_DAMAGE) * spellDamageRatio;
        GetNearestEnemyByObject.StrikeNearbyEnemies(center, effectRadius, new(player, damage, knockbackForce, isWeapon: true));
    }
}

/// <summary>Every 10 seconds of a fight, summons blades that orbit the player for 5 seconds.</summary>
public sealed class W011_ManaBladeAugment : BaseAugmentComponent
{
    SceneObject? activeController;
    /// <summary>
    /// spawnTimer measures the time since the last attempt to summon, and durationTimer the age of
    /// the current ring.
    /// </summary>
    float spawnTimer, durationTimer;
    bool isAugmentActive;

    /// <summary>The template of the ring of blades, which needs a <see cref="ManaBladeController"/> component.</summary>
    public ObjectTemplate? manaBladeControllerPrefab { get; init; }
    public float effectInterval { get; init; } = 10;
    public float effectDuration { get; init; } = 5;
    public ObjectTemplate? castVfxPrefab { get; init; }

    public override void Activate()
    {
        if (manaBladeControllerPrefab == null) Log.Error("ManaBladeController prefab is not assigned in W011_ManaBladeAugment.");
        else isAugmentActive = true;
    }

    public override void Deactivate()
    {
        isAugmentActive = false;
        DeactivateBlade();
    }

    protected override void OnFrame()
    {
        if (!isAugmentActive) return;
        durationTimer += Time.Delta;
        // Expiry is handled before spawning, so a ring summoned in this frame is not removed by
        // the old one's age. Without a ring, DeactivateBlade does nothing.
        if (durationTimer >= effectDuration || Player.Alive() is { isDie: true }) DeactivateBlade();
        spawnTimer += Time.Delta;
        if (spawnTimer < effectInterval) return;
        // Subtracting keeps the surplus, so 10.02 seconds leaves 0.02 and the rhythm does not
        // drift. The interval is spent even if TrySpawnBlade then refuses.
        spawnTimer -= effectInterval;
        TrySpawnBlade();
    }

    public void TrySpawnBlade()
    {
        // The pattern rejects a missing player as well as a dying one.
        if (!Ability.IsAttacking || Player.Alive() is not { isDie: false } player || EffectTemplates.RunPool is not { } pool) return;
        Tools.ShowPooled(pool, castVfxPrefab, player.Object.Position);
        activeController = Tools.ShowPooled(pool, manaBladeControllerPrefab, player.Object.Position)!;
        durationTimer = 0;
        ActionManager.OnAttackAugmentString?.Invoke(W011.MANA_BLADE, activeController);
    }

    public void DeactivateBlade()
    {
        if (activeController.IsAlive()) activeController.Active = false;
        activeController = null;    // The ring is back in the pool and may be reused by another owner.
    }
}

/// <summary>Every 6 seconds, attaches a demonic pulse to a random enemy.</summary>
public sealed class W011_DemonicPulseAugment : BaseAugmentComponent
{
    Routine? pulseCoroutine;

    /// <summary>The template of the pulse, which needs a <see cref="W011_DemonicPulse"/> component.</summary>
    public ObjectTemplate? demonicPulsePrefab { get; init; }
    public float cooldown { get; init; } = 6;

    public override void Activate()
    {
        // Stopping the earlier routine keeps a repeated Activate from running two pulse loops at
        // once.
        pulseCoroutine?.Stop();
        pulseCoroutine = Run(PulseRoutine());
    }

    public override void Deactivate() => pulseCoroutine?.Stop();

    IEnumerator<Wait> PulseRoutine()
    {
        while (true)
        {
            yield return Wait.Seconds(cooldown);
            if (Player.Alive() is { isDie: false } && GameCore.CurrentEnemySpawner?.GetRandomEnemy() is { } enemy) ApplyPulse(enemy);
        }
    }

    void ApplyPulse(EnemyCharacter enemy)
    {
        if (RunEffects.Show(demonicPulsePrefab, enemy.Object.Position) is not { } o) return;
        if (o.Get<W011_DemonicPulse>() is not { } pulse)
        {
            Log.Error("Demonic Pulse prefab is missing the W011_DemonicPulse component!");
            // Without the component nothing would end this object later, so it is deactivated at
            // once.
            o.Active = false;
            return;
        }

        // Listeners are told before Initialize, so they see the object before it is attached to
        // the enemy and starts its damage routine.
        ActionManager.OnAttackAugmentString?.Invoke(W011.DEMONIC, o);
        pulse.Initialize(enemy);
    }
}
