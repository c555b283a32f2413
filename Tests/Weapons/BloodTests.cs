using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;
using Kelvara.Weapons;

namespace Kelvara.Tests.Weapons;

public class BloodTests : ArmedFight
{
    static readonly WeaponConfigSO Blood = Take("W004", damage: 18, speed: 0.9f, range: 10);

    float Physical => Player.GetFinalStatValue(CharacterStatType.PHYSICAL_DAMAGE);

    /// <summary>The damage without augments: base damage, physical damage and level growth.</summary>
    float Plain => 18 + Physical + 1.4f * PlayerData.CurrentLevel;

    /// <summary>Equips the weapon and sets these stats to the given totals.</summary>
    void Wield(int[] augments, float physical = 0, float lifeSteal = 0, float thorn = 0)
    {
        Wield(Blood, augments);
        foreach (var (type, value) in new[]
        {
            (CharacterStatType.PHYSICAL_DAMAGE, physical),
            (CharacterStatType.LIFE_STEAL, lifeSteal),
            (CharacterStatType.THORN, thorn),
        })
        {
            if (value > 0) SetWhole(type, value);
        }
    }

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(144)]
    public void Blows_do_not_depend_on_the_frame_rate(int framesPerSecond)
    {
        var enemy = Target();
        Wield(Blood);
        World.Run(60.5, 1f / framesPerSecond);
        Assert.Equal(54, attacks.Count);
        Assert.Equal(36, shots.Count);
        Assert.Equal(18, cues.Count(cue => cue == "spikeblood"));
        Assert.Equal(54 + 18, enemy.Hits.Count);
    }

    [Fact]
    public void Every_third_throw_is_followed_by_spikes_that_reach_farther()
    {
        TestEnemy target = Target(), beside = Spawn(EnemyType.NORMAL, new(3, 0, 6)), far = Spawn(EnemyType.NORMAL,
            new(6.5f, 0, 6)), away = Spawn(EnemyType.NORMAL, new(9, 0, 9));
        Wield([], physical: 100);
        Until(() => attacks.Count >= 3);
        Driver.isAttacking = false;
        Run(1);
        Assert.Equal([Plain, Plain, 75, Plain], target.Hits);
        Assert.Equal(target.Hits, beside.Hits);
        Assert.Equal([75], far.Hits);
        Assert.Equal(("Bleed", 5), (far.StatusEffects[0].StatusName, far.StatusEffects[0].Duration));
        Assert.Empty(away.Hits);
    }

    [Fact]
    public void The_star_comes_down_where_its_target_was_last()
    {
        TestEnemy target = Target(4.5f), beside = Spawn(EnemyType.NORMAL, new(2, 0, 6.5f));
        Wield(Blood);
        Until(() => attacks.Count > 0, step: 0.01);
        target.Object.Destroy();
        Driver.isAttacking = false;
        Run(1);
        Assert.Single(beside.Hits);
    }

    // ---- augments ----

    /// <summary>What the third or sixth attack deals with 100 physical damage, 20 life steal and 40 thorn.</summary>
    [Theory]
    [InlineData(1, 6, 50 + 100)]
    [InlineData(10, 3, 1000 + 500 + 20 + 60)]
    public void Some_throws_hit_much_harder(int augment, int every, float bonus)
    {
        var enemy = Target();
        Wield([augment], physical: 100, lifeSteal: 20, thorn: 40);
        float plain = Plain + (augment == 1 ? 4 : 0);
        Run(30);
        var throws = enemy.Hits.Where(hit => hit != 75).ToList();
        for (int i = 0; i < throws.Count; i++) Assert.Equal(plain + ((i + 1) % every == 0 ? bonus : 0), throws[i]);
    }

    [Theory]
    [InlineData(100, 2)]
    [InlineData(1, 0)]
    public void Madness_costs_a_share_of_the_HP_but_never_the_last_one(int hp, int cost)
    {
        Target();
        Wield(Blood, 10);
        if (hp < 100) Player.DecreaseCurrentHp(100 - hp);
        Until(() => attacks.Count >= 3);
        Assert.Equal(hp - cost, Player.CurrentHp, 0.9f);
        Assert.False(Player.isDie);
    }

    [Fact]
    public void Torment_adds_up_and_makes_the_spikes_hurt()
    {
        var enemy = Target();
        Wield([7], physical: 100, lifeSteal: 20);
        Until(() => cues.Count(cue => cue == "spikeblood") >= 2);
        const float Token = 50 + 200 + 60;
        Assert.Equal([75 + 2 * Token, 75 + 5 * Token], enemy.Hits.Where(hit => hit != Plain));
        Run(20);
        Assert.Equal(10, enemy.GetStatus<TormentTokenEffectSO>()!.GetCurrentStacks());
    }

    [Fact]
    public void A_quarter_of_the_hits_frighten_and_a_quarter_of_the_throws_splash()
    {
        var enemy = Target();
        var far = Spawn(EnemyType.NORMAL, new(6.5f, 0, 6));
        Wield([4, 8], physical: 100);
        int scared = 0;
        for (int i = 0; i < 300; i++)
        {
            int before = attacks.Count;
            Until(() => attacks.Count > before);
            Run(0.5);
            var fear = enemy.GetStatus<FearEffectSO>();
            if (fear == null) continue;
            scared++;
            enemy.RemoveStatusEffect(fear);
        }

        Assert.InRange(scared, 50, 100);
        Assert.InRange(far.Hits.Count(hit => hit == 250), 50, 100);
    }

    [Fact]
    public void Being_hit_drains_life_once_in_ten_seconds_and_thorns_draw_blood()
    {
        var enemy = Spawn(EnemyType.NORMAL, new(0, 0, 20));
        Wield([2, 3]);
        float usual = Player.GetFinalStatValue(CharacterStatType.LIFE_STEAL);
        var drains = new List<bool>();
        for (int i = 0; i < 4; i++)
        {
            Player.TakeDamage(new(enemy, damage: 1));
            drains.Add(Player.GetFinalStatValue(CharacterStatType.LIFE_STEAL) > usual);
            RunStatus(4);
        }

        Assert.Equal([true, false, false, true], drains);
        Assert.Equal(("Bleed", 3), (enemy.StatusEffects[0].StatusName, enemy.StatusEffects[0].Duration));
    }

    [Fact]
    public void Every_twentieth_kill_drives_the_player_wild()
    {
        Wield([5]);
        Kill(enemies: 19);
        Assert.Empty(cues);
        Kill();
        Assert.Equal(["aug_five"], cues);
        Kill(enemies: 40);
        Assert.Single(cues);
        Run(10.1);
        Kill(enemies: 20);
        Assert.Equal(2, cues.Count);
    }

    [Fact]
    public void Who_dies_bleeding_heals_the_player_and_may_burst()
    {
        var near = Target();
        Wield([6, 9], lifeSteal: 20);
        Driver.isAttacking = false;
        Player.DecreaseCurrentHp(90);
        float hp = Player.CurrentHp;
        TestEnemy whole = Spawn(EnemyType.NORMAL, new(0, 0, 40)), bleeding = Spawn(EnemyType.NORMAL, new(0, 0, 9));
        bleeding.ApplyStatusEffect(WeaponTemplates.Status<BleedEffectSO>("bleed"));
        for (int i = 0; i < 50; i++)
        {
            ActionManager.OnKillEnemy?.Invoke(new(Player), whole);
            ActionManager.OnKillEnemy?.Invoke(new(Player), bleeding);
        }

        Assert.Equal(hp + 50, Player.CurrentHp);
        Assert.InRange(near.Hits.Count, 5, 25);
        Assert.All(near.Hits, hit => Assert.Equal(140, hit));
    }

    [Fact]
    public void Every_thirtieth_kill_makes_stronger_for_the_run()
    {
        Wield([11]);
        float physical = Physical, lifeSteal = Player.GetFinalStatValue(CharacterStatType.LIFE_STEAL);
        Kill(enemies: 61);
        Assert.Equal((physical + 4, lifeSteal + 2), (Physical, Player.GetFinalStatValue(CharacterStatType.LIFE_STEAL)));
        Kill(enemies: 1000);
        NextChamber();
        Assert.Equal((physical + 40, lifeSteal + 20), (Physical, Player.GetFinalStatValue(CharacterStatType.LIFE_STEAL)));
    }

    [Theory]
    [InlineData(1, 2, 3, 4, 5, 6, 7)]
    [InlineData(5, 6, 7, 8, 9, 10, 11)]
    public void Seven_augments_work_together(params int[] augments) => FightOn(Blood, augments);
}
