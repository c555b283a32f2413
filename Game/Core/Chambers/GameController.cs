using Kelvara.Combat;
using Kelvara.Enemies;
using Kelvara.Items;
using Kelvara.Persistence;
using Kelvara.Player;
using Kelvara.Presentation;
using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>Runs a combat chamber: sets it up, spawns enemies until the time is up or the player dies, then shows the rewards.</summary>
public class GameController : Component, IChamberController
{
    const int SetupSteps = 5;
    const float ChallengeDelay = 2, RewardDelay = 1, RevivalDelay = 2, RevivalProtection = 3, EndProtection = 999;
    const float CollectingDelay = 2;    // Seconds between the last pickup and the rewards.
    const float SpawnPauseAtStartOrEnd = 3;
    const float BossWaveDelay = 6;
    const int FirstRevivePrice = 500;
    const float FirstFloorCoinBonus = 0.2f;
    const int VictoryFertilizer = 5;

    float currentTime;    // The remaining time, or the elapsed time in an endless chamber.
    float fullGameTime;
    float spawnTimeInterval;
    float spawnTime;
    MapType inGameMapType;
    MapSpawnType mapSpawnType;
    PlayerCharacter? player;
    bool isInit;
    bool isPauseOnRevive = true;    // Pauses the timer and spawning.
    bool isGameStart;
    bool isGameEnd;
    SceneManagerGameplay? gameplaySceneManager;
    PresetEnemyConfigSO? miniBossPreset;
    bool isSpawnMiniBoss;
    bool isGiveUpFromPostStateRequested;
    Vector3 playerRevivalPos;
    BaseFloorConfig? floorConfig;
    AuraEnemyController auraEnemyController = new();
    UIGameplay? uiGameplay;
    IChamberController.ChamberEndData? victoryDuringDeath;    // Applied if the player then buys a revival.
    int lastWholeMinute;
    readonly EndlessWaves endlessWaves = new();
    IChamberController.EndChamberAction? onEndChamber;

    public SceneObject? playerSpawnPoint { get; init; }
    public EnemySpawner? EnemySpawner { get; set; }
    public ItemSpawner? ItemSpawner { get; set; }
    public TrapController? trapController { get; init; }
    public NavigationBaker? navigationBaker { get; init; }
    /// <summary>The eggs that are placed in the chamber from the start.</summary>
    public IReadOnlyList<SceneObject> eggCharacters { get; init; } = [];

    public virtual BaseFloorConfig? FloorConfig => floorConfig;
    public GameplayDataConfigSO? GameplayConfig { get; private set; }
    public virtual bool IsInGameplay => isInit && !isGameEnd;
    /// <summary>True from the fatal hit or the victory until the rewards or the result screen appear.</summary>
    public bool IsEndingFight { get; private set; }
    public virtual MapType MapType => inGameMapType;
    public virtual SceneObject PlayerSpawnPoint => playerSpawnPoint ?? Object;
    public virtual event IChamberController.EndChamberAction OnEndChamber { add => onEndChamber += value; remove => onEndChamber -= value; }

    /// <summary>The seconds to wait after the last pickup is collected at the end of a won fight.</summary>
    protected virtual float EndCollectingDelay => CollectingDelay;

    static PlayerData Data => GameCore.PlayerData;
    static RunProgression Record => GameCore.RunProgressionData!;

    protected override void OnDisable()
    {
        ResetGameController();
        TimeController.SetScale(1);    // Otherwise, quitting during the death scene would leave its slow motion on.
    }

    protected override void OnFrame() => StepChamber();

    public TrapController? GetTrapController() => trapController;
    public AuraEnemyController GetAuraEnemyController() => auraEnemyController;
    public void SetCameraToSpawnPoint() => MainCamera?.SetCameraTarget(PlayerSpawnPoint);
    public static bool IsFinalFloor() => GameCore.MaxFloor == GameCore.CurrentFloor;

    // ---- set-up ----

