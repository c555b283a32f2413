/*
 * Drives the game with random input, frame by frame, until a time budget is spent or a fault is
 * recorded. Play owns one temporary folder and calls PlayUntilProgramEnds in a loop; a call builds
 * a new World on that folder, so files left there, the played time and the random stream carry
 * over a restart. After a frame the loop updates the place, collects faults from StuckWatch and
 * the log, and only then lets HelpAlong and RandomHands act.
 */
using Kelvara.Core;
using Kelvara.Persistence;

namespace Kelvara.DevTools;

/// <summary>Somebody who presses anything anywhere in the whole game, on a machine with uneven frames, and now and then restarts it.
/// The same seed plays the same game again.</summary>
sealed class RandomPlayer(int seed)
{
    const float ShortestFrame = 0.001f, LongestFrame = 0.25f;
    const float MeanSecondsBetweenCrashes = 400, MeanSecondsBetweenFocusLosses = 120;
    const float Blessing = 3000, VeteranFertilizer = 20_000;

    /// <summary>
    /// Frame lengths, presses, focus losses, crashes and fight lengths share this one stream, so an
    /// added or reordered draw changes the rest of the game for a seed.
    /// </summary>
    readonly Rng random = new(seed);
    double playedSeconds;
    GameController? preparedFight;

    /// <summary>Called with each press and each change of scene or screen.</summary>
    public Action<string>? Trace { get; init; }
    /// <summary>Errors, warnings and dead ends, each with the place where it happened.</summary>
    public List<string> Faults { get; } = [];
    public int DeepestFloor { get; private set; }
    public int FinishedRuns { get; private set; }

    // Players differ by their seed, so that together they reach the whole game.
    bool IsVeteran => seed % 2 == 1;
    bool IsStrong => seed % 3 != 0;
    bool HasShortFights => seed % 5 != 0;
    /// <summary>
    /// The divisors 2, 3, 5 and 7 share no factor, so the traits combine freely: seed 15 is a
    /// veteran without blessing or short fights, and has an escape share of 0.06.
    /// </summary>
    float EscapeShare => (seed % 7) switch { 0 => 0.2f, 1 or 2 => 0.06f, _ => 0.01f };

    /// <summary>Plays until the time is up or the first fault is found.</summary>
    public void Play(double seconds)
    {
        string folder = Directory.CreateTempSubdirectory("kelvara-random-").FullName;
        Effects.Random = new(seed);
        try
        {
            while (playedSeconds < seconds && Faults.Count == 0) PlayUntilProgramEnds(folder, seconds);
        }
        finally
        {
            Locales.Select(Locales.Available[0]);
            Directory.Delete(folder, recursive: true);
        }
    }

    void PlayUntilProgramEnds(string folder, double seconds)
    {
        // Singletons and event handlers are static and would outlive a world, so they are cleared
        // before the next one is built.
        Singletons.Reset();
        ActionManager.Reset();
        using var log = Log.Record();
        var world = new World(seed)
        {
            Machine = new OfflineMachine { UserFolder = folder },
            Preferences = new(Path.Combine(folder, "preferences.json")),
        };
        // The clock stands still within one start and moves on at a restart: seed 3 after 120
        // played seconds starts at 00:52 UTC.
        world.Time.Calendar = new FixedCalendar(new DateTimeOffset(2030, 1, 1, 0, 0, 0, TimeSpan.Zero).AddSeconds(seed * 1000 + playedSeconds));
        var hands = new RandomHands(world, random)
        {
            EscapeShare = EscapeShare,
            OnPress = Trace == null ? null : press => Trace($"{playedSeconds:0.000}   {press}"),
        };
        var watch = new StuckWatch(world);
        GameScenes.Start(world);

        string place = "the start";
        int linesRead = 0;
        GameplayStage? stage = null;
        while (playedSeconds < seconds && Faults.Count == 0 && !world.HasQuit)
        {
            world.Step(NextFrame());
            playedSeconds += world.Time.RealDelta;
            // Place needs the scene loader. Log entries from skipped frames are still reported,
            // since linesRead stays put until ReadLog runs.
            if (!SceneLoader.hasInstance) continue;

            if (watch.Place != place) Trace?.Invoke($"{playedSeconds:0.000} {watch.Place}");
            place = watch.Place;
            if (watch.FindFault() is { } deadEnd) Report(deadEnd);
            ReadLog();

            // Compares with the stage of the frame before, so a finished run that stays on its
            // result counts once.
            if (stage != GameplayStage.END_RUN && GameCore.GameplaySceneManager?.GameplayStage == GameplayStage.END_RUN) FinishedRuns++;
            stage = GameCore.GameplaySceneManager?.GameplayStage;
            DeepestFloor = Math.Max(DeepestFloor, GameCore.CurrentFloor);

            HelpAlong();
            hands.Act();
            if (Happens(world, world.HasFocus ? MeanSecondsBetweenFocusLosses : 1)) world.Focus(!world.HasFocus);
            if (Happens(world, MeanSecondsBetweenCrashes)) break;
        }

        world.Clear();
        // Clearing the world can log too, and the record ends with this method.
        ReadLog();
        Singletons.Reset();
        ActionManager.Reset();

        void Report(string fault) => Faults.Add($"Seed {seed}, {playedSeconds:0.0} s, {place}: {fault}");

        void ReadLog()
        {
            for (; linesRead < log.Entries.Count; linesRead++)
            {
                if (log.Entries[linesRead] is { Level: not LogLevel.Info } line) Report($"{line.Level}: {line.Message}");
            }
        }
    }

