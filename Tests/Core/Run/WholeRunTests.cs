/*
 * Plays scripted runs to their end and compares resumed runs with the run they came from. While a
 * run plays, Moment names recognisable points such as "3 fight", and Describe writes the state at
 * the first frame of such a point as lines of text. The save folder is copied along the way, each
 * copy is later continued, and the state at the first moment it reaches is compared line by line
 * through IsSame. All folders of a test lie below one temporary folder, which Dispose deletes.
 */
using Kelvara.Core;
using Kelvara.Gods;
using Kelvara.Persistence;
using Kelvara.Ui;

namespace Kelvara.Tests.Core;

/// <summary>Plays whole runs from the first chamber to the result, and checks them when the program is killed on the way. KELVARA_RUNS=20 plays that
/// many runs instead of a few.</summary>
public sealed class WholeRunTests : IDisposable
{
    /// <summary>
    /// Seconds of game time, not of waiting: at 30 frames a second this allows 120,000 steps before
    /// a run counts as stuck.
    /// </summary>
    const float LongestRun = 4000;

    /// <summary>
    /// A missing or unreadable number falls back to 2.
    /// </summary>
    static readonly int runs = int.TryParse(Environment.GetEnvironmentVariable("KELVARA_RUNS"), out int n) ? n : 2;
    static readonly UIKey[] rewards = [UIKey.ItemFound, UIKey.LevelUpFate, UIKey.Shop];
    static readonly string[] characters = ["PC001", "PC002", "PC004", "PC005", "PC007", "PC015", "PC003", "PC006", "PC011", "PC016", "PC018"];
    static readonly string[] weapons = ["W001", "W002", "W003", "W004", "W008", "W011", "W015"];

    /// <summary>
    /// The test framework creates a new instance for each test case, so no two cases share this
    /// folder.
    /// </summary>
    readonly string folder = Path.Combine(Path.GetTempPath(), $"kelvara-run-{Guid.NewGuid():N}");

    public static TheoryData<int> Seeds => [.. Enumerable.Range(1, runs)];

    /// <summary>
    /// Derives the whole loadout from the seed, so a failing seed can be repeated. Seed 4 takes the
    /// characters and weapons at index 4, god G05 and difficulty 4 / 3 % 4 = 1. The lists and gods
    /// advance with each seed, the difficulty with every third.
    /// </summary>
    static Loadout Choose(int seed, float blessing) =>
        new(characters[seed % characters.Length], weapons[seed % weapons.Length], $"G0{seed % 8 + 1}", (DifficultyLevel)(seed / 3 % 4), blessing);

    [Theory, MemberData(nameof(Seeds))]
    public void Every_run_ends_in_a_result(int seed)
    {
        foreach (float blessing in new[] { 0, 5000 })
        {
            // Each blessing has its own subfolder, so that the second run does not meet the first
            // one's save.
            using var run = ScriptedRun.New(Path.Combine(folder, $"{blessing}"), seed, Choose(seed, blessing));
            Assert.True(run.PlayUntil(() => ScriptedRun.IsOver, LongestRun), $"Stuck on floor {GameCore.CurrentFloor}.");
            Faults.AssertNone(run.Errors);
            Assert.True(ScriptedRun.Record.IsCompleted);
            // A run without a blessing may end in defeat on an earlier floor, which is also a
            // result; the strong one has to get to the last.
            if (blessing > 0) Assert.Equal(GameCore.MaxFloor, GameCore.CurrentFloor);
            Assert.Equal("", string.Join("; ", run.Quit()));
        }
    }