    public virtual IEnumerator<Wait> InitializeChamber(GameplayDataConfigSO gameplayData, Action<float, string>? loading)
    {
        // ORDER: the generator's state is stored before each choice that a resumed chamber has to repeat.
        bool isResumed = GameCore.CurrentGameState == GameState.Loading;
        if (isResumed) Record.StateBeforeStartChamber.Restore();
        GameplayConfig = gameplayData;
        auraEnemyController = new();
        Record.StateBeforeStartChamber = GeneratorState.Current;
        ResetGameController();
        isGameStart = false;
        isGameEnd = false;
        spawnTime = 0;
        lastWholeMinute = 0;

        gameplaySceneManager = GameCore.GameplaySceneManager!;
        inGameMapType = gameplaySceneManager.InGameMapType;
        floorConfig = gameplayData.SelectFloorConfig(inGameMapType, GameCore.CurrentFloor);
        if (floorConfig == null)
        {
            Log.Error("floorConfig not Found can't start floor");
            yield break;
        }

        currentTime = fullGameTime = floorConfig.FloorTime <= -1 ? 0 : floorConfig.FloorTime;
        mapSpawnType = floorConfig.MapSpawnType;
        yield return Wait.For(UICanvasManager.Instance.GetOrLoadUI(UIKey.Gameplay, screen => uiGameplay = screen as UIGameplay));
        yield return Wait.For(UICanvasManager.Instance.GetOrLoadUI(UIKey.GameplayInfo));
        foreach (var egg in eggCharacters) egg.Active = true;

        int steps = 0;
        void Report(string text) => loading?.Invoke(++steps / (float)SetupSteps, text);
        Report("Spawn and setup player.");
        playerRevivalPos = PlayerSpawnPoint.Position;
        yield return Wait.For(gameplaySceneManager.SpawnPlayer(playerRevivalPos, startAttack: false));
        player = gameplaySceneManager.Player!;
        player.isDie = false;
        player.OnDie += PlayerDieProcess;

        Report("Set camera target.");
        MainCamera?.SetCameraTarget(player.Object);
        yield return Wait.Frame;

        Report("Set level data.");
        var enemies = EnemySpawner.Alive()?.Run(EnemySpawner!.CoroutineInitialize(this, player));
        var items = ItemSpawner.Alive()?.Run(ItemSpawner!.CoroutineInitialize());
        var traps = trapController.Alive()?.Run(trapController!.CoroutineInitialize());
        if (enemies != null) yield return enemies;
        if (items != null) yield return items;
        if (traps != null) yield return traps;
        GCController.PromoteNewObjects();

        if (isResumed) Record.StateBeforeSpawnMiniBoss.Restore();
        Record.StateBeforeSpawnMiniBoss = GeneratorState.Current;
        miniBossPreset = EnemySpawner.Alive()?.GetMiniBossPreset();
        uiGameplay?.BossUIController.HideAllHealthBar();
        SetTimeSpawnInterval(modifyDefault: true);
        uiGameplay?.UpdateTimer(currentTime);
        uiGameplay?.SetLevel(Data.CurrentLevel);
        uiGameplay?.UIPlayerRevivals.UpdatePlayerRevivals();
        isInit = true;
        yield return Wait.Frame;

        gameplaySceneManager.SaveRunProgression(RunProgression.ChamberState.None);
        GameCore.CurrentGameState = GameState.Playing;
        uiGameplay?.Show();
        endlessWaves.Reset();
    }

    void ResetGameController()
    {
        isInit = isPauseOnRevive = isSpawnMiniBoss = isGiveUpFromPostStateRequested = IsEndingFight = false;
        victoryDuringDeath = null;
        if (player.IsAlive()) player!.OnDie -= PlayerDieProcess;
        foreach (var egg in eggCharacters) if (egg.IsAlive()) egg.Active = false;
        if (uiGameplay.IsAlive()) uiGameplay!.Hide();
        StopRoutines();
    }

    // ---- before the fight ----

    public virtual void StartPreState() => WhenNotEnding(() => Run(PreStateRoutine()));

    /// <summary>Runs the step now, unless the player died or gave up before the fight began. It then runs only after a bought revival.</summary>
    void WhenNotEnding(Action step)
    {
        if (IsEndingFight) Run(AwaitRevival());
        else step();

        IEnumerator<Wait> AwaitRevival()
        {
            yield return Wait.Until(() => !IsEndingFight);
            if (!isGameEnd) step();
        }
    }

