using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Items;
using Kelvara.Persistence;
using Kelvara.Ui;

namespace Kelvara.DevTools;

/// <summary>The character, weapon, god and difficulty of a scripted run, its strength bonus, and whether it has the permanent upgrades.</summary>
public sealed record Loadout(string Character = "PC001", string Weapon = "W001", string God = "G01", DifficultyLevel Difficulty = DifficultyLevel.Normal,
    float Blessing = 0, bool HasUpgrades = false);

/// <summary>Runs the whole game without a window, with a scripted player.</summary>
sealed class ScriptedRun : IDisposable
{
    const float Frame = 1 / 30f;

    readonly LogRecord log;
    readonly string folder;
    readonly InputDevice keys;

    public ScriptedRun(int seed, string folder, string scene, Action<Scene>? build)
    {
        Singletons.Reset();
        ActionManager.Reset();
        log = Log.Record();
        this.folder = folder;
        World = new(seed) { Machine = new OfflineMachine { UserFolder = folder } };
        keys = World.Input.Add(new(DeviceLayout.Keyboard));
        Player = new(keys);
        GameScenes.Register(World, afterBoot: scene);
        if (build != null) World.Scenes.Register(scene, build);
        World.Scenes.Load("Boot");
    }

    public World World { get; }
    public ScriptedPlayer Player { get; }
    public InputDevice Keys => keys;
    public IReadOnlyList<string> Errors => [.. log.Errors];
    public static RunProgression Record => GameCore.RunProgressionData!;

    /// <summary>Called after each frame.</summary>
    public Action? AfterFrame { get; set; }

    /// <summary>The kind of chamber to take wherever the map offers it.</summary>
    public MapType? Seeks { get => Player.Seeks; set => Player.Seeks = value; }

    public static ScriptedRun New(string folder, int seed, Loadout loadout) =>
        new(seed, folder, "NewRun", scene => scene.Add(new SceneObject("NewRun") { new Beginning(loadout) }));

    /// <summary>Starts the program and runs it up to the main menu.</summary>
    public static ScriptedRun Start(string folder, int seed) => new(seed, folder, GameScenes.MainMenu, build: null);

    /// <summary>Starts the program again and presses Continue in the main menu.</summary>
    public static ScriptedRun Continue(string folder, int seed) =>
        new(seed, folder, "Continue", scene => scene.Add(new SceneObject("Continue") { new Continuation() }));

    /// <summary>Plays until something has happened; false when it does not within the time.</summary>
    public bool PlayUntil(Func<bool> happened, float seconds)
    {
        for (float time = 0; time < seconds; time += Frame)
        {
            World.Step(Frame);
            AfterFrame?.Invoke();
            if (happened())
            {
                Player.Rest();
                return true;
            }

            Player.Act();
        }

        return false;
    }

    public static bool IsOver => GameCore.GameplaySceneManager is { GameplayStage: GameplayStage.END_RUN };

    public static bool IsInMainMenu =>
        CoreGameManager.hasInstance && GameCore.CurrentSceneManager.Alive() is SceneManagerMainMenu && !SceneLoader.Instance.IsLoading;

    /// <summary>Pauses as soon as the game allows it, and leaves to the main menu. False when that is not reached.</summary>
    public bool LeaveToMainMenu()
    {
        bool wasIdle = Player.IsIdle;
        Player.IsIdle = true;    // A dash right after the escape key would press a button of the pause menu.
        bool hasPaused = PlayUntil(() =>
        {
            if (!GameCore.PauseManager.IsPaused) Tap("escape");
            return GameCore.PauseManager.IsPaused;
        }, seconds: 30);
        Player.IsIdle = wasIdle;
        if (!hasPaused) return false;

        World.Run(seconds: 0.5);
        var pauseMenu = UICanvasManager.Instance.GetUI<UIPauseMenu>(UIKey.PauseMenu)!;
        pauseMenu.Object.GetInChildren<Text>().First(text => text.Key == "general.mainMenu").Object.GetInParents<Button>()!.OnSubmit();
        return PlayUntil(() => IsInMainMenu, seconds: 30);
    }

    public void Tap(string key) => keys.Tap(key);

    /// <summary>Ends the run and the game. Returns the event handlers that leaked.</summary>
    public IReadOnlyList<string> Quit()
    {
        GameCore.PlayerData.ClearData();
        World.DestroyAll(o => o != GameCore.Object);    // the others may still ask the core manager
        World.Clear();
        return [.. ActionManager.Events().SelectMany(
            e => (e.GetValue(null) as Delegate)?.GetInvocationList() ?? [],
            (e, left) => $"{e.Name}: {left.Method.DeclaringType?.Name}.{left.Method.Name}")];
    }

    public void Dispose()
    {
        World.Clear();
        log.Dispose();
        Singletons.Reset();
        ActionManager.Reset();
    }

    abstract class Shortcut : SceneManagerBase
    {
        protected override IEnumerator<Wait> SceneInitRoutine()
        {
            _onInitialDone?.Invoke();
            yield break;
        }
    }

    sealed class Beginning(Loadout loadout) : Shortcut
    {
        protected override IEnumerator<Wait> OnSceneStart()
        {
            yield return Wait.For(base.OnSceneStart());
            if (loadout.HasUpgrades) BuyUpgrades();
            yield return Wait.For(new QuickRun(loadout.Character, loadout.Weapon, loadout.God, loadout.Difficulty).Prepare());
            ScriptedPlayer.Bless(loadout.Blessing);
            GameCore.SaveLoadSystem.SaveGame(true);
            SceneLoader.Instance.LoadScene(RunScene.Name);
        }

        /// <summary>Buys all permanent upgrades except the paid revival, for which a new save has no fertilizer.</summary>
        static void BuyUpgrades()
        {
            foreach (var upgrade in GameDataCenter.PermaStatItemDatabase.GetAll())
            {
                if (upgrade.EffectLevelInfos[0] is not ActivateReviveOfferPermaEffect) GameCore.PermaStatData.StatList.Add(new(upgrade.Id, upgrade.MaxLevel));
            }
        }
    }

    sealed class Continuation : Shortcut
    {
        protected override IEnumerator<Wait> OnSceneStart()
        {
            yield return Wait.For(base.OnSceneStart());
            GameCore.CurrentGameMode = GameMode.Casual;
            GameCore.CurrentGameState = GameState.Loading;
            SceneLoader.Instance.LoadScene(RunScene.Name);
        }
    }
}
