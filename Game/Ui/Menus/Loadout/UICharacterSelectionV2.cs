using Kelvara.Audio;
using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Persistence;

namespace Kelvara.Ui;

/// <summary>The loadout: the player picks a character, a weapon and a god for the next run, step by step.</summary>
public sealed class UICharacterSelectionV2 : UIBehaviourInputAction, IBind<CurrencyData>, IPointerDown, IPointerUp
{
    public enum SelectionStep { ShowSummary = 0, ChooseCharacter = 1, ChooseWeapon = 2, ChooseGodTrail = 3 }

    const float TitleSeconds = 0.3f, InformationWidth = 540;

    static readonly SelectionStep[] selectionStep = [SelectionStep.ShowSummary, SelectionStep.ChooseCharacter, SelectionStep.ChooseWeapon, SelectionStep.ChooseGodTrail];

    readonly Text titleText = Value(Style.Title).Aligned(TextAlign.Centre);
    readonly Element body, title;    // body: all but the upgrades
    readonly FeedbackPlayer titleFeedback;
    readonly UILoadoutInformationPanel loadoutInformationPanel = new(InformationWidth);
    readonly UILoadoutElementSelectionPanel elementSelectionPanel = new();
    readonly UILoadoutSummaryPanel loadoutSummaryPanel = new();
    readonly Element normalShortcutKey, summaryShortcutKey;
    readonly TextButton upgradeButton, continueButton, backButton;
    readonly Text fertilizer = Value(Style.Price);
    readonly IconButton fertilizerPageButton;
    readonly UIUpgradePermaStat upgradePermaPanel = new();
    readonly Picture upgradeButtonEffect = new("glow") { Color = Style.Flame.Fade(0.55f), Floats = true };
    readonly BindWrapper<ISaveable, CurrencyData> bindWrapperCurrencyData;
    int currentStepIndex;
    SelectionStep currentStep, forceStep;
    bool forceShowStep, isShopRequested;
    UISlotButton? cacheSelectedSlot;
    Routine? fakeHide;

    public UICharacterSelectionV2()
    {
        bindWrapperCurrencyData = new(this);
        IsTarget = true;    // where nothing else is, the pointer turns the model
        _preventDisableOnHide = true;    // until the title has left as well
        upgradeButton = new TextButton("menu.upgrades", ShowUpgrades).Size(290, 72);
        upgradeButton.Add(upgradeButtonEffect.Stretch(-70, -60, -70, -60));
        upgradeButtonEffect.Object.SiblingIndex = 0;
        continueButton = new("menu.continue", ContinueProcess, action: "Confirm", gold: true);
        backButton = new("menu.back", BackActionProcess, action: "Cancel");
        fertilizerPageButton = new("g_plus", ShowFertilizerPage, size: 56);
        normalShortcutKey = Hints(("Submit", "menu.hint_choose"), ("Rotate", "menu.hint_rotate"));
        summaryShortcutKey = Hints(("Submit", "menu.hint_change"));

        title = Column(0, titleText, new Picture("divider", 512, 40));
        titleFeedback = title.Object.Add(new FeedbackPlayer(new MoveStep(share => (title.Scale, title.Alpha) = (new(1, 0.6f + 0.4f * share), share), Ease.OutCubic) { Seconds = TitleSeconds }) { Unscaled = true });
        title.Object.Add(new UITitleBaseSoundEventListener(titleFeedback));
        body = Layered(new Picture("vignette") { Color = Style.Ink.Fade(0.8f) }.Stretch(),
            new Picture("fade_up") { Color = Style.Ink.Fade(0.85f) }.Across(Bottom, 220),
            title.Pin(Top, 0, 26),
            Tall(elementSelectionPanel, Left, 500), Tall(loadoutInformationPanel, Right, InformationWidth), loadoutSummaryPanel.Stretch(),
            Row(12, new Picture(Art.Well) { BorderScale = 0.8f }.Size(230, 56).With(Row(8, Icon("GameInfo_Fertilizer", 38), fertilizer).Pin(Centre)), fertilizerPageButton).Pin(TopRight, 60, 36),
            backButton.Pin(BottomLeft, 60, 30), normalShortcutKey.Pin(Bottom, -40, 44), summaryShortcutKey.Pin(Bottom, -40, 44),
            Row(24, upgradeButton, continueButton).Pin(BottomRight, 60, 30)).Stretch();
        Add(body, upgradePermaPanel.Stretch());
        loadoutSummaryPanel.StartHidden();
        elementSelectionPanel.StartHidden();
        upgradePermaPanel.StartHidden();
    }

