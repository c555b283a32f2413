using Kelvara.Gods;
using Kelvara.Online;
using Kelvara.Persistence;
using Kelvara.Player;
using Kelvara.Presentation;
using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>The current stage of the run scene.</summary>
public enum GameplayStage { SELECT_CHAMBER = 0, START_GAME = 1, END_GAME = 2, END_RUN = 3 }

/// <summary>Manages a run, alternating between the run map and chambers until the run is won or lost.</summary>
public class SceneManagerGameplay : SceneManagerBase
{
    const float StartGameDelay = 2;    // Gives the player time to look around before the fight.
    const float HpPerLevel = 3;
    const float ResultFade = 1;

    static readonly MapType[] notHidden = [MapType.Boss, MapType.MiniBoss, MapType.Random, MapType.Endless];

    /// <summary>The progression record of a ranked run. It is never saved.</summary>
    public RunProgression rankProgression = new(Guid.NewGuid().ToString("D"));

    /// <summary>The pool for effects without an owner, such as deaths, revivals and hits.</summary>
    public Dictionary<int, List<SceneObject>> effectPool = [];

    bool isInitialized;
    GameplayDataConfigSO? gameplayData;
    UIChamberSelection? uiChamberSelection;
    PlayerDataDTO recentPlayerData = new();    // The snapshot from the end of the previous chamber.

    /// <summary>The fallback realm data for when no difficulty was chosen.</summary>
    public GameplayDataConfigSO? testGameplayData { get; init; }

    /// <summary>The pool of enemies, their projectiles and spawn effects.</summary>
    public PoolingObject EnemyPooling { get; } = new();
    public SceneObject? EnemyPoolingContainer { get; set; }
    public SceneObject? EnemyEffectPoolingContainer { get; set; }

    public GameplayStage GameplayStage { get; set; }
    public MapType InGameMapType { get; private set; }
    public PlayerCharacter? Player { get; set; }
    public IChamberController? CurrentController { get; set; }

    static RunProgression Record => GameCore.RunProgressionData!;
    static UICanvasManager Screens => UICanvasManager.Instance;

    protected override void OnEnable() => ActionManager.OnExitGameplay += Abandon;

    protected override void OnFrame()
    {
        if (TimeController.IsPlayerAway) return;
        if (GameplayStage != GameplayStage.END_RUN && CoreGameManager.hasInstance && GameCore.RunProgressionData is { } run) run.TimeElapsed += Time.RealDelta;
    }

    protected override void OnDisable()
    {
        ActionManager.OnExitGameplay -= Abandon;
        EnemyPooling.WipePool();
        if (uiChamberSelection.IsAlive()) uiChamberSelection!.OnSubmitChamber -= SubmitChamberProcess;
        if (CurrentController.IsAlive()) CurrentController!.OnEndChamber -= ChamberEndProcess;
        if (CoreGameManager.hasInstance) GameCore.PlayerData.OnLevelUp -= PlayerLevelUpProcess;
    }

    /// <summary>Called when the player leaves the run. It stops the chamber so that nothing happening behind the loading screen is saved.</summary>
    void Abandon()
    {
        StopRoutines();
        if (!CurrentController.IsAlive()) return;

        CurrentController!.OnEndChamber -= ChamberEndProcess;
        (CurrentController as GameController)?.Abandon();
    }

    // ---- the player ----

    /// <summary>Creates or reactivates the player character at a position and initialises it from the player data.</summary>
    public IEnumerator<Wait> SpawnPlayer(Vector3 spawnPoint, bool startAttack)
    {
        if (!Player.IsAlive())
        {
            var made = GameCore.PlayerData.PlayerPrefab.Create();
            made.Position = spawnPoint;
            Player = World.Add(made).Require<PlayerCharacter>();
        }

        Player!.Object.Position = spawnPoint;
        Player.Object.Active = true;
        yield return SafeExecution.SafeStart(Player, Player.Initialize(GameCore.PlayerData));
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
        GameCore.PlayerData.AddStatModifier(bonus, calWithMod: true);
        Player.Alive()?.AddStatValue(bonus, calWithMod: true);
    }

