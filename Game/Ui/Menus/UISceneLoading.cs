using Kelvara.Core;
using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>The loading screen for every change of scene and chamber. Its bar follows
/// the real progress smoothly, and two loads in a row can share it.</summary>
public sealed class UISceneLoading : UIBehaviourInputAction
{
    /// <summary>The looks of the screen: the full picture with tip and bar, a plain cover, the next chamber's icon, and the startup screen.</summary>
    public enum LoadingType { Main = 0, Sub = 1, SelectChamber = 2, Init = 3 }

    const float ProgressSeconds = 1, InitSeconds = 0.12f;

    readonly Element mainLoading, subLoading, chamberSelectLoading, initLoading;
    readonly UITransitionController mainLoadingTransitionController, subTransitionController, initLoadingTransitionController;
    readonly UIChamberTransitionController chamberSelectTransitionController;
    readonly Picture loadingImage = new() { PreserveAspect = true };
    readonly Text description = Value(Style.Offer).Wrapped().Aligned(TextAlign.Centre);
    readonly LoadingBar loadingSlider = new();
    Tween? progressTween;
    float currentProgress;
    float progressLerpMin, progressLerpMax = 1;    // the part of the bar that this load fills
    int currentDescriptionIndex = -1;

    public UISceneLoading()
    {
        var icon = new Picture("Icon_chamber_normal", 260).Pin(Centre);
        Add(mainLoading = MainLook(), subLoading = Cover(), chamberSelectLoading = Cover().With(Halo(520), icon), initLoading = InitLook());
        mainLoadingTransitionController = mainLoading.Object.Add(new UITransitionController { Duration = 0.25f });
        subTransitionController = subLoading.Object.Add(WithDissolve(new UITransitionController(), subLoading));
        chamberSelectTransitionController = chamberSelectLoading.Object.Add(WithDissolve(new UIChamberTransitionController(icon), chamberSelectLoading));
        initLoadingTransitionController = initLoading.Object.Add(new UITransitionController());
        mainLoading.Alpha = 0;
        initLoading.Alpha = 0;
        subLoading.Dissolve = 0;
        chamberSelectLoading.Dissolve = 0;
        Transition.Duration = 0.25f;
        SetLoadingType(LoadingType.Main);
    }

    public LoadingType loadingType { get; private set; }
    public LoadingType CurrentLoadingType => loadingType;

    public float CurrentProgress
    {
        get => currentProgress;
        set
        {
            currentProgress = Math.Clamp(value, 0, 1);
            loadingSlider.Show(float.Lerp(progressLerpMin, progressLerpMax, currentProgress));
        }
    }

    bool IsFullyShown => Alpha >= 1;

    /// <summary>Chooses the look. The node provides the icon of the SelectChamber look.</summary>
    public void SetLoadingType(LoadingType type, ChamberNode? node = null)
    {
        loadingType = type;
        mainLoading.Visible = type == LoadingType.Main;
        subLoading.Visible = type == LoadingType.Sub;
        chamberSelectLoading.Visible = type == LoadingType.SelectChamber;
        initLoading.Visible = type == LoadingType.Init;
        if (node != null) chamberSelectTransitionController.SetMapType(node.MapType);
    }

    // ---- progress ----

    /// <summary>Begins a load that fills this part of the bar.</summary>
    public void SetupProgression(float startProgress, float endProgress)
    {
        progressTween?.Stop();
        progressLerpMin = startProgress;
        progressLerpMax = endProgress;
        CurrentProgress = 0;
    }

    public void UpdateProgression(float progressValue, string status) => GlideTo(progressValue);

    public void FinishLoading() => GlideTo(1);

    void GlideTo(float end)
    {
        progressTween?.Stop();
        float start = currentProgress;
        progressTween = this.Animate(ProgressSeconds, share => CurrentProgress = float.Lerp(start, end, share)).Ease(Ease.OutQuad).Unscaled();
    }

    // ---- showing ----

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        if (loadingType == LoadingType.Main && Alpha <= 0)
        {
            ShowIllustration();
            currentDescriptionIndex = Effects.Random.Range(0, LocalizeKeys.General_LoadingDescriptions.Count);
            ShowTip();
            loadingSlider.Restart();
        }

