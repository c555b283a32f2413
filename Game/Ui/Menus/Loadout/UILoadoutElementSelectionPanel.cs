using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Persistence;

namespace Kelvara.Ui;

/// <summary>The list from which the player picks one character, weapon or god. What has a price is unlocked by holding its slot.</summary>
public sealed class UILoadoutElementSelectionPanel : UIBehaviourCanvasGroup, IBind<UnlockedContentData>
{
    const string SlotKey = "UISlotButton_Submitable", GodSlotKey = "UISlotButtonGodsTrails_Submitable";
    const float SlotSize = 132, Space = 14, HeaderHeight = 146;
    const int Columns = 3;

    readonly Text textHeader = Value(Style.Heading).Aligned(TextAlign.Centre);
    readonly Element slotContainer = Grid(Columns, SlotSize, SlotSize, Space);
    readonly Element popupContainer = new Element().Stretch();
    readonly Picture frame;
    readonly PoolingObject poolingObject = new();
    readonly List<UISlotButton> slots = [];
    readonly UIInfoPanelController infoPanelController;
    readonly Choice[] choices;
    PlayerLoadout currentLoadout;
    HashSet<string> unlockedCharacters = [], unlockedWeapons = [], unlockedGods = [];    // the sets of the save itself, not copies

    public UILoadoutElementSelectionPanel()
    {
        infoPanelController = new(popupContainer);
        choices =
        [
            new(RecentLoadout.CharacterKey, () => GameDataCenter.CharacterConfigDatabase.GetAll(), () => unlockedCharacters,
                slot => OnCharacterUnlockStart?.Invoke(slot), slot => OnCharacterUnlockCanceled?.Invoke(slot)),
            new(RecentLoadout.WeaponKey, () => GameDataCenter.WeaponConfigDatabase.GetAll(), () => unlockedWeapons,
                slot => OnWeaponUnlockStart?.Invoke(slot), slot => OnWeaponUnlockCanceled?.Invoke(slot)),
            new(RecentLoadout.GodKey, () => GameDataCenter.GodsTrailsConfigDatabase.GetAll(), () => unlockedGods,
                slot => OnGodUnlockStart?.Invoke(slot), slot => OnGodUnlockCanceled?.Invoke(slot)),
        ];
        frame = new KnotPanel(null, textHeader, Widgets.Scroll(Layered(slotContainer.Pin(Top, 0, 8))).Grow());
        Add(frame.Across(Top, 0), popupContainer);
    }

    /// <summary>Raised when a slot becomes the current choice of its kind.</summary>
    public event Action<UISlotButton>? OnSlotSelected;

    // Raised when the player starts holding a locked slot, or releases it too early.
    public event Action<UISlotButton>? OnCharacterUnlockStart;
    public event Action<UISlotButton>? OnCharacterUnlockCanceled;
    public event Action<UISlotButton>? OnWeaponUnlockStart;
    public event Action<UISlotButton>? OnWeaponUnlockCanceled;
    public event Action<UISlotButton>? OnGodUnlockStart;
    public event Action<UISlotButton>? OnGodUnlockCanceled;

    public event Action<UISlotButton>? OnUnlockInfoPanelShown
    {
        add => infoPanelController.OnUnlockInfoPanelShown += value;
        remove => infoPanelController.OnUnlockInfoPanelShown -= value;
    }

    public event Action? OnUnlockInfoPanelHidden
    {
        add => infoPanelController.OnUnlockInfoPanelHidden += value;
        remove => infoPanelController.OnUnlockInfoPanelHidden -= value;
    }

    public string Id { get; set; } = Guid.NewGuid().ToString("D");

    // Each is null until its list has been shown.
    public PlayerCharacterConfigSO? SelectedCharacter => choices[0].Selected as PlayerCharacterConfigSO;
    public WeaponConfigSO? SelectedWeapon => choices[1].Selected as WeaponConfigSO;
    public GodsTrailsSO? SelectedGodsTrails => choices[2].Selected as GodsTrailsSO;

    public IReadOnlyList<UISlotButton> Slots => slots;
    public UISlotButton? CurrentSlot => Current.Slot.Alive();

    Choice Current => choices[(int)currentLoadout];

    public void SetSelectedLoadout(PlayerLoadout kind)
    {
        currentLoadout = kind;
        if (CoreGameManager.hasInstance) Bind(GameCore.UnlockedContentData);
    }

    public void Bind(UnlockedContentData data)
    {
        unlockedCharacters = data.CharacterIds;
        unlockedWeapons = data.WeaponIds;
        unlockedGods = data.GodIds;
        UpdateContent();
    }

    public void SelectCurrentLoadoutElement() => Canvas?.Events.Select(CurrentSlot?.Area);

    public void PlayAnimation()
    {
        frame.AnchoredPosition = new(-90, 0);
        frame.MoveX(0, 0.35f).Ease(Ease.OutCubic).Unscaled();
        frame.Alpha = 0;
        frame.FadeTo(1, 0.25f).Unscaled();
    }

    public void UpdateOnLocaleChanged() => textHeader.Value = currentLoadout.ToDescriptionString();

