using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Gods;
using Kelvara.Player;
using static Kelvara.Ui.UIPoolingManager;

namespace Kelvara.Ui;

/// <summary>The player's stats in two lists, and the gods whose fates the player has.</summary>
public sealed class UIStatPanel : UIBehaviourCanvasGroup
{
    const string UI_STAT_NORMAL = "UI_Stat_Normal", UI_STAT_ADVANCE = "UI_Stat_Advance";
    const float GodsHeight = 104;
    const int GodsInOneRow = 4;
    const float ListWidth = 332, ListHeight = 512;      // holds either list without scrolling, except on touch screens

    static readonly CharacterStatType[] normalStatTypes =
    [
        CharacterStatType.MAX_HP, CharacterStatType.HP_REGENERATION, CharacterStatType.ARMOR, CharacterStatType.EVASION,
        CharacterStatType.LIFE_STEAL, CharacterStatType.PHYSICAL_DAMAGE, CharacterStatType.SPELL_DAMAGE, CharacterStatType.EXTRA_DAMAGE,
        CharacterStatType.ATTACK_SPEED, CharacterStatType.ATTACK_RANGE, CharacterStatType.CRIT_CHANCE, CharacterStatType.CRIT_DAMAGE,
        CharacterStatType.MOVEMENT_SPEED, CharacterStatType.PICKUP_RANGE, CharacterStatType.LUCK, CharacterStatType.REVIVALS,
    ];
    static readonly CharacterStatType[] advanceStatTypes =
    [
        CharacterStatType.IGNORE_ARMOR, CharacterStatType.TRAIL_PRAY, CharacterStatType.TRAIL_ECHO, CharacterStatType.BOUNCE,
        CharacterStatType.SPLIT_SHOT, CharacterStatType.KNOCKBACK_FORCE, CharacterStatType.DASH_CHARGE, CharacterStatType.DASH_COOLDOWN,
        CharacterStatType.DASH_RANGE, CharacterStatType.THORN, CharacterStatType.DAMAGE_NULLIFIER, CharacterStatType.HEAL_AMPLIFICATION,
        CharacterStatType.EXP_GAIN_RATE, CharacterStatType.NORSE_COIN_GAIN_RATE, CharacterStatType.DISCOUNT_ITEM_SHOP,
        CharacterStatType.ENEMY_AMOUNT, CharacterStatType.ENEMY_SPEED, CharacterStatType.ENEMY_HEALTH,
    ];

    readonly Element godIconContainer = new(), normalContainer = List(0), advanceContainer = List(0);
    readonly ScrollView normalStatObject, advanceStatObject;
    readonly MultiTargetButton normalButton, advanceButton;
    readonly Text normalText = Label("general.statsMain", Style.Number), advanceText = Label("general.statsSpecial", Style.Number);
    readonly PoolingObject _poolingObject = new();
    readonly Dictionary<CharacterStatType, UIItemStatButton> normalStatItems = [], advanceStatItems = [];
    readonly UIInfoPanelController infoPanelController;
    Routine? updateDataRoutine;
    InputManager? input;
    bool isSelectedNormalMenu = true;

    /// <param name="popupContainer">The screen's layer for tooltips, above all its panels.</param>
    public UIStatPanel(Element popupContainer)
    {
        infoPanelController = new(popupContainer);
        normalButton = Tab(normalText, OnClickNormalStat);
        advanceButton = Tab(advanceText, OnClickAdvanceStat);
        normalStatObject = Widgets.Scroll(normalContainer);
        advanceStatObject = Widgets.Scroll(advanceContainer);
        Object.Add(new TouchLayout(isTouched =>
        {
            float width = isTouched ? ListWidth - 16 : ListWidth;    // beside the scrollbar
            normalContainer.Width(width);
            advanceContainer.Width(width);
        }));
        this.Size(400, 820);
        var lists = new Element(null, normalStatObject.Stretch(), advanceStatObject.Stretch());
        Add(new KnotPanel("general.attributes", Row(0, godIconContainer).Height(GodsHeight), new Element(new LineLayout(Axis.Horizontal, spacing: 4),
            normalButton, advanceButton, new KeyHint("Toggle Stat Menu", 36)), lists.Grow()).Stretch());
    }

    public event Action? OnClickedNormalMenu;
    public event Action? OnClickedAdvanceMenu;

    /// <summary>The control at which keyboard and gamepad navigation enters the panel.</summary>
    public Selectable FirstSelectable => isSelectedNormalMenu ? normalButton : advanceButton;

    static MultiTargetButton Tab(Text text, Action click) =>
        new FramedButton(Art.Tab, click) { BorderScale = 0.8f }
            .Size(0, 44).Grow().With(text.Aligned(TextAlign.Centre).Stretch(8, 4, 8, 4));

    // ---- showing and hiding ----
    protected override void ExecuteBeforeShow()
    {
        UnregisterEvents();
        InitializeStatContainer(UI_STAT_NORMAL, normalContainer, normalStatTypes, normalStatItems);
        InitializeStatContainer(UI_STAT_ADVANCE, advanceContainer, advanceStatTypes, advanceStatItems);
        UpdateAllDisplayInfo();
        InitializeGodContainer();
        base.ExecuteBeforeShow();
        ShowMenu(isNormal: true);
        RegisterEvents();
    }

