using Kelvara.Audio;
using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Gods;
using Kelvara.Items;

namespace Kelvara.Ui;

/// <summary>The loadout: the player picks a character, a weapon and a god for the next run, step by step.</summary>
public sealed class UICharacterSelectionV2 : UILoadoutScreen
{
    public enum SelectionStep { ShowSummary = 0, ChooseCharacter = 1, ChooseWeapon = 2, ChooseGodTrail = 3 }

    const float TitleSeconds = 0.3f, InformationWidth = 540;

    static readonly SelectionStep[] selectionStep =
    [
        SelectionStep.ShowSummary,
        SelectionStep.ChooseCharacter,
        SelectionStep.ChooseWeapon,
        SelectionStep.ChooseGodTrail,
    ];

    readonly Text titleText = Value(Style.Title).Aligned(TextAlign.Centre);
    readonly Element body, title;    // body is everything except the upgrades panel
    readonly FeedbackPlayer titleFeedback;
    readonly UILoadoutInformationPanel loadoutInformationPanel = new(InformationWidth);
    readonly UILoadoutSummaryPanel loadoutSummaryPanel = new();
    readonly Element normalShortcutKey, summaryShortcutKey;
    readonly TextButton continueButton;
    readonly IconButton fertilizerPageButton;

    int currentStepIndex;
    SelectionStep currentStep, forceStep;
    bool forceShowStep, isShopRequested;
    UISlotButton? cacheSelectedSlot;
    Routine? fakeHide;

    public UICharacterSelectionV2()
    {
        _preventDisableOnHide = true;    // stays active until the title has animated out
        continueButton = new("general.continue", ContinueProcess, action: "Confirm", gold: true);
        fertilizerPageButton = new("g_plus", ShowFertilizerPage, size: 56);
        normalShortcutKey = Hints(("Submit", "menu.hint_choose"), ("Rotate", "menu.hint_rotate"));
        summaryShortcutKey = Hints(("Submit", "menu.hint_change"));

        title = Column(0, titleText, new Picture("divider", 512, 40));
        var titleStep = new MoveStep(AnimateTitle, Ease.OutCubic) { Seconds = TitleSeconds };
        titleFeedback = title.Object.Add(new FeedbackPlayer(titleStep) { Unscaled = true });
        title.Object.Add(new UITitleBaseSoundEventListener(titleFeedback));
        body = Layered(new Picture("vignette") { Color = Style.Ink.Fade(0.8f) }.Stretch(),
            new Picture("fade_up") { Color = Style.Ink.Fade(0.85f) }.Across(Bottom, 220),
            title.Pin(Top, 0, 26),
            StretchSidePanel(elementSelectionPanel, Left, 500), StretchSidePanel(loadoutInformationPanel, Right, InformationWidth),
            loadoutSummaryPanel.Stretch(),
            Row(12, fertilizerCounter, fertilizerPageButton).Pin(TopRight, 60, 36),
            backButton.Pin(BottomLeft, 60, 30), normalShortcutKey.Pin(Bottom, -40, 44), summaryShortcutKey.Pin(Bottom, -40, 44),
            Row(24, upgradeButton, continueButton).Pin(BottomRight, 60, 30)).Stretch();
        Add(body, upgradePermaPanel.Stretch());
        loadoutSummaryPanel.StartHidden();
        elementSelectionPanel.StartHidden();
        upgradePermaPanel.StartHidden();
    }

    // These pass the name of the selected element's model.
    public event Action<string>? OnSelectedWeapon;
    public event Action<string>? OnSelectedGodTrail;
    /// <summary>Raised just before the summary is shown.</summary>
    public event Action? OnShowSummary;
    /// <summary>Raised when the run's loadout has been applied.</summary>
    public event Action? OnSubmitted;
    /// <summary>Raised when the player continues to the next selection step.</summary>
    public event Action? OnSubmittedNext;

    public SelectionStep CurrentStep => currentStep;
    public Selectable FertilizerButton => fertilizerPageButton;
    public UILoadoutElementSelectionPanel ElementSelectionPanel => elementSelectionPanel;
    public UIUpgradePermaStat UpgradePermaPanel => upgradePermaPanel;

