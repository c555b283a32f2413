/*
 * Holds what the loadout screens share: it keeps the list, the upgrades panel and the fertilizer
 * counter in step, and passes model selection and rotation input on as events. Showing the screen
 * subscribes through Listen, fills the panels and calls ShowBody; hiding it reverses this. The
 * upgrades panel trades places with the body through its own show and hide events. Derived screens
 * supply ShowBody and ConfirmProcess, and can extend SelectSlot and Listen.
 */
using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Persistence;

namespace Kelvara.Ui;

/// <summary>The base of both loadout screens: the selection list, the upgrades
/// panel, the fertilizer counter, and the input that rotates the model.</summary>
public abstract class UILoadoutScreen : UICancelScreen, IBind<CurrencyData>, IPointerDown, IPointerUp
{
    protected readonly UILoadoutElementSelectionPanel elementSelectionPanel = new();
    protected readonly UIUpgradePermaStat upgradePermaPanel = new();
    protected readonly TextButton upgradeButton, backButton;
    protected readonly Element fertilizerCounter;
    readonly Text fertilizer = Value(Style.Price);
    readonly Picture upgradeButtonEffect = new("glow") { Color = Style.Flame.Fade(0.55f), Floats = true };
    /// <summary>
    /// Kept in a field because Listen must unregister the same object that it registered.
    /// </summary>
    readonly BindWrapper<ISaveable, CurrencyData> bindWrapperCurrencyData;

    protected UILoadoutScreen()
    {
        bindWrapperCurrencyData = new(this);
        IsTarget = true;    // dragging on empty space rotates the model
        upgradeButton = new TextButton("menu.upgrades", upgradePermaPanel.Show).Size(290, 72);
        upgradeButton.Add(upgradeButtonEffect.Stretch(-70, -60, -70, -60));
        // The glow is added after the button's own content, so it is moved to the front of the
        // child order to be drawn behind the label.
        upgradeButtonEffect.Object.SiblingIndex = 0;
        backButton = new("menu.back", BackActionProcess, action: "Cancel");
        fertilizerCounter = new Picture(Art.Well) { BorderScale = 0.8f }.Size(230, 56).With(Row(8, Icon("GameInfo_Fertilizer", 38), fertilizer).Pin(Centre));
    }

    /// <summary>Raised with the name of the selected character's model.</summary>
    public event Action<string>? OnSelectedCharacter;
    /// <summary>Raised with true when the selection list is shown, and with false when it is hidden.</summary>
    public event Action<bool>? OnChangeDisplaying;
    public event Action<float>? OnRotate;
    public event Action<Vector2>? OnMouseDelta;
    public event Action<bool>? OnMousePressed;

    public string Id { get; set; } = Guid.NewGuid().ToString("D");

    /// <summary>
    /// Runs on showing and again through the registered binding. The format gives a whole number
    /// without group separators, such as 1250.
    /// </summary>
    public void Bind(CurrencyData data) => fertilizer.Value = data.fertilizer.Value.ToString("0", Locales.Selected.Culture);

    /// <summary>
    /// Weapons and gods raise no event here, so the displayed model stays as it is.
    /// </summary>
    protected virtual void SelectSlot(UISlotButton slot)
    {
        if (slot.GetSlotData() is PlayerCharacterConfigSO character) OnSelectedCharacter?.Invoke(character.Model);
    }

    /// <summary>
    /// A derived class cannot raise an event declared here, so it goes through this method.
    /// </summary>
    protected void ChangeDisplaying(bool on) => OnChangeDisplaying?.Invoke(on);