    // With the name of the element's model.
    public event Action<string>? OnSelectedCharacter;
    public event Action<string>? OnSelectedWeapon;
    public event Action<string>? OnSelectedGodTrail;
    /// <summary>The summary is about to show.</summary>
    public event Action? OnShowSummary;
    /// <summary>The list comes or goes.</summary>
    public event Action<bool>? OnChangeDisplaying;
    public event Action<float>? OnRotate;
    public event Action<Vector2>? OnMouseDelta;
    public event Action<bool>? OnMousePressed;
    /// <summary>The loadout of the run is set.</summary>
    public event Action? OnSubmitted;
    /// <summary>One step further, with more to choose.</summary>
    public event Action? OnSubmittedNext;

    public string Id { get; set; } = Guid.NewGuid().ToString("D");
    public SelectionStep CurrentStep => currentStep;
    public UILoadoutElementSelectionPanel ElementSelectionPanel => elementSelectionPanel;
    public UIUpgradePermaStat UpgradePermaPanel => upgradePermaPanel;

    static CoreGameManager Core => CoreGameManager.Instance;
    static bool IsRanked => Core.CurrentGameMode == GameMode.Rank;

    /// <summary>From below the title down to the buttons.</summary>
    static T Tall<T>(T panel, Vector2 side, float width) where T : Element
    {
        panel.Pin(side, 60);
        (panel.AnchorMin, panel.AnchorMax) = (new(side.X, 0), new(side.X, 1));
        (panel.OffsetMin, panel.OffsetMax) = (panel.OffsetMin with { Y = 128 }, panel.OffsetMax with { Y = -120 });
        panel.SizeDelta = panel.SizeDelta with { X = width };
        return panel;
    }

    static Element Hints(params ReadOnlySpan<(string Action, string Key)> hints)
    {
        var row = Row(14);
        foreach (var (action, key) in hints) row.Add(new KeyHint(action, 40), Label(key, Style.Small with { Size = 20 }), Gap(10));
        return row;
    }

    // ---- steps ----

    /// <summary>Where the next show begins.</summary>
    public void ForceShowStep(SelectionStep step) => (forceShowStep, forceStep) = (true, step);

    public void ClearData()
    {
        loadoutInformationPanel.ClearData();
        elementSelectionPanel.ClearData();
        loadoutSummaryPanel.ClearData();
        forceShowStep = false;
    }

    void UpdateSelectionStep(SelectionStep step)
    {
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
        OnChangeDisplaying?.Invoke(on);
        normalShortcutKey.Visible = loadoutInformationPanel.Visible = on;
        if (on) elementSelectionPanel.Show();
        else elementSelectionPanel.Hide();
    }

