using Kelvara.Enemies;
using Kelvara.Items;
using Kelvara.Persistence;
using Kelvara.Player;
using Kelvara.Weapons;

namespace Kelvara.Core;

/// <summary>The central singleton that survives all scenes. It holds the game's state and gives access to the other managers.</summary>
public sealed class CoreGameManager : MonoSingleton<CoreGameManager>
{
    double sessionStartTime;    // The uptime from which play time has not been counted yet.

    public InputManager InputManager { get; private set; } = null!;    // Set in OnRegister.

    /// <summary>The current scene's manager, which sets this when it starts.
    /// During a scene change it still refers to the old, destroyed one.</summary>
    public SceneManagerBase? CurrentSceneManager { get; set; }

    public GameState CurrentGameState { get; set; }
    public GameMode CurrentGameMode { get; set; }
    public DifficultyLevel DifficultyLevel { get; set; }
    public GameplayDataConfigSO? CurrentGameplayData { get; set; }
    public int MaxFloor { get; set; }
    public int CurrentFloor { get; set; }    // Starts at 1.

    // These survive scene loads together with this component.
    public required GameConfigSO GameConfig { get; init; }
    public required PlayerData PlayerData { get; init; }
    public required AbilityManager AbilityManager { get; set; }
    public required ItemCollector ItemCollector { get; init; }
    public required PauseManager PauseManager { get; init; }
    public required SaveLoadSystem SaveLoadSystem { get; init; }

    public GeneralData GeneralData => SaveLoadSystem.GetCurrentGameData().GeneralData;
    public CurrencyData CurrencyData => SaveLoadSystem.GetCurrentGameData().CurrencyData;
    public UnlockedContentData UnlockedContentData => SaveLoadSystem.GetCurrentGameData().UnlockedContentData;
    public UpgradedPermaStatData PermaStatData => SaveLoadSystem.GetCurrentGameData().UpgradedPermaStatData;
    public AllTimeProgressionData AllTimeProgressionData => SaveLoadSystem.GetCurrentGameData().AllTimeProgressionData;

    /// <summary>The progression record of the current run. A ranked run's record exists
    /// only in its run scene; elsewhere each call returns a new throwaway record.</summary>
    public RunProgression? RunProgressionData => CurrentGameMode != GameMode.Rank
        ? SaveLoadSystem.TempRunProgression
        : GameplaySceneManager?.rankProgression ?? new RunProgression(Guid.NewGuid().ToString("D"));

    // Each of these is null when no such object currently exists.
    public SceneManagerGameplay? GameplaySceneManager => CurrentSceneManager.Alive() as SceneManagerGameplay;
    public PlayerCharacter? Player => GameplaySceneManager?.Player.Alive();
    public IChamberController? CurrentChamberController => GameplaySceneManager?.CurrentController.Alive();
    public GameController? CurrentGameController => CurrentChamberController as GameController;
    public EnemySpawner? CurrentEnemySpawner => CurrentGameController?.EnemySpawner.Alive();
    public ItemSpawner? CurrentItemSpawner => CurrentGameController?.ItemSpawner.Alive();

    /// <summary>Builds the core object with this manager and the other components that survive scene loads.</summary>
    public static CoreGameManager Build(GameConfigSO config, string saveFolder)
    {
        var core = new SceneObject("Core");
        return core.Add(new CoreGameManager
        {
            GameConfig = config,
            PlayerData = core.Add(new PlayerData()),
            AbilityManager = core.Add(new AbilityManager()),
            ItemCollector = core.Add(new ItemCollector()),
            PauseManager = core.Add(new PauseManager()),
            SaveLoadSystem = core.Add(new SaveLoadSystem { Folder = saveFolder }),
        });
    }

    protected override int Order => int.MinValue;    // Input is updated before all components that read it.

    protected override void OnRegister()
    {
        InputManager = new();
        PickupTemplates.Register(World.Catalogue);
        SaveLoadSystem.Initialize();
        sessionStartTime = Time.Uptime;
    }

    protected override void OnFrame()
    {
        InputManager.Tick();
        ActionManager.OnTickUpdate?.Invoke();
    }

    protected override void OnApplicationPause(bool paused)
    {
        if (paused) Save();
        else sessionStartTime = Time.Uptime;    // Time spent minimised does not count as play time.
    }

    protected override void OnApplicationQuit()
    {
        Save();
        InputManager.Dispose();
        ActionManager.ClearAllActions();
    }

    protected override void OnUnregister()
    {
        UpdatePlayTime();
        InputManager.Dispose();
    }

    /// <summary>Returns the first floor whose data lists this chamber type, whatever its weight, or -1 if none does.</summary>
    public int GetMapTypeFloor(MapType mapType)
    {
        var floors = CurrentGameplayData?.PathData.Value.FloorData ?? [];
        for (int i = 0; i < floors.Count; i++)
        {
            foreach (var rate in floors[i].ChamberRandomRates)
            {
                if (rate.ChamberType == mapType) return i + 1;
            }
        }

        return -1;
    }

    public void UpdatePlayTime()
    {
        AllTimeProgressionData.TotalPlayTimeSeconds += Time.Uptime - sessionStartTime;
        sessionStartTime = Time.Uptime;
    }

    public void FlushPlayerPrefs() => World.Preferences.Flush();

    void Save()
    {
        UpdatePlayTime();
        SaveLoadSystem.SaveGame(false);
        FlushPlayerPrefs();
    }
}
