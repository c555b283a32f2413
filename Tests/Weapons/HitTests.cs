/*
 * Most of these tests isolate what happens at the moment of a hit, with no weapon swinging. On-hit
 * effects sit on an object beside a small strike component whose event the test raises by hand,
 * and the result is read from the enemy's statuses or the player's shield. Projectiles and chain
 * lightning need the world to run, so their checks depend on distance divided by speed or on the
 * time between jumps. Knife hits arrive through ActionManager.OnBulletHit, which is shared, so the
 * tests that set it clear it again.
 */
using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Presentation;
using Kelvara.Weapons;

namespace Kelvara.Tests.Weapons;

/// <summary>Tests projectiles, on-hit effects, areas and chain lightning.</summary>
public class HitTests : WeaponFight
{
    /// <summary>
    /// The smallest strike that an on-hit effect can attach to: it does no damage and only passes
    /// the enemy on to the listeners of OnHit.
    /// </summary>
    sealed class Blow : Component, IAttackAugment
    {
        public event Action<EnemyCharacter>? OnHit;
        public void Hit(EnemyCharacter enemy) => OnHit?.Invoke(enemy);
    }

    (Blow, T) Ride<T>(T rider) where T : OnHitEffect
    {
        var o = World.Add(new SceneObject("Blow"));
        return (o.Add(new Blow()), o.Add(rider));
    }

    static T Status<T>(string id) where T : BaseStatusEffectSO => WeaponTemplates.Status<T>(id);

    // ---- projectiles ----

    (NormalBullet, List<string>) Shoot(Vector3 from, Vector3 to)
    {
        var o = new SceneObject("Knife");
        o.Add(new Collider(Shape.Sphere(0.3f)) { IsTrigger = true });
        var bullet = o.Add(new NormalBullet { hitStatusEffects = [Status<BaseStatusEffectSO>("scorch"), Status<BaseStatusEffectSO>("spider_web")] });
        o.Active = false;
        World.Add(o);
        var hits = new List<string>();
        // Assignment replaces an earlier callback, so after a second shot the first list no longer
        // receives hits.
        ActionManager.OnBulletHit = hit => hits.Add(hit is CharacterBulletHitArg who ? who.Character.GetType().Name : "wall");
        bullet.Initialize(new(damage: 10), from + Vector3.UnitY, to + Vector3.UnitY, speed: 12);
        bullet.StartMove();
        return (bullet, hits);
    }

    [Fact]
    public void A_knife_passes_enemies_hurts_the_player_and_returns()
    {
        // At speed 12 the knife passes the enemy after about 0.33 s and reaches the player at the
        // origin after about 0.67 s, both within the first second.
        var enemy = Spawn(EnemyType.NORMAL, new(4, 0, 0));
        var (knife, hits) = Shoot(new(8, 0, 0), new(-8, 0, 0));
        Run(1);
        ActionManager.OnBulletHit = null;
        Assert.Equal([nameof(TestEnemy), nameof(Kelvara.Player.PlayerCharacter)], hits);
        // The enemy is reported as touched but takes no hit, while the player drops from 100 to 90
        // and gets both statuses.
        Assert.Equal((0, 90, 2), (enemy.Hits.Count, Player.CurrentHp, Player.StatusEffects.Count));
        // The whole path of 16 takes 1.33 s, so after 2.2 s in all the knife must be switched off.
        Run(1.2);
        Assert.False(knife.Object.Active);
    }

    [Fact]
    public void A_wall_stops_a_knife_and_the_end_of_its_way_retires_it()
    {
        var wall = new SceneObject("Wall", Layers.Obstruction) { LocalPosition = new(4, 1, 0) };
        wall.Add(new Collider(Shape.Box(new(1, 2, 4))));
        World.Add(wall);
        var (stopped, hits) = Shoot(new(8, 0, 0), new(-8, 0, 0));
        // Without the wall the knife would have reached the player by now. It stays visible for a
        // while after stopping, which is why it is still active here.
        Run(0.8);
        Assert.Equal(["wall"], hits);
        Assert.True(stopped.Object.Active);
        // This path at depth 9 avoids both the wall and the player. Its length of 6 takes 0.5 s,
        // so the knife retires by reaching the end, without a hit.
        var (free, _) = Shoot(new(8, 0, 9), new(2, 0, 9));
        Run(1.1);
        ActionManager.OnBulletHit = null;
        Assert.Equal((false, false, 100), (stopped.Object.Active, free.Object.Active, Player.CurrentHp));
    }

