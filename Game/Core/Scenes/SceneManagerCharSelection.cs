using Kelvara.Gods;
using Kelvara.Ui;
using static Kelvara.Ui.UICharacterSelectionV2;

namespace Kelvara.Core;

/// <summary>Manages the loadout scene: shows the chosen character, weapon and god, clears the previous run's data and starts the next run.</summary>
public sealed class SceneManagerCharSelection : SceneManagerBase
{
    const float CameraSeconds = 0.9f, DisplayDelay = 0.2f, WeaponAngle = 130;

    UICharacterSelectionV2 _characterSelection = null!;    // Set in OnSceneCreated.
    SceneObject? _rotationTarget;
    Routine? delayWeaponTime, delayGodTime;
    Vector2 _mouseDelta;
    int _rotateSide = 1;
    bool _isRotateByKeyboard, _isRotateByMouse;

    public string _gameplaySceneName { get; init; } = RunScene.Name;
    public string _mainMenuSceneName { get; init; } = GameScenes.MainMenu;
    public string _rankingSceneName { get; init; } = RankingScene.Name;

    public required SceneObject Camera { get; init; }
    // The camera positions for each selection step.
    public required SceneObject _defaultCameraPos { get; init; }
    public required SceneObject _characterCameraPos { get; init; }
    public required SceneObject _weaponCameraPos { get; init; }
    public required SceneObject _godCameraPos { get; init; }
    public required ShowroomStand _playerSpawnPosition { get; init; }
    public required ShowroomStand _weaponSpawnPosition { get; init; }
    public required ShowroomStand _godSpawnPosition { get; init; }

    /// <summary>The model's rotation speed by keyboard, in degrees per second.</summary>
    public float _rotateSpeedKeyboard { get; init; } = 200;
    /// <summary>The model's rotation speed by mouse, in degrees per second for each pixel that the pointer moves.</summary>
    public float _rotateSpeedMouse { get; init; } = 50;

    public UICharacterSelectionV2 UI => _characterSelection;

    static UICanvasManager Screens => UICanvasManager.Instance;
    static bool IsCasual => GameCore.CurrentGameMode == GameMode.Casual;

    // ---- the scene ----

    protected override void OnSceneCreated()
    {
        _characterSelection = AddScreen(new UICharacterSelectionV2());
        Object.Add(new SpectralWardenDance(_characterSelection, _playerSpawnPosition.Object)
        {
            OnShakeStart = () => _playerSpawnPosition.Play(ShowroomStand.Dance),
            OnShakeStop = () => _playerSpawnPosition.Pose(),
        });
    }

    protected override void OnEnable()
    {
        _characterSelection.OnBackActionUI += BackActionProcess;
        _characterSelection.OnSelectedCharacter += SelectedCharacterProcess;
        _characterSelection.OnSelectedWeapon += SelectedWeaponProcess;
        _characterSelection.OnSelectedGodTrail += SelectedGodTrailProcess;
        _characterSelection.OnShowSummary += ShowSummaryProcess;
        _characterSelection.OnChangeDisplaying += ChangeDisplayProcess;
        _characterSelection.OnRotate += RotationProcess;
        _characterSelection.OnMouseDelta += MouseDeltaProcess;
        _characterSelection.OnMousePressed += MousePressedProcess;
        _characterSelection.OnSubmitted += SubmitProcess;
    }

    protected override void OnDisable()
    {
        if (!_characterSelection.IsAlive()) return;
        _characterSelection.OnBackActionUI -= BackActionProcess;
        _characterSelection.OnSelectedCharacter -= SelectedCharacterProcess;
        _characterSelection.OnSelectedWeapon -= SelectedWeaponProcess;
        _characterSelection.OnSelectedGodTrail -= SelectedGodTrailProcess;
        _characterSelection.OnShowSummary -= ShowSummaryProcess;
        _characterSelection.OnChangeDisplaying -= ChangeDisplayProcess;
        _characterSelection.OnRotate -= RotationProcess;
        _characterSelection.OnMouseDelta -= MouseDeltaProcess;
        _characterSelection.OnMousePressed -= MousePressedProcess;
        _characterSelection.OnSubmitted -= SubmitProcess;
    }