    IEnumerator<Wait> PreStateRoutine()
    {
        if (Record.IsEndless && GameCore.CurrentGameMode != GameMode.Rank)
        {
            if (Record.CurrentChamberState == RunProgression.ChamberState.None) yield return Wait.For(OfferRewardsBeforeFight());
        }
        else if (Data.IsElixirDue)
        {
            yield return Wait.For(OfferStatBooster());
        }

        gameplaySceneManager!.SaveRunProgression(RunProgression.ChamberState.PreState);
        StartMainState();
    }

    IEnumerator<Wait> OfferRewardsBeforeFight()
    {
        player!.PlayerController.SetStopMovement(true);
        uiGameplay?.Hide();
        yield return Wait.For(UISequencer.PlaySequence([UIKey.ItemFound, UIKey.LevelUpFate, UIKey.Shop]));
        gameplaySceneManager!.SaveRunProgression(RunProgression.ChamberState.None);
        yield return SafeExecution.SafeStart(player, player.Initialize(Data));
        uiGameplay?.Show();
        player.PlayerController.SetStopMovement(false);
        yield return Wait.Seconds(RewardDelay);
    }

    IEnumerator<Wait> OfferStatBooster()
    {
        UIBehaviourCanvasGroup? booster = null, info = null;
        player!.PlayerController.SetStopMovement(true);
        yield return Wait.For(UICanvasManager.Instance.GetOrLoadUI(UIKey.StatBooster, screen => booster = screen));
        yield return Wait.For(UICanvasManager.Instance.GetOrLoadUI(UIKey.GameplayInfo, screen => info = screen));
        if (booster != null)
        {
            booster.Show();
            uiGameplay?.Hide();
            info?.Hide();
            yield return Wait.Until(() => !booster.IsAlive() || !booster.IsShowing);
            UICanvasManager.Instance.ReleaseUI(UIKey.StatBooster);
            yield return SafeExecution.SafeStart(player, player.Initialize(Data));
        }

        Data.SetAbilityToBoostStat(false, 2);
        uiGameplay?.Show();
        info?.Show();
        player.PlayerController.SetStopMovement(false);
        if (Data.StatBoosterItem != null) yield return Wait.Seconds(RewardDelay);
    }

    // ---- the fight ----

    public virtual void StartMainState() => WhenNotEnding(AnnounceFight);

    void AnnounceFight()
    {
        bool hasChallenge = GameCore.CurrentFloor != 1 && !Record.IsEndless && uiGameplay?.ActivateChallenge() == true;
        if (hasChallenge) After(ChallengeDelay, () => WhenNotEnding(StartFight));
        else StartFight();
    }

    void StartFight()
    {
        isGameEnd = isPauseOnRevive = false;
        isGameStart = true;
        gameplaySceneManager!.GameplayStage = GameplayStage.START_GAME;
        Data.CheckItemEffects();
        trapController.Alive()?.StartPlayRockTrap();
        EnemySpawner.Alive()?.SpawnTreasureBoxPreset();
        SetAttacking(true);
        Record.AddInGameAction(GameCore.CurrentFloor, new(InGameAction.StartChamber));
        ActionManager.OnStartChamber?.Invoke();
        ActionManager.OnStartGameController?.Invoke();
    }

    void StepChamber()
    {
        if (!isInit || !isGameStart || isGameEnd) return;
        HandleSpawnMiniBoss();
        HandleEndlessSpawnEnemy();
        HandleGameTime();
        HandleSpawnEnemy();
        player.Alive()?.ActiveStatus();
    }

    protected virtual void HandleSpawnMiniBoss()
    {
        if (isSpawnMiniBoss || floorConfig is not MiniBossFloorConfig) return;
        isSpawnMiniBoss = true;
        if (miniBossPreset != null) EnemySpawner.Alive()?.SpawnMiniBoss(miniBossPreset);
    }

    protected virtual void HandleEndlessSpawnEnemy()
    {
        if (floorConfig is EndlessFloorConfig endless && endlessWaves.Step(endless, currentTime) is { } preset)
            EnemySpawner.Alive()?.SpawnEnemyPreset(preset, BossWaveDelay);
    }

    protected virtual void HandleGameTime()
    {
        if (IsHeld) return;
        ActionManager.OnChamberTimeUpdate?.Invoke(currentTime, fullGameTime);
        if (currentTime <= -1) return;

        bool countsUp = floorConfig!.FloorTime <= -1;
        currentTime += countsUp ? Time.Delta : -Time.Delta;
        uiGameplay?.UpdateTimer(countsUp ? currentTime : GetTime());

        int wholeMinute = Maths.WholePart(currentTime / fullGameTime);
        if (wholeMinute < lastWholeMinute)
        {
            lastWholeMinute = wholeMinute;
            ActionManager.OnFloorTiming?.Invoke(currentTime, fullGameTime);
        }

        if (currentTime <= 0 && !countsUp) EndGame(default);
    }