    // ---- on-hit effects ----

    [Fact]
    public void A_rider_works_while_it_is_enabled_and_keeps_its_duration()
    {
        var enemy = Spawn(EnemyType.NORMAL, new(0, 0, 5));
        var (blow, stun) = Ride(new ApplyStunDebuff { stunEffect = Status<StunEffectSO>("stun"), duration = 0.5f });
        // A disabled effect must ignore the event even though it was attached to the strike while
        // enabled.
        stun.Enabled = false;
        blow.Hit(enemy);
        Assert.Empty(enemy.StatusEffects);
        stun.Enabled = true;
        blow.Hit(enemy);
        Assert.Equal(0.5f, Assert.Single(enemy.StatusEffects).Duration);
        // The duration of 0.5 is written to the enemy's own status only. The template keeps 1.5,
        // so other users of it are not affected.
        Assert.Equal(1.5f, Status<StunEffectSO>("stun").Duration);
    }

    [Fact]
    public void Riders_leave_the_state_that_they_are_set_to()
    {
        Leaves<PoisonEffectSO>(
            new ApplyPoisonDebuff { poisonEffect = Status<PoisonEffectSO>("poison"), debuffName = "Viper", duration = 3 },
            e => e is { StatusName: "Viper", Duration: 3 });
        Leaves<BleedEffectSO>(new ApplyBleedDebuff { bleedEffect = Status<BleedEffectSO>("bleed"), duration = 7 }, e => e.Duration == 7);
        Leaves<BurnEffectSO>(new ApplyBurnDebuff { burnEffect = Status<BurnEffectSO>("burn"), duration = 7 }, e => e.Duration == 7);
        // This effect has no duration of its own here, so the status must keep the template's.
        Leaves<FreezeEffectSO>(
            new ApplyFreezeDebuff { FreezeEffect = Status<FreezeEffectSO>("freeze") },
            e => e.Duration == Status<FreezeEffectSO>("freeze").Duration);
        Leaves<BoxDropEffectSO>(new ApplyBoxDropbuff { boxDropEffect = Status<BoxDropEffectSO>("treasure_mark"), dropChance = 40 }, e => e.DropRate == 40);
        Leaves<ExpDoubleEffectSO>(new ApplyExpDropBuff { expEffect = Status<ExpDoubleEffectSO>("exp_double"), multiplyValue = 3 }, e => e.MultiplyValue == 3);
        // Only the duration is set here; the 7 and 1 percent for enemies and bosses are expected
        // without being set.
        Leaves<HpPercentDamageSO>(
            new ApplyHpPercentDamage { hpEffect = Status<HpPercentDamageSO>("hp_percent"), duration = 2 },
            e => e is { EnemyDamagePercentValue: 7, BossDamagePercentValue: 1, Duration: 2 });

        // Takes a new enemy for each effect, so exactly one status can be expected. The type must
        // match exactly, and the effect's name is shown if the condition fails.
        void Leaves<T>(OnHitEffect rider, Func<T, bool> isRight) where T : BaseStatusEffectSO
        {
            var enemy = Spawn(EnemyType.NORMAL, new(0, 0, 5));
            Ride(rider).Item1.Hit(enemy);
            Assert.True(isRight(Assert.IsType<T>(Assert.Single(enemy.StatusEffects))), rider.GetType().Name);
        }
    }

    [Theory]
    [InlineData(100, 30)]
    [InlineData(0, 0)]
    public void Some_hits_shield_the_player(float chance, float shield)
    {
        var enemy = Spawn(EnemyType.NORMAL, new(0, 0, 5));
        var (blow, _) = Ride(new GetShieldOnHit { shieldProcChance = chance, shieldAmount = 3 });
        // Chances of 100 and 0 take the randomness out: ten hits give either 10 * 3 = 30 shield or
        // none.
        for (int i = 0; i < 10; i++) blow.Hit(enemy);
        Assert.Equal(shield, Player.GetShield());
    }

    [Fact]
    public void A_rider_without_a_strike_is_told_and_does_nothing()
    {
        using var log = Log.Record();
        // The object has no strike, and the error is expected right after the effect is added,
        // without the world running.
        World.Add(new SceneObject("Lost")).Add(new GetShieldOnHit());
        Assert.Equal("[GetShieldOnHit] No IAttackAugment found on 'Lost'.", Assert.Single(log.Errors));
    }

