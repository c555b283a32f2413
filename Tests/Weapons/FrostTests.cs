/*
 * Drives the frost weapon W003 through simulated fights and checks hit counts, damage, statuses
 * and each augment's effect. A typical test places enemies, wields the weapon with the augment
 * numbers under test, sets stats, lets the world run for a chosen time, and then reads what
 * enemies, player and recorders such as attacks, cues and shots have collected. The run times
 * matter as much as the assertions: they are matched to the attack interval and to cooldowns, so
 * changing a speed or a duration changes the expected counts.
 */
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;
using Kelvara.Weapons;

namespace Kelvara.Tests.Weapons;

public class FrostTests : ArmedFight
{
    /// <summary>
    /// A speed of 0.9 gives one attack every 1 / 0.9 = 1.11 s, the first after a full interval.
    /// Runs of 1.7 or 1.9 s therefore hold exactly one attack, since the second is due at 2.22 s.
    /// </summary>
    static readonly WeaponConfigSO Frost = Take("W003", damage: 10, speed: 0.9f, range: 18);

    /// <summary>
    /// Usable only after Wield, because Driver.weapon is null until a weapon is held.
    /// </summary>
    W003 Shards => Driver.weapon!.Require<W003>();

    /// <summary>0.9 attacks a second.</summary>
    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(144)]
    public void Blows_do_not_depend_on_the_frame_rate(int framesPerSecond)
    {
        // 59.5 s * 0.9 = 53.55, so 53 attacks fit. The last is due at about 58.9 s, which leaves
        // its shard 0.6 s to land before hits are compared with attacks.
        var enemy = Target();
        Wield(Frost);
        World.Run(59.5, 1f / framesPerSecond);
        Assert.Equal(53, attacks.Count);
        Assert.Equal(53, enemy.Hits.Count);
    }

    [Theory]
    [InlineData(1.2f)]
    [InlineData(12)]
    public void A_shard_cuts_all_around_its_target_who_stand_ahead(float distance)
    {
        Wield(Frost);
        Set(CharacterStatType.SPELL_DAMAGE, 30);
        // The second enemy stands 3 further along the line of flight, the third 3.5 to the side at
        // the target's own depth. Only the first two may be hurt.
        TestEnemy target = Target(distance), behind = Target(distance + 3), beside = Spawn(EnemyType.NORMAL, new(distance + 3.5f, 0, distance));
        Run(1.7);
        float damage = 10 + Player.GetStatValue(CharacterStatType.SPELL_DAMAGE);
        // The joined list asks for exactly two hits in total, so a second hit on either enemy
        // would also fail here.
        Assert.Equal([damage, damage], [.. target.Hits, .. behind.Hits]);
        Assert.Empty(beside.Hits);
        Assert.True(target.IsStatusEffectActive(Shards.slowDebuff));
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(2.7f, 3)]
    public void Split_shots_find_more_targets(float splitShot, int shards)
    {
        // The four enemies stand 15 away on different sides, inside the range of 18 but about 21
        // or more from each other, so one shard cannot cut two of them. A split shot of 2.7 counts
        // as 2 whole extra shards, giving 1 + 2 = 3 enemies hit.
        TestEnemy[] far = [Target(15), Spawn(EnemyType.NORMAL, new(15, 0, 0)), Spawn(EnemyType.NORMAL, new(-15, 0, 0)), Target(-15)];
        Wield(Frost);
        Set(CharacterStatType.SPLIT_SHOT, splitShot);
        Run(1.9);
        Assert.Equal(shards, far.Count(enemy => enemy.Hits.Count == 1));
    }

    [Fact]
    public void Ten_levels_bring_one_more_shard_for_the_rest_of_the_run()
    {
        Wield(Frost);
        // Levels the player up until the wanted level is reached, then compares the split shot
        // stat. Levels only rise, so calls must come in ascending order.
        void Expect(int level, int more)
        {
            Bounded.Until(() => PlayerData.CurrentLevel >= level, () => PlayerData.TriggerLevelUpEvent());
            Assert.Equal(more, Player.GetFinalStatValue(CharacterStatType.SPLIT_SHOT));
        }

        Expect(9, 0);
        Expect(10, 1);
        NextChamber();
        Expect(19, 1);
        Expect(20, 2);
        NextChamber();
        NextChamber();
        // The level is already 20 here, so this checks that the bonus survives two more chambers
        // without being lost or granted again.
        Expect(20, 2);

        LeaveChamber();
        // Outside the chamber the bonus is read from PlayerData, unclamped, to show that it
        // belongs to the run and not to the player object of one chamber.
        Assert.Equal(2, PlayerData.GetFinalStatByType(CharacterStatType.SPLIT_SHOT, isClamped: false));
    }

    // ---- augments ----

    [Fact]
    public void A_quarter_of_the_shards_freezes_and_hits_harder()
    {
        var enemy = Target();
        Wield(Frost, 1);
        Set(CharacterStatType.SPELL_DAMAGE, 40);
        Run(240);
        // The smallest hit serves as the plain damage, and anything above it counts as a freezing
        // shard. With a spell damage of 40 such a shard does 20 + 40 / 2 = 40 more.
        float plain = enemy.Hits.Min();
        var hard = enemy.Hits.FindAll(hit => hit > plain);
        Assert.All(hard, hit => Assert.Equal(plain + 20 + Player.GetStatValue(CharacterStatType.SPELL_DAMAGE) / 2, hit));
        // 240 s give about 216 shards, and the freeze is random, so the share may stray 0.08 to
        // either side of a quarter.
        Assert.InRange(hard.Count / (float)enemy.Hits.Count, 0.17f, 0.33f);
        Assert.True(enemy.IsStatusEffectActive(Shards.freezeDebuff));
    }

    [Fact]
    public void Four_drifting_shards_leave_every_seven_seconds_and_come_back_to_the_pool()
    {
        Target(16);
        Wield(Frost, 2);
        Run(60);
        // 60 / 7 = 8.57, so eight volleys of four leave in a minute. Far fewer distinct objects
        // than 32 shows that bullets are reused; 8 to 16 means two to four volleys' worth of them.
        Assert.Equal(4 * 8, shots.OfType<W003A2Bullet>().Count());
        Assert.InRange(shots.OfType<W003A2Bullet>().Distinct().Count(), 8, 16);
    }

    [Fact]
    public void Killing_a_cold_enemy_heals_once_in_a_tenth_of_a_second()
    {
        Wield(Frost, 3);
        // The player has to be hurt first, or there would be no room for the healing to show.
        Player.TakeDamage(new(damage: 20));
        float hurt = Player.CurrentHp;
        TestEnemy cold = Target(40), warm = Target(45);
        cold.ApplyStatusEffect(Shards.slowDebuff);
        // The deaths are set by hand and the damage event is raised directly, so the augment's
        // handler is tested without the weapon having to kill anyone.
        cold.isDie = warm.isDie = true;
        ActionManager.OnEnemyAfterTakeDamage?.Invoke(new(Player), warm);
        Assert.Equal(hurt, Player.CurrentHp);
        // Three events at the same moment heal only 1 point, because the first starts the 0.1 s
        // cooldown. The later 0.2 s run lets it expire.
        for (int i = 0; i < 3; i++) ActionManager.OnEnemyAfterTakeDamage?.Invoke(new(Player), cold);
        Assert.Equal(hurt + 1, Player.CurrentHp);
        Run(0.2);
        ActionManager.OnEnemyAfterTakeDamage?.Invoke(new(Player), cold);
        Assert.Equal(hurt + 2, Player.CurrentHp);
    }

    [Fact]
    public void Being_hit_freezes_those_near_once_in_seven_seconds()
    {
        Wield(Frost, 4);
        // With attacks switched off, the hits on the enemies come from the augment alone.
        Driver.isAttacking = false;
        Set(CharacterStatType.SPELL_DAMAGE, 50);
        float damage = 100 + 2 * Player.GetStatValue(CharacterStatType.SPELL_DAMAGE);
        TestEnemy near = Target(), far = Target(9);
        // The blows fall at 0, 4 and 8 s. The first triggers the burst, the second is within the
        // seven seconds and the third is past them, hence two hits on the near enemy.
        for (int i = 0; i < 3; i++)
        {
            Player.TakeDamage(new(damage: 5));
            Run(4);
        }

        Assert.Equal([damage, damage], near.Hits);
        Assert.Empty(far.Hits);
        Assert.Equal("FrozenBurstOnTakeDamage", cues[0]);
    }

    [Fact]
    public void Freezing_hurts_for_as_long_as_the_augment_is_there()
    {
        Wield(Frost, 5);
        NextChamber();
        Assert.True(Manager.improveFreeze.isImprove);
        // Here the weapon is added by its config alone, with no augment number, and after the next
        // chamber the improvement must be off again.
        Manager.AddWeapon(Frost);
        NextChamber();
        Assert.False(Manager.improveFreeze.isImprove);
    }

    [Fact]
    public void The_third_token_of_frost_bursts()
    {
        var enemy = Target();
        Wield(Frost, 6);
        // Attacks come at 1.11, 2.22 and 3.33 s, so exactly three tokens are laid within 4 s. A
        // hit of 150 or more stands far above the shard's base damage of 10.
        Run(4);
        Assert.Contains(enemy.Hits, hit => hit >= 150);
    }

    /// <summary>So many casts in a minute of fight, and what each does to an enemy with 100 spell damage.</summary>
    [Theory]
    [InlineData(7, "AutoCastFreezeAllMap", 400, 3)]
    [InlineData(8, "GaleFrost", 150, 11)]
    [InlineData(9, "GlacialRain", 500, 150)]
    [InlineData(11, "SnowStorm", 250, 7)]
    public void Casts_come_on_time_and_grow_with_spell_damage(int augment, string cue, float damage, int casts)
    {
        var enemy = Target();
        Wield(Frost, augment);
        // The expected damages are fixed numbers that hold for a spell damage of exactly 100,
        // whereas other tests read the stat back.
        SetWhole(CharacterStatType.SPELL_DAMAGE, 100);
        Run(60);
        // One cast fewer is accepted, as the last may fall just past the end of the minute.
        Assert.InRange(cues.Count(c => c == cue), casts - 1, casts);
        Assert.Contains(damage, enemy.Hits);
    }

    [Fact]
    public void The_ice_ward_also_works_at_rest()
    {
        Wield(Frost, 10);
        Driver.isAttacking = false;
        TestEnemy near = Target(8), far = Target(11);
        Run(10.5);
        // The ward gives 20% of maximum health as shield, compared after rounding to whole points.
        // Its reach lies between 8 and 11, so just the near enemy gets a status.
        Assert.Equal(Player.GetFinalStatValue(CharacterStatType.MAX_HP) * 0.2f, Player.GetShield(), 0);
        Assert.Equal((1, 0), (near.StatusEffects.Count, far.StatusEffects.Count));
    }

    /// <summary>
    /// The two sets overlap at 5, 6 and 7 and together cover augments 1 to 11.
    /// </summary>
    [Theory]
    [InlineData(1, 2, 3, 4, 5, 6, 7)]
    [InlineData(5, 6, 7, 8, 9, 10, 11)]
    public void Seven_augments_work_together(params int[] augments) => FightOn(Frost, augments);
}