    protected virtual void HandleSpawnEnemy()
    {
        if (IsHeld || currentTime <= SpawnPauseAtStartOrEnd) return;
        spawnTime -= Time.Delta;
        if (spawnTime > 0) return;
        spawnTime = spawnTimeInterval;
        EnemySpawner.Alive()?.ExecuteSpawningStrategy(mapSpawnType);
    }

    /// <summary>Recomputes the time between waves from the enemy amount stat. With
    /// modifyDefault, horde and boss chambers apply their own multiplier.</summary>
    public virtual void SetTimeSpawnInterval(bool modifyDefault)
    {
        if (floorConfig == null) return;
        float kind = !modifyDefault ? 1 : inGameMapType switch { MapType.Horde => 0.5f, MapType.Boss => 10, _ => 1 };
        float amount = 1 + Data.GetFinalStatByType(CharacterStatType.ENEMY_AMOUNT, isClamped: true) / 100;
        spawnTimeInterval = floorConfig.SpawnTime * kind / Math.Max(0.1f, amount);
    }

    /// <summary>Returns the timer value, rounded up to whole seconds.</summary>
    public int GetTime() => Maths.WholePart(MathF.Ceiling(currentTime));

    public void SetTime(int time)
    {
        currentTime = fullGameTime = time;
        uiGameplay?.UpdateTimer(time);
    }

    /// <summary>Returns the seconds since an endless chamber began.</summary>
    public virtual float GetEndlessGameTime() => currentTime;
    public virtual int GetEndlessWave() => endlessWaves.Wave;
    /// <summary>Returns the chamber's total duration, or 0 when the timer counts up.</summary>
    public float GetFullGameTime() => fullGameTime;

    // ---- death and revival ----

    void PlayerDieProcess(BaseCharacter character, DamageCauseType cause)
    {
        if (IsEndingFight && !isGameEnd) return;    // The player has given up, so no revival applies.

        player!.WieldingWeapons?.weaponSocket?.PlayWeaponDeadAnim();
        ShakePreset.PlayerDie();
        var result = Data.ResultGameData;
        if (Data.GetFinalStatByType(CharacterStatType.REVIVALS, isClamped: true) > 0)
        {
            Run(RevivePlayerProcess(reduceStat: true));
            result.PlayerDead = false;
        }
        else if (!isGameEnd && !IsEndingFight)
        {
            result.PlayerDead = true;
            EndGame(new() { IsFailed = true, IsDeathByTrap = cause is DamageCauseType.ROCK or DamageCauseType.TRAP });
        }
    }

    protected virtual IEnumerator<Wait> RevivePlayerProcess(bool reduceStat)
    {
        if (isGameEnd) yield break;
        playerRevivalPos = player.Alive()?.Object.Position ?? PlayerSpawnPoint.Position;
        gameplaySceneManager!.DisablePlayer();
        isPauseOnRevive = true;
        yield return Wait.Seconds(RevivalDelay);

        Data.TriggerSpecialEffectEvent(SpecialEffectTriggerEvent.WhenRevived);
        yield return Wait.For(gameplaySceneManager.SpawnPlayer(playerRevivalPos, startAttack: !isGameEnd));
        player!.ActivateInvulnerabilityForSecond(new(RevivalProtection, isShowPopupText: true, isBossIgnore: false));
        ActionManager.OnPlayReviveEffect?.Invoke();
        (player.BaseStatusVFX as PlayerStatusVFX)?.Revive();
        MainCamera?.SetCameraTarget(player.Object);
        ShakePreset.PlayerSpawn();
        yield return Wait.Seconds(1);

        if (reduceStat)
        {
            Data.AddStatModifier(new(CharacterStatType.REVIVALS, StatModifierType.FLAT, -1), calWithMod: true);
            player.AddFlatStatValue(CharacterStatType.REVIVALS, -1, calWithMod: true);
        }

        Data.ResultGameData.PlayerRevivalCount++;
        if (GameCore.CurrentGameState == GameState.Playing)
        {
            Record.AddInGameAction(GameCore.CurrentFloor, new(InGameAction.PlayerRevive, reduceStat ? "" : ActionDTO.Bought));
        }
        ActionManager.OnAfterRevival?.Invoke();
        isPauseOnRevive = false;
        if (victoryDuringDeath is { } victory) EndGame(victory);
    }