    static bool IsRanked => GameCore.CurrentGameMode == GameMode.Rank;

    /// <summary>Stretches a side panel from below the title down to the buttons.</summary>
    static T StretchSidePanel<T>(T panel, Vector2 side, float width) where T : Element
    {
        panel.Pin(side, 60);
        panel.AnchorMin = new(side.X, 0);
        panel.AnchorMax = new(side.X, 1);
        panel.OffsetMin = panel.OffsetMin with { Y = 128 };
        panel.OffsetMax = panel.OffsetMax with { Y = -120 };
        panel.SizeDelta = panel.SizeDelta with { X = width };
        return panel;
    }

    void AnimateTitle(float share)
    {
        title.Scale = new(1, 0.6f + 0.4f * share);
        title.Alpha = share;
    }

    static Element Hints(params ReadOnlySpan<(string Action, string Key)> hints)
    {
        var row = Row(14);
        foreach (var (action, key) in hints)
        {
            var explanation = Label(key, Style.Flavour);
            row.Add(new KeyHint(action, 40, explanation), explanation, Gap(10));
        }
        return row;
    }

    // ---- steps ----

    /// <summary>Sets the step at which the screen opens the next time.</summary>
    public void ForceShowStep(SelectionStep step)
    {
        forceShowStep = true;
        forceStep = step;
    }

    public void ClearData()
    {
        loadoutInformationPanel.ClearData();
        elementSelectionPanel.ClearData();
        loadoutSummaryPanel.ClearData();
        forceShowStep = false;
    }

    void UpdateSelectionStep(SelectionStep step)
    {
        Canvas?.Events.IgnoreSecondClick();
        SetStep(step);
        switch (step)
        {
            case SelectionStep.ShowSummary:
                ShowSummaryPanel(true);
                ShowElementPanel(false);
                break;
            case SelectionStep.ChooseCharacter or SelectionStep.ChooseWeapon or SelectionStep.ChooseGodTrail:
                ShowSummaryPanel(false);
                ShowElementPanel(true);
                SelectElementKind(step);
                break;
            default:
                Log.Error("Invalid selection step.");
                break;
        }
    }

    void SetStep(SelectionStep step)
    {
        currentStep = step;
        titleText.Value = LocalizeManager.Get(step switch
        {
            SelectionStep.ShowSummary => "general.loadoutSummary",
            SelectionStep.ChooseWeapon => "general.weaponSelection",
            SelectionStep.ChooseGodTrail => "general.godTrailSelection",
            _ => "general.characterSelection",
        });
    }

    void ShowSummaryPanel(bool on)
    {
        summaryShortcutKey.Visible = on;
        loadoutSummaryPanel.OnSelectStep -= SelectCard;
        if (on)
        {
            OnShowSummary?.Invoke();
            loadoutSummaryPanel.Show();
            loadoutSummaryPanel.OnSelectStep += SelectCard;
            First = loadoutSummaryPanel.First;
        }
        else
        {
            loadoutSummaryPanel.Hide();
        }
    }

    void ShowElementPanel(bool on)
    {
        ChangeDisplaying(on);
        normalShortcutKey.Visible = loadoutInformationPanel.Visible = on;
        if (on) elementSelectionPanel.Show();
        else elementSelectionPanel.Hide();
    }

    void SelectElementKind(SelectionStep step)
    {
        if (step is not (SelectionStep.ChooseCharacter or SelectionStep.ChooseWeapon or SelectionStep.ChooseGodTrail)) Log.Error("Invalid selection step.");
        var (stepIndex, kind) = step switch
        {
            SelectionStep.ChooseGodTrail => (3, PlayerLoadout.GodsTrails),
            SelectionStep.ChooseWeapon => (2, PlayerLoadout.Weapon),
            _ => (1, PlayerLoadout.Character),
        };
        currentStepIndex = stepIndex;
        elementSelectionPanel.SetSelectedLoadout(kind);
        First = elementSelectionPanel.CurrentSlot?.Area;
        elementSelectionPanel.PlayAnimation();
        loadoutInformationPanel.PlayAnimation();
    }

