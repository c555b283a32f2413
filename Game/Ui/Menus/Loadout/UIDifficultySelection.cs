using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Presentation;

namespace Kelvara.Ui;

/// <summary>The last screen before a run: the chosen difficulty starts it.</summary>
public sealed class UIDifficultySelection : UICancelScreen
{
    const string RunScene = "Muspelheim";

    readonly List<UIDifficultySelectButton> buttons =
        [.. new[] { DifficultyLevel.Normal, DifficultyLevel.Hard, DifficultyLevel.Hell, DifficultyLevel.Ragnarok }.Select(level =>
            new UIDifficultySelectButton(level))];
    readonly TextButton backButton;
    readonly ScaleStep[] scaleSteps;
    readonly Element fireEffect = new Picture("fade_up") { Color = Style.Fire.Fade(0.55f) };
    readonly Element fireParticleEffect = new UIEmbers();
    readonly List<UIDifficultySelectButton> pendingUnlockButtons = [];
    DifficultyLevel selectedDifficultyLevel;
    bool isSubmitted;

    public UIDifficultySelection()
    {
        backButton = new("menu.back", BackActionProcess, action: "Cancel");
        scaleSteps = [.. buttons.Select((button, i) => new ScaleStep(button) { Start = 0.12f * i, Seconds = 0.45f })];
        Transition.Type = TransitionType.AlphaFade | TransitionType.FeedbackPlayer;
        Transition.Duration = 0.7f;
        Transition.FeedbackPlayer = Object.Add(new FeedbackPlayer([.. scaleSteps]));
        Add(new Backdrop(0.55f), fireEffect.Across(Bottom, 420), fireParticleEffect.Across(Bottom, 700),
            new ScreenFrame(
                Column(0, Label("menu.difficulty", Style.Title), new Picture("divider", 512, 40)).Pin(Top, 0, 26),
                Row(40, [.. buttons]).Pin(Centre, 0, 0),
                backButton.Pin(BottomLeft, 60, 30)));
    }

    /// <summary>Raised when the run has been set up and saved.</summary>
    public event Action<DifficultyLevel>? OnDifficultySelect;
    /// <summary>Raised just before a difficulty's unlock animation plays.</summary>
    public event Action<DifficultyLevel>? OnDifficultyUnlock;

    public string Id { get; set; } = Guid.NewGuid().ToString("D");
    public IReadOnlyList<UIDifficultySelectButton> Buttons => buttons;

    public void SelectLastUnlockedDifficulty()
    {
        if (buttons.FindLast(button => !button.IsLock) is { } last) Canvas?.Events.Select(last.Button);
    }

    void UpdateContent()
    {
        pendingUnlockButtons.Clear();
        var unlocked = GameCore.UnlockedContentData.DifficultyIds;
        foreach (var button in buttons)
        {
            var config = GameCore.GameConfig.GetDifficultyConfig(button.DifficultyLevel);
            button.SetUnlockConditionText(config.UnlockCondition?.GetUnlockConditionText() ?? "");
            if (!unlocked.Contains(config.Id) && config.TryToUnlock()) pendingUnlockButtons.Add(button);
            button.IsLock = !unlocked.Contains(config.Id);
        }
    }

    // ---- showing ----

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        isSubmitted = false;
        UpdateContent();
        First = buttons.FindLast(button => !button.IsLock)?.Button;
        foreach (var button in buttons)
        {
            button.HideInformation();
            button.SetInteractable(false);
            button.Alpha = 1;    // leaving during an unlock animation keeps the other banners hidden
            button.OnSubmitted -= OnSubmitDifficultyLevel;
            button.OnSubmitted += OnSubmitDifficultyLevel;
        }

