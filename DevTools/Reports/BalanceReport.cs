using Kelvara.Core;
using Kelvara.Items;
using Kelvara.Weapons;

namespace Kelvara.DevTools;

/// <summary>Prints what many measured runs say about the balance: first the details, then each figure beside its target.</summary>
sealed class BalanceReport(List<RunResult> runs)
{
    const int MiddleFloor = 6, LastFloor = 12;
    const float ReadingSecondsPerFloor = 20;    // a person reads the cards that the honest player clicks at once

    static readonly string[] firstTier = ["PMS001", "PMS002", "PMS003", "PMS004"];

    readonly List<RunResult> withoutUpgrades = runs.FindAll(run => !run.Plan.Loadout.HasUpgrades);
    readonly List<RunResult> good = runs.FindAll(run => run.Plan is { IsNovice: false, Loadout.HasUpgrades: false });

    /// <summary>Loadouts are compared where the good player both wins and loses often.</summary>
    List<RunResult> Compared => On(good, DifficultyLevel.Normal, DifficultyLevel.Hard);

    public void Print()
    {
        foreach (var group in runs.GroupBy(GroupName).OrderBy(group => group.Key)) PrintGroup(group.Key, [.. group]);
        Terminal.Print("\nWins of the good player without upgrades, Normal and Hard together");
        PrintWinsBy(loadout => loadout.Weapon);
        PrintWinsBy(loadout => loadout.Character);
        PrintWinsBy(loadout => loadout.God);

        Terminal.Print($"\n{"",-58}{"measured",-24}{"target",-18}based on");
        PrintDeaths();
        PrintBosses();
        PrintWins();
        PrintGrowth();
        foreach (var run in runs.Where(run => run.Fault != null)) Terminal.Print($"FAULT in {run.Plan}: {run.Fault}");
    }

    static string GroupName(RunResult run) =>
        $"{(run.Plan.GoesOnEndlessly ? "endless" : run.Plan.IsNovice ? "novice" : run.Plan.Loadout.HasUpgrades ? "upgraded" : "good")}-" +
        run.Plan.Loadout.Difficulty;

    static void PrintGroup(string name, List<RunResult> group)
    {
        var fights = group.SelectMany(run => run.Fights).ToList();
        void Line(string title, Func<int, double> value) =>
            Terminal.Print($"  {title,-12}{string.Concat(Enumerable.Range(1, LastFloor).Select(floor => $"{value(floor),5:0}"))}");
        double MeanOn(int floor, Func<FightResult, double> value) => Mean(fights.Where(fight => fight.Floor == floor).Select(value));

        Terminal.Print($"\n{name}: {WinPercent(group):0} % of {group.Count} runs won");
        Line("floor", floor => floor);
        Line("deaths", floor => group.Count(run => !run.IsWon && run.Floor == floor));
        Line("% HP lost", floor => MeanOn(floor, fight => 100 * fight.HpLost));
        Line("level", floor => MeanOn(floor, fight => fight.Level));
        var endless = group.Where(run => run.EndlessSeconds > 0).Select(run => run.EndlessSeconds / 60).Order().ToList();
        if (endless.Count > 0)
        {
            Terminal.Print($"  {endless.Count} went on endlessly: {endless[0]:0.0} to {endless[^1]:0.0} minutes, median {endless[endless.Count / 2]:0.0}");
        }
        foreach (var met in fights.Where(fight => fight.Boss != "").GroupBy(fight => (fight.Floor, fight.Boss)).OrderBy(met => met.Key))
        {
            int deaths = group.Count(run => !run.IsWon && met.Contains(run.Fights.LastOrDefault(), ReferenceEqualityComparer.Instance));
            Terminal.Print($"  {met.Key.Boss} on floor {met.Key.Floor}: met {met.Count()}, deaths {deaths}, " +
                $"killed {met.Count(fight => fight.IsBossKilled)} after {KillSeconds(met):0} s");
        }
    }

    void PrintWinsBy(Func<Loadout, string> part) => Terminal.Print("  " + string.Join("  ",
        Compared.GroupBy(run => part(run.Plan.Loadout)).OrderBy(group => group.Key).Select(group => $"{group.Key} {WinPercent(group):0}")));

    void PrintDeaths()
    {
        var deaths = withoutUpgrades.FindAll(run => !run.IsWon);
        if (deaths.GroupBy(run => run.Floor).MaxBy(floor => floor.Count()) is not { } worst) return;
        double late = Percent(deaths, run => run.Floor is > MiddleFloor and < LastFloor);
        Row("Share of deaths on the worst floor", $"{100.0 * worst.Count() / deaths.Count:0} % (floor {worst.Key})", "under 25 %", deaths.Count, "deaths");
        Row("Share of deaths on floors 7 to 11", $"{late:0} %", "over 25 %", deaths.Count, "deaths");
    }

