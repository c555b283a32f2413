/*
 * Checks the W002 weapon, whose augments can add further spears that strike on cooldowns of their
 * own. The tests arm the player, let simulated time pass and compare recorded attacks, hits,
 * statuses and cues with values worked out from the cooldown of 0.8 s. Share gives the expected
 * damage of one spear, which falls as spears are added. Tests of chance run long enough for the
 * counts to settle within a range.
 */
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;
using Kelvara.Weapons;

namespace Kelvara.Tests.Weapons;

public class SpearTests : ArmedFight
{
    static readonly WeaponConfigSO Spear = Take("W002", damage: 16, speed: 1.25f, range: 14);

    /// <summary>Returns the damage of one spear when this many share the weapon's damage.</summary>
    float Share(int spears) => (16 + Player.GetFinalStatValue(CharacterStatType.PHYSICAL_DAMAGE)) / spears + 1.2f * PlayerData.CurrentLevel;

    /// <summary>Strikes come at most once per cooldown and spear, so that more spears strike more often, but not harder.</summary>
    [Theory]
    [InlineData(30, 0)]
    [InlineData(60, 0)]
    [InlineData(144, 0)]
    [InlineData(30, 2)]
    [InlineData(60, 2)]
    [InlineData(144, 2)]
    public void Blows_do_not_depend_on_the_frame_rate(int framesPerSecond, int sisters)
    {
        var enemy = Target();
        // Sisters come from augments 8 and 9, one spear for each, so two of them make three
        // spears.
        Wield(Spear, [.. Enumerable.Range(8, sisters)]);
        World.Run(60.2, 1f / framesPerSecond);
        int spears = sisters + 1;
        // 1.25 strikes a second mean one per 0.8 s, and 60.2 s hold 75 of them for each spear;
        // three spears make 225.
        Assert.Equal(75 * spears, attacks.Count);
        // Only the weapon's and the physical damage are divided; the part for the player's level
        // goes to each spear in full. Without physical damage at level 1, three spears deal 16 / 3
        // + 1.2, about 6.5 each.
        float share = Share(spears);
        // The last strike may not have landed when time runs out.
        Assert.InRange(enemy.Hits.Count(hit => hit == share), attacks.Count - 1, attacks.Count);
    }

    [Fact]
    public void Each_spear_strikes_once_per_cooldown()
    {
        Target();
        Wield(Spear, 5, 6);
        NextChamber();    // a new weapon, with the same spears
        Assert.Equal(3, Driver.weapon!.Require<W002>().SlotCount);
        var strikes = new List<(double At, string Spear)>();
        // Strikes are told apart by the name of the spear's object, so these names must differ
        // within one weapon.
        void Note(IAttackAugment spear) => strikes.Add((World.Time.Now, ((W002A)spear).Object.Name));
        ActionManager.OnAttackAugment += Note;
        Run(10);
        ActionManager.OnAttackAugment -= Note;
        foreach (var own in strikes.GroupBy(strike => strike.Spear))
        {
            var times = own.Select(strike => strike.At).ToList();
            Assert.All(times.Zip(times.Skip(1)), pair => Assert.InRange(pair.Second - pair.First, 0.78, 0.82));
        }

        // A spear that never struck would form no group and pass the loop above unnoticed, so the
        // number of spears is checked too.
        Assert.Equal(3, strikes.Select(strike => strike.Spear).Distinct().Count());
    }

    [Fact]
    public void Spears_stab_where_their_target_stood_and_prefer_a_boss()
    {
        // These five stand nearer than the boss at 9, so a choice by distance alone would pass it
        // over.
        for (int i = 0; i < 5; i++) Spawn(EnemyType.NORMAL, new(i * 2 - 4, 0, 4));
        var boss = Spawn(EnemyType.MINIBOSS, new(0, 0, -9));
        Wield(Spear);
        // Small steps catch the shot almost as it happens; the waits of 0.06 s and 0.12 s after it
        // decide whether the spear is still aiming or already stabbing.
        Until(() => shots.Count > 0, step: 0.02);
        Run(0.06);
        boss.Object.Position = new(8, 0, -9);    // while the spear aims: it follows
        Run(0.5);
        Assert.Single(boss.Hits);
        Until(() => shots.Count > 1, step: 0.02);
        Run(0.12);
        boss.Object.Position = new(0, 0, -9);    // the stab has begun: it misses
        Run(0.5);
        Assert.Single(boss.Hits);
    }

