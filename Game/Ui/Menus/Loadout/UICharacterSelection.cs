using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Persistence;

namespace Kelvara.Ui;

/// <summary>The whole loadout on one page, for a scene that wants no steps: what is chosen on the left, the list of one kind beside it.</summary>
public sealed class UICharacterSelection : UIBehaviourInputAction, IBind<CurrencyData>, IPointerDown, IPointerUp
{
    readonly UILoadoutSelectionPanel loadoutSelectionPanel = new();
    readonly UILoadoutElementSelectionPanel elementSelectionPanel = new();
    readonly TextButton upgradeButton, submitButton, backButton;
    readonly Text fertilizer = Value(Style.Price);
    readonly UIUpgradePermaStat upgradePermaPanel = new();
    readonly Picture upgradeButtonEffect = new("glow") { Color = Style.Flame.Fade(0.55f), Floats = true };
    readonly BindWrapper<ISaveable, CurrencyData> bindWrapperCurrencyData;
    readonly Element body;    // all but the upgrades

    public UICharacterSelection()
    {
        bindWrapperCurrencyData = new(this);
        IsTarget = true;    // where nothing else is, the pointer turns the model
        upgradeButton = new TextButton("menu.upgrades", upgradePermaPanel.Show).Size(290, 72);
        upgradeButton.Add(upgradeButtonEffect.Stretch(-70, -60, -70, -60));
        upgradeButtonEffect.Object.SiblingIndex = 0;
        submitButton = new("menu.continue", SubmitSelection, action: "Confirm", gold: true);
        backButton = new("menu.back", BackActionProcess, action: "Cancel");
        body = Layered(loadoutSelectionPanel.Size(420, 580).Pin(TopLeft, 60, 140), elementSelectionPanel.Size(500, 820).Pin(TopLeft, 520, 130),
            new Picture(Art.Well) { BorderScale = 0.8f }.Size(230, 56).With(Row(8, Icon("GameInfo_Fertilizer", 38), fertilizer).Pin(Centre)).Pin(TopRight, 60, 36),
            backButton.Pin(BottomLeft, 60, 30), Row(24, upgradeButton, submitButton).Pin(BottomRight, 60, 30)).Stretch();
        Add(body, upgradePermaPanel.Stretch());
        elementSelectionPanel.StartHidden();
        upgradePermaPanel.StartHidden();
    }

    /// <summary>With the name of the character's model.</summary>
    public event Action<string>? OnSelectedCharacter;
    public event Action<PlayerLoadout>? OnSelectedLoadout;
    public event Action<bool>? OnChangeDisplaying;
    public event Action<float>? OnRotate;
    public event Action<Vector2>? OnMouseDelta;
    public event Action<bool>? OnMousePressed;
    /// <summary>The loadout of the run is set.</summary>
    public event Action? OnSubmited;

    public string Id { get; set; } = Guid.NewGuid().ToString("D");

    static CoreGameManager Core => CoreGameManager.Instance;

    public void Bind(CurrencyData data) => fertilizer.Value = data.fertilizer.Value.ToString("0", Locales.Selected.Culture);

    // ---- choosing ----

    void LoadoutSelectedProcess(PlayerLoadout kind)
    {
        elementSelectionPanel.SetSelectedLoadout(kind);
        OnSelectedLoadout?.Invoke(kind);
    }

    void SelectSlot(UISlotButton slot)
    {
        if (slot.GetSlotData() is PlayerCharacterConfigSO character) OnSelectedCharacter?.Invoke(character.Model);
        loadoutSelectionPanel.SetSelectedLoadoutData(slot);
    }

    void SubmitSelection()
    {
        if (!IsShowing || !body.Interactable) return;
        var (character, god) = (loadoutSelectionPanel.SelectedCharacter, loadoutSelectionPanel.SelectedGodsTrails);
        Core.PlayerData.Initialize(character);    // ORDER: the player first: setting it up clears the weapon
        var weapon = Core.ItemCollector.RequestWeaponInPoolsByItemId(loadoutSelectionPanel.SelectedWeapon.ItemID) ?? loadoutSelectionPanel.SelectedWeapon;
        Core.AbilityManager.AddWeapon(weapon);
        ActionManager.OnGodSelection?.Invoke(god.GodType);
        Core.PlayerData.ResultGameData.SetSelectCharacterDataLog(character.CharacterId, weapon.ItemID, god.GodId);
        OnSubmited?.Invoke();
    }

