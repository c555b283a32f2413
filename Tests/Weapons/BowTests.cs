using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;
using Kelvara.Weapons;

namespace Kelvara.Tests.Weapons;

public class BowTests : ArmedFight
{
    static readonly WeaponConfigSO Bow = Take("W008", damage: 16, speed: 1.4f, range: 22);

    /// <summary>The damage without augments: base damage, level growth and physical damage.</summary>
    float Plain => 16 + 1.1f * PlayerData.CurrentLevel + Player.GetFinalStatValue(CharacterStatType.PHYSICAL_DAMAGE);

    /// <summary>Equips the bow with augments and removes its own bounces.</summary>
    void Draw(params int[] augments)
    {
        Wield(Bow, augments);
        Set(CharacterStatType.BOUNCE, -2);
    }

    /// <summary>1.4 attacks a second.</summary>
    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(144)]
    public void Blows_do_not_depend_on_the_frame_rate(int framesPerSecond)
    {
        var enemy = Target();
        Wield(Bow);
        World.Run(59.8, 1f / framesPerSecond);
        Assert.Equal(83, attacks.Count);
        Assert.Equal(83, enemy.Hits.Count);
    }

    [Theory]
    [InlineData(false, 0.75f)]
    [InlineData(true, 1)]
    public void Only_the_first_arrow_hits_with_full_strength_unless_all_lead(bool allLead, float share)
    {
        TestEnemy[] enemies = [Target(5), Target(10), Target(15)];
        Draw(allLead ? [5] : []);
        Set(CharacterStatType.SPLIT_SHOT, 2);
        Run(1.3);
        Assert.Equal(3, attacks.Count);
        Assert.Equal([Plain, Plain * share, Plain * share], enemies.Select(enemy => Assert.Single(enemy.Hits)));
    }

    [Fact]
    public void Arrows_follow_their_target_and_bounce_from_one_to_the_next()
    {
        var first = Target(18);
        Wield(Bow);
        Driver.isAttacking = false;
        TestEnemy second = Spawn(EnemyType.NORMAL, new(10, 0, 18)), third = Spawn(EnemyType.NORMAL, new(16, 0, 20)), away = Target(-30);
        var bow = Driver.weapon!.Require<W008>();
        var hit = Driver.GetAttackInfoStat(first.Object);
        bow.ShootNormalArrow(hit, isSlow: false, isExplosiveArrow: false, bounceAmount: 2);
        first.Object.Position = new(3, 0, 12);
        Run(3);
        Assert.Equal((1, 1, 1, 0), (first.Hits.Count, second.Hits.Count, third.Hits.Count, away.Hits.Count));

        // The same arrow again, out of the pool: it has no bounces left of its own.
        bow.ShootNormalArrow(hit, isSlow: false, isExplosiveArrow: false, bounceAmount: 0);
        Run(3);
        Assert.Equal((2, 1, 1), (first.Hits.Count, second.Hits.Count, third.Hits.Count));
        Assert.Single(shots.Distinct());
    }

    [Fact]
    public void More_augments_bring_more_arrows_once_for_the_run()
    {
        Wield(Bow);
        int[] expected = [0, 1, 1, 2, 2, 3, 4];
        for (int i = 0; i < expected.Length; i++)
        {
            Manager.AddAugment(Augment(i + 1, "W008"));
            Assert.Equal(expected[i], Player.GetFinalStatValue(CharacterStatType.SPLIT_SHOT));
        }

        for (int i = 0; i < 3; i++)
        {
            NextChamber();
            Assert.Equal(4, Player.GetFinalStatValue(CharacterStatType.SPLIT_SHOT));
        }

        LeaveChamber();
        Assert.Equal(4, PlayerData.GetFinalStatByType(CharacterStatType.SPLIT_SHOT, isClamped: false));
    }

    // ---- augments ----

    [Fact]
    public void Three_stunning_arrows_fall_on_three_enemies_every_twelve_seconds()
    {
        TestEnemy[] enemies = [Target(10), Spawn(EnemyType.NORMAL, new(10, 0, 0)), Target(-10), Spawn(EnemyType.NORMAL, new(-10, 0, 0))];
        Wield(Bow, 1);
        Run(14);
        Assert.Equal(3, shots.OfType<W008A1Bullet>().Count());
        Assert.Equal(3, enemies.Count(enemy => enemy.Hits.Contains(30) && enemy.StatusEffects.Any(e => e.StatusName == "Stun")));
        Assert.Equal(3, cues.Count(c => c == "STUNT SPAWN"));
    }

    [Fact]
    public void Lead_arrows_slow_and_every_seventh_attack_explodes()
    {
        TestEnemy target = Target(), beside = Spawn(EnemyType.NORMAL, new(3, 0, 6.5f));
        Draw(2, 4);
        Set(CharacterStatType.SPLIT_SHOT, -1);    // takes back the arrow that two augments bring
        Run(14);
        float blast = 40 + Player.GetFinalStatValue(CharacterStatType.PHYSICAL_DAMAGE);
        Assert.Equal([blast, blast], beside.Hits);
        Assert.Equal("ArrowSlow", Assert.Single(target.StatusEffects).StatusName);
    }

    [Fact]
    public void Being_attacked_lets_the_player_slip_away_once_in_fifteen_seconds()
    {
        Wield(Bow, 3);
        float Speed() => Player.GetFinalStatValue(CharacterStatType.MOVEMENT_SPEED);
        float usual = Speed();
        var fast = new List<bool>();
        for (int i = 0; i < 7; i++)
        {
            Player.TakeDamage(new(damage: 1));
            fast.Add(Speed() > usual);
            Run(3);
        }

        Assert.Equal([true, false, false, false, false, true, false], fast);
    }

    /// <summary>Each augment's damage and number of hits in one minute, with 450 spell and 100 physical damage.</summary>
    [Theory]
    [InlineData(6, "STAR FALL", 300, 11, 13)]
    [InlineData(8, "EVENT_galeShot", 500, 16, 16)]
    [InlineData(10, "EVENT_chainLightning", 875, 11, 11)]
    [InlineData(11, "EVENT_toxicCloud", 1000, 10, 90)]
    public void Augments_strike_on_time_and_grow_with_the_player(int augment, string cue, float damage, int least, int most)
    {
        TestEnemy enemy = Target(), second = Target(12);
        Draw(augment);
        SetWhole(CharacterStatType.SPELL_DAMAGE, 450);
        Set(CharacterStatType.PHYSICAL_DAMAGE, 100);
        Run(60);
        Assert.InRange(cues.Count(c => c == cue), least, most);
        Assert.Contains(damage, enemy.Hits.Concat(second.Hits));
    }

    [Fact]
    public void A_gale_hits_each_enemy_in_its_way_once()
    {
        TestEnemy[] row = [Target(6), Target(12), Target(18), Target(24)];
        Draw(8);
        Set(CharacterStatType.SPELL_DAMAGE, 450);
        for (int i = 0; i < 600 && attacks.Count < 5; i++) World.Step(1f / 60);
        Driver.isAttacking = false;
        Run(3);
        Assert.All(row, enemy => Assert.Single(enemy.Hits, 500f));
    }

    [Fact]
    public void One_lead_arrow_in_ten_is_a_blade_that_heals()
    {
        var enemy = Target();
        Draw(9);
        Player.TakeDamage(new(damage: 60));
        float hurt = Player.CurrentHp;
        Run(240);
        float plain = enemy.Hits.Min();
        var blades = enemy.Hits.FindAll(hit => hit > plain);
        Assert.All(blades, hit => Assert.Equal(plain + 50 + Player.GetFinalStatValue(CharacterStatType.PHYSICAL_DAMAGE) / 2, hit));
        Assert.InRange(blades.Count / (float)enemy.Hits.Count, 0.05f, 0.16f);
        Assert.InRange(Player.CurrentHp - hurt, blades.Count + 26, blades.Count + 27);    // 26 HP come from regeneration
    }

    [Fact]
    public void Friggs_blessings_never_overlap()
    {
        Target();
        Wield(Bow, 7);
        var bow = Driver.weapon!.Require<W008>();
        using var log = Log.Record();
        Run(240);
        int given = log.Entries.Count(entry => entry.Message.Contains("Blessing", StringComparison.Ordinal));
        Assert.InRange(given, 3, 20);
        Faults.AssertNone(log.Errors);
    }

    [Fact]
    public void Poison_clouds_end_with_the_fight()
    {
        Target();
        Wield(Bow, 11);
        Until(() => cues.Contains(W008.EVENT_toxicCloud), step: 0.02);
        cues.Clear();
        using var log = Log.Record();
        Driver.isAttacking = false;
        TrapController.DeActiveAllTraps();
        Run(1);
        Assert.Empty(cues);
        Assert.Empty(log.Warnings);    // An inactive cloud cannot start its flight.
    }

    [Theory]
    [InlineData(1, 2, 3, 4, 5, 6, 7)]
    [InlineData(5, 6, 7, 8, 9, 10, 11)]
    public void Seven_augments_work_together(params int[] augments) => FightOn(Bow, augments);
}