    // ---- augments ----

    [Theory]
    [InlineData(1, "Bleed", 5)]
    [InlineData(3, "ConquerToken", 6)]
    [InlineData(5, "Poison", 3)]
    [InlineData(6, "Burn", 3)]
    [InlineData(7, "Stun", 0.5)]
    [InlineData(10, "HpPercent", 1)]
    public void Sisters_leave_their_mark(int augment, string status, float duration)
    {
        var enemy = Target();
        Wield(Spear, augment);
        Run(1.6);
        // The weapon's own spear strikes as well and must leave no status, otherwise there would
        // be more than one.
        var mark = Assert.Single(enemy.StatusEffects);
        Assert.Equal((status, duration), (mark.StatusName, mark.Duration));
    }

    [Fact]
    public void Seven_tokens_of_the_conqueror_burst()
    {
        var enemy = Target();
        Wield(Spear, 3);
        // Seven strikes at 0.8 s take 5.6 s, so 6.5 s leave room for the burst. Its damage uses
        // the plain physical stat, not the final one.
        Run(6.5);
        Assert.Contains(300 + 3 * Player.GetStatValue(CharacterStatType.PHYSICAL_DAMAGE), enemy.Hits);
    }

    [Fact]
    public void Lightning_grows_with_spell_damage()
    {
        for (int i = 0; i < 8; i++) Spawn(EnemyType.NORMAL, new(i * 3 - 10, 0, 8));
        Wield(Spear, 4);
        SetWhole(CharacterStatType.SPELL_DAMAGE, 250);
        Until(() => cues.Contains("event_chanlightning"), step: 0.1);
        // No new lightning may start now, while the 2 s let the last one finish its jumps.
        Driver.isAttacking = false;
        Run(2);
        // Each cue must match six hits of 405 among the eight enemies. This counts all cues, so
        // nothing else may give one here.
        Assert.Equal(6 * cues.Count, World.FindAll<TestEnemy>().Sum(enemy => enemy.Hits.Count(hit => hit == 405)));
    }

    [Fact]
    public void Some_hits_give_coins_or_shield()
    {
        Target();
        Wield(Spear, 2, 8);
        float coins = PlayerData.CurrentNorseCoin;
        Run(240);
        // In 240 s one spear strikes 300 times. At 5 coins a time, between 18 and 42 payments are
        // accepted, around a chance of 10 percent.
        Assert.InRange((PlayerData.CurrentNorseCoin - coins) / 5, 300 * 0.06f, 300 * 0.14f);
        Assert.True(Player.GetShield() > 0);
    }

    [Fact]
    public void The_quake_hurts_all_around_and_the_heavy_spear_hits_harder()
    {
        TestEnemy target = Target(), beside = Spawn(EnemyType.NORMAL, new(3, 0, 6));
        Wield(Spear, 9, 11);
        SetWhole(CharacterStatType.PHYSICAL_DAMAGE, 100);
        Run(10);
        Assert.Contains(100, beside.Hits);
        // Two augments make three spears, so the heavy one deals a third of the shared damage, its
        // level part and 60 more.
        Assert.Contains(Share(3) + 60, target.Hits);
    }

    [Theory]
    [InlineData(1, 2, 3, 4, 5, 6, 7)]
    [InlineData(5, 6, 7, 8, 9, 10, 11)]
    public void Seven_augments_work_together(params int[] augments) => FightOn(Spear, augments);
}