    /// <summary>Everything that a run gains must either be saved or be repeated by the replay.</summary>
    [Theory, MemberData(nameof(Seeds))]
    public void A_run_resumed_at_any_save_equals_the_run_that_went_on(int seed)
    {
        var saves = new List<(string Folder, int Floor)>();
        var moments = new Dictionary<string, string>();
        string original = Path.Combine(folder, "original");
        using (var run = ScriptedRun.New(original, seed, Choose(seed, blessing: seed % 2 == 0 ? 5000 : 60)))
        {
            string last = "";
            bool isListening = false;
            run.AfterFrame = () =>
            {
                // The handler belongs to the save system of one game manager. The flag falls back
                // to false when that manager is gone, so a later one is listened to again, and a
                // manager that stays is not subscribed to twice.
                if (!isListening && CoreGameManager.hasInstance) GameCore.SaveLoadSystem.OnSaved += Keep;
                isListening = CoreGameManager.hasInstance;
                // TryAdd keeps the first description, because a moment such as a fight lasts many
                // frames and its state changes meanwhile.
                if (Moment() is { } moment) moments.TryAdd(moment, Describe(run.World));
            };
            Assert.True(run.PlayUntil(() => ScriptedRun.IsOver, LongestRun));

            void Keep(GameData data)
            {
                var record = data.RunProgressionData;
                // Sums up how far the record has come. Saves in a row with the same floor, chamber
                // count, chamber state and number of actions would resume at the same point, so
                // one copy is enough.
                string state = $"{record.CurrentFloor} {record.SelectedChamber.Count} {record.CurrentChamberState} "
                    + $"{record.InGameActions.Sum(floor => floor.Value.Count)}";
                if (record.IsCompleted || state == last || GameCore.GameplaySceneManager == null) return;
                last = state;
                string copy = Path.Combine(folder, $"{saves.Count}");
                // The copy has to be made inside the save event, before the run goes on and writes
                // over the folder.
                Copy(original, copy);
                // A save made before the first chamber can hold floor 0, but the first moment it
                // leads to is on floor 1.
                saves.Add((copy, Math.Max(1, record.CurrentFloor)));
            }
        }

        Assert.NotEmpty(saves);
        for (int i = 0; i < saves.Count; i++)
        {
            // The seed differs from that of the original run, so equal dice can come only from the
            // save and not from an equal start.
            using var run = ScriptedRun.Continue(saves[i].Folder, seed: 1000 + i);
            string? moment = null, state = "";
            run.AfterFrame = () =>
            {
                // Only the first moment after resuming counts. AfterFrame runs before the
                // condition of PlayUntil, so playing stops in the very frame that was described.
                if (moment != null || Moment() is not { } now) return;
                moment = now;
                state = Describe(run.World);
            };
            Assert.True(run.PlayUntil(() => moment != null, seconds: 60), $"Save {i} on floor {saves[i].Floor} does not go on.");
            // The space ends the number, so that floor 1 is not taken for floor 12.
            Assert.StartsWith($"{saves[i].Floor} ", moment);
            var differences = moments[moment!].Split('\n').Zip(state.Split('\n')).Where(line => !IsSame(line.First, line.Second))
                .Select(line => $"{line.First}  became  {line.Second}").ToList();
            Assert.True(differences.Count == 0, $"After save {i}, at '{moment}': {string.Join("; ", differences)}");
        }
    }

    /// <summary>With locked cards, and with fates and an augment that count kills and coins.</summary>
    [Theory, MemberData(nameof(Seeds))]
    public void A_run_left_at_any_moment_continues_from_its_save_with_or_without_a_restart(int seed)
    {
        const int Breaks = 6;
        var random = new Rng(seed);
        var moments = new Dictionary<string, string>();
        var saves = new List<(string Folder, string Moment)>();
        string original = Path.Combine(folder, "original");
        using (var run = ScriptedRun.New(original, seed, new(Weapon: "W004", God: $"G0{seed % 8 + 1}", Blessing: 5000)))
        {
            run.Player.LocksCards = true;
            run.Player.FightSeconds = 12;
            // Takes a prophet's chamber wherever the map offers one, and otherwise the first open
            // chamber.
            run.Seeks = MapType.Prophet;
            run.AfterFrame = () =>
            {
                if (Moment() is { } moment && !moments.ContainsKey(moment)) moments[moment] = Describe(run.World);
            };
            Assert.True(run.PlayUntil(() => Moment() == "1 rewards", seconds: 60));
            TakeThingsThatCount();
            // "1 rewards" was described before the fates, augment and coins were added, so a break
            // on floor 1 could be compared with a state that lacks them. The breaks start on floor
            // 2 for that reason.
            Assert.True(run.PlayUntil(() => Moment() == "2 fight" || Moment() == "2 visit", seconds: 60));

            // Stops two floors before the last, so the run is not over before the breaks are done.
            for (int i = 0; i < Breaks && GameCore.CurrentFloor < GameCore.MaxFloor - 2; i++)
            {
                // The condition is never true, so this just plays for up to 35 seconds and leaves
                // the run at an arbitrary point.
                run.PlayUntil(() => false, seconds: random.Range(0f, 35f));
                if (Moment()?.EndsWith("fight", StringComparison.Ordinal) == true) ScriptedPlayer.Bless(10);    // a gain for the run, as many kills give it
                Assert.True(run.LeaveToMainMenu());
                string copy = Path.Combine(folder, $"{i}");
                // Copied between leaving and continuing: the copy holds exactly what the break
                // left, while the original folder is played on.
                Copy(original, copy);
                saves.Add((copy, ContinueFromMenu(run, moments)));
            }

            Faults.AssertNone(run.Errors);
        }

        foreach (var (copy, moment) in saves)
        {
            // Continues the same saves in a newly started game, whose singletons were reset. It
            // must arrive at the same moment as the game that went back to its menu and stayed
            // open.
            using var run = ScriptedRun.Start(copy, seed: 1000);
            Assert.Equal(moment, ContinueFromMenu(run, moments));
            Faults.AssertNone(run.Errors);
        }
    }