        SetDefaultEventSystemSelectedObject();
    }

    protected override void ExecuteAfterHideIsFinished()
    {
        base.ExecuteAfterHideIsFinished();
        Alpha = 0;
        loadingImage.Sprite = null;
    }

    protected override void SelectedLocaleChangedProcess(Locale locale)
    {
        if (currentDescriptionIndex >= 0) ShowTip();
    }

    void ShowTip() => description.Value = LocalizeManager.Get(LocalizeKeys.General_LoadingDescriptions[currentDescriptionIndex]);

    void ShowIllustration()
    {
        var pictures = GameDataCenter.Assets.All<LoadingImageCollection>().SelectMany(c => c.ImageData).ToList();
        if (pictures.Count == 0) return;
        var chosen = pictures[Effects.Random.Range(0, pictures.Count)];
        loadingImage.Sprite = chosen.ImageReference;
        loadingImage.AnchoredPosition = chosen.PositionOffset;
        loadingImage.Scale = new(chosen.ScaleMultiplier);
    }

    // ---- transitions ----

    protected override IEnumerator<Wait> PlayTransitionRoutine(bool forward, float customDuration)
    {
        ActionManager.OnSceneTransition?.Invoke(loadingType, forward);
        if (forward && IsFullyShown) return AtOnce();
        return loadingType switch
        {
            LoadingType.Main => PlayMain(forward),
            LoadingType.Sub => PlayCover(subTransitionController, forward),
            LoadingType.SelectChamber => forward ? AnnounceChamber() : LeaveAnnouncement(),
            LoadingType.Init => PlayInit(forward),
            _ => base.PlayTransitionRoutine(forward, customDuration),
        };
    }

    static IEnumerator<Wait> AtOnce() { yield break; }

    IEnumerator<Wait> PlayMain(bool forward)
    {
        if (!forward) yield return Wait.For(mainLoadingTransitionController.Play(false, -1));
        yield return Wait.For(Transition.Play(forward, -1));
        if (forward) yield return Wait.For(mainLoadingTransitionController.Play(true, -1));
    }

    IEnumerator<Wait> PlayCover(UITransitionController cover, bool forward)
    {
        Alpha = 1;
        return cover.Play(forward, -1);
    }

    IEnumerator<Wait> AnnounceChamber()
    {
        yield return Wait.For(PlayCover(chamberSelectTransitionController, true));
        subTransitionController.SetShader(1);
    }

    IEnumerator<Wait> LeaveAnnouncement()
    {
        subLoading.Visible = true;
        chamberSelectLoading.Visible = false;
        yield return Wait.Frame;
        yield return Wait.For(subTransitionController.Play(false, -1));
        chamberSelectTransitionController.SetShader(0);
    }

    IEnumerator<Wait> PlayInit(bool forward)
    {
        if (forward) Run(initLoadingTransitionController.Play(true, InitSeconds));
        yield return Wait.For(Transition.Play(forward, InitSeconds));
        if (!forward) yield return Wait.For(initLoadingTransitionController.Play(false, 0.01f));
    }

    // ---- the looks ----

    Element MainLook() => new Element().Stretch().With(
        new Picture(Art.White) { Color = Style.Ink, IsTarget = true }.Stretch(),
        new Picture("glow") { Color = Style.Danger.Fade(0.16f) }.Size(2600, 1500).Pin(Centre, 0, 90),
        new Picture(Art.Knot) { BorderScale = 0.5f }.Size(1544, 804).Pin(Centre, 0, 96)
            .With(new Element { Clips = true }.Stretch(22, 22, 22, 22).With(loadingImage.Stretch())),
        description.Size(1500, 84).Pin(Centre, 0, -358),
        loadingSlider.Size(1200, 22).Pin(Centre, 0, -478));

    static Element Cover() =>
        new Element().Stretch().With(
            new Picture(Art.White) { Color = Style.Ink, IsTarget = true }.Stretch(),
            new Picture("vignette") { Color = Style.Black }.Stretch());

    static Element InitLook() => new Element().Stretch().With(
        new Picture(Art.White) { Color = Style.Ink, IsTarget = true }.Stretch(), Halo(420), new Picture("g_rune", 150) { Color = Style.Flame }.Pin(Centre));

    static Element Halo(float size) => new Element().Size(size, size).Pin(Centre).With(
        new Picture("glow") { Color = Style.Danger.Fade(0.35f) }.Stretch(-size / 3, -size / 3, -size / 3, -size / 3),
        new TurningRing { Color = Style.Gold }.Stretch());

    static T WithDissolve<T>(T controller, Element root) where T : UITransitionController
    {
        controller.Type = TransitionType.Shader;
        controller.Duration = 0.45f;
        controller.Images.Add(root);
        return controller;
    }
}

/// <summary>A ring of runes that turns while the game is busy.</summary>
sealed class TurningRing : Picture
{
    public TurningRing() => Sprite = "ring";

    protected override void OnFrame() => Turn -= Time.RealDelta * 24;
}

/// <summary>The loading screen's bar with a runner at its end.</summary>
sealed class LoadingBar : Picture
{
    readonly Picture fill = new Picture("fill") { Color = Style.Gold, FillMode = FillMode.Right }.Stretch(5, 5, 5, 6);
    readonly Picture runner = new("Icon_PC001", 64) { FillMode = FillMode.Disc };
    float time;

    public LoadingBar()
    {
        Sprite = Art.Bar;
        Add(fill, runner);
        Show(0);
    }

    public void Show(float share)
    {
        fill.Fill = share;
        runner.AnchorMin = runner.AnchorMax = new(share, 1);
    }

    public void Restart() => time = 0;

    protected override void OnFrame()
    {
        time += Time.RealDelta;
        runner.AnchoredPosition = new(0, -4 + MathF.Abs(MathF.Sin(time * 9)) * 10);
        runner.Turn = MathF.Sin(time * 9) * 7;
    }
}