    protected override IEnumerator<Wait> SceneInitRoutine()
    {
        if (GameCore.CurrentGameMode == GameMode.None) GameCore.CurrentGameMode = GameMode.Casual;    // The scene was started directly.
        _loadingCallback?.Invoke(1 / 3f, "Initialize character selection scene.");
        _loadingCallback?.Invoke(2 / 3f, "Preload UI.");
        yield return Wait.For(Screens.PreloadRequiredUIs(UIPreloadGroup.CharSelection));
        SetDisplayInformation();
        yield return Wait.For(Screens.HideAllRoutine());

        ForgetLastRun();
        World.Random.State = new Rng(unchecked((int)Time.Calendar.GetLocalNow().Ticks)).State;
        CreateNewRunProgression();
        GameCore.CurrentGameState = GameState.Playing;
        World.Preferences.Set(PreferenceKeys.TutorialShown, 0);
        FateManager.ResetFateData();
        GodTrailsManager.Init();
        _loadingCallback?.Invoke(1, "Initialize item collector.");
        yield return Wait.For(GameCore.ItemCollector.CoroutineInitialize());
        Camera.Position = _characterCameraPos.Position;
        Camera.Rotation = _characterCameraPos.Rotation;
        _onInitialDone?.Invoke();
    }

    protected override IEnumerator<Wait> OnSceneStart()
    {
        _characterSelection.Show();
        yield return Wait.Until(() => _characterSelection.IsShowing && !SceneLoader.Instance.IsLoading);
    }

    public override IEnumerator<Wait> ChangeSceneRoutine()
    {
        yield return Wait.For(base.ChangeSceneRoutine());
        _characterSelection.ClearData();
    }

    static void ForgetLastRun()
    {
        Screens.GetUI<UIItemFound>(UIKey.ItemFound)?.ClearData();
        Screens.GetUI<UILevelUpFate>(UIKey.LevelUpFate)?.ClearData();
        Screens.GetUI<UIShop>(UIKey.Shop)?.ClearData();
        Screens.GetUI<UIBlacksmith>(UIKey.Blacksmith)?.ClearData();
        Screens.GetUI<UIProphet>(UIKey.Prophet)?.ClearData();
        ForgetChoices();
    }

    static void ForgetChoices()
    {
        GameCore.PlayerData.ClearData();
        GameCore.AbilityManager.ClearData();
    }

    /// <summary>Resets the run record for a new run and saves. In ranked mode only a throwaway record is reset, so the saved run is kept.</summary>
    public static void CreateNewRunProgression()
    {
        GameCore.RunProgressionData?.Reset();
        GameCore.SaveLoadSystem.SaveGame(true);
    }

    // ---- the three stands ----

    /// <summary>Shows the most recently used loadout on the three stands.</summary>
    public void SetDisplayInformation()
    {
        SelectedCharacterProcess(RecentLoadout.Character.Model);
        SelectedWeaponProcess(RecentLoadout.Weapon.WeaponShowModel);
        SelectedGodTrailProcess(RecentLoadout.God.ShowModel);
    }

    void SelectedCharacterProcess(string model)
    {
        MoveCamera(_characterCameraPos);
        if (_playerSpawnPosition.Show(model)) _playerSpawnPosition.PlayChange();
        FollowStep();    // Also needed for an unchanged model, which the summary step hides.
    }

    void SelectedWeaponProcess(string model)
    {
        MoveCamera(_weaponCameraPos);
        _weaponSpawnPosition.PlayChange();
        delayWeaponTime?.Stop();
        delayWeaponTime = Run(ShowSoon(_weaponSpawnPosition, model, turn: WeaponAngle));
    }

    void SelectedGodTrailProcess(string model)
    {
        MoveCamera(_godCameraPos);
        _godSpawnPosition.PlayChange();
        delayGodTime?.Stop();
        delayGodTime = Run(ShowSoon(_godSpawnPosition, model, turn: null));
    }

    /// <summary>Shows a model after a short delay, so that only the last of several quick choices appears.</summary>
    IEnumerator<Wait> ShowSoon(ShowroomStand stand, string model, float? turn)
    {
        yield return Wait.Seconds(DisplayDelay);
        if (turn is { } angle) stand.Object.LocalRotation = Maths.Turn(angle);
        stand.Show(model);
        FollowStep();
    }

