using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Gods;
using static Kelvara.Ui.UIPoolingManager;

namespace Kelvara.Ui;

/// <summary>The screen that lists the player's fates by god. For the run's own god it also shows the skill levels.</summary>
public sealed class UIGodAndFateInfoPanel : UICancelScreen
{
    const float ChosenSize = 120, OtherSize = 80, CardWidth = 500;

    static readonly Curve _backgroundMoveCurve = new(new CurveKey(0, 0), new CurveKey(1, 1));
    static readonly Curve _godListShowCurv = new(new CurveKey(0, 0), new CurveKey(0.3f, 1.2f),
        new CurveKey(0.5f, 0.8f), new CurveKey(0.7f, 1.05f), new CurveKey(1, 1));

    readonly Picture _backgroundRectTransform = new Picture("fill") { Color = Style.Violet.Fade(0.4f) }.Across(Centre, 140, 354);
    readonly Element _godContainer = new Element(new LineLayout(Axis.Horizontal, spacing: 18)).Pin(Centre, 0, 354).Height(140);
    readonly UISlotButtonGodsTrail _godSlot = new(220) { IsCanSubmit = false };
    readonly Text _godName = Value(Style.Subtitle), _bonusStatText = Value(Style.Strong);
    readonly TextButton _fateButton, _resonanceButton, _backButton;
    readonly UITransitionController _leftTransition, _rightTransition;
    readonly Element leftPanel, rightPanel, _selectedFateContianer = new(new GridLayout(2, CardWidth, 160, 12));
    readonly ScrollView _selectedFateScrollRect;
    readonly List<UIResonanceInfo> _resonanceInfos = [new(), new(), new()];
    readonly Element _resonanceObject;
    readonly PoolingObject _poolingObject = new();
    readonly List<UISlotButton> _godButtons = [];
    UISlotButton? _selectedSlot;
    GodsTrailsSO? shownGod;
    GodType _firstDisplayGodType;
    Routine? _displayGodRoutine;
    bool _isFinishShowGodList, _isHiding;
    int _inputScrollDirection;      // 0: not scrolling

    public UIGodAndFateInfoPanel()
    {
        _godSlot.Area.Navigation = UiNavigation.None;
        _fateButton = new TextButton("general.fates", OnSubmitFateButton).Size(320, 64);
        _resonanceButton = new TextButton("general.resonanceLevel", OnSubmitResonanceButton).Size(320, 64);
        _backButton = new TextButton("general.back", BackActionProcess, action: "Cancel").Size(320, 64);
        _selectedFateScrollRect = Widgets.Scroll(_selectedFateContianer);
        _resonanceObject = new Element(new LineLayout(Axis.Vertical, spacing: 22) { Stretch = true, Spread = Spread.Start },
            Label("general.bonusStats", Style.Heading), _bonusStatText, new Picture("divider") { Alpha = 0.7f }.Height(30)).Stretch(24, 0, 24, 0);
        foreach (var row in _resonanceInfos) _resonanceObject.Add(row);
        leftPanel = new KnotPanel(null, Row(0, _godSlot), _godName.Aligned(TextAlign.Centre), Gap(), Column(14, _fateButton, _resonanceButton, _backButton))
            .Size(430, 700).Pin(Centre, -555, -110);
        rightPanel = new KnotPanel(null, Layered(_selectedFateScrollRect.Stretch(), _resonanceObject.Hidden()).Grow()).Size(1090, 700).Pin(Centre, 225, -110);
        _leftTransition = leftPanel.Object.Add(new UITransitionController());
        _rightTransition = rightPanel.Object.Add(new UITransitionController());
        Add(new Backdrop(0.94f), new TitleShade(solid: 200, fading: 200),
            Label("general.godsAndFates", Style.Title).Pin(Centre, 0, 482), _backgroundRectTransform, leftPanel, rightPanel, _godContainer);
    }

    static float _backgroundMoveDuration => 0.1f;

    /// <summary>Sets the god that is selected when the screen opens.</summary>
    public void SetFirstInfoToDisplay(GodType godType) => _firstDisplayGodType = godType;

    // ---- showing and hiding ----
    public override void Show(Action? onDone)
    {
        if (!IsShowing) base.Show(onDone);
    }