    void SelectElementKind(SelectionStep step)
    {
        if (step is not (SelectionStep.ChooseCharacter or SelectionStep.ChooseWeapon or SelectionStep.ChooseGodTrail)) Log.Error("Invalid selection step.");
        (currentStepIndex, var kind) = step switch
        {
            SelectionStep.ChooseGodTrail => (3, PlayerLoadout.GodsTrails),
            SelectionStep.ChooseWeapon => (2, PlayerLoadout.Weapon),
            _ => (1, PlayerLoadout.Character),
        };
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

    void SelectSlot(UISlotButton slot)
    {
        cacheSelectedSlot = slot;
        switch (slot.GetSlotData())
        {
            case PlayerCharacterConfigSO character: OnSelectedCharacter?.Invoke(character.Model); break;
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

    // ---- on and back ----

    /// <summary>Not while it is leaving, or gives way to upgrades and shop.</summary>
    bool TakesChoices => IsShowing && body.Interactable;

    void ContinueProcess()
    {
        if (!TakesChoices) return;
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

        // ORDER: the player first: setting it up clears the weapon.
        World.Preferences.Set(RecentLoadout.CharacterKey, character.CharacterId);
        World.Preferences.Set(RecentLoadout.WeaponKey, weapon.ItemID);
        World.Preferences.Set(RecentLoadout.GodKey, god.GodId);
        Core.PlayerData.Initialize(character);
        Core.AbilityManager.AddWeapon(weapon);
        ActionManager.OnGodSelection?.Invoke(god.GodType);
        Core.PlayerData.ResultGameData.SetSelectCharacterDataLog(character.CharacterId, weapon.ItemID, god.GodId);
        OnSubmitted?.Invoke();
    }

    protected override void BackActionProcess()
    {
        if (!TakesChoices) return;
        if (currentStepIndex < 2) base.BackActionProcess();
        else UpdateSelectionStep(selectionStep[--currentStepIndex]);
    }

    // ---- upgrades and shop ----

    void ShowUpgrades() => upgradePermaPanel.Show();

    void GiveWayToUpgrades()
    {
        body.Interactable = false;
        body.FadeTo(0, 0.2f).Unscaled();
    }

    void ReturnFromUpgrades()
    {
        if (upgradePermaPanel.IsOpeningShop) return;
        ShowBody();
        UpdateUpgradeEffect();
    }

    void ShowBody()
    {
        body.Interactable = true;
        body.FadeTo(1, 0.2f).Unscaled();
    }

    void UpdateUpgradeEffect() => upgradeButtonEffect.Visible = upgradePermaPanel.MinUpgradeCost <= Core.CurrencyData.fertilizer;

    void ShowFertilizerPage()
    {
        isShopRequested = true;
        Hide();
    }

    void ReturnFromShop()
    {
        // Also hidden when the scene is left from there.
        if (!SceneLoader.hasInstance || !SceneLoader.Instance.IsLoading) Show();
    }

    void ForgetShop()
    {
        if (UICanvasManager.hasInstance && UICanvasManager.Instance.GetUI<UIGameShop>(UIKey.GameShop) is { } shop) shop.OnHide -= ReturnFromShop;
    }

    public void Bind(CurrencyData data) => fertilizer.Value = data.fertilizer.Value.ToString("0", Locales.Selected.Culture);

    // ---- showing ----

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        upgradeButton.Visible = !IsRanked;
        Listen(false);
        Listen(true);
        OnChangeDisplaying?.Invoke(true);
        Bind(Core.CurrencyData);
        upgradePermaPanel.Bind(Core.PermaStatData);
        isShopRequested = false;
        upgradePermaPanel.Hide();
        ShowBody();
        UpdateUpgradeEffect();

        if (forceShowStep) currentStepIndex = (int)forceStep;
        else currentStepIndex = SceneLoader.hasInstance && SceneLoader.Instance.PreviousSceneName == "MainMenu" ? 1 : 0;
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
        Listen(false);
        OnChangeDisplaying?.Invoke(false);
        ShowSummaryPanel(false);
        elementSelectionPanel.Hide();
        upgradePermaPanel.Hide();
        upgradeButtonEffect.Visible = false;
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

    protected override void OnDestroy()
    {
        Listen(false);
        base.OnDestroy();
    }

    void Listen(bool on)
    {
        ForgetShop();
        elementSelectionPanel.OnSlotSelected -= SelectSlot;
        elementSelectionPanel.OnUnlockInfoPanelShown -= ShowLockedInfo;
        elementSelectionPanel.OnUnlockInfoPanelHidden -= ShowCurrentInfo;
        upgradePermaPanel.OnExecuteBeforeShow -= GiveWayToUpgrades;
        upgradePermaPanel.OnExecuteBeforeHide -= ReturnFromUpgrades;
        if (CoreGameManager.hasInstance) Core.SaveLoadSystem.UnregisterBinding(bindWrapperCurrencyData);
        if (!on) return;

        elementSelectionPanel.OnSlotSelected += SelectSlot;
        elementSelectionPanel.OnUnlockInfoPanelShown += ShowLockedInfo;
        elementSelectionPanel.OnUnlockInfoPanelHidden += ShowCurrentInfo;
        upgradePermaPanel.OnExecuteBeforeShow += GiveWayToUpgrades;
        upgradePermaPanel.OnExecuteBeforeHide += ReturnFromUpgrades;
        Core.SaveLoadSystem.RegisterBinding(bindWrapperCurrencyData);
    }

    protected override void SetDefaultEventSystemSelectedObject()
    {
        if (elementSelectionPanel.IsShowing) elementSelectionPanel.SelectCurrentLoadoutElement();
        else base.SetDefaultEventSystemSelectedObject();
    }

    public override void RegisterNavigation()
    {
        base.RegisterNavigation();
        upgradePermaPanel.RegisterNavigation();
        ForgetNavigation(upgradePermaPanel.CacheNavigation.Keys);
    }

    protected override void SelectedLocaleChangedProcess(Locale locale)
    {
        base.SelectedLocaleChangedProcess(locale);
        SetStep(currentStep);
        elementSelectionPanel.UpdateOnLocaleChanged();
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

    public void OnPointerDown(UiEvent e) => OnMousePressed?.Invoke(true);
    public void OnPointerUp(UiEvent e) => OnMousePressed?.Invoke(false);

    protected override void EnableUIAction()
    {
        base.EnableUIAction();
        if (_input == null) return;
        _input.OnCancelActionUI += BackActionProcess;
        _input.OnRotateActionUI += RotateProcess;
        _input.OnDragActionUI += DragProcess;
        _input.OnFocusLoadoutElementActionUI += FocusElementProcess;
        _input.OnVerticalScrollingActionUI += ScrollProcess;
        _input.OnConfirmActionUI += ConfirmProcess;
    }

    protected override void DisableUIAction()
    {
        if (_input != null)
        {
            _input.OnCancelActionUI -= BackActionProcess;
            _input.OnRotateActionUI -= RotateProcess;
            _input.OnDragActionUI -= DragProcess;
            _input.OnFocusLoadoutElementActionUI -= FocusElementProcess;
            _input.OnVerticalScrollingActionUI -= ScrollProcess;
            _input.OnConfirmActionUI -= ConfirmProcess;
        }

        OnRotate?.Invoke(0);    // the release reaches another screen
        base.DisableUIAction();
    }

    void RotateProcess(InputContext context) => OnRotate?.Invoke(context.Axis);

    void DragProcess(InputContext context)
    {
        if (context.IsPerformed) OnMouseDelta?.Invoke(context.Value);
    }

    void FocusElementProcess(InputContext context)
    {
        if (context.IsPerformed) elementSelectionPanel.SelectCurrentLoadoutElement();
    }

    void ScrollProcess(InputContext context)
    {
        if (loadoutInformationPanel.Visible) loadoutInformationPanel.PerformedVerticalScrollingActionProcess(context);
        if (loadoutSummaryPanel.IsShowing) loadoutSummaryPanel.PerformedVerticalScrollingActionProcess(context);
    }

    void ConfirmProcess(InputContext context)
    {
        if (context.IsPerformed) ContinueProcess();
    }
}
