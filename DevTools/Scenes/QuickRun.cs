using Kelvara.Core;
using Kelvara.Gods;
using Kelvara.Ui;

namespace Kelvara.DevTools;

/// <summary>Starts a new run and skips the main menu and the loadout.</summary>
sealed class QuickRun(string character = "PC001", string weapon = "W001", string god = "G01", DifficultyLevel difficulty = DifficultyLevel.Normal)
    : SceneManagerBase
{
    /// <summary>Changes the realm of the difficulty for this run.</summary>
    public Func<GameplayDataConfigSO, GameplayDataConfigSO> Realm { get; init; } = static realm => realm;

    public static void Build(Scene scene) => scene.Add(new SceneObject("QuickRun") { new QuickRun() });

    protected override IEnumerator<Wait> SceneInitRoutine()
    {
        _onInitialDone?.Invoke();
        yield break;
    }

    protected override IEnumerator<Wait> OnSceneStart()
    {
        yield return Wait.For(base.OnSceneStart());
        yield return Wait.For(Prepare());
        SceneLoader.Instance.LoadScene(RunScene.Name, hideLoadingScreen: false, endProgress: 0.5f);
    }

    /// <summary>Sets up the run as the loadout and difficulty screens do.</summary>
    public IEnumerator<Wait> Prepare()
    {
        var run = GameCore.RunProgressionData!;
        GameCore.CurrentGameMode = GameMode.Casual;
        yield return Wait.For(GameCore.ItemCollector.CoroutineInitialize());
        run.Reset();
        FateManager.ResetFateData();
        GodTrailsManager.Init();
        GameCore.CurrentGameState = GameState.Playing;
        GameCore.PlayerData.Initialize(GameDataCenter.CharacterConfigDatabase.GetById(character)!);
        GameCore.AbilityManager.AddWeapon(GameDataCenter.WeaponConfigDatabase.GetById(weapon)!);
        ActionManager.OnGodSelection?.Invoke(GameDataCenter.GodsTrailsConfigDatabase.GetById(god)!.GodType);
        GameCore.PlayerData.ResultGameData.SetSelectCharacterDataLog(character, weapon, god);

        var realm = Realm(GameCore.GameConfig.GetDifficultyConfig(difficulty).GameplayData!.Value);
        GameCore.CurrentGameplayData = realm;
        GameCore.DifficultyLevel = difficulty;
        GameCore.MaxFloor = realm.PathData.Value.MaxFloor;
        yield return Wait.For(UICanvasManager.Instance.GetOrLoadUI(UIKey.ChamberSelection,
            map => (map as UIChamberSelection)?.GenerateNewPathUI(realm.PathData.Value)));
        RunStart.GrantBonusItems(realm);
        run.IsCompleted = false;
        run.IsCompletedChamber = false;
        run.DifficultyLevel = difficulty;
        run.PlayerData = GameCore.PlayerData.ToDTO();
        GameCore.SaveLoadSystem.SaveGame(true);
    }
}