    void SelectCard(SelectionStep step)
    {
        SetStep(step);
        ShowElementPanel(true);
        ShowSummaryPanel(false);
        SelectElementKind(step);
    }

    protected override void SelectSlot(UISlotButton slot)
    {
        cacheSelectedSlot = slot;
        base.SelectSlot(slot);
        switch (slot.GetSlotData())
        {
            case WeaponConfigSO weapon: OnSelectedWeapon?.Invoke(weapon.WeaponShowModel); break;
            case GodsTrailsSO god: OnSelectedGodTrail?.Invoke(god.ShowModel); break;
        }

        loadoutInformationPanel.SetData(slot, isLockedInfo: false);
    }

    void ShowLockedInfo(UISlotButton slot) => loadoutInformationPanel.SetData(slot, isLockedInfo: true);

    void ShowCurrentInfo()
    {
        if (IsShowing && CoreGameManager.hasInstance) loadoutInformationPanel.SetData(cacheSelectedSlot.Alive(), isLockedInfo: false);
    }

    // ---- continue and back ----

    /// <summary>False while the screen is closing, or is covered by the upgrades or the shop.</summary>
    bool AcceptsChoices => IsShowing && body.Interactable;

    void ContinueProcess()
    {
        if (!AcceptsChoices) return;
        if (currentStepIndex is 1 or 2)
        {
            UpdateSelectionStep(selectionStep[++currentStepIndex]);
            OnSubmittedNext?.Invoke();
            return;
        }

        Commit();
    }

    void Commit()
    {
        bool isList = currentStepIndex == 3;
        var character = (isList ? elementSelectionPanel.SelectedCharacter : null) ?? loadoutSummaryPanel.SelectedCharacter ?? RecentLoadout.Character;
        var weapon = (isList ? elementSelectionPanel.SelectedWeapon : null) ?? loadoutSummaryPanel.SelectedWeapon ?? RecentLoadout.Weapon;
        var god = (isList ? elementSelectionPanel.SelectedGodsTrails : null) ?? loadoutSummaryPanel.SelectedGodTrail ?? RecentLoadout.God;

        // ORDER: initialise the player before adding the weapon, because initialising clears the weapon.
        World.Preferences.Set(RecentLoadout.CharacterKey, character.CharacterId);
        World.Preferences.Set(RecentLoadout.WeaponKey, weapon.ItemID);
        World.Preferences.Set(RecentLoadout.GodKey, god.GodId);
        GameCore.PlayerData.Initialize(character);
        GameCore.AbilityManager.AddWeapon(weapon);
        ActionManager.OnGodSelection?.Invoke(god.GodType);
        GameCore.PlayerData.ResultGameData.SetSelectCharacterDataLog(character.CharacterId, weapon.ItemID, god.GodId);
        OnSubmitted?.Invoke();
    }

    protected override void BackActionProcess()
    {
        if (!AcceptsChoices) return;
        if (currentStepIndex < 2) base.BackActionProcess();
        else UpdateSelectionStep(selectionStep[--currentStepIndex]);
    }

    // ---- shop ----

    void ShowFertilizerPage()
    {
        isShopRequested = true;
        Hide();
    }

    void ReturnFromShop()
    {
        // The shop is also hidden when the scene is left from it. This screen must then stay closed.
        if (SceneLoader.hasInstance && SceneLoader.Instance.IsLoading) return;
        ForceShowStep(currentStep);
        Show();
    }

    void ForgetShop()
    {
        if (UICanvasManager.hasInstance && UICanvasManager.Instance.GetUI<UIGameShop>(UIKey.GameShop) is { } shop) shop.OnHide -= ReturnFromShop;
    }