    /// <summary>Pauses the game and offers a revival in exchange for fertilizer.</summary>
    public void BuyRespawn(int price, Action onCancel)
    {
        TimeController.SetScale(0);
        UICanvasManager.Instance.EnsureUI<UIGameEnd>(UIKey.GameEnd, screen =>
        {
            if (screen == null) Decline();
            else screen.ReviveUI(price, Buy, Decline);
        });

        void Buy()
        {
            IsEndingFight = false;
            player!.PlayerController.SetStopMovement(false);
            uiGameplay?.Show();
            TimeController.SetScale(1);
            Run(RevivePlayerProcess(reduceStat: false));
            Data.ResultGameData.PlayerDead = false;
            SetAttacking(true);
            MainCamera?.SetFollowPlayer(true);
            MainCamera?.StartZoomOut(1);
            GameCore.CurrencyData.SpendTransientFertilizer(new(price));
            Data.ResultGameData.PlayerRevivalBought++;
        }

        void Decline()
        {
            isPauseOnRevive = false;
            onCancel();
            TimeController.SetScale(1);
        }
    }

    // ---- the end of the fight ----

    /// <summary>Ends the fight with this report.</summary>
    public virtual void HandleEndGame(IChamberController.ChamberEndData chamberEndData) => EndGame(chamberEndData);

    protected virtual void EndGame(IChamberController.ChamberEndData report)
    {
        if (isGameEnd) return;
        if (IsEndingFight)
        {
            if (!report.IsFailed) victoryDuringDeath = report;
            return;
        }
        IsEndingFight = true;
        GameCore.PauseManager.Resume();    // The pause key may have been pressed in this same frame.
        Run(report.IsFailed ? FailRoutine(report) : EndRoutine(report));
    }

    IEnumerator<Wait> FailRoutine(IChamberController.ChamberEndData report)
    {
        long price = (long)FirstRevivePrice << Math.Min(Data.ResultGameData.PlayerRevivalBought, 20);
        SetAttacking(false);
        player!.PlayerController.SetStopMovement(true);
        uiGameplay?.Hide();
        if (Data.AbleToUseReviveOffer && GameCore.DifficultyLevel != DifficultyLevel.Ranking)
        {
            isPauseOnRevive = true;
            yield return Wait.For(ChamberFinale.PlayerDeath(player!));
            BuyRespawn((int)price, onCancel: () => Run(EndRoutine(report)));
            yield break;
        }

        yield return Wait.For(ChamberFinale.PlayerDeath(player!));
        TimeController.SetScale(1);
        yield return Wait.For(EndRoutine(report));
    }

    IEnumerator<Wait> EndRoutine(IChamberController.ChamberEndData report)
    {
        isGameStart = false;
        isGameEnd = true;
        TimeController.instance.Alive()?.SetMultiplyTime(1);
        gameplaySceneManager!.GameplayStage = GameplayStage.END_GAME;
        player.Alive()?.ActivateInvulnerabilityForSecond(new(EndProtection, isShowPopupText: true, isBossIgnore: false));
        // ORDER: log the end of the chamber before the rewards, so that items gained from them do not count this chamber when the run is replayed.
        Record.AddInGameAction(GameCore.CurrentFloor, new(InGameAction.EndChamber));
        SafeExecution.SafeInvoke(ActionManager.OnEndChamber);
        ActionManager.OnEndGameController?.Invoke();

        uiGameplay?.UpdateTimer(0);
        uiGameplay?.ShowChallengeResult();
        Data.CheckItemEffects();
        ClearDangers(isSwept: !report.IsFailed && !report.EndWhenBossDefeated);
        if (!report.IsFailed) player.Alive()?.EndTimedEffects();
        if (!report.IsFailed && ItemSpawner.IsAlive() && player.IsAlive())
        {
            float delay = report.EndWhenBossDefeated ? 0 : EndCollectingDelay;
            yield return Wait.For(ItemSpawner!.CoroutineCollectItems(player!, ItemSpawner.InteractionObject.All, delay));
        }

        ItemSpawner.Alive()?.ClearData();
        uiGameplay?.Hide();
        if (report.EndWhenBossDefeated) yield return Wait.For(ChamberFinale.BossDefeated(report.BossCharacter, player));
        else if (!report.IsFailed && IsFinalFloor()) yield return Wait.For(ChamberFinale.Escape(player!));

        EnemySpawner.Alive()?.ResetEnemySpawner();
        if (!report.IsFailed && !IsFinalFloor() && GameCore.CurrentFloor == 1) Data.IncreaseCoin(FirstFloorCoinBonus * Data.CurrentNorseCoin);
        if (!report.IsFailed) gameplaySceneManager.SaveRunProgression(RunProgression.ChamberState.Main);    // A lost fight is saved when the run ends.
        yield return Wait.For(PostStateRoutine(report));
    }