    void PrintBosses()
    {
        var normal = On(good, DifficultyLevel.Normal).SelectMany(run => run.Fights).ToLookup(fight => fight.Floor);
        Row("Normal's last guardian falls in (median)", $"{KillSeconds(normal[LastFloor]):0} s (floor 6: {KillSeconds(normal[MiddleFloor]):0} s)", "35 to 60 s",
            normal[LastFloor].Count(fight => fight.IsBossKilled), "kills");

        var hellWins = On(runs, DifficultyLevel.Hell).FindAll(run => run.IsWon);
        Row("Wins on Hell in which Surtr is killed", $"{Percent(hellWins, run => run.Fights[^1].IsBossKilled):0} %", "over 67 %", hellWins.Count, "wins");
    }

    void PrintWins()
    {
        void Spread(string name, Func<Loadout, string> part, string target)
        {
            var rates = Compared.GroupBy(run => part(run.Plan.Loadout)).Select(WinPercent).ToList();
            if (rates.Count > 0) Row($"Best {name}'s win rate over the worst's", $"{rates.Max() / rates.Min():0.00}", target, Compared.Count, "runs");
        }

        void Wins(string who, List<RunResult> played, DifficultyLevel difficulty, string target) =>
            Row($"{who} wins {difficulty}", $"{WinPercent(On(played, difficulty)):0} %", target, On(played, difficulty).Count, "runs");

        Spread("weapon", loadout => loadout.Weapon, "under 1.3");
        Spread("character", loadout => loadout.Character, "under 1.5");
        Spread("god", loadout => loadout.God, "under 1.5");
        Wins("Good player without upgrades", good, DifficultyLevel.Normal, "about 63 %");
        Wins("Good player without upgrades", good, DifficultyLevel.Hard, "about 41 %");
        Wins("Good player without upgrades", good, DifficultyLevel.Hell, "about 14 %");
        Wins("Good player without upgrades", good, DifficultyLevel.Ragnarok, "about 2 %");
        Wins("Novice", runs.FindAll(run => run.Plan.IsNovice), DifficultyLevel.Normal, "about 33 %");

        foreach (bool seeks in new[] { true, false })
        {
            var last = good.Where(run => run.Plan.SeeksSmiths == seeks).SelectMany(run => run.Fights).Where(fight => fight.Floor == LastFloor).ToList();
            string measured =
                $"{Mean(last.Select(fight => (double)fight.Augments)):0.0}; 7 in {Percent(last, fight => fight.Augments == AbilityManager.MAX_AUGMENT):0} %";
            Row($"Augments on floor 12, {(seeks ? "seeking" : "not seeking")} the smiths", measured, seeks ? "7" : "", last.Count, "runs");
        }
    }

    void PrintGrowth()
    {
        var upgrades = GameDataCenter.PermaStatItemDatabase.GetAll();
        var opening = upgrades.FindAll(upgrade => firstTier.Contains(upgrade.Id));
        float firstPrice = opening.Min(upgrade => upgrade.GetUpgradeCost(0, upgrade.IsStableUpdateCost));
        var novice = runs.FindAll(run => run.Plan.IsNovice);
        double paying = Percent(novice, run => run.Fertilizer >= firstPrice);
        Row($"Novice runs that pay the first upgrade ({firstPrice})", $"{paying:0} %", "over 50 %", novice.Count, "runs");

        var wins = withoutUpgrades.FindAll(run => run.IsWon);
        Row(
            "Won runs until the second tier",
            $"{opening.Sum(FullPrice) / Mean(wins.Select(run => (double)run.Fertilizer)):0.0}",
            "about 5",
            wins.Count,
            "wins");

        double hours = runs.Sum(run => run.Seconds + run.Floor * ReadingSecondsPerFloor) / 3600;
        Row(
            "Hours until all upgrades are bought",
            $"{upgrades.Sum(FullPrice) / (runs.Sum(run => run.Fertilizer) / hours):0.0}",
            "17 to 20",
            runs.Count,
            "runs");
    }

    static float FullPrice(PermaStatItemSO upgrade) =>
        Enumerable.Range(0, upgrade.MaxLevel).Sum(level => upgrade.GetUpgradeCost(level, upgrade.IsStableUpdateCost));

    static void Row(string name, string measured, string target, int count, string unit)
    {
        if (count > 0) Terminal.Print($"{name,-58}{measured,-24}{target,-18}{count} {unit}");
    }

    static List<RunResult> On(List<RunResult> played, params DifficultyLevel[] levels) => played.FindAll(run => levels.Contains(run.Plan.Loadout.Difficulty));
    static double Mean(IEnumerable<double> values) => values.DefaultIfEmpty(0).Average();
    static double Percent<T>(IEnumerable<T> all, Func<T, bool> counts) => Mean(all.Select(one => counts(one) ? 100.0 : 0));
    static double WinPercent(IEnumerable<RunResult> played) => Percent(played, run => run.IsWon);

    /// <summary>The median time of the fights in which the boss was killed.</summary>
    static float KillSeconds(IEnumerable<FightResult> fights)
    {
        var seconds = fights.Where(fight => fight.IsBossKilled).Select(fight => fight.BossSeconds).Order().ToList();
        return seconds.Count > 0 ? seconds[seconds.Count / 2] : 0;
    }
}