    protected override void ExecuteAfterHideIsFinished()
    {
        base.ExecuteAfterHideIsFinished();
        UnregisterEvents();
        updateDataRoutine?.Stop();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        UnregisterEvents();
        _poolingObject.WipePool();
    }

    protected override void SelectedLocaleChangedProcess(Locale locale) => UpdateAllDisplayInfo();

    /// <summary>Subscribes to the action that switches lists. The owning screen calls this when it gains the focus.</summary>
    public void EnableUIAction()
    {
        DisableUIAction();
        input = GameCore.InputManager;
        input.OnToggleStatMenuActionUI += ToggleStatMenuActionProcess;
    }

    public void DisableUIAction()
    {
        if (input != null) input.OnToggleStatMenuActionUI -= ToggleStatMenuActionProcess;
        input = null;
    }

    void RegisterEvents()
    {
        ActionManager.OnWeaponStatChange += UpdateDataOnStatChange;
        ActionManager.OnPlayerDataStatChange += UpdateDataOnStatChange;
        ActionManager.OnPlayerCharacterStatChange += UpdateDataOnStatChange;
        UICanvasManager.Instance.ClickFeedbackManager.OnPerformClick += OnPerformClickProcess;
    }

    void UnregisterEvents()
    {
        foreach (var row in normalStatItems.Values.Concat(advanceStatItems.Values))
        {
            row.OnStatSelect -= OnSelectionStatButton;
            row.OnStatDeselect -= OnDeselectionStatButton;
            infoPanelController.UnregisterInfoDisplayableObject(row);
        }

        normalStatItems.Clear();
        advanceStatItems.Clear();
        ActionManager.OnWeaponStatChange -= UpdateDataOnStatChange;
        ActionManager.OnPlayerDataStatChange -= UpdateDataOnStatChange;
        ActionManager.OnPlayerCharacterStatChange -= UpdateDataOnStatChange;
        ReturnGodIcons();
        if (UICanvasManager.hasInstance) UICanvasManager.Instance.ClickFeedbackManager.OnPerformClick -= OnPerformClickProcess;
    }

    // ---- the two lists ----
    public void OnClickNormalStat()
    {
        ShowMenu(isNormal: true);
        OnClickedNormalMenu?.Invoke();
    }

    public void OnClickAdvanceStat()
    {
        ShowMenu(isNormal: false);
        OnClickedAdvanceMenu?.Invoke();
    }

    void ShowMenu(bool isNormal)
    {
        isSelectedNormalMenu = normalStatObject.Visible = isNormal;
        advanceStatObject.Visible = !isNormal;
        ColorTab(normalButton, normalText, isOpen: isNormal);
        ColorTab(advanceButton, advanceText, isOpen: !isNormal);
        UpdateButtonNavigation();
    }

    static void ColorTab(MultiTargetButton tab, Text label, bool isOpen)
    {
        tab.Color = isOpen ? Style.OpenTab : Style.ClosedTab;
        label.Color = isOpen ? Style.Flame : Style.Ash;
    }

    void ToggleStatMenuActionProcess(InputContext context)
    {
        if (!context.IsPerformed || !normalButton.IsInteractable()) return;    // A question may lie over the panel.
        Canvas?.Events.Select(isSelectedNormalMenu ? advanceButton : normalButton);
        if (isSelectedNormalMenu) OnClickAdvanceStat();
        else OnClickNormalStat();
    }

    void InitializeStatContainer(string poolName, Element container, CharacterStatType[] statTypes, Dictionary<CharacterStatType, UIItemStatButton> rows)
    {
        UserInterfaceInfoCreator.ReturnChildren(container);
        float height = MathF.Floor(ListHeight / statTypes.Length);
        foreach (var type in statTypes)
        {
            if (GameCore.PlayerData.GetStat(type) == null) continue;
            var row = _poolingObject.GetPoolingObject(MakeRow, poolName);
            container.Add(row);
            row.Object.SiblingIndex = int.MaxValue;
            row.IsStriped = rows.Count % 2 == 0;
            row.Visible = true;
            row.OnStatSelect += OnSelectionStatButton;
            row.OnStatDeselect += OnDeselectionStatButton;
            infoPanelController.RegisterInfoDisplayableObject(row);
            rows[type] = row;
        }

        UIItemStatButton MakeRow()
        {
            var row = new UIItemStatButton();
            row.Object.Add(new TouchLayout(isTouched => row.Height(isTouched ? TouchLayout.RowHeight : height)));
            return row;
        }
    }

    void UpdateDataOnStatChange(CharacterStatType type)
    {
        updateDataRoutine?.Stop();
        if (Object.ActiveInHierarchy) updateDataRoutine = Run(UpdateNextFrame());
    }