    static void TakeThingsThatCount()
    {
        var core = GameCore;
        core.GeneralData.IsDefaultLanguageSelected = true;
        core.GeneralData.IsConsentFormSubmitted = true;
        foreach (var (god, fate) in new[] { (GodType.Njord, 7), (GodType.Njord, 8), (GodType.Aegir, 11), (GodType.Mimir, 12) })
        {
            ActionManager.OnFateSelection?.Invoke($"G{(int)god:D2}_F{fate:D2}");
        }

        // This augment goes with weapon W004, which the test's loadout carries.
        core.AbilityManager.AddAugment(core.ItemCollector.RequestWeaponAugmentInPoolsByItemId("W004AB")!);
        core.PlayerData.IncreaseCoin(3000);
        // Spending follows earning, so both directions of the coin count have to survive a resume.
        core.PlayerData.DecreaseCoin(290);
    }

    /// <summary>Continues the run, checks that its state equals the one first recorded for that moment, and returns the moment.</summary>
    static string ContinueFromMenu(ScriptedRun run, Dictionary<string, string> moments)
    {
        Assert.True(run.PlayUntil(() => ScriptedRun.IsInMainMenu, seconds: 30));
        Assert.True(run.PlayUntil(() =>
        {
            // Enter is pressed only while the menu is there, so it cannot confirm something in the
            // run after that.
            if (ScriptedRun.IsInMainMenu) run.Player.Press("enter");
            return Moment() != null;
        }, seconds: 60));

        string moment = Moment()!;
        // The lookup throws if the moment was never recorded, which also fails the test.
        var lines = moments[moment].Split('\n').Zip(Describe(run.World).Split('\n'));
        var differences = lines.Where(line => !IsSame(line.First, line.Second)).Select(line => $"{line.First}  became  {line.Second}").ToList();
        Assert.True(differences.Count == 0, $"At '{moment}': {string.Join("; ", differences)}");
        return moment;
    }

    /// <summary>Compares two lines with a small tolerance. A resumed run adds the gains
    /// from kills last, when fates may have changed what a gain is worth.</summary>
    static bool IsSame(string expected, string actual)
    {
        if (expected == actual) return true;
        string[] one = expected.Split(' '), other = actual.Split(' ');
        // The tolerance applies to lines of a name and one number; longer lines must match
        // exactly. It is 0.15 up to a value of 750 and 0.02 percent above: 5000 may differ by just
        // under 1.
        return one.Length == 2 && one[0] == other[0] && float.TryParse(one[1], out float a)
            && float.TryParse(other[1], out float b) && MathF.Abs(a - b) < MathF.Max(0.15f, MathF.Abs(a) * 0.0002f);
    }

    /// <summary>Names the current point of comparison: the start of a fight or visit,
    /// the rewards, the map or the end of the run. Otherwise returns null.</summary>
    static string? Moment()
    {
        if (!CoreGameManager.hasInstance || GameCore is not { CurrentGameState: GameState.Playing, GameplaySceneManager: { } run } core) return null;
        // A visit shares its stage with a fight and is tested first. While its scene loads the
        // result is null, without trying the later cases. The map counts once the record shows
        // this floor's chamber as completed, so the description does not run ahead of the record.
        string? what = run.GameplayStage switch
        {
            GameplayStage.START_GAME when core.CurrentChamberController is VisitController => SceneLoader.Instance.IsLoading ? null : "visit",
            GameplayStage.START_GAME when core.CurrentGameController is { IsInGameplay: true } => "fight",
            GameplayStage.END_GAME when Array.Exists(rewards, key => UICanvasManager.Instance.GetUI<IUIQueueable>(key) is { IsUIActive: true }) => "rewards",
            GameplayStage.SELECT_CHAMBER when ScriptedRun.Record is { IsCompletedChamber: true } record && record.CurrentFloor == core.CurrentFloor => "map",
            GameplayStage.END_RUN => "result",
            _ => null,
        };
        return what == null ? null : $"{core.CurrentFloor} {what}";
    }

    /// <summary>
    /// A normal chamber that leads to the two leftmost of the next floor reads "Normal&gt;0+1".
    /// </summary>
    static string DescribeNode(ChamberNode node) => $"{node.MapType}>{string.Join("+", node.GetOutAdjacentNode().Select(next => next.IndexFromLeft))}";