    // ---- showing ----

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        Listen(false);
        Listen(true);
        ChangeDisplaying(true);
        Bind(GameCore.CurrencyData);
        upgradePermaPanel.Bind(GameCore.PermaStatData);
        upgradePermaPanel.Hide();
        // Called explicitly, so the body appears whether or not hiding the upgrades panel led to
        // ReturnFromUpgrades.
        ShowBody(true);
        UpdateUpgradeEffect();
    }

    protected override void ExecuteBeforeHide()
    {
        base.ExecuteBeforeHide();
        // Must come before upgradePermaPanel.Hide, whose event would otherwise reach
        // ReturnFromUpgrades and show the body again while the screen closes.
        Listen(false);
        ChangeDisplaying(false);
        elementSelectionPanel.Hide();
        upgradePermaPanel.Hide();
        upgradeButtonEffect.Visible = false;
    }

    protected override void OnDestroy()
    {
        Listen(false);
        base.OnDestroy();
    }

    /// <summary>
    /// Removes each handler before adding it, so repeated calls with true leave one subscription.
    /// An override should keep to this, because the method also runs on destruction.
    /// </summary>
    protected virtual void Listen(bool on)
    {
        elementSelectionPanel.OnSlotSelected -= SelectSlot;
        upgradePermaPanel.OnExecuteBeforeShow -= HideForUpgrades;
        upgradePermaPanel.OnExecuteBeforeHide -= ReturnFromUpgrades;
        // The manager can be gone before this screen when the game shuts down.
        if (CoreGameManager.hasInstance) GameCore.SaveLoadSystem.UnregisterBinding(bindWrapperCurrencyData);
        if (!on) return;

        elementSelectionPanel.OnSlotSelected += SelectSlot;
        upgradePermaPanel.OnExecuteBeforeShow += HideForUpgrades;
        upgradePermaPanel.OnExecuteBeforeHide += ReturnFromUpgrades;
        GameCore.SaveLoadSystem.RegisterBinding(bindWrapperCurrencyData);
    }

    /// <summary>Shows or hides everything except the upgrades panel.</summary>
    protected abstract void ShowBody(bool on);

    void HideForUpgrades() => ShowBody(false);

    void ReturnFromUpgrades()
    {
        // When the panel closes to open the shop, the body must stay hidden.
        if (upgradePermaPanel.IsOpeningShop) return;
        ShowBody(true);
        UpdateUpgradeEffect();
    }

    /// <summary>
    /// The glow shows when the cost is just met: a MinUpgradeCost of 50 with 50 fertilizer turns it
    /// on.
    /// </summary>
    void UpdateUpgradeEffect() => upgradeButtonEffect.Visible = upgradePermaPanel.MinUpgradeCost <= GameCore.CurrencyData.fertilizer;

    public override void RegisterNavigation()
    {
        base.RegisterNavigation();
        // The panel has to register first, because its cached keys are then given to
        // ForgetNavigation.
        upgradePermaPanel.RegisterNavigation();
        ForgetNavigation(upgradePermaPanel.CacheNavigation.Keys);
    }

    protected override void SelectedLocaleChangedProcess(Locale locale)
    {
        base.SelectedLocaleChangedProcess(locale);
        elementSelectionPanel.UpdateOnLocaleChanged();
    }

    // ---- input ----

    public void OnPointerDown(UiEvent e) => OnMousePressed?.Invoke(true);
    public void OnPointerUp(UiEvent e) => OnMousePressed?.Invoke(false);

    protected override void EnableUIAction()
    {
        base.EnableUIAction();
        if (_input == null) return;
        _input.OnRotateActionUI += RotateProcess;
        _input.OnDragActionUI += DragProcess;
        _input.OnFocusLoadoutElementActionUI += FocusElementProcess;
        _input.OnConfirmActionUI += ConfirmProcess;
    }

    protected override void DisableUIAction()
    {
        if (_input != null)
        {
            _input.OnRotateActionUI -= RotateProcess;
            _input.OnDragActionUI -= DragProcess;
            _input.OnFocusLoadoutElementActionUI -= FocusElementProcess;
            _input.OnConfirmActionUI -= ConfirmProcess;
        }

        OnRotate?.Invoke(0);    // stop rotating, because the key release will go to another screen
        base.DisableUIAction();
    }

    /// <summary>
    /// Does not check IsPerformed, unlike the drag and focus handlers, so the value sent on release
    /// also reaches the listeners and can end the rotation.
    /// </summary>
    void RotateProcess(InputContext context) => OnRotate?.Invoke(context.Axis);

    void DragProcess(InputContext context)
    {
        if (context.IsPerformed) OnMouseDelta?.Invoke(context.Value);
    }

    void FocusElementProcess(InputContext context)
    {
        if (context.IsPerformed) elementSelectionPanel.SelectCurrentLoadoutElement();
    }

    protected abstract void ConfirmProcess(InputContext context);
}