    void ClearDangers(bool isSwept)
    {
        trapController.Alive()?.StopActiveTrap();
        if (EnemySpawner.Alive() is not { } spawner) return;
        if (isSwept && player.Alive() is { } victor) ChamberFinale.Sweep(victor, spawner);
        spawner.SetEnemyInactive(false);
    }

    // ---- after the fight ----

    public virtual void StartPostState() => Run(PostStateRoutine(default));

    IEnumerator<Wait> PostStateRoutine(IChamberController.ChamberEndData report)
    {
        gameplaySceneManager!.GameplayStage = GameplayStage.END_GAME;
        isGameStart = false;
        isGameEnd = true;
        IsEndingFight = false;
        uiGameplay?.Hide();
        UICanvasManager.Instance.GetUI<UIBehaviourCanvasGroup>(UIKey.GameEnd)?.Hide();
        report.CanGoNextSequence = false;
        if (report.IsFailed)
        {
            if (Record.IsEndless) Data.ResultGameData.EndlessTime = currentTime;
        }
        else if (IsFinalFloor())
        {
            Data.AddFertilizer(new(VictoryFertilizer));
            SetAttacking(false);    // The victor stays in the picture until the result covers it.
        }
        else
        {
            if (player.Alive() is { Object.ActiveInHierarchy: true } victor) World.Single<Drawables>().Burst("player_escape", victor.Object.Position);
            gameplaySceneManager.DisablePlayer();
            // Rewards and purchases are saved when the chamber ends. Saving earlier would reopen the shop in a resumed run.
            yield return Wait.For(UISequencer.PlaySequence([UIKey.ItemFound, UIKey.LevelUpFate, UIKey.Shop], () => isGiveUpFromPostStateRequested));
            report.CanGoNextSequence = !isGiveUpFromPostStateRequested;
            report.IsFailed = report.ShowBlackFadeBeforeResult = isGiveUpFromPostStateRequested;
        }

        var listeners = onEndChamber;
        onEndChamber = null;
        listeners?.Invoke(report);
        ResetGameController();
    }

    /// <summary>Called when the player leaves the run. It stops the coroutines so that closing screens do not advance the chamber.</summary>
    public void Abandon() => StopRoutines();

    /// <summary>Gives up a ranked run while a reward screen is open. Returns false if that is not possible now.</summary>
    public bool TryGiveUpFromPostState()
    {
        if (!isInit || !isGameEnd || isGiveUpFromPostStateRequested || GameCore.CurrentGameMode != GameMode.Rank) return false;
        UIKey[] rewards = [UIKey.Shop, UIKey.LevelUpFate, UIKey.ItemFound];
        var open = rewards.Select(UICanvasManager.Instance.GetUI<UIBehaviourCanvasGroup>).Where(screen => screen is IUIQueueable { IsUIActive: true }).ToList();
        if (open.Count == 0) return false;

        isGiveUpFromPostStateRequested = true;
        Data.ResultGameData.PlayerDead = true;
        foreach (var screen in open) screen!.Hide();
        return true;
    }

    bool IsHeld => isPauseOnRevive || IsEndingFight;
    static IsometricCameraController? MainCamera => CameraManager.hasInstance ? CameraManager.Instance.MainCameraController : null;

    void SetAttacking(bool on)
    {
        if (player.Alive()?.WieldingWeapons is { } weapon) weapon.isAttacking = on;
    }
}