    public override void Hide(Action? onDone)
    {
        if (_isHiding) onDone?.Invoke();
        else base.Hide(onDone);
    }

    protected override void ResetShowState()
    {
        base.ResetShowState();
        StopAnimations();
    }

    protected override void ResetHideState()
    {
        base.ResetHideState();
        StopAnimations();
    }

    protected override IEnumerator<Wait> ShowRoutine(Action? onDone)
    {
        yield return Wait.For(base.ShowRoutine(onDone));
        yield return Wait.For(PanelAnimationRoutine(forward: true));
        _isFinishShowGodList = true;
    }

    protected override IEnumerator<Wait> HideRoutine(Action? onDone)
    {
        yield return Wait.For(PanelAnimationRoutine(forward: false));
        yield return Wait.For(base.HideRoutine(onDone));
    }

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        StopAnimations();
        MoveBar(0);
        leftPanel.Alpha = rightPanel.Alpha = 0;
        _isFinishShowGodList = _isHiding = false;
        _inputScrollDirection = 0;
        SetGodList();
        _selectedSlot = _godButtons.Find(icon => icon.GetSlotData() is GodsTrailsSO god && god.GodType == _firstDisplayGodType)
            ?? _godButtons.Find(static icon => icon.GetSlotData() is GodsTrailsSO);
        First = _selectedSlot?.Area ?? (Selectable)_backButton;
        _fateButton.Visible = _selectedSlot != null;
        if (_selectedSlot != null)
        {
            _selectedSlot.OnSubmit();
            return;
        }