        fireEffect.Visible = fireParticleEffect.Visible = true;
    }

    protected override void ExecuteAfterShowIsFinished()
    {
        base.ExecuteAfterShowIsFinished();
        foreach (var button in buttons) button.SetInteractable(!button.IsLock);
        SelectLastUnlockedDifficulty();
    }

    protected override void ExecuteBeforeHide()
    {
        base.ExecuteBeforeHide();
        foreach (var button in buttons) button.OnSubmitted -= OnSubmitDifficultyLevel;
        fireEffect.Visible = fireParticleEffect.Visible = false;
    }

    protected override IEnumerator<Wait> PlayTransitionRoutine(bool forward, float customDuration)
    {
        if (!forward) return Close();
        return pendingUnlockButtons.Count > 0 ? OpenWithUnlocks() : Open();
    }

    IEnumerator<Wait> Close()
    {
        yield return Wait.For(Transition.Play(false, TransitionType.AlphaFade, 0.75f));
        yield return Wait.For(Transition.Play(false, TransitionType.FeedbackPlayer, 0.5f));
    }

    IEnumerator<Wait> Open()
    {
        SelectLastUnlockedDifficulty();
        yield return Wait.For(base.PlayTransitionRoutine(true, -1));
    }

    /// <summary>Plays the unlock animation of each newly unlocked difficulty, then shows the other banners.</summary>
    IEnumerator<Wait> OpenWithUnlocks()
    {
        foreach (var button in buttons)
        {
            button.Alpha = pendingUnlockButtons.Contains(button) ? 1 : 0;
            button.Scale = Vector2.One;
        }

        yield return Wait.For(Transition.Play(true, TransitionType.AlphaFade, 0.5f));
        foreach (var button in pendingUnlockButtons.ToArray())
        {
            OnDifficultyUnlock?.Invoke(button.DifficultyLevel);
            yield return Wait.For(button.PlayUnlockEffect());
        }

        foreach (var step in scaleSteps) step.IsActive = !pendingUnlockButtons.Contains(step.Target);
        foreach (var button in buttons) button.Alpha = 1;
        foreach (var step in scaleSteps) step.Rewind();
        yield return Wait.RealSeconds(0.2f);
        yield return Wait.For(Transition.Play(true, TransitionType.FeedbackPlayer, 1));
        SelectLastUnlockedDifficulty();
        foreach (var step in scaleSteps) step.IsActive = true;
    }

    protected override void SelectedLocaleChangedProcess(Locale locale)
    {
        base.SelectedLocaleChangedProcess(locale);
        UpdateContent();
    }

    // ---- the run ----

    void OnSubmitDifficultyLevel(DifficultyLevel level)
    {
        if (isSubmitted || !IsShowing) return;    // repeated clicks start only one run
        isSubmitted = true;
        ShakeController.WholeUIShake(0.2f, 7, 15, 90, snapping: false, fadeOut: true, ShakeMode.Harmonic, Ease.OutBack);
        selectedDifficultyLevel = level;
        RunStart.Prepare(level, StartRun);
    }

    void StartRun()
    {
        SaveRun();
        Hide();
        OnDifficultySelect?.Invoke(selectedDifficultyLevel);
        SceneLoader.Instance.Run(LoadRunScene());    // this screen is switched off before the load begins
    }

    void SaveRun()
    {
        var run = GameCore.SaveLoadSystem.TempRunProgression!;
        run.IsCompleted = false;
        run.DifficultyLevel = selectedDifficultyLevel;
        run.CurrentFloor = GameCore.CurrentFloor;
        run.IsCompletedChamber = false;
        run.PlayerData = GameCore.PlayerData.ToDTO();
        GameCore.SaveLoadSystem.SaveGame(true);
    }

    IEnumerator<Wait> LoadRunScene()
    {
        yield return Wait.Seconds(0.5f);
        yield return Wait.Until(() => !this.IsAlive() || !Visible);
        SceneLoader.Instance.LoadScene(RunScene, hideLoadingScreen: false, endProgress: 0.5f);
    }

    // ---- back ----

    protected override void BackActionProcess()
    {
        if (isSubmitted || !IsShowing) return;
        base.BackActionProcess();
        if (GameCore.CurrentSceneManager.Alive() is SceneManagerCharSelection loadout) loadout.Run(loadout.DifficultySelectionBackRoutine());
    }

    /// <summary>Scales a banner up to its full size.</summary>
    sealed class ScaleStep(UIDifficultySelectButton target) : FeedbackStep
    {
        public UIDifficultySelectButton Target => target;
        public bool IsActive { get; set; } = true;

        public void Rewind() => Show(0);

        protected override void Show(float share)
        {
            if (IsActive) target.Scale = new(Eases.Apply(Ease.OutBack, share));
        }
    }
}