    /// <summary>Describes all the run's state that a player would notice, one line for each thing.</summary>
    static string Describe(World world)
    {
        var core = GameCore;
        var data = core.PlayerData;
        var map = UICanvasManager.Instance.GetUI<UIChamberSelection>(UIKey.ChamberSelection)!;
        var challenge = UICanvasManager.Instance.GetUI<UIGameplay>(UIKey.Gameplay)?.ChallengeManager.Challenge;
        var pools = core.ItemCollector;
        var offers = UICanvasManager.Instance.GetUI<UIShop>(UIKey.Shop)?.UISaleItems.Where(card => card.ItemData != null) ?? [];
        // Callers pair the lines by position, so the order must stay fixed and a missing thing
        // leaves an empty line or value instead of dropping its line. The dice line holds the
        // generator's state, so a resumed run must also draw the same numbers from there on.
        var lines = new List<string>
        {
            $"map {string.Join(" | ", map.GeneratedPath.Select(floor => string.Join(" ", floor.Select(DescribeNode))))}",
            $"path {string.Join(" ", ScriptedRun.Record.SelectedChamber.Select(node => node.IndexFromLeft))}",
            $"chamber {core.CurrentChamberController?.MapType} {(core.CurrentChamberController == null ? "" : world.Scenes.Loaded[^1].Name)}",
            $"challenge {challenge?.Objective.GetId} {challenge?.Objective.GetTarget} {challenge?.Reward.Id}",
            $"hp {(core.CurrentGameController is { IsInGameplay: true } ? core.Player?.CurrentHp : null):0.#}",
            $"wave {core.CurrentGameController?.FloorConfig?.FloorTime}",
            $"level {data.CurrentLevel} {data.CurrentExp:0.#} {data.CurrentLevelUp} bank {data.CurrentStoreCoin} {data.CurrentStoreExp}",
            $"coins {data.CurrentNorseCoin:0.#} boxes {data.CurrentTreasureBox} rerolls {data.CurrentReroll}",
            $"items {string.Join(" ", data.GetInventoryItemSlots().Select(slot => $"{slot.ItemData.ItemID}x{slot.Amount}"))}",
            $"weapon {core.AbilityManager.CurrentWeaponData?.ItemID} {string.Join(" ", core.AbilityManager.ActiveAugment.Select(augment => augment.ItemID))}",
            $"fates {string.Join(" ", FateManager.GetFateActive.SelectMany(god => god.Value).Select(fate => fate.IsUpgrade ? $"{fate.Id}+" : fate.Id))}",
            UICanvasManager.Instance.GetUI<UIItemFound>(UIKey.ItemFound) == null
                ? ""
                : $"pools {pools.GetItemInPools().Count} {pools.GetWeaponInPools().Count} {pools.GetWeaponAugmentInPools().Count}",
            $"shop {string.Join(" ", offers.Select(card => $"{card.ItemData!.ItemID} {card.Price}"))}",
            $"kills {data.ResultGameData.EnemyKilledData.GetTotalKilledData()} damage {data.ResultGameData.PlayerDoesDamage:0}",
            $"dice {world.Random.State}",
        };
        // Unclamped values reveal a difference that a stat's limit would hide.
        foreach (var stat in data.GetCharacterStat()) lines.Add($"{stat.statType} {data.GetFinalStatByType(stat.statType, isClamped: false):0.#}");
        foreach (var stat in data.GetCharacterStat()) lines.Add($"fates:{stat.statType} {FateManager.GetStat(stat.statType):0.#}");
        // These lines exist only during a fight. They come last so that they shift no other line.
        if (core.CurrentGameController is { IsInGameplay: true })
        {
            foreach (var stat in data.GetCharacterStat()) lines.Add($"character:{stat.statType} {core.Player!.GetFinalStatValue(stat.statType):0.#}");
        }

        return string.Join("\n", lines);
    }

    /// <summary>
    /// The target must be new, as File.Copy throws on an existing file; callers number their
    /// folders for this. Copies lie beside the source folder, not in it, so they are never copied
    /// themselves.
    /// </summary>
    static void Copy(string from, string to)
    {
        foreach (string file in Directory.GetFiles(from, "*", SearchOption.AllDirectories))
        {
            string target = Path.Combine(to, Path.GetRelativePath(from, file));
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            File.Copy(file, target);
        }
    }

    public void Dispose()
    {
        // The folder may be missing when a test fails before anything is written.
        if (Directory.Exists(folder)) Directory.Delete(folder, recursive: true);
    }
}
