using Kelvara.Gods;
using Kelvara.Persistence;
using Kelvara.Player;
using Kelvara.Presentation;
using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>What the run scene does at the moment.</summary>
public enum GameplayStage { SELECT_CHAMBER = 0, START_GAME = 1, END_GAME = 2, END_RUN = 3 }

/// <summary>Strings chambers together to a run: map, chamber, map, until the run is won or lost.</summary>
public class SceneManagerGameplay : SceneManagerBase
{
    const float HpPerLevel = 3;

    static readonly MapType[] notHidden = [MapType.Boss, MapType.MiniBoss, MapType.Random, MapType.Endless];

    /// <summary>The record of a ranked run; never stored.</summary>
    public RunProgression rankProgression = new(Guid.NewGuid().ToString("D"));

    /// <summary>Effects that belong to nobody: deaths, revivals, hits.</summary>
    public Dictionary<int, List<SceneObject>> effectPool = [];

    bool isInitialized;
    GameplayDataConfigSO? gameplayData;
    UIChamberSelection? uiChamberSelection;
    PlayerDataDTO recentPlayerData = new();    // as of the last chamber's end

    /// <summary>The realm when nobody chose one.</summary>
    public GameplayDataConfigSO? testGameplayData { get; init; }

    /// <summary>Enemies, their projectiles and spawn effects, by key.</summary>
    public PoolingObject EnemyPooling { get; } = new();
    public SceneObject? EnemyPoolingContainer { get; set; }
    public SceneObject? EnemyEffectPoolingContainer { get; set; }

    public GameplayStage GameplayStage { get; set; }
    public MapType InGameMapType { get; private set; }
    public PlayerCharacter? Player { get; set; }
    public IChamberController? CurrentController { get; set; }

    protected static CoreGameManager Core => CoreGameManager.Instance;
    static RunProgression Record => Core.RunProgressionData!;
    static UICanvasManager Screens => UICanvasManager.Instance;

    protected override void OnFrame()
    {
        if (GameplayStage != GameplayStage.END_RUN && isInitialized && CoreGameManager.hasInstance && Core.RunProgressionData is { } run) run.TimeElapsed += Time.RealDelta;
    }

    protected override void OnDisable()
    {
        EnemyPooling.WipePool();
        if (uiChamberSelection.IsAlive()) uiChamberSelection!.OnSubmitChamber -= SubmitChamberProcess;
        if (CurrentController.IsAlive()) CurrentController!.OnEndChamber -= ChamberEndProcess;
        if (CoreGameManager.hasInstance) Core.PlayerData.OnLevelUp -= PlayerLevelUpProcess;
    }

    // ---- the player ----

    /// <summary>Puts the player there, ready for a chamber.</summary>
    public IEnumerator<Wait> SpawnPlayer(Vector3 spawnPoint, bool startAttack)
    {
        if (!Player.IsAlive())
        {
            var made = Core.PlayerData.PlayerPrefab.Create();
            made.Position = spawnPoint;
            Player = World.Add(made).Require<PlayerCharacter>();
        }

        Player!.Object.Position = spawnPoint;
        Player.Object.Active = true;
        yield return SafeExecution.SafeStart(Player, Player.Initialize(Core.PlayerData));
        if (Player.WieldingWeapons is { } weapon) weapon.isAttacking = startAttack;
        if (CameraManager.hasInstance) CameraManager.Instance.MainCameraController?.SetCameraTarget(Player.Object);
    }

    public void DisablePlayer()
    {
        if (!Player.IsAlive()) return;
        if (Player!.WieldingWeapons is { } weapon) weapon.isAttacking = false;
        Player.Object.Active = false;
    }

    protected void PlayerLevelUpProcess(int level)
    {
        var bonus = new StatModifier(CharacterStatType.MAX_HP, StatModifierType.FLAT, HpPerLevel);
        Core.PlayerData.AddStatModifier(bonus, calWithMod: true);
        Player.Alive()?.AddStatValue(bonus, calWithMod: true);
    }

    // ---- set-up ----