    IEnumerator<Wait> UpdateNextFrame()
    {
        yield return Wait.Frame;      // a new item changes many stats at once
        UpdateAllDisplayInfo();
    }

    public void UpdateAllDisplayInfo()
    {
        foreach (var (type, row) in normalStatItems) UpdateDisplayStatInfoByType(row, type);
        foreach (var (type, row) in advanceStatItems) UpdateDisplayStatInfoByType(row, type);
        UpdateButtonNavigation();
    }

    static void UpdateDisplayStatInfoByType(UIItemStatButton row, CharacterStatType type)
    {
        var player = GameCore.PlayerData;
        if (player.GetStat(type) is not { } stat) return;
        // In a fight the values come from the character, because they include temporary modifiers.
        var character = GameCore.CurrentGameController is { IsInGameplay: true } ? GameCore.Player : null;
        float normal = character?.GetStatValue(type) ?? player.GetStatByType(type, isClamped: false);
        float unstable = character?.GetUnstableStatValue(type) ?? player.GetUnstableStatByType(type, isClamped: false);
        row.SetData(type, normal, unstable, stat.modifierType, showClampedValue: true, isShowDecimal: false, UIItemStat.DisplayTypeOf(type));
        row.PlayAnimationOnValueChange();
    }

    void UpdateButtonNavigation()
    {
        var rows = isSelectedNormalMenu ? normalStatItems : advanceStatItems;
        normalButton.DownSelectable = advanceButton.DownSelectable = rows.Values.FirstOrDefault()?.Area;
    }

    // ---- gods ----
    public void InitializeGodContainer()
    {
        ReturnGodIcons();
        var gods = GodsByImportance();
        bool isOneRow = gods.Count <= GodsInOneRow;
        float size = isOneRow ? 76 : 54;
        godIconContainer.Layout = isOneRow
            ? new GridLayout(GodsInOneRow, size, size, spacing: 8)
            : new GridLayout((gods.Count + 1) / 2, size, size, spacing: 24) { RowSpacing = 4 };
        foreach (var (type, fates) in gods)
        {
            if (UICanvasManager.Instance.PoolingManager.GetPoolingObject(ElementType.SlotButtonGodsTrail) is not UISlotButtonGodsTrail icon) continue;
            icon.SetSlotDataWithAmount(GodTrailsManager.GetGodsTrailData(type), fates.Count, null, null);
            icon.AdjustObjectSize(size, size);
            godIconContainer.Add(icon);
            icon.Object.SiblingIndex = int.MaxValue;
            icon.Visible = true;
            icon.OnButtonSubmit += OnSubmitGodButton;
        }
    }

    /// <summary>Returns the gods whose fates the player has, the run's own god first.</summary>
    public static List<KeyValuePair<GodType, List<FateAbility>>> GodsByImportance()
    {
        var own = GodTrailsManager.GodActive()?.GodType;
        return [.. FateManager.GetFateActive.OrderBy(god => god.Key != own).ThenBy(god => god.Key)];
    }

    void ReturnGodIcons()
    {
        foreach (var child in godIconContainer.Object.Children.ToArray())
        {
            if (child.Placed is not UISlotButton icon) continue;
            icon.OnButtonSubmit -= OnSubmitGodButton;
            if (UICanvasManager.hasInstance) UICanvasManager.Instance.PoolingManager.ReturnToPool(icon);
        }
    }

    void OnSubmitGodButton(UISlotButton button)
    {
        if (button.GetSlotData() is not GodsTrailsSO god) return;
        UICanvasManager.Instance.EnsureUI<UIGodAndFateInfoPanel>(UIKey.GodAndFateInfoPanel, screen =>
        {
            if (!IsShowing) return;    // It was closed while the screen was being loaded.
            screen?.SetFirstInfoToDisplay(god.GodType);
            screen?.Show();
        });
    }

    // ---- highlighting the selected row ----
    void OnSelectionStatButton(UIItemStatButton row)
    {
        foreach (var other in (isSelectedNormalMenu ? normalStatItems : advanceStatItems).Values)
        {
            if (other == row) other.RevertToOriginalColor();
            else other.ApplyTintDarkColor();
        }
    }

    void OnDeselectionStatButton(UIItemStatButton row)
    {
        row.RevertToOriginalColor();
        if (Object.ActiveInHierarchy) Run(RevertUnlessAnotherRowIsSelected());
    }

    IEnumerator<Wait> RevertUnlessAnotherRowIsSelected()
    {
        yield return Wait.Frame;
        if (Canvas?.Events.Selected is { } selected && selected.Object.GetInParents<UIItemStatButton>() == null) RevertAll();
    }

    void OnPerformClickProcess(UIClickFeedbackManager.ClickState state, IReadOnlyList<Element> hits)
    {
        if (state == UIClickFeedbackManager.ClickState.Pressed && !hits.Any(static hit => hit.Object.GetInParents<UIItemStatButton>() != null)) RevertAll();
    }

    void RevertAll()
    {
        foreach (var row in normalStatItems.Values.Concat(advanceStatItems.Values)) row.RevertToOriginalColor();
    }
}