    public void ClearData()
    {
        ClearSlots();
        foreach (var panel in popupContainer.Object.Children.ToArray())
            if (UICanvasManager.hasInstance && panel.Get<Element>() is { } borrowed) UICanvasManager.Instance.PoolingManager.ReturnToPool(borrowed);
    }

    protected override void OnDisable() => ClearSlots();

    protected override void OnDestroy()
    {
        poolingObject.ClearPool<UISlotButton>(SlotKey);
        poolingObject.ClearPool<UISlotButtonGodsTrail>(GodSlotKey);
        base.OnDestroy();
    }

    // ---- the list ----

    void UpdateContent()
    {
        UpdateOnLocaleChanged();
        infoPanelController.HideAllInfoPanel();
        ClearSlots();
        DisplaySlots(Current);
    }

    void DisplaySlots(Choice choice)
    {
        string? recent = World.Preferences.Has(choice.Preference) ? World.Preferences.GetString(choice.Preference) : choice.Selected?.Id;
        choice.Slot = null;
        foreach (var element in choice.GetAll())
        {
            var slot = TakeSlot();
            slot.SetSlotData((ISlotInfo)element);
            slotContainer.Add(slot);
            slot.Object.SiblingIndex = int.MaxValue;
            slot.Visible = true;
            slot.IsSubmitted = false;

            slot.OnButtonHoldProgress += ShowUnlockProgress;
            slot.OnButtonHoldStart += choice.UnlockStart;
            slot.OnButtonHoldCancel += TakeBackUnlockProgress;
            slot.OnButtonHoldCancel += choice.UnlockCanceled;
            slot.OnButtonSubmit += SubmitProcess;

            slot.IsLock = slot.IsHoldToSubmit = IsLocked((IUnlockable)element, element.Id, choice.GetUnlocked());
            if (slot.IsLock) infoPanelController.RegisterInfoDisplayableObject(slot);
            slots.Add(slot);
            if (element.Id == recent) choice.Slot = slot;
        }

        Rebuild();    // lays the panel out, so that its height is known
        int rows = (slots.Count + Columns - 1) / Columns;
        frame.Height(MathF.Min(Size.Y, HeaderHeight + rows * (SlotSize + Space)));
        if (choice.Slot is not { IsLock: false }) choice.Slot = slots[0];
        Select(choice, choice.Slot);
        SelectCurrentLoadoutElement();
        OnSlotSelected?.Invoke(choice.Slot);
    }

    UISlotButton TakeSlot() => currentLoadout == PlayerLoadout.GodsTrails
        ? poolingObject.GetPoolingObject(() => new UISlotButtonGodsTrail(SlotSize), GodSlotKey)
        : poolingObject.GetPoolingObject(() => new UISlotButton(SlotSize), SlotKey);

    /// <summary>Returns whether an element is locked. One with a price stays locked
    /// until it is bought; others unlock here if their condition is met.</summary>
    static bool IsLocked(IUnlockable element, string id, HashSet<string> unlocked)
    {
        if (unlocked.Contains(id)) return false;
        if (element.UnlockCondition is FertilizerUnlockCondition) return true;
        element.TryToUnlock();
        return !unlocked.Contains(id);
    }

    static void Select(Choice choice, UISlotButton slot)
    {
        choice.Slot = slot;
        choice.Selected = slot.GetSlotData() as Asset;
        slot.IsSubmitted = true;
    }

    void ClearSlots()
    {
        foreach (var slot in slots)
        {
            infoPanelController.UnregisterInfoDisplayableObject(slot);
            slot.ClearAllEvents();
            slot.Visible = false;
        }

        slots.Clear();
    }

    // ---- choosing ----

    void SubmitProcess(UISlotButton slot)
    {
        var choice = Current;
        if (slot.GetSlotData() is not Asset element) return;
        if (slot.IsLock)
        {
            slot.IsLock = slot.IsHoldToSubmit = !choice.GetUnlocked().Contains(element.Id);
            if (slot.IsLock) return;    // the player could no longer afford it when the hold ended
        }

        if (element != choice.Selected)
        {
            if (choice.Slot.IsAlive()) choice.Slot!.IsSubmitted = false;
            Select(choice, slot);
            World.Preferences.Set(choice.Preference, element.Id);
        }

        infoPanelController.UnregisterInfoDisplayableObject(slot);
        infoPanelController.HideAllInfoPanel();
        OnSlotSelected?.Invoke(slot);
    }

    void ShowUnlockProgress(UISlotButton slot, float progress) => infoPanelController.UnlockInfoPanel?.UpdateUnlockProgress(progress);
    void TakeBackUnlockProgress(UISlotButton slot) => ShowUnlockProgress(slot, 0);

    /// <summary>Holds one kind of loadout element: its source list, its unlocked ids and the current choice.</summary>
    sealed record Choice(string Preference, Func<IReadOnlyList<Asset>> GetAll, Func<HashSet<string>> GetUnlocked,
        Action<UISlotButton> UnlockStart, Action<UISlotButton> UnlockCanceled)
    {
        public UISlotButton? Slot { get; set; }
        public Asset? Selected { get; set; }
    }
}
