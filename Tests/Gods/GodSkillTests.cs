using Kelvara.Core;
using Kelvara.Gods;
using Kelvara.Presentation;
using static Kelvara.Core.CharacterStatType;

namespace Kelvara.Tests.Gods;

public sealed class GodSkillTests : GodArena
{
    /// <summary>Starts a fight with a god at a level, and with enough mana.</summary>
    void Follow(GodType god, int level)
    {
        ActionManager.OnGodSelection?.Invoke(god);
        GodTrailsManager.InitVFXPooling();
        Give(MAX_MANA, 100);
        GodTrailsManager.instance!.level = level;                // without the fates, which would add to what is measured
        StartFight();
        Player.IncreaseCurrentMana(200);
    }

    [Fact]
    public void The_third_fate_unlocks_the_skill_and_every_third_raises_its_level()
    {
        ActionManager.OnGodSelection?.Invoke(GodType.Hodr);
        var fates = FateTools.GetGodTrailDataByGodType(GodType.Hodr)!.FateDetails;
        var levels = new List<int>();
        foreach (var fate in fates.Take(12))
        {
            ActionManager.OnFateSelection?.Invoke(fate.Id);
            Run(0.1);
            levels.Add(GodTrailsManager.GetLevel());
        }

        Assert.Equal([0, 0, 1, 1, 1, 2, 2, 2, 3, 3, 3, 3], levels);
        Assert.Equal(200, Stat(MAX_MANA));
    }

    [Theory]
    [InlineData(GodType.Aegir, 0.5, 5)]
    [InlineData(GodType.Frigg, 2.0, 6)]
    public void Echoes_come_at_their_intervals_and_mana_hardly_fills_meanwhile(GodType god, double interval, double window)
    {
        var times = new List<double>();
        void Note() => times.Add(World.Time.Now);
        Follow(god, 1);
        Player.AddFlatStatValue(TRAIL_ECHO, 100);
        ActionManager.OnEchoGodTrail += Note;
        double start = World.Time.Now;
        Assert.True(GodTrailsManager.PlayGodSkill());
        Assert.False(GodTrailsManager.PlayGodSkill());
        Assert.Equal(100, Player.CurrentMana, 1f);
        Run(interval * 10);
        ActionManager.OnEchoGodTrail -= Note;

        Assert.True(times.Count >= 2);
        for (int i = 0; i < times.Count; i++) Assert.Equal(start + i * interval, times[i], 0.1);
        float gain = 100 / GodTrailsManager.GodActive()!.ManaUsing;
        World.Run(Math.Max(0, times[^1] + window + 0.1 - World.Time.Now));
        float mana = Player.CurrentMana;
        Target().TakeDamage(new(Player, 1));
        Assert.Equal(gain, Player.CurrentMana - mana, 0.01f);
        Assert.False(GodTrailsManager.IsManaLocked);
    }

    [Theory]
    [InlineData(GodType.Forseti, 1, THORN, 200)]
    [InlineData(GodType.Forseti, 3, THORN, 1000)]
    [InlineData(GodType.Mimir, 2, SPELL_DAMAGE, 30)]
    [InlineData(GodType.Hodr, 1, MOVEMENT_SPEED, 50)]
    [InlineData(GodType.Hodr, 3, CRIT_DAMAGE, 30)]
    [InlineData(GodType.Vidar, 2, ATTACK_SPEED, 100)]
    [InlineData(GodType.Vidar, 3, ARMOR, -30)]
    [InlineData(GodType.Aegir, 1, EVASION, 30)]
    [InlineData(GodType.Aegir, 3, LIFE_STEAL, 70)]
    public void A_skill_lends_stats_for_a_time(GodType god, int level, CharacterStatType type, float gain)
    {
        Follow(god, level);
        float before = FightStat(type);
        GodTrailsManager.PlayGodSkill();
        Assert.Equal(gain, FightStat(type) - before, 0.5f);
        Run(7);
        Assert.Equal(before, FightStat(type), 0.5f);
    }

