/*
 * Checks the W011 weapon, whose missiles seek enemies, and the spells its augments add. The tests
 * let simulated time run and then read cues for the number of casts, and the enemies' hits for
 * damage and reach. Spell damage is often set to 100, which gives a spell a damage value that can
 * be picked out from among the ordinary missile hits. Where a single missile matters, attacking is
 * switched off as soon as it has been fired.
 */
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;
using Kelvara.Weapons;

namespace Kelvara.Tests.Weapons;

public class StaffTests : ArmedFight
{
    static readonly WeaponConfigSO Staff = Take("W011", damage: 11, speed: 0.8f, range: 20);

    /// <summary>0.8 attacks a second.</summary>
    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(144)]
    public void Blows_do_not_depend_on_the_frame_rate(int framesPerSecond)
    {
        var enemy = Target();
        Wield(Staff);
        // An attack comes every 1.25 s, so the 47th is due at 58.75 s and the 48th at 60 s. Ending
        // between the two keeps small rounding of frames from changing the count.
        World.Run(59.5, 1f / framesPerSecond);
        Assert.Equal(47, attacks.Count);
        Assert.InRange(enemy.Hits.Count, 46, 47);    // the last star may still be on its way
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(2.7f, 3)]
    public void Further_missiles_hit_with_three_quarters(float splitShot, int missiles)
    {
        // Listed by distance (8, 10, 12, 14), so the joined hits below begin with those of the
        // nearest, which takes the full 40.
        TestEnemy[] far = [Target(8), Spawn(EnemyType.NORMAL, new(10, 0, 0)), Spawn(EnemyType.NORMAL, new(-12, 0, 0)), Target(-14)];
        Wield(Staff);
        // Only whole extra missiles count: 2.7 adds two, which makes three.
        Set(CharacterStatType.SPLIT_SHOT, splitShot);
        SetWhole(CharacterStatType.SPELL_DAMAGE, 28);    // 40 in all
        Until(() => attacks.Count > 0);
        Driver.isAttacking = false;
        Run(3);
        Assert.Equal([40f, .. Enumerable.Repeat(30f, missiles - 1)], [.. far.SelectMany(enemy => enemy.Hits)]);
    }

    [Fact]
    public void A_missile_flies_on_for_each_bounce_and_forgets_them()
    {
        TestEnemy[] row = [Target(6), Target(13), Target(19)];
        Wield(Staff);
        // Fires one missile with the given number of bounces, waits until its flight is over and
        // returns the hits per enemy. The hits are cleared afterwards, so that the next call
        // starts from zero.
        int[] Strike(int bounces)
        {
            Set(CharacterStatType.BOUNCE, bounces);
            Driver.isAttacking = true;
            int before = shots.Count;
            Until(() => shots.Count > before, step: 0.1);
            Driver.isAttacking = false;
            Run(6);
            int[] hits = [.. row.Select(enemy => enemy.Hits.Count)];
            foreach (var enemy in row) enemy.Hits.Clear();
            return hits;
        }

        // Two bounces carry the missile through all three enemies. The second call uses the same
        // weapon and would hit more than the first enemy if bounces were left over from before.
        Assert.Equal([1, 1, 1], Strike(2));
        Assert.Equal([1, 0, 0], Strike(0));
    }

    [Fact]
    public void A_missile_without_a_target_bursts_where_it_is()
    {
        var enemy = Target(15);
        Wield(Staff);
        Until(() => shots.Count > 0);
        Driver.isAttacking = false;
        // The target vanishes in mid-flight. The bomb must show 0.9 s later and be gone after 1.3
        // s, and the missile itself must be inactive after 3.3 s.
        enemy.Object.Active = false;
        var missile = (W011Bullet)shots[0];
        Run(0.9);
        Assert.True(missile.bomb.Active);
        Run(0.4);
        Assert.False(missile.bomb.Active);
        Run(2);
        Assert.False(missile.Object.Active);
    }

    // ---- augments ----

    /// <summary>So many casts in a minute of fight, and what each does to an enemy with 100 spell damage.</summary>
    [Theory]
    [InlineData(1, "FIRE_BALL", 25, 4)]
    [InlineData(6, "POISON_SPIRIT", 150, 11)]
    [InlineData(7, "FIRE_BREATH", 250, 12)]
    [InlineData(8, "FROZEN_TRAP", 150, 7)]
    [InlineData(10, "MANA_BLADE", 200, 6)]
    [InlineData(11, "DEMONIC", 1332, 10)]
    public void Casts_come_on_time_and_grow_with_spell_damage(int augment, string cue, float damage, int casts)
    {
        var enemy = Target(3);
        enemy.Object.Tag = "Enemy";
        Wield(Staff, augment);
        SetWhole(CharacterStatType.SPELL_DAMAGE, 100);
        Run(60);
        // One cast fewer is accepted, since the last can fall due right at the end of the minute.
        Assert.InRange(cues.Count(c => c == cue), casts - 1, casts);
        Assert.Contains(damage, enemy.Hits);
    }

    [Fact]
    public void Fire_breath_comes_faster_with_attack_speed_and_only_ahead()
    {
        TestEnemy ahead = Target(), aside = Spawn(EnemyType.NORMAL, new(8, 0, 8)), far = Target(17);
        Wield(Staff, 7);
        // Doubles the pace: the minute above sees about 12 breaths, and here 29 s see nearly as
        // many, one per 2.5 s.
        Set(CharacterStatType.ATTACK_SPEED, 100);
        Run(29);
        Assert.InRange(cues.Count(c => c == "FIRE_BREATH"), 11, 12);
        // The staff's own missiles may hit anyone here, so only hits of 100 or more are taken for
        // fire breath. One enemy stands 45 degrees aside and another straight ahead but too far
        // away.
        Assert.Contains(ahead.Hits, hit => hit >= 100);
        Assert.DoesNotContain(aside.Hits.Concat(far.Hits), hit => hit >= 100);
    }

    [Fact]
    public void Walking_leaves_ice_that_slows()
    {
        Wield(Staff, 2);
        var enemy = Spawn(EnemyType.NORMAL, new(10, 0, 0));
        enemy.Object.Tag = "Enemy";
        // Standing still for 3 s must leave no ice, so the cue found later is due to walking.
        Run(3);
        Assert.DoesNotContain("ICE_GROUND", cues);
        // Walks 28 * 0.4 = 11.2 units in small steps, past the enemy at 10. That is enough for one
        // patch of ice but not for a second.
        for (int i = 0; i < 28; i++)
        {
            Player.Object.Position += new Vector3(0.4f, 0, 0);
            Run(0.1);
        }

        Assert.Single(cues, "ICE_GROUND");
        var slow = Assert.Single(enemy.StatusEffects);
        Assert.Equal("IceGround", slow.StatusName);
        Run(5);
        Assert.DoesNotContain(World.FindAll<IceGround>(), ice => ice.Object.Active);
    }

    [Fact]
    public void Twelve_bolts_of_ice_fly_out_every_ten_seconds()
    {
        TestEnemy near = Target(4), far = Target(7);
        Wield(Staff, 3);
        SetWhole(CharacterStatType.SPELL_DAMAGE, 100);
        Run(21);
        // 21 s hold two volleys of twelve. Their reach lies between 4 and 7, as the two enemies
        // show.
        Assert.Equal(24, shots.OfType<W011IceBullet>().Count());
        Assert.Contains(50, near.Hits);
        Assert.DoesNotContain(50, far.Hits);
    }

    [Fact]
    public void Six_orbs_circle_evenly_burst_at_a_touch_and_come_back()
    {
        Wield(Staff, 4);
        SetWhole(CharacterStatType.SPELL_DAMAGE, 100);
        // Gives all six orbs time to appear before their angles are measured.
        Run(6.5);
        var angles = World.FindAll<W011A4>().Select(orb => Maths.Yaw(orb.Object.Position - Player.Object.Position)).Order().ToArray();
        Assert.Equal(6, angles.Length);
        // Five gaps of 60 degrees between the sorted angles leave 60 for the sixth, from the last
        // back to the first, so that one needs no check.
        for (int i = 1; i < 6; i++) Assert.Equal(60, angles[i] - angles[i - 1], 0.5f);

        var enemy = Target(2);
        Run(1);
        Assert.Equal(Enumerable.Repeat(160f, 6), enemy.Hits.Where(hit => hit == 160));
        Run(5);
        // Six orbs burst in the first second and six more after they return. The 6 cues for 12
        // bursts show that not every appearance gives one.
        Assert.Equal(12, enemy.Hits.Count(hit => hit == 160));
        Assert.Equal(6, cues.Count(c => c == "ORB_SPAWN"));

        // After the chamber ends no orb may return, so the count stays at 12 for 6 s. In the next
        // chamber the ring builds up anew, with at most one orb after 0.1 s.
        ActionManager.OnEndChamber?.Invoke();
        Run(6);
        Assert.Equal(12, enemy.Hits.Count(hit => hit == 160));
        NextChamber();
        Run(0.1);
        Assert.True(World.FindAll<W011A4>().Count() <= 1);
    }

    [Fact]
    public void Some_attacks_bring_meteors()
    {
        var enemy = Target();
        Wield(Staff, 5);
        SetWhole(CharacterStatType.SPELL_DAMAGE, 100);
        Run(240);
        int meteors = cues.Count(c => c == "METEOR");
        // 240 s bring about 192 attacks; the accepted share of 8 to 23 percent is wide because
        // meteors come by chance.
        Assert.InRange(meteors / (float)attacks.Count, 0.08f, 0.23f);
        Assert.Equal(meteors, enemy.Hits.Count(hit => hit == 270));
    }

    [Fact]
    public void Being_hit_throws_back_those_near_once_in_ten_seconds()
    {
        Wield(Staff, 9);
        Driver.isAttacking = false;
        SetWhole(CharacterStatType.SPELL_DAMAGE, 100);
        TestEnemy near = Target(8), far = Target(11);
        // Hits fall at 0, 6 and 12 s. The second comes within ten seconds of the first and throws
        // nobody back, so two strikes of 350 remain.
        for (int i = 0; i < 3; i++)
        {
            Player.TakeDamage(new(damage: 5));
            Run(6);
        }

        Assert.Equal([350, 350], near.Hits);
        Assert.Empty(far.Hits);
    }

    [Fact]
    public void The_pulse_grips_the_nearest_when_its_victim_dies()
    {
        TestEnemy first = Target(10), near = Target(16), far = Target(-10);
        Wield(Staff, 11);
        Driver.isAttacking = false;
        near.IsIgnoredTargetByPlayer = far.IsIgnoredTargetByPlayer = true;
        // The test does not fix whom the pulse grips first; it finds the victim by its first hit
        // and works out the next one from there.
        Until(() => first.Hits.Count + near.Hits.Count + far.Hits.Count > 0, step: 0.1);
        var victim = new[] { first, near, far }.Single(enemy => enemy.Hits.Count > 0);
        // The first and the near enemy stand 6 apart and 20 or more from the far one, so each is
        // the other's nearest. If the far one is gripped, only its own single hit is checked.
        var expected = victim == near ? first : victim == first ? near : null;
        victim.isDie = true;
        // Raised by hand, because setting isDie only marks the enemy as dead; the event is what
        // tells listeners about the kill.
        ActionManager.OnKillEnemy?.Invoke(new(Player), victim);
        Run(0.8);
        Assert.Single(victim.Hits);
        if (expected != null) Assert.Single(expected.Hits);
    }

    [Theory]
    [InlineData(1, 2, 3, 4, 5, 6, 7)]
    [InlineData(5, 6, 7, 8, 9, 10, 11)]
    public void Seven_augments_work_together(params int[] augments) => FightOn(Staff, augments);
}