    float NextFrame() => random.Range(0, 10) switch
    {
        0 => random.Range(ShortestFrame, 0.01f),
        < 4 => 1 / 60f,
        < 8 => random.Range(0.02f, 0.1f),
        _ => random.Range(0.1f, LongestFrame),
    };

    /// <summary>
    /// A uniform draw falls below the frame's length with probability length / mean, so the rate
    /// does not depend on the frame rate: 0.1 s against a mean of 400 gives 1 in 4000.
    /// </summary>
    bool Happens(World world, float meanSeconds) => random.Range(0f, meanSeconds) < world.Time.RealDelta;

    /// <summary>Random keys win no fights. Some players get upgrades, strength or short fights, so that late screens are reached too.</summary>
    void HelpAlong()
    {
        if (IsVeteran && GameCore.CurrentSceneManager is SceneManagerMainMenu && GameCore.CurrencyData.TotalReceivedInGame < VeteranFertilizer)
        {
            UnlockEverything();
        }
        if (GameCore.GameplaySceneManager?.GameplayStage != GameplayStage.START_GAME) return;
        // Prepares a fight once; otherwise its time would be set anew in each frame and it might
        // not end.
        if (GameCore.CurrentGameController is not { IsInGameplay: true } fight || fight == preparedFight) return;

        preparedFight = fight;
        // Bless also records its strength in the run's saved stats, so this check keeps it from
        // being added again in a later fight.
        if (IsStrong && GameCore.RunProgressionData!.ItemSaveStats.GetValueOrDefault(CharacterStatType.MAX_HP) < Blessing) ScriptedPlayer.Bless(Blessing);
        if (HasShortFights && fight.GetFullGameTime() > 0 && fight.MapType != MapType.Boss) fight.SetTime(random.Range(2, 12));
    }

    static void UnlockEverything()
    {
        GameCore.CurrencyData.AddFertilizer(new(VeteranFertilizer));
        GameCore.UnlockedContentData.CharacterIds.UnionWith(GameDataCenter.CharacterConfigDatabase.GetAll().Select(character => character.Id));
        GameCore.UnlockedContentData.WeaponIds.UnionWith(GameDataCenter.WeaponConfigDatabase.GetAll().Select(weapon => weapon.Id));
        GameCore.UnlockedContentData.GodIds.UnionWith(GameDataCenter.GodsTrailsConfigDatabase.GetAll().Select(god => god.Id));
        // Assigns a whole new list at level 1, whereas the id sets above only gain entries.
        GameCore.PermaStatData.StatList = [.. GameDataCenter.PermaStatItemDatabase.GetAll()
            .Select(upgrade => new PermaStaItemInfo(upgrade.Id, currentLevel: 1))];
    }

    sealed class FixedCalendar(DateTimeOffset now) : TimeProvider
    {
        public override DateTimeOffset GetUtcNow() => now;
    }
}