        ReturnAllPoolingObjects();
        _godSlot.ClearSlot();
        _godName.Value = LocalizeManager.Get("general.noFates");
        _resonanceButton.Visible = false;
        ShowPage(isFates: true);
    }

    protected override void ExecuteBeforeHide()
    {
        base.ExecuteBeforeHide();
        _isHiding = true;
        _inputScrollDirection = 0;
    }

    protected override void ExecuteAfterHideIsFinished()
    {
        base.ExecuteAfterHideIsFinished();
        _isHiding = false;
        ResetGodList();
    }

    protected override void EnableUIAction()
    {
        base.EnableUIAction();
        if (_input != null) _input.OnVerticalScrollingActionUI += VerticalScrollingActionProcess;
    }

    protected override void DisableUIAction()
    {
        base.DisableUIAction();
        if (_input != null) _input.OnVerticalScrollingActionUI -= VerticalScrollingActionProcess;
    }

    protected override void SelectedLocaleChangedProcess(Locale locale)
    {
        if (shownGod != null && _selectedSlot != null) SetData(shownGod);
    }

    void VerticalScrollingActionProcess(InputContext context)
    {
        if (context.IsPerformed) _inputScrollDirection = MathF.Sign(context.Axis);
    }

    protected override void OnFrame()
    {
        if (_inputScrollDirection != 0 && _selectedFateScrollRect.Visible)
            _selectedFateScrollRect.Velocity = new(0, _selectedFateScrollRect.Sensitivity * _inputScrollDirection * 100);
    }

    // ---- the row of gods ----
    void SetGodList()
    {
        ResetGodList();
        foreach (var (type, fates) in UIStatPanel.GodsByImportance())
        {
            if (UICanvasManager.Instance.PoolingManager.GetPoolingObject(ElementType.SlotButtonGodsTrail) is not UISlotButton icon) continue;
            icon.SetSlotDataWithAmount(GodTrailsManager.GetGodsTrailData(type), fates.Count, null, null);
            _godContainer.Add(icon);
            icon.Object.SiblingIndex = int.MaxValue;
            _godButtons.Add(icon);
            icon.AdjustObjectSize(0, 0);
            icon.Visible = true;
            icon.OnButtonSubmit += OnSubmitGodButton;
        }
    }

    void ResetGodList()
    {
        _displayGodRoutine?.Stop();
        foreach (var icon in _godButtons)
        {
            icon.OnButtonSubmit -= OnSubmitGodButton;
            UICanvasManager.Instance.PoolingManager.ReturnToPool(icon);
        }

        _godButtons.Clear();
    }

    void OnSubmitGodButton(UISlotButton button)
    {
        if (button.GetSlotData() is not GodsTrailsSO god) return;
        if (_isFinishShowGodList)
        {
            foreach (var icon in _godButtons) icon.AdjustObjectSize(icon == button ? ChosenSize : OtherSize, icon == button ? ChosenSize : OtherSize);
        }

        ShowPage(isFates: true);
        SetData(god);
    }

    // ---- one god ----
    public void SetData(GodsTrailsSO? godData)
    {
        if (godData == null)
        {
            Log.Error("No data to set to info panel.");
            return;
        }

        shownGod = godData;
        _resonanceButton.Visible = godData.GodType == GodTrailsManager.GodActive()?.GodType;
        _godSlot.SetSlotData(godData);
        SetFateData(godData);
        UserInterfaceInfoCreator.UpdateGodsTrailsInfoUI(godData, new()
        {
            NameText = _godName,
            BonusStatText = _bonusStatText,
            ResonanceInfos = _resonanceInfos,
        });
    }

    void SetFateData(GodsTrailsSO god)
    {
        ReturnAllPoolingObjects();
        _selectedFateScrollRect.Position = 1;
        if (!FateManager.GetFateActive.TryGetValue(god.GodType, out var fates)) return;
        if (fates.Count == 0) Log.Error("No active fate's flavor to display.");
        UISelectedFateInfoPanel.Fill(_selectedFateContianer, _poolingObject, god, fates);
        UISelectedFateInfo.Arrange(_selectedFateContianer, 2, CardWidth);
    }

    public void ReturnAllPoolingObjects() => _poolingObject.SetObjectsActive(false);

    void OnSubmitFateButton() => ShowPage(isFates: true);
    void OnSubmitResonanceButton() => ShowPage(isFates: false);

    void ShowPage(bool isFates)
    {
        _selectedFateScrollRect.Visible = isFates;
        _resonanceObject.Visible = !isFates;
        _fateButton.Sprite = isFates ? Art.ButtonGold : Art.Button;
        _resonanceButton.Sprite = isFates ? Art.Button : Art.ButtonGold;
    }

    // ---- transitions: a bar slides in, the panels fade, the gods pop up one by one ----
    IEnumerator<Wait> PanelAnimationRoutine(bool forward)
    {
        _displayGodRoutine?.Stop();
        _displayGodRoutine = Run(DisplayGodRoutine(forward));
        if (forward) yield return Wait.For(MoveBackground(forward));
        yield return Wait.For((forward ? _leftTransition : _rightTransition).Play(forward, -1));
        yield return Wait.For((forward ? _rightTransition : _leftTransition).Play(forward, -1));
        if (!forward) yield return Wait.For(MoveBackground(forward));
    }

    IEnumerator<Wait> MoveBackground(bool forward)
    {
        for (float t = 0; t < _backgroundMoveDuration; t += Time.RealDelta)
        {
            float share = Math.Clamp(_backgroundMoveCurve.At(t / _backgroundMoveDuration), 0, 1);
            MoveBar(forward ? share : 1 - share);
            yield return Wait.Frame;
        }

        MoveBar(forward ? 1 : 0);
    }

    /// <summary>Positions the bar: 0 is off the left of the screen, 1 is behind the god icons.</summary>
    void MoveBar(float share) =>
        _backgroundRectTransform.AnchoredPosition = _backgroundRectTransform.AnchoredPosition with { X = -(Canvas?.Size.X ?? 1920) * (1 - share) };

    IEnumerator<Wait> DisplayGodRoutine(bool forward)
    {
        var icons = _godButtons.ToArray();
        float seconds = _backgroundMoveDuration / Math.Max(1, icons.Length);
        foreach (var icon in icons)
        {
            float full = icon == _selectedSlot ? ChosenSize : OtherSize, from = forward ? 0 : full, to = full - from;
            for (float t = 0; t < seconds; t += Time.RealDelta)
            {
                float size = from + (to - from) * Math.Clamp(_godListShowCurv.At(t / seconds), 0, 1);
                icon.AdjustObjectSize(size, size);
                yield return Wait.Frame;
            }

            icon.AdjustObjectSize(to, to);
            yield return Wait.Frame;
            if (!forward) icon.Visible = false;
        }
    }

    void StopAnimations()
    {
        _displayGodRoutine?.Stop();
        Transition.Stop();
        _leftTransition.Stop();
        _rightTransition.Stop();
    }
}