    void FollowStep()
    {
        DisableNonRelateLoadoutObject(_characterSelection.CurrentStep);
        SetRotationTarget(_characterSelection.CurrentStep);
    }

    public void DisableNonRelateLoadoutObject(SelectionStep step)
    {
        _playerSpawnPosition.ShowModel(step == SelectionStep.ChooseCharacter);
        _weaponSpawnPosition.ShowModel(step == SelectionStep.ChooseWeapon);
        _godSpawnPosition.ShowModel(step == SelectionStep.ChooseGodTrail);
    }

    public void SetRotationTarget(SelectionStep step) => _rotationTarget = step switch
    {
        SelectionStep.ChooseCharacter => _playerSpawnPosition.Object,
        SelectionStep.ChooseWeapon => _weaponSpawnPosition.Object,
        SelectionStep.ChooseGodTrail => _godSpawnPosition.Object,
        _ => null,
    };

    void ShowSummaryProcess()
    {
        MoveCamera(_defaultCameraPos);
        FollowStep();
    }

    void ChangeDisplayProcess(bool isActive)
    {
        foreach (var stand in (ReadOnlySpan<ShowroomStand>)[_playerSpawnPosition, _weaponSpawnPosition, _godSpawnPosition]) stand.Object.Active = isActive;
    }

    void MoveCamera(SceneObject to)
    {
        Camera.MoveTo(to.Position, CameraSeconds).Ease(Ease.InOutCubic);
        Camera.TurnTo(to.Rotation, CameraSeconds).Ease(Ease.InOutCubic);
    }

    // ---- rotating the model ----

    protected override void OnFrame()
    {
        if (_rotationTarget is not { } target) return;
        float speed = _isRotateByKeyboard ? _rotateSpeedKeyboard * _rotateSide : _isRotateByMouse ? _rotateSpeedMouse * _mouseDelta.X : 0;
        if (speed != 0) target.LocalRotation *= Maths.Turn(speed * Time.Delta);
    }

    void RotationProcess(float value)
    {
        _rotateSide = value > 0 ? 1 : -1;
        _isRotateByKeyboard = value != 0;
    }
    void MouseDeltaProcess(Vector2 delta) => _mouseDelta = delta;
    void MousePressedProcess(bool isPressed) => _isRotateByMouse = isPressed;

    // ---- confirming and going back ----

    void SubmitProcess() => Run(SubmitProcessRoutine());

    IEnumerator<Wait> SubmitProcessRoutine()
    {
        _characterSelection.Hide();
        MoveCamera(_defaultCameraPos);
        if (IsCasual)
        {
            yield return Wait.Until(() => !_characterSelection.Visible);
            yield return Wait.Seconds(DisplayDelay);
            Screens.EnsureUI<UIDifficultySelection>(UIKey.DifficultySelection, screen => screen?.Show());
            yield break;
        }

        bool isReady = false;
        RunStart.Prepare(DifficultyLevel.Ranking, () => isReady = true);
        yield return Wait.Until(() => isReady);
        yield return Wait.Frame;
        SceneLoader.Instance.LoadScene(_gameplaySceneName, hideLoadingScreen: false, endProgress: 0.5f);
    }

    void BackActionProcess()
    {
        _characterSelection.OnBackActionUI -= BackActionProcess;
        SceneLoader.Instance.LoadScene(IsCasual ? _mainMenuSceneName : _rankingSceneName);
    }

    /// <summary>Returns from the difficulty screen to the god selection step.</summary>
    public IEnumerator<Wait> DifficultySelectionBackRoutine()
    {
        _characterSelection.ForceShowStep(SelectionStep.ChooseGodTrail);
        if (Screens.GetUI<UIDifficultySelection>(UIKey.DifficultySelection) is { } screen)
        {
            if (screen.IsShowing) screen.Hide();
            yield return Wait.Until(() => !screen.Visible);
        }

        ForgetChoices();
        MoveCamera(_godCameraPos);
        yield return Wait.Seconds(0.5f);
        _characterSelection.Show();
    }
}
