using Kelvara.Core;
using Kelvara.DebugTools;
using Kelvara.Persistence;
using Kelvara.Ui;

namespace Kelvara.Tests.Core;

/// <summary>Who plays, and how much stronger than they should be.</summary>
public sealed record Loadout(string Character = "PC001", string Weapon = "W001", string God = "G01", DifficultyLevel Difficulty = DifficultyLevel.Normal, float Blessing = 0);

/// <summary>The whole game without a window, and somebody who plays runs in it: fights, takes the next chamber, leaves every screen.</summary>
sealed class ScriptedRun : IDisposable
{
    const float Frame = 1 / 30f;

    static readonly UIKey[] chosenByKey = [UIKey.StatBooster, UIKey.ItemFound, UIKey.LevelUpFate, UIKey.Prophet, UIKey.GameEnd];

    readonly LogRecord log;
    readonly string folder;
    readonly InputDevice keys;
    int waited;    // frames in front of a screen

    public ScriptedRun(int seed, string folder, string scene, Action<Scene> build)
    {
        Singletons.Reset();
        ActionManager.Reset();
        log = Log.Record();
        this.folder = folder;
        World = new(seed) { Machine = new OfflineMachine { UserFolder = folder } };
        keys = World.Input.Add(new(DeviceLayout.Keyboard));
        GameScenes.Register(World, afterBoot: scene);
        World.Scenes.Register(scene, build);
        World.Scenes.Load("Boot");
    }

    public World World { get; }
    public IReadOnlyList<string> Errors => [.. log.Errors];
    public static CoreGameManager Core => CoreGameManager.Instance;
    public static RunProgression Record => Core.RunProgressionData!;

    /// <summary>After each frame.</summary>
    public Action? AfterFrame { get; set; }

    /// <summary>The kind of chamber to take wherever the map offers it.</summary>
    public MapType? Seeks { get; set; }

    public static ScriptedRun New(string folder, int seed, Loadout loadout) =>
        new(seed, folder, "NewRun", scene => scene.Add(new SceneObject("NewRun") { new Beginning(loadout) }));

    /// <summary>Another start of the program, and "continue" in its menu.</summary>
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
                Move(default);
                return true;
            }

            Act();
        }

        return false;
    }

    public static bool IsOver => Core.GameplaySceneManager is { GameplayStage: GameplayStage.END_RUN };

    /// <summary>Runs in circles while there is something to fight; elsewhere goes on with whatever is open.</summary>
    void Act()
    {
        bool isFighting = Core.GameplaySceneManager is { GameplayStage: GameplayStage.START_GAME, CurrentController: GameController { IsInGameplay: true } };
        Move(isFighting ? Maths.Forward((float)World.Time.Now * 40) : default);
        if (isFighting) return;

        if (SceneLoader.Instance is not { IsLoading: false }) return;
        if (LeaveScreen()) return;
        if (UICanvasManager.Instance.GetUI<UIChamberSelection>(UIKey.ChamberSelection) is not { IsShowing: true } map) return;
        GoShopping();
        var open = map.NodeContainers.SelectMany(row => row.NodeButtons).Where(button => button.Interactable).ToList();
        (open.Find(button => button.Node?.MapType == Seeks) ?? open[0]).OnSubmit();
    }

    /// <summary>Two items and an augment for each chamber, whatever they are.</summary>
    static void GoShopping()
    {
        for (int i = 0; i < 2; i++)
            if (Core.ItemCollector.GetRandomItem(Core.CurrentFloor, luck: 50) is { } item) Core.PlayerData.AddItem(item);
        if (!Core.AbilityManager.IsHaveMaxAugment && Core.ItemCollector.GetRandomAugmentFromPools(Core.CurrentFloor, luck: 50, includeZeroChanceItem: false) is { } augment) Core.AbilityManager.AddAugment(augment);
        Core.PlayerData.DecreaseCoin(Core.PlayerData.CurrentNorseCoin / 2);
    }

    /// <summary>Presses the key that leads on in the screens between two fights.</summary>
    bool LeaveScreen()
    {
        string? key = IsOpen(UIKey.Shop) || IsOpen(UIKey.Blacksmith) ? "c" : Array.Exists(chosenByKey, IsOpen) ? "space" : null;
        if (key != null && ++waited % 10 == 0) keys.Tap(key);
        return key != null;
    }

    static bool IsOpen(UIKey key) => UICanvasManager.Instance.GetUI<UIBehaviourInputAction>(key) is { IsShowing: true };

    public void Tap(string key) => keys.Tap(key);

    void Move(Vector3 way)
    {
        Hold("d", way.X > 0.4f);
        Hold("a", way.X < -0.4f);
        Hold("w", way.Z > 0.4f);
        Hold("s", way.Z < -0.4f);
    }

    void Hold(string key, bool on) => keys.Set(key, on ? Vector2.One : default);

    public void Dispose()
    {
        World.Clear();
        log.Dispose();
        Singletons.Reset();
        ActionManager.Reset();
    }

    sealed class OfflineMachine : Machine
    {
        public override bool HasNetwork => false;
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
            yield return Wait.For(new QuickRun(loadout.Character, loadout.Weapon, loadout.God, loadout.Difficulty).Prepare());
            Give(CharacterStatType.MAX_HP, loadout.Blessing);
            Give(CharacterStatType.ARMOR, loadout.Blessing);
            Give(CharacterStatType.HP_REGENERATION, loadout.Blessing);
            Give(CharacterStatType.PHYSICAL_DAMAGE, loadout.Blessing / 10);
            Give(CharacterStatType.PICKUP_RANGE, loadout.Blessing / 100);
            Give(CharacterStatType.REVIVALS, loadout.Blessing > 0 ? 5 : 0);
            Core.SaveLoadSystem.SaveGame(true);
            SceneLoader.Instance.LoadScene("Muspelheim");
        }

        /// <summary>A script fights badly: so it can be made strong, for the whole of the run.</summary>
        static void Give(CharacterStatType type, float value)
        {
            Core.PlayerData.AddStatModifier(new(type, StatModifierType.FLAT, value), calWithMod: false);
            Record.AddItemSaveStat(type, value);
        }
    }

    sealed class Continuation : Shortcut
    {
        protected override IEnumerator<Wait> OnSceneStart()
        {
            yield return Wait.For(base.OnSceneStart());
            (Core.CurrentGameMode, Core.CurrentGameState) = (GameMode.Casual, GameState.Loading);
            SceneLoader.Instance.LoadScene("Muspelheim");
        }
    }
}