    // ---- showing ----

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        Listen(false);
        Listen(true);
        OnChangeDisplaying?.Invoke(true);
        Bind(Core.CurrencyData);
        upgradePermaPanel.Bind(Core.PermaStatData);
        elementSelectionPanel.Show();
        upgradePermaPanel.Hide();
        UpdateUpgradeEffect();
        LoadoutSelectedProcess(PlayerLoadout.Character);
    }

    protected override void ExecuteBeforeHide()
    {
        base.ExecuteBeforeHide();
        Listen(false);
        OnChangeDisplaying?.Invoke(false);
        elementSelectionPanel.Hide();
        upgradePermaPanel.Hide();
        upgradeButtonEffect.Visible = false;
    }

    protected override void OnDestroy()
    {
        Listen(false);
        base.OnDestroy();
    }

    void Listen(bool on)
    {
        loadoutSelectionPanel.OnLoadoutSelected -= LoadoutSelectedProcess;
        elementSelectionPanel.OnSlotSelected -= SelectSlot;
        upgradePermaPanel.OnExecuteBeforeShow -= GiveWayToUpgrades;
        upgradePermaPanel.OnExecuteBeforeHide -= ReturnFromUpgrades;
        if (CoreGameManager.hasInstance) Core.SaveLoadSystem.UnregisterBinding(bindWrapperCurrencyData);
        if (!on) return;

        loadoutSelectionPanel.OnLoadoutSelected += LoadoutSelectedProcess;
        elementSelectionPanel.OnSlotSelected += SelectSlot;
        upgradePermaPanel.OnExecuteBeforeShow += GiveWayToUpgrades;
        upgradePermaPanel.OnExecuteBeforeHide += ReturnFromUpgrades;
        Core.SaveLoadSystem.RegisterBinding(bindWrapperCurrencyData);
    }

    void GiveWayToUpgrades() => body.Interactable = body.Visible = false;

    void ReturnFromUpgrades()
    {
        if (upgradePermaPanel.IsOpeningShop) return;
        body.Interactable = body.Visible = true;
        UpdateUpgradeEffect();
    }

    void UpdateUpgradeEffect() => upgradeButtonEffect.Visible = upgradePermaPanel.MinUpgradeCost <= Core.CurrencyData.fertilizer;

    public override void RegisterNavigation()
    {
        base.RegisterNavigation();
        upgradePermaPanel.RegisterNavigation();
        ForgetNavigation(upgradePermaPanel.CacheNavigation.Keys);
    }

    protected override void SelectedLocaleChangedProcess(Locale locale)
    {
        base.SelectedLocaleChangedProcess(locale);
        elementSelectionPanel.UpdateOnLocaleChanged();
        loadoutSelectionPanel.SetDisplayInformation();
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
        _input.OnFocusLoadoutMenuActionUI += FocusMenuProcess;
        _input.OnFocusLoadoutElementActionUI += FocusElementProcess;
        _input.OnConfirmActionUI += ConfirmProcess;
    }

    protected override void DisableUIAction()
    {
        if (_input != null)
        {
            _input.OnCancelActionUI -= BackActionProcess;
            _input.OnRotateActionUI -= RotateProcess;
            _input.OnDragActionUI -= DragProcess;
            _input.OnFocusLoadoutMenuActionUI -= FocusMenuProcess;
            _input.OnFocusLoadoutElementActionUI -= FocusElementProcess;
            _input.OnConfirmActionUI -= ConfirmProcess;
        }

        base.DisableUIAction();
    }

    void RotateProcess(InputContext context) => OnRotate?.Invoke(context.Axis);

    void DragProcess(InputContext context)
    {
        if (context.IsPerformed) OnMouseDelta?.Invoke(context.Value);
    }

    void FocusMenuProcess(InputContext context)
    {
        if (context.IsPerformed) loadoutSelectionPanel.SelectCurrentLoadoutMenu();
    }

    void FocusElementProcess(InputContext context)
    {
        if (context.IsPerformed) elementSelectionPanel.SelectCurrentLoadoutElement();
    }

    void ConfirmProcess(InputContext context)
    {
        if (context.IsPerformed) SubmitSelection();
    }
}