    // ---- showing ----

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        upgradeButton.Visible = !IsRanked;
        isShopRequested = false;
        if (forceShowStep) currentStepIndex = (int)forceStep;
        else currentStepIndex = SceneLoader.hasInstance && SceneLoader.Instance.PreviousSceneName == GameScenes.MainMenu ? 1 : 0;
        forceShowStep = false;
        UpdateSelectionStep(selectionStep[currentStepIndex]);
        SetDefaultEventSystemSelectedObject();
    }

    protected override IEnumerator<Wait> ShowRoutine(Action? onDone)
    {
        yield return Wait.For(base.ShowRoutine(onDone));
        titleFeedback.Play();
    }

    protected override void ExecuteBeforeHide()
    {
        base.ExecuteBeforeHide();
        StopFakeRoutine();
        ShowSummaryPanel(false);
    }

    protected override IEnumerator<Wait> HideRoutine(Action? onDone)
    {
        titleFeedback.Play(forward: false);
        yield return Wait.For(base.HideRoutine(null));
        yield return Wait.RealSeconds(titleFeedback.TotalDuration);
        if (_ableToSetActive) Visible = false;
        onDone?.Invoke();
    }

    protected override void ExecuteAfterHideIsFinished()
    {
        base.ExecuteAfterHideIsFinished();
        if (!isShopRequested) return;
        isShopRequested = false;
        UICanvasManager.Instance.EnsureUI<UIGameShop>(UIKey.GameShop, shop =>
        {
            if (shop == null || !this.IsAlive()) return;
            ForgetShop();
            shop.Show(UIGameShop.ShopPage.Fertilizer);
            shop.OnHide += ReturnFromShop;
        });
    }

    protected override void Listen(bool on)
    {
        base.Listen(on);
        ForgetShop();
        elementSelectionPanel.OnUnlockInfoPanelShown -= ShowLockedInfo;
        elementSelectionPanel.OnUnlockInfoPanelHidden -= ShowCurrentInfo;
        if (!on) return;
        elementSelectionPanel.OnUnlockInfoPanelShown += ShowLockedInfo;
        elementSelectionPanel.OnUnlockInfoPanelHidden += ShowCurrentInfo;
    }

    protected override void ShowBody(bool on)
    {
        body.Interactable = on;
        body.FadeTo(on ? 1 : 0, 0.2f).Unscaled();
    }

    protected override void SetDefaultEventSystemSelectedObject()
    {
        if (elementSelectionPanel.IsShowing) elementSelectionPanel.SelectCurrentLoadoutElement();
        else base.SetDefaultEventSystemSelectedObject();
    }

    protected override void SelectedLocaleChangedProcess(Locale locale)
    {
        base.SelectedLocaleChangedProcess(locale);
        SetStep(currentStep);
        loadoutInformationPanel.SelectedLocaleChangedProcess();
    }

    // ---- the screen looks gone, but keeps the focus ----

    public void StartFakeHide() => PlayFakeHide(forward: false);
    public void StopFakeHide() => PlayFakeHide(forward: true);

    void PlayFakeHide(bool forward)
    {
        StopFakeRoutine();
        if (IsShowing) fakeHide = Run(PlayTransitionRoutine(forward, customDuration: -1));
    }

    void StopFakeRoutine()
    {
        fakeHide?.Stop();
        fakeHide = null;
    }

    // ---- input ----

    protected override void EnableUIAction()
    {
        base.EnableUIAction();
        if (_input == null) return;
        _input.OnVerticalScrollingActionUI += ScrollProcess;
        _input.OnSubmitActionUI += SubmitProcess;
    }

    protected override void DisableUIAction()
    {
        if (_input != null)
        {
            _input.OnVerticalScrollingActionUI -= ScrollProcess;
            _input.OnSubmitActionUI -= SubmitProcess;
        }

        base.DisableUIAction();
    }

    void ScrollProcess(InputContext context)
    {
        if (loadoutInformationPanel.Visible) loadoutInformationPanel.PerformedVerticalScrollingActionProcess(context);
        if (loadoutSummaryPanel.IsShowing) loadoutSummaryPanel.PerformedVerticalScrollingActionProcess(context);
    }

    /// <summary>Goes on when the player submits the element that is already chosen.</summary>
    void SubmitProcess(InputContext context)
    {
        if (context.IsPerformed && elementSelectionPanel is { IsShowing: true, CurrentSlot: { } slot } && Canvas?.Events.Selected == slot.Area) ContinueProcess();
    }

    protected override void ConfirmProcess(InputContext context)
    {
        if (context.IsPerformed) ContinueProcess();
    }
}
