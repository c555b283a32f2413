using Kelvara.Enemies;
using Kelvara.Items;
using Kelvara.Persistence;
using Kelvara.Player;
using Kelvara.Weapons;

namespace Kelvara.Core;

/// <summary>Survives every scene and knows where the program is: from here all parts of the game find each other.</summary>
public sealed class CoreGameManager : MonoSingleton<CoreGameManager>
{
    double sessionStartTime;    // uptime at which the counted span of play began

    public InputManager InputManager { get; private set; } = null!;         // set when registered

    /// <summary>Written by each scene's manager when it starts. Between two scenes it is the old, destroyed one.</summary>
    public SceneManagerBase? CurrentSceneManager { get; set; }

    public GameState CurrentGameState { get; set; }
    public GameMode CurrentGameMode { get; set; }
    public DifficultyLevel DifficultyLevel { get; set; }
    public GameplayDataConfigSO? CurrentGameplayData { get; set; }
    public int MaxFloor { get; set; }
    public int CurrentFloor { get; set; }    // from 1

    // They survive scenes together with this component.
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

    /// <summary>The record of the run. A ranked run's record lives in its run scene only; elsewhere each call gives a new one that nobody keeps.</summary>
    public RunProgression? RunProgressionData => CurrentGameMode != GameMode.Rank
        ? SaveLoadSystem.TempRunProgression
        : GameplaySceneManager?.rankProgression ?? new RunProgression(Guid.NewGuid().ToString("D"));

    // Null wherever there is none now.
    public SceneManagerGameplay? GameplaySceneManager => CurrentSceneManager.Alive() as SceneManagerGameplay;
    public PlayerCharacter? Player => GameplaySceneManager?.Player.Alive();
    public IChamberController? CurrentChamberController => GameplaySceneManager?.CurrentController.Alive();
    public GameController? CurrentGameController => CurrentChamberController as GameController;
    public EnemySpawner? CurrentEnemySpawner => CurrentGameController?.EnemySpawner.Alive();
    public ItemSpawner? CurrentItemSpawner => CurrentGameController?.ItemSpawner.Alive();

    /// <summary>With all that survives scenes together with it.</summary>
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

    protected override int Order => int.MinValue;    // input comes before everything that asks for it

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
        else sessionStartTime = Time.Uptime;    // time in the background is no play time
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

    /// <summary>The first floor that can hold such a chamber, however unlikely; -1 when none can.</summary>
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
