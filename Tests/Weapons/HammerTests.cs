/*
 * Checks the hammer's strike rhythm, area damage, pooling and augments in simulated fights.
 * Enemies are placed, the hammer is wielded with the augments under test, and time is advanced
 * until strikes, cues or statuses can be counted. Two hammers work side by side, a main one every
 * 1.25 s and a passive slower one, so expected totals are sums of both rhythms. Augments that
 * count kills are driven by raising the kill event directly, with no fight at all.
 */
using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Weapons;

namespace Kelvara.Tests.Weapons;

public class HammerTests : ArmedFight
{
    /// <summary>
    /// Raises the kill event repeatedly for one enemy, which is never actually killed. It stands
    /// 500 away, so it stays out of the weapon's reach.
    /// </summary>
    void Kill(int enemies)
    {
        var enemy = Spawn(EnemyType.NORMAL, new(500, 0, 0));
        for (int i = 0; i < enemies; i++) ActionManager.OnKillEnemy?.Invoke(new(Player), enemy);
    }

    /// <summary>0.8 strikes a second and one more at the start; the slow hammer at half a cooldown, then every 4.17 s.</summary>
    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(144)]
    public void Blows_do_not_depend_on_the_frame_rate(int framesPerSecond)
    {
        var enemy = Target();
        Wield(Hammer);
        World.Run(60, 1f / framesPerSecond);
        // The main hammer strikes 48 times and once at the start, 49 in all. The slow one begins
        // at about 2.08 s and has its fourteenth strike at about 56.3 s. 49 + 14 = 63, the same as
        // 48 + 15.
        Assert.Equal(48 + 15, attacks.Count);
        Assert.InRange(enemy.Hits.Count, attacks.Count - 2, attacks.Count);    // the last ones are in the air
    }

    [Fact]
    public void A_strike_hits_all_near_its_target_once_and_nobody_else()
    {
        // Raising the level first makes the level part of the damage differ from its starting
        // value.
        PlayerData.TriggerLevelUpEvent();
        Wield(Hammer);
        TestEnemy target = Target(), beside = Spawn(EnemyType.NORMAL, new(1.5f, 0, 7)), away = Spawn(EnemyType.NORMAL, new(9, 0, 9));
        // 0.6 s holds only the opening strike, as the next ones are due at 1.25 and 2.08 s.
        Run(0.6);
        float damage = 20 + PlayerData.CurrentLevel * 1.5f + Player.GetFinalStatValue(CharacterStatType.PHYSICAL_DAMAGE);
        Assert.Equal([damage, damage], [.. target.Hits, .. beside.Hits]);
        Assert.Empty(away.Hits);
    }

    [Fact]
    public void Hammers_go_back_to_their_pool()
    {
        Target();
        Wield(Hammer, 3, 4, 8);
        Run(10);
        // After 10 s the pool has grown to what these augments need at once. If hammers failed to
        // return, the count would keep rising over the next 30 s.
        int made = Weapon.WeaponPools.Count;
        Run(30);
        Assert.Equal(made, Weapon.WeaponPools.Count);
    }

    // ---- augments ----

    [Fact]
    public void Ice_fangs_come_with_every_fourth_strike()
    {
        Target();
        Wield(Hammer, 7);
        Run(15);
        // Whole-number division drops an unfinished group of four. The check below keeps the test
        // from passing with no fangs and hardly any strikes.
        Assert.Equal(attacks.Count / 4, cues.Count(c => c == "Event_fang"));
        Assert.True(cues.Count > 2);
    }

    [Fact]
    public void Every_eleventh_strike_of_a_hammer_carries_the_purse()
    {
        var enemy = Target();
        PlayerData.IncreaseCoin(1000);
        Wield(Hammer, 6);
        Run(60);
        float plain = enemy.Hits.Min();
        var treasures = enemy.Hits.FindAll(hit => hit > plain);
        // With 1000 coins in the purse a treasure strike does 1050 more than a plain one, taken as
        // the smallest hit.
        Assert.All(treasures, hit => Assert.Equal(plain + 1050, hit));
        // About 63 strikes in a minute contain five or so elevenths, with one to spare on either
        // side for how the hammers share them.
        Assert.InRange(treasures.Count, 4, 6);
        Assert.Contains(enemy.StatusEffects, effect => effect is BoxDropEffectSO { DropRate: 15 });
    }

    [Fact]
    public void Loki_doubles_the_slots_after_a_second()
    {
        Target();
        Wield(Hammer, 8);
        Run(0.8);
        Assert.Equal(2, Weapon.SlotCount);
        Run(0.6);
        Assert.Equal(4, Weapon.SlotCount);
        // The pool keeps the order of the slots: the main and the passive hammer first, then a
        // copy of each. The two removals then bring the slots back from four to two.
        Assert.Equal([false, true, false, true], Weapon.WeaponPools.Take(4).Select(h => h.isPassiveHammer));
        Assert.Equal([false, false, true, true], Weapon.WeaponPools.Take(4).Select(h => h.isCopy));
        Weapon.RemoveHammer();
        Weapon.RemoveHammer();
        Assert.Equal(2, Weapon.SlotCount);
    }

    [Fact]
    public void Chain_lightning_grows_with_spell_damage()
    {
        for (int i = 0; i < 8; i++) Spawn(EnemyType.NORMAL, new(i * 4 - 14, 0, 8));
        Wield(Hammer, 4);
        Set(CharacterStatType.SPELL_DAMAGE, 240);    // and 10 of the augment
        // A list taken once, so hits are later summed over these eight enemies.
        var all = World.FindAll<TestEnemy>().ToList();
        W001A? caster = null;
        // Steps frame by frame for at most 10 s until some hammer has chain damage set. Stopping
        // at that very frame gives the following 0.58 s a known start.
        for (int i = 0; i < 600 && caster == null; i++)
        {
            World.Step(1f / 60);
            caster = Weapon.WeaponPools.FirstOrDefault(h => h.chainDmg > 0);
        }

        Run(0.58);
        Assert.Equal((530, 6), (caster!.chainDmg, caster.chainAmount));
        // Filtering by 530 leaves ordinary blows out. The sixth jump may not have landed yet, so
        // five hits are enough.
        Assert.InRange(all.Sum(e => e.Hits.Count(hit => hit == 530)), 5, 6);
    }

    [Fact]
    public void Every_fifth_strike_lets_a_star_fall_on_each_enemy()
    {
        TestEnemy[] all = [Target(), Spawn(EnemyType.NORMAL, new(20, 0, 0)), Spawn(EnemyType.NORMAL, new(-20, 0, 0))];
        Wield(Hammer, 9);
        // Stops right at the fifth strike, with a limit of 10 s. One more second lets the stars
        // land before a tenth strike could call new ones.
        for (int i = 0; i < 600 && attacks.Count < 5; i++) World.Step(1f / 60);
        Run(1);
        Assert.Equal(["Event_stars", "Event_stars", "Event_stars"], cues);
        Assert.All(all, enemy => Assert.Contains(120, enemy.Hits));
        Assert.All(all, enemy => Assert.Equal(3, Assert.Single(enemy.StatusEffects).Duration));
    }

    [Fact]
    public void The_ward_guard_gives_shield_for_every_sixteenth_kill()
    {
        Wield(Hammer, 2);
        Kill(15);
        Assert.Equal(0, Player.GetShield());
        // 15 + 17 = 32 kills are two full sixteens, worth 5 shield each. The counter therefore
        // carries over between the two calls.
        Kill(17);
        Assert.Equal(10, Player.GetShield());
    }

    [Fact]
    public void Thorn_grows_with_every_thirtieth_kill_ten_times_in_a_chamber()
    {
        Wield(Hammer, 11);
        Kill(30);
        Assert.Equal(20 + 50, Player.GetFinalStatValue(CharacterStatType.THORN));
        // 330 kills hold eleven thirties, but only ten count, so the growth stops at 10 * 50 = 500
        // on top of 20. The next chamber keeps what was gained.
        Kill(300);
        Assert.Equal(20 + 500, Player.GetFinalStatValue(CharacterStatType.THORN));
        NextChamber();
        Assert.Equal(20 + 500, Player.GetFinalStatValue(CharacterStatType.THORN));
    }

    [Fact]
    public void Retaliation_strikes_back_once_in_ten_seconds()
    {
        Wield(Hammer, 10);
        Driver.isAttacking = false;
        TestEnemy near = Target(8), far = Target(12);
        // The player is hit at 0, 4 and 8 s, all within one cooldown of ten seconds, so the
        // augment answers once. The hit after the loop comes at 12 s and is answered again.
        for (int i = 0; i < 3; i++)
        {
            Player.TakeDamage(new(damage: 5));
            Run(4);
        }

        Assert.Equal([220], near.Hits);
        Player.TakeDamage(new(damage: 5));
        // No time passes between the blow and this check, so the retaliation has to land within
        // the TakeDamage call itself.
        Assert.Equal([220, 220], near.Hits);
        Assert.Empty(far.Hits);
    }

    [Theory]
    [InlineData(5, 0.15)]
    [InlineData(3, 0.2)]
    public void Some_strikes_stun_or_are_repeated_by_a_twin(int augment, double share)
    {
        var enemy = Target();
        Wield(Hammer, augment);
        int special = 0, before = 0;
        // Five minutes at 60 frames a second, with about 63 * 5 = 315 strikes. That makes some 47
        // stuns at 0.15 or 63 twins at 0.2, and the range allows 40% to either side for chance.
        for (int i = 0; i < 60 * 300; i++)
        {
            World.Step(1f / 60);
            if (augment == 3) continue;
            if (enemy.StatusEffects.Count > before) special++;
            // Statuses are advanced by hand so that stuns expire. The count is stored afterwards,
            // so an expiry in this frame cannot hide a new stun in the next.
            enemy.ActiveStatus();
            before = enemy.StatusEffects.Count;
        }

        // A twin shows only as an extra hit, so the hits beyond the 315 regular strikes are the
        // repeated ones.
        if (augment == 3) special = enemy.Hits.Count - 315;
        Assert.InRange(special, 315 * share * 0.6, 315 * share * 1.4);
    }

    [Fact]
    public void The_falling_hammer_hits_a_wider_area()
    {
        Wield(Hammer, 1);
        var beside = Spawn(EnemyType.NORMAL, new(3.3f, 0, 6));
        Target();
        Run(0.6);
        Assert.Single(beside.Hits);
        // The sum is 27.5. The last 1.5 is the weapon's growth for a single level, as no level-up
        // is triggered here.
        Assert.Equal(20 + 5 + 1 + 1.5f, beside.Hits[0]);    // weapon, augment, growth of the stat and of the weapon
    }

    [Fact]
    public void Seven_augments_work_together()
    {
        for (int i = 0; i < 10; i++) Spawn(EnemyType.NORMAL, new(i - 5, 0, 7));
        Wield(Hammer, 1, 3, 4, 5, 6, 7, 8);
        // Recording starts once the hammer is wielded, so only errors from the fight itself are
        // judged.
        using var log = Log.Record();
        Run(30);
        Faults.AssertNone(log.Errors);
        Assert.Contains("Event_fang", cues);
        // Two hammers alone would strike about 31 times in 30 s; more than 60 needs the doubled
        // slots of augment 8.
        Assert.True(attacks.Count > 60);
    }
}