    [Fact]
    public void Frost_tokens_stack_on_one_status()
    {
        var enemy = Spawn(EnemyType.NORMAL, new(0, 0, 5));
        var (blow, _) = Ride(new ApplyFrostTokenDebuff { FrostTokenStatusEffect = Status<FrostTokenStatusEffectSO>("frost_token") });
        blow.Hit(enemy);
        blow.Hit(enemy);
        // The second hit raises the stack count of the existing status instead of adding another
        // one.
        Assert.Equal(2, Assert.IsType<FrostTokenStatusEffectSO>(Assert.Single(enemy.StatusEffects)).currentStacks);
    }

    [Fact]
    public void An_area_hits_who_is_in_it_or_comes_early_and_is_gone_after_a_second()
    {
        Set(CharacterStatType.PHYSICAL_DAMAGE, 20);
        // The template builds a new object for each use, with a trigger and the damage component
        // that the effect then sizes and fills with damage.
        var template = new ObjectTemplate("Area", static () =>
        {
            var o = new SceneObject("Area");
            o.Add(new Collider(Shape.Capsule(1, 6)) { IsTrigger = true });
            o.Add(new AoeDamage());
            return o;
        });
        var (blow, _) = Ride(new ApplyAoeOnHit
        {
            aoePrefab = template,
            aoeSize = 3,
            baseDamage = 20,
            additionalDamageStat = new(CharacterStatType.PHYSICAL_DAMAGE, StatModifierType.PERCENT, 80),
        });
        // The second and third enemies start 20 to the side, beyond the area's size of 3, and are
        // moved in at 0.2 and 0.4 s.
        TestEnemy hit = Spawn(EnemyType.NORMAL, new(0, 0, 5)), early = Spawn(EnemyType.NORMAL, new(20, 0, 5)), late = Spawn(EnemyType.NORMAL, new(20, 0, 5));
        blow.Hit(hit);
        Run(0.2);
        early.Object.Position = new(2, 0, 5);
        Run(0.2);
        late.Object.Position = new(-2, 0, 5);
        Run(0.2);
        // Each hit is 20 + 80% of 20 = 36. There are two of them, for the enemy struck and the one
        // that came at 0.2 s; at 0.4 s the area no longer hurts newcomers.
        Assert.Equal([36, 36], [.. hit.Hits, .. early.Hits, .. late.Hits]);
        // This brings the total to 1.1 s, just past the one second that an area lives.
        Run(0.5);
        Assert.DoesNotContain(World.FindAll<AoeDamage>(), area => area.Object.Active);
    }

    [Fact]
    public void A_damage_modifier_adds_an_amount_and_a_share()
    {
        Set(CharacterStatType.PHYSICAL_DAMAGE, 20);
        var modifier = new DamageModifier { baseDamage = 5, knockback = 3, statModifier = new(CharacterStatType.PHYSICAL_DAMAGE, StatModifierType.FLAT, 50) };
        var hit = modifier.ModifyDamage(new(damage: 10, knockback: 1, lifeStealChance: 4));
        // 10 + 5 + 50% of 20 = 25, so the 50 acts as a percentage even with the FLAT type.
        // Knockback adds up to 1 + 3 = 4, and the life steal chance passes through unchanged.
        Assert.Equal((25, 4, 4), (hit.damage, hit.knockback, hit.lifeStealChance));
    }

    // ---- chain lightning ----

    [Fact]
    public void Lightning_jumps_every_tenth_of_a_second_and_never_back()
    {
        TestEnemy first = Spawn(EnemyType.NORMAL, new(0, 0, 4)), second = Spawn(EnemyType.NORMAL, new(0, 0, 6)), dead = Spawn(EnemyType.NORMAL, new(0, 0, 9));
        // Five jumps are allowed with only three enemies around, so a chain that could turn back
        // would hit someone twice.
        Manager.chainLightning.CastChainLightning(new(damage: 7), new(0, 0, 3), maxTargets: 5);
        Run(0.05);
        Assert.Empty(first.Hits);
        // The checks fall between the jumps, at 0.05, 0.15 and 0.25 s, so each sees exactly one
        // more enemy hit than the one before.
        Run(0.1);
        Assert.Equal((1, 0), (first.Hits.Count, second.Hits.Count));
        Run(0.1);
        // Destroying the target while its bolt is under way must end the chain without an error
        // and without further hits.
        dead.Object.Destroy();    // its bolt is already drawn
        Run(1);
        Assert.Equal((1, 1), (first.Hits.Count, second.Hits.Count));
    }
}