    [Theory]
    [InlineData(GodType.Forseti, 1, 4, 150, 250)]               // the shield of 100 has decayed a little
    [InlineData(GodType.Mimir, 1, 0.6, 60, 61)]
    [InlineData(GodType.Eir, 2, 2, 500, 501)]
    [InlineData(GodType.Hodr, 2, 1, 450, 2000)]
    [InlineData(GodType.Aegir, 2, 3, 140, 2000)]
    [InlineData(GodType.Njord, 1, 9, 200, 9000)]
    public void A_skill_strikes_enemies(GodType god, int level, double seconds, float least, float most)
    {
        Follow(god, level);
        var enemy = Target();
        GodTrailsManager.PlayGodSkill();
        Run(seconds);
        Assert.InRange(EnemyHp - enemy.CurrentHp, least, most);
    }

    [Fact]
    public void A_chamber_that_ends_cancels_the_skill()
    {
        Follow(GodType.Forseti, 1);
        var enemy = Target();
        GodTrailsManager.PlayGodSkill();
        Run(1);
        EndFight();
        Assert.True(GodTrailsManager.IsManaLocked);
        Run(5);
        Assert.Equal(EnemyHp, enemy.CurrentHp);
        StartFight();
        Assert.False(GodTrailsManager.IsManaLocked);
    }

    [Fact]
    public void A_dead_player_calls_no_god()
    {
        Follow(GodType.Forseti, 1);
        Player.Die();
        Assert.False(GodTrailsManager.PlayGodSkill());
    }

    [Fact]
    public void What_a_skill_would_do_later_ends_when_the_run_is_left()
    {
        bool hasFired = false;
        World.Find<GodTrailsManager>()!.DelayActionOff(() => hasFired = true, delay: 1);
        ActionManager.OnExitGameplay?.Invoke();
        Run(2);
        Assert.False(hasFired);
    }

    [Theory]
    [InlineData(1, 74, GodFrigg.GodFriggRewardType.DAMAGE_ENEMY)]
    [InlineData(1, 75, GodFrigg.GodFriggRewardType.BUFF_STAT)]
    [InlineData(1, 80, GodFrigg.GodFriggRewardType.GAIN_COIN)]
    [InlineData(1, 90, GodFrigg.GodFriggRewardType.GAIN_XP)]
    [InlineData(2, 75, GodFrigg.GodFriggRewardType.GAIN_SHIELD)]
    [InlineData(2, 99, GodFrigg.GodFriggRewardType.GAIN_ITEM)]
    [InlineData(2, 89, GodFrigg.GodFriggRewardType.GAIN_SHIELD)]
    public void Friggs_reels_follow_their_weights(int level, int roll, GodFrigg.GodFriggRewardType reward)
    {
        var frigg = new GodFrigg();
        Assert.Equal(reward, GodFrigg.DrawReward(level == 1 ? frigg.weights01 : frigg.weights02, roll));
    }

    [Fact]
    public void An_endless_fight_pays_experience_instead_of_an_item()
    {
        Follow(GodType.Frigg, 2);
        Core.RunProgressionData!.IsEndless = true;
        new GodFrigg { weights02 = [0, 0, 0, 0, 0, 100] }.ActiveAbility(GodTrailsManager.instance!);
        Run(1.3);
        Assert.Equal(0, PlayerData.CurrentTreasureBox);
        Assert.True(PlayerData.ResultGameData.ReceivedExp > 0);
    }

    [Theory]
    [InlineData(SlotMachine.Symbol.Experience, 0, 15)]
    [InlineData(SlotMachine.Symbol.Experience, 2, 45)]
    [InlineData(SlotMachine.Symbol.Coins, 2, 0)]
    public void The_slot_machine_shows_the_reward_when_its_reels_stand_still(SlotMachine.Symbol symbol, int level, int orbs)
    {
        var machine = World.Add(GodTemplates.Of(GodType.Frigg).SupSkillVFX!.Create()).Require<SlotMachine>();
        machine.SetEffect((int)symbol, level);
        Run(2.3);
        Assert.False(machine.icon.Object.Active);
        Run(0.2);
        Assert.True(machine.icon.Object.Active);
        Assert.Equal(orbs, machine.experience.Object.Children.Count(static orb => orb.Active));
    }
}