    // ---- set-up ----

    protected override IEnumerator<Wait> SceneInitRoutine()
    {
        bool isResumed = GameCore.CurrentGameState == GameState.Loading;
        if (isResumed && RunReplay.FindFault(Record) is { } fault)
        {
            RefuseSavedRun(fault);
            yield break;
        }

        if (isResumed) GameCore.CurrentGameplayData = GameCore.GameConfig.GetDifficultyConfig(Record.DifficultyLevel).GameplayData!.Value;

        int step = 0, steps = isResumed ? 8 : 4;
        void Report(string text) => _loadingCallback?.Invoke(++step / (float)steps, text);

        rankProgression = new(Guid.NewGuid().ToString("D"));
        isInitialized = false;
        Report("Preload UI.");
        yield return Wait.For(Screens.PreloadRequiredUIs(UIPreloadGroup.Gameplay));
        if (isResumed)
        {
            Report("Initialize Item Collector.");
            yield return Wait.For(GameCore.ItemCollector.CoroutineInitialize());
            Report("Prepare Save Data.");
            yield return Wait.For(PrepareDataBeforeLoadData());
        }

        Report("Load Additive Scene.");
        UpdateGameplayDataAndResolveMapType(MapType.Normal);
        yield return Wait.For(SceneLoader.Instance.LoadAdditiveScene(gameplayData!.GetNormalSceneName(0), MapType.Normal));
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

    /// <summary>Shows a notice and returns to the main menu. The saved run is kept, since a later game version may be able to load it.</summary>
    void RefuseSavedRun(string fault)
    {
        Log.Error($"[SceneManagerGameplay] The saved run cannot be continued: {fault}");
        Screens.UIPopupMessage.PopNotice(Locales.Get("general.msg_runBroken"));
        GameCore.CurrentGameState = GameState.None;
        SceneLoader.Instance.LoadScene(GameScenes.MainMenu, true, true, 0, 1);
    }

    protected override IEnumerator<Wait> OnSceneStart()
    {
        yield return Wait.For(base.OnSceneStart());
        yield return Wait.For(Screens.GetOrLoadUI(UIKey.ChamberSelection, screen => uiChamberSelection = screen as UIChamberSelection));
        if (uiChamberSelection == null) yield break;
        uiChamberSelection.OnSubmitChamber += SubmitChamberProcess;
        GameCore.PlayerData.OnLevelUp += PlayerLevelUpProcess;
        if (GameCore.CurrentGameState == GameState.Loading) ContinueGame();
        else uiChamberSelection.SubmitFirstNode();
    }

    // ---- from the map into a chamber ----

    public void UpdateGameplayDataAndResolveMapType(MapType type)
    {
        gameplayData = GameCore.CurrentGameplayData;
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
        // ORDER: store the random state first, so that a resumed run picks the same chamber.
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

    /// <summary>Sets up a chamber and starts its first unfinished phase. The scene loader runs it after loading the chamber's scene.</summary>
    public virtual IEnumerator<Wait> LoadGameplayElementRoutine(MapType mapType, Action<float, string>? loadingCallback, Action? onDone)
    {
        if (!isInitialized)
        {
            onDone?.Invoke();
            yield break;
        }

        yield return Wait.Frame;
        RegisterChamberController(mapType);
        if (CurrentController is not { } controller)
        {
            SceneLoader.Instance.LoadFallbackScene();
            yield break;
        }

        var run = Record;
        var phase = run.CurrentChamberState;
        var phaseEnd = run.StateAfterPhase;
        bool isResumed = GameCore.CurrentGameState == GameState.Loading;
        if (!isResumed) StartRecordOfChamber(run);

        // ORDER: subscribe first. A resumed chamber with only its end left reports from inside the call that starts it.
        controller.OnEndChamber += ChamberEndProcess;
        yield return Wait.For(controller.InitializeChamber(gameplayData!, loadingCallback));
        if (!this.IsAlive()) yield break;
        if (!controller.IsInGameplay && CurrentController == controller)    // A chamber without a fight may already have ended.
        {
            SceneLoader.Instance.LoadFallbackScene();
            yield break;
        }

        onDone?.Invoke();
        if (mapType is not (MapType.Prophet or MapType.Blacksmith)) yield return Wait.Seconds(StartGameDelay);
        yield return Wait.Until(() => !SceneLoader.Instance.IsLoading);
        if (!this.IsAlive() || CurrentController != controller) yield break;

        if (isResumed && phase != RunProgression.ChamberState.None && controller is GameController) phaseEnd.Restore();
        if (run.CurrentChamberState.HasFlag(RunProgression.ChamberState.Main)) controller.StartPostState();
        else if (run.CurrentChamberState.HasFlag(RunProgression.ChamberState.PreState)) controller.StartMainState();
        else controller.StartPreState();
    }

    void StartRecordOfChamber(RunProgression run)
    {
        run.CurrentChamberState = RunProgression.ChamberState.None;
        run.StateBeforeStartChamber = GeneratorState.Current;
        run.StateBeforeSpawnMiniBoss = default;    // Discard the previous chamber's state.
        SaveRunProgression(RunProgression.ChamberState.None);
    }

    // ---- resuming a saved run and entering endless mode ----

    void ContinueGame()
    {
        var run = Record;
        CurrentController = null;    // Replayed items must not see the setup chamber as active.
        GameCore.PlayerData.CheckItemEffects();
        run.StateBeforeRandomMap.Restore();
        if (run.SelectedChamber.Count == 0)
        {
            GameCore.CurrentGameState = GameState.Playing;
            uiChamberSelection!.SubmitFirstNode();
        }
        else if (run.IsCompletedChamber)
        {
            run.StateAfterPhase.Restore();
            GameCore.CurrentGameState = GameState.Playing;
            GameplayStage = GameplayStage.SELECT_CHAMBER;
            uiChamberSelection!.Show();
        }
        else if (run.IsEndless)
        {
            LoadEndless();
        }
        else
        {
            var last = run.SelectedChamber[^1];
            Screens.EnsureUI<UISceneLoading>(UIKey.SceneLoading, loading =>
            {
                if (loading is { IsShowing: false }) loading.SetLoadingType(UISceneLoading.LoadingType.Sub);
            });
            SubmitChamberProcess(new(last.MapType, last.IndexFromLeft, last.Depth));
        }
    }

    /// <summary>Loads the endless chamber, either after a victory or when resuming a run saved there.</summary>
    public void LoadEndless()
    {
        if (GameCore.CurrentGameState != GameState.Loading)
        {
            GameCore.CurrentFloor++;
            Screens.GetUI<UIGameResult>(UIKey.GameResult)?.Hide();
            Screens.GetUI<UISceneLoading>(UIKey.SceneLoading)?.SetLoadingType(UISceneLoading.LoadingType.Main);

            // ORDER: mark the run as endless before the save that reopens it. Otherwise the victory could be won twice.
            GameplayStage = GameplayStage.SELECT_CHAMBER;
            Record.IsEndless = true;
            StartRecordOfChamber(Record);
        }

        SubmitChamberProcess(new(MapType.Endless, 0, GameCore.CurrentFloor));
    }

    // ---- saving and loading ----

    /// <summary>Writes the current state into the run's record, marks the given phase as finished and saves the game.</summary>
    public void SaveRunProgression(RunProgression.ChamberState state) => SaveRunProgression(state, isRunOver: false);

    void SaveRunProgression(RunProgression.ChamberState state, bool isRunOver)
    {
        var run = Record;
        var (flags, entry) = state switch
        {
            _ when state.HasFlag(RunProgression.ChamberState.PostState) => (7, InGameAction.EndPostState),
            _ when state.HasFlag(RunProgression.ChamberState.Main) => (3, InGameAction.EndMainState),
            _ when state.HasFlag(RunProgression.ChamberState.PreState) => (1, InGameAction.EndPreState),
            _ => (0, InGameAction.None),
        };
        if (entry != InGameAction.None || run.CurrentChamberState == RunProgression.ChamberState.None) run.StateAfterPhase = GeneratorState.Current;
        run.CurrentChamberState |= (RunProgression.ChamberState)flags;
        run.IsCompleted = isRunOver;
        run.IsCompletedChamber = state.HasFlag(RunProgression.ChamberState.PostState);
        run.CurrentFloor = GameCore.CurrentFloor;
        run.FateSaveStats = FateManager.GetAllStatForSave();
        run.GodSaveStats = GodTrailsManager.GetGodStatForSave();
        run.PlayerData = GameCore.PlayerData.ToDTO();
        run.ItemFounds = Screens.GetUI<UIItemFound>(UIKey.ItemFound)?.ItemFounds ?? [];
        if (run.CurrentChamberState.HasFlag(RunProgression.ChamberState.Main) && Player.IsAlive()) run.PlayerHealth = Player!.CurrentHp;
        if (entry != InGameAction.None && GameCore.CurrentGameState == GameState.Playing) run.AddInGameAction(GameCore.CurrentFloor, new(entry));
        if (!isRunOver) GameCore.SaveLoadSystem.SaveGame(true);    // A finished run is saved later, with its result and rewards.
    }

    /// <summary>Clears what an earlier run left in memory.</summary>
    public IEnumerator<Wait> PrepareDataBeforeLoadData() => RunReplay.Clear();

    /// <summary>Restores the run from its saved record.</summary>
    public IEnumerator<Wait> LoadRunProgressionFromSave()
    {
        recentPlayerData = Record.PlayerData!.DeepClone();
        GameCore.PlayerData.OnLevelUp += PlayerLevelUpProcess;    // Replayed level-ups grant their HP bonus again.
        yield return Wait.For(new RunReplay(this, Record).Play());
        GameCore.PlayerData.OnLevelUp -= PlayerLevelUpProcess;
    }

    // ---- the end of a chamber ----

    protected virtual void ChamberEndProcess(IChamberController.ChamberEndData data)
    {
        if (CurrentController.IsAlive()) CurrentController!.OnEndChamber -= ChamberEndProcess;
        CurrentController = null;

        // ORDER: update the statistics first, so that one save holds both them and
        // the finished chamber. The last chamber is saved with the run's result.
        if (!data.CanGoNextSequence) GameCore.SaveLoadSystem.HoldSavesUntilRunIsSaved();
        UpdateEndChamberAllTimeProgressionData();
        SaveRunProgression(RunProgression.ChamberState.PostState, isRunOver: !data.CanGoNextSequence);
        if (data.CanGoNextSequence)
        {
            GameplayStage = GameplayStage.SELECT_CHAMBER;
            Screens.EnsureUI<UIChamberSelection>(UIKey.ChamberSelection, map => map?.Show());
        }
        else if (data.ShowBlackFadeBeforeResult)
        {
            Run(ShowBlackFadeThenCompleteEndRun(data));
        }
        else
        {
            CompleteEndRun(data, onReady: null);
        }

        ActionManager.OnEndChamberWithData?.Invoke(data);
    }

    void UpdateEndChamberAllTimeProgressionData()
    {
        var player = GameCore.PlayerData;
        var now = player.ResultGameData;
        var before = recentPlayerData;
        GameCore.AllTimeProgressionData.UpdateDataOnEndChamber(new(now.SelectCharacterData,
            enemiesKilled: now.EnemyKilledData.GetKilledDataByFloor(GameCore.CurrentFloor),
            damageDealt: now.PlayerDoesDamage - before.PlayerDoesDamage,
            damageTaken: now.PlayerTakeDamage - before.PlayerTakeDamage,
            dashes: now.PlayerDashCount - before.PlayerDashCount,
            deaths: now.PlayerDieCount - before.PlayerDieCount,
            revives: now.PlayerRevivalCount - before.PlayerRevivalCount,
            totalEnemiesKilled: now.EnemyKilledData.GetTotalKilledData(),
            levelReached: player.CurrentLevel,
            totalCoinsReceived: now.ReceivedNorseCoin,
            killedBossIds: now.EnemyKilledData.GetKilledBossIdsByFloor(GameCore.CurrentFloor),
            stats: player.GetCharacterStat().ToDictionary(stat => stat.statType, stat => stat.CalculateFinalValue())));
        recentPlayerData = player.ToDTO();
    }

    // ---- the end of the run ----

    /// <summary>Gives up a ranked run from the run map. Returns false if that is not possible now.</summary>
    public bool TryGiveUpFromChamberSelection()
    {
        if (GameCore.CurrentGameMode != GameMode.Rank || GameplayStage != GameplayStage.SELECT_CHAMBER) return false;
        if (uiChamberSelection.Alive() is not { IsShowing: true } map) return false;
        var report = new IChamberController.ChamberEndData { IsFailed = true, ShowBlackFadeBeforeResult = true };
        GameCore.PlayerData.ResultGameData.PlayerDead = true;
        map.Hide();
        Run(ShowBlackFadeThenCompleteEndRun(report));
        ActionManager.OnEndChamberWithData?.Invoke(report);
        return true;
    }

    IEnumerator<Wait> ShowBlackFadeThenCompleteEndRun(IChamberController.ChamberEndData data)
    {
        GameplayStage = GameplayStage.END_GAME;
        UISceneLoading? fade = null;
        yield return Wait.For(Screens.GetOrLoadUI(UIKey.SceneLoading, screen => fade = screen as UISceneLoading));
        if (fade == null)
        {
            CompleteEndRun(data, onReady: null);
            yield break;
        }

        bool isDone = false;
        fade.SetLoadingType(UISceneLoading.LoadingType.Sub);
        fade.Show(() => isDone = true);
        yield return Wait.Until(() => isDone);
        isDone = false;
        CompleteEndRun(data, onReady: () => isDone = true);
        yield return Wait.Until(() => isDone);
        isDone = false;
        fade.Hide(() => isDone = true);
        yield return Wait.Until(() => isDone);
    }

    void CompleteEndRun(IChamberController.ChamberEndData data, Action? onReady)
    {
        GameplayStage = GameplayStage.END_RUN;
        GameCore.PauseManager.Resume();
        UpdateEndRunAllTimeProgressionData(isWin: !data.IsFailed);
        Run(ShowResult(data, onReady));
    }

    IEnumerator<Wait> ShowResult(IChamberController.ChamberEndData data, Action? onReady)
    {
        UIGameProgress? progress = null;
        UIGameResult? result = null;
        yield return Wait.For(Screens.GetOrLoadUI(UIKey.GameProgress, screen => progress = screen as UIGameProgress));
        progress?.ClearData();
        yield return Wait.For(Screens.GetOrLoadUI(UIKey.GameResult, screen => result = screen as UIGameResult));
        if (result != null) result.SetGameResult(data);
        else GameCore.SaveLoadSystem.SaveGame(true);

        // ORDER: sending a ranked run updates the records that the progress screen then shows.
        if (GameCore.CurrentGameMode == GameMode.Rank && RankingSender.hasInstance) RankingSender.Instance.SendRankingData();
        progress?.Bind(GameCore.UnlockedContentData);
        if (progress != null) progress.Show();
        else result?.Show();
        if (GameCore.CurrentGameMode != GameMode.Rank && GameSessionSender.hasInstance) GameSessionSender.Instance.SendGameSession();
        onReady?.Invoke();
        if (data.IsFailed) yield break;
        yield return Wait.RealSeconds(ResultFade);
        if (GameplayStage != GameplayStage.END_RUN) yield break;
        DisablePlayer();
        Player.Alive()?.WieldingWeapons?.weaponSocket?.spawnWeapon?.Destroy();    // It would hang in the air when the result closes.
    }

    void UpdateEndRunAllTimeProgressionData(bool isWin)
    {
        var result = GameCore.PlayerData.ResultGameData;
        GameCore.AllTimeProgressionData.UpdateDataOnEndRun(new(DifficultyConfig.GenerateId(GameCore.DifficultyLevel), result.SelectCharacterData,
            isWin, result.PlayerTakeDamage, result.EndlessTime, result.EnemyKilledData.EndlessEnemiesKilled));
    }
}