    protected override IEnumerator<Wait> SceneInitRoutine()
    {
        bool isResumed = Core.CurrentGameState == GameState.Loading;
        int step = 0, steps = isResumed ? 8 : 4;
        void Report(string text) => _loadingCallback?.Invoke(++step / (float)steps, text);

        rankProgression = new(Guid.NewGuid().ToString("D"));
        isInitialized = false;
        Report("Preload UI.");
        yield return Wait.For(Screens.PreloadRequiredUIs(UIPreloadGroup.Gameplay));
        if (isResumed)
        {
            Report("Initialize Item Collector.");
            yield return Wait.For(Core.ItemCollector.CoroutineInitialize());
            Report("Prepare Save Data.");
            yield return Wait.For(PrepareDataBeforeLoadData());
        }

        Report("Load Additive Scene.");
        UpdateGameplayDataAndResolveMapType(MapType.Normal);
        yield return Wait.For(SceneLoader.Instance.LoadAdditiveScene(gameplayData!.GetSceneNameFromType(MapType.Normal), MapType.Normal));
        RegisterChamberController(MapType.Normal);
        if (isResumed)
        {
            Report("Load Save Data.");
            yield return Wait.For(LoadRunProgressionFromSave());
        }

        Report("Init God VFX Pooling.");
        GodTrailsManager.InitVFXPooling();
        yield return Wait.Frame;
        Report("Init God Skill Cut In.");
        if (Screens.GetUI<UIGameplay>(UIKey.Gameplay) is { } hud) yield return Wait.For(hud.GodSkillCutIn.Initialize());

        _canStartInit = false;
        isInitialized = true;
        _onInitialDone?.Invoke();
    }

    protected override IEnumerator<Wait> OnSceneStart()
    {
        yield return Wait.For(base.OnSceneStart());
        yield return Wait.For(Screens.GetOrLoadUI(UIKey.ChamberSelection, screen => uiChamberSelection = screen as UIChamberSelection));
        if (uiChamberSelection == null) yield break;
        uiChamberSelection.OnSubmitChamber += SubmitChamberProcess;
        Core.PlayerData.OnLevelUp += PlayerLevelUpProcess;
        if (Core.CurrentGameState == GameState.Loading) ContinueGame();
        else uiChamberSelection.SubmitFirstNode();
    }

    // ---- from the map into a chamber ----

    public void UpdateGameplayDataAndResolveMapType(MapType type)
    {
        gameplayData = Core.CurrentGameplayData;
        if (gameplayData == null)
        {
            Log.Warning("CurrentGameplayData is null, using test gameplay data.");
            gameplayData = testGameplayData;
        }

        InGameMapType = ResolveMapType(type);
    }

    protected virtual MapType ResolveMapType(MapType mapType) => mapType == MapType.Random ? RandomMapTypeWithExclude(notHidden) : mapType;

    public static MapType RandomMapTypeWithExclude(MapType[] excludeTypes) =>
        World.Current.Random.Pick(Enum.GetValues<MapType>().Except(excludeTypes).ToList());

    protected virtual void SubmitChamberProcess(ChamberNode node)
    {
        // ORDER: the generator's state first. A resumed run finds the same chamber from it.
        Record.StateBeforeRandomMap = GeneratorState.Current;
        if (node.MapType == MapType.Endless) Record.IsEndless = true;
        UpdateGameplayDataAndResolveMapType(node.MapType);
        string scene = gameplayData!.GetSceneNameFromType(InGameMapType);
        if (node.Floor == 1 && InGameMapType is MapType.Normal or MapType.Contest or MapType.Horde) scene = gameplayData.GetNormalSceneName(0);
        Screens.EnsureUI<UISceneLoading>(UIKey.SceneLoading, loading =>
            SceneLoader.Instance.LoadGameplayAdditiveScene(scene, InGameMapType, true, true, loading is { IsShowing: true } ? 0.5f : 0, 1));
    }

    public void RegisterChamberController(MapType mapType)
    {
        CurrentController = mapType switch
        {
            MapType.Blacksmith => World.Find<BlacksmithController>(),
            MapType.Prophet => World.Find<ProphetController>(),
            _ => World.Find<GameController>(),
        };
        if (CurrentController == null) Log.Error("Fail to register controller (null)");
    }

    /// <summary>What the scene loader runs after a chamber's scene is there.</summary>
    public virtual IEnumerator<Wait> LoadGameplayElementRoutine(MapType mapType, Action<float, string>? loadingCallback, Action? onDone)
    {
        onDone?.Invoke();
        yield break;
    }

    public void LoadEndless() { }
    void ContinueGame() { }

    // ---- the record ----

    /// <summary>Writes the run as it stands into its record and saves it. A phase counts as finished from now on.</summary>
    public void SaveRunProgression(RunProgression.ChamberState state) { }
    public IEnumerator<Wait> PrepareDataBeforeLoadData() { yield break; }
    public IEnumerator<Wait> LoadRunProgressionFromSave() { yield break; }

    // ---- the end of a chamber and of the run ----

    protected virtual void ChamberEndProcess(IChamberController.ChamberEndData data) { }

    /// <summary>Leaves a ranked run from the map. False when that is not possible now.</summary>
    public bool TryGiveUpFromChamberSelection() => false;
}
