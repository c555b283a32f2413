using Kelvara.Core;
using Kelvara.Gods;
using Kelvara.Persistence;
using static Kelvara.Core.CharacterStatType;

namespace Kelvara.Tests.Gods;

public sealed class FateStoreTests : GodArena
{
    public static TheoryData<string> Ids() => [.. AllFates];

    [Theory, MemberData(nameof(Ids))]
    public void Every_fate_survives_two_chambers(string id)
    {
        using var log = Log.Record();
        PlayerData.IncreaseCoin(1000);
        ActionManager.OnFateSelection?.Invoke(id);
        for (int chamber = 0; chamber < 2; chamber++)
        {
            StartFight();
            var enemy = Target();
            foreach (var e in new Action?[] { ActionManager.OnUseGodTrail, ActionManager.OnShieldBreaking, ActionManager.OnAfterRevival }) e?.Invoke();
            ActionManager.OnPlayerDashPerform?.Invoke(Player.PlayerController);
            ActionManager.OnPlayerDashComplete?.Invoke(Player.PlayerController);
            ActionManager.OnCollectedNorseCoin?.Invoke(60);
            ActionManager.OnUpdateMoveDistance?.Invoke(30);
            TakeHerb();
            Evade(5);
            for (int i = 0; i < 50; i++) FateManager.Attack();
            enemy.TakeDamage(new(Player, 10));
            Player.TakeDamage(new(enemy, 80));
            Kill(50);
            Run(21);
            EndFight();
            ActionManager.OnFateSelection?.Invoke(id);
        }

        Assert.Single(FateManager.GetFateActive[FateTools.GetFateTypeById(id)]);
        Faults.AssertNone(log.Errors);
    }

    [Fact]
    public void A_fate_is_chosen_upgraded_and_then_refused()
    {
        ActionManager.OnGodSelection?.Invoke(GodType.Aegir);
        var selected = new List<string>();
        ActionManager.OnFateSelected += selected.Add;
        for (int i = 0; i < 3; i++) Choose("Aegir04");
        Choose("Eir03");
        ActionManager.OnFateSelected -= selected.Add;

        Assert.Equal(["G08_F04", "G08_F04", "G04_F03"], selected);
        Assert.Equal(1, FateManager.GetFateCount(GodType.Aegir));
        static float Bonus(GodType god) => GodTrailsManager.GetGodsTrailData(god)!.BonusStat[0].value;
        Assert.Equal(2 * Bonus(GodType.Aegir), Stat(LIFE_STEAL));    // twice the bonus of the run's own god
        Assert.Equal(100 + Bonus(GodType.Eir) / 2, Stat(MAX_HP));    // half of another's
        Assert.DoesNotContain(FateTools.Manager!.FateStore[GodType.Aegir], fate => fate.Id == "G08_F04");
        Assert.Equal(4, Core.RunProgressionData!.InGameActions[1].Count(a => a.Action == InGameAction.AddFateFlavor));
    }

    [Fact]
    public void An_unknown_fate_changes_nothing()
    {
        using var log = Log.Record();
        ActionManager.OnFateSelection?.Invoke("G09_F01");
        Assert.Contains("ID not found", log.Errors);
        Assert.Empty(FateManager.GetFateActive);
    }

    [Fact]
    public void Offers_name_their_god_and_their_level_until_nothing_is_left()
    {
        ActionManager.OnGodSelection?.Invoke(GodType.Aegir);
        int own = 0;
        for (int i = 0; i < 400; i++) if (FateManager.RandomFate()!.Type == GodType.Aegir) own++;
        Assert.InRange(own, 120, 190);                           // 30 of 100, and an eighth of the rest

        Choose("Aegir04");
        string[] others = [.. AllFates.Where(id => id != "G08_F04")];
        Assert.Equal(("G08_F04", 1), (FateManager.RandomFate(others)!.Id, FateManager.RandomFate(others)!.Level));
        Choose("Aegir04");
        Assert.False(FateManager.HasAvailableFate(others));
        Assert.Null(FateManager.RandomFate(others));
    }

    [Fact]
    public void Gains_from_kills_and_coins_come_back_with_a_saved_run()
    {
        string[] fates = ["Aegir11", "Mimir12", "Njord08"];
        foreach (string fate in fates) Choose(fate);
        StartFight();
        Kill(100);
        PlayerData.DecreaseCoin(700);
        EndFight();
        CharacterStatType[] types = [LIFE_STEAL, SPELL_DAMAGE, EXTRA_DAMAGE];
        float[] before = [.. types.Select(Stat)];
        var saved = FateManager.GetAllStatForSave();

        PlayerData.Initialize(Character);
        foreach (string fate in fates) Choose(fate);
        FateManager.SetAllStatFromSave(saved);
        Assert.Equal(before, types.Select(Stat));
        PlayerData.DecreaseCoin(199);
        Assert.Equal(before, types.Select(Stat));
        PlayerData.DecreaseCoin(1);    // the 700 coins spent were saved, so 900 reach the third step
        Assert.Equal(before[2] + 2, Stat(EXTRA_DAMAGE));
    }

    [Fact]
    public void What_a_fate_delays_ends_with_the_chamber()
    {
        bool isDone = false;
        StartFight();
        FateTools.Manager!.DelayAction(() => isDone = true, 1);
        Run(0.5);
        float time = FateTools.Manager.time;
        EndFight();
        Run(2);
        Assert.False(isDone);
        Assert.Equal(time, FateTools.Manager.time);
    }
}
