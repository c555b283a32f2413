using Kelvara.Core;
using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>A loadout screen on a single page, without steps: the current choices on the left, and the list of one kind beside them.</summary>
public sealed class UICharacterSelection : UILoadoutScreen
{
    readonly UILoadoutSelectionPanel loadoutSelectionPanel = new();
    readonly TextButton submitButton;
    readonly Element body;    // everything except the upgrades panel

    public UICharacterSelection()
    {
        submitButton = new("general.continue", SubmitSelection, action: "Confirm", gold: true);
        body = Layered(loadoutSelectionPanel.Size(420, 580).Pin(TopLeft, 60, 140), elementSelectionPanel.Size(500, 820).Pin(TopLeft, 520, 130),
            fertilizerCounter.Pin(TopRight, 60, 36),
            backButton.Pin(BottomLeft, 60, 30), Row(24, upgradeButton, submitButton).Pin(BottomRight, 60, 30)).Stretch();
        Add(body, upgradePermaPanel.Stretch());
        elementSelectionPanel.StartHidden();
        upgradePermaPanel.StartHidden();
    }

    public event Action<PlayerLoadout>? OnSelectedLoadout;
    /// <summary>Raised when the run's loadout has been applied.</summary>
    public event Action? OnSubmited;

    // ---- choosing ----

    void LoadoutSelectedProcess(PlayerLoadout kind)
    {
        elementSelectionPanel.SetSelectedLoadout(kind);
        OnSelectedLoadout?.Invoke(kind);
    }

    protected override void SelectSlot(UISlotButton slot)
    {
        base.SelectSlot(slot);
        loadoutSelectionPanel.SetSelectedLoadoutData(slot);
    }

    void SubmitSelection()
    {
        if (!IsShowing || !body.Interactable) return;
        var character = loadoutSelectionPanel.SelectedCharacter;
        var god = loadoutSelectionPanel.SelectedGodsTrails;
        GameCore.PlayerData.Initialize(character);    // ORDER: initialise the player first, because that clears the weapon
        var weapon = GameCore.ItemCollector.RequestWeaponInPoolsByItemId(loadoutSelectionPanel.SelectedWeapon.ItemID) ?? loadoutSelectionPanel.SelectedWeapon;
        GameCore.AbilityManager.AddWeapon(weapon);
        ActionManager.OnGodSelection?.Invoke(god.GodType);
        GameCore.PlayerData.ResultGameData.SetSelectCharacterDataLog(character.CharacterId, weapon.ItemID, god.GodId);
        OnSubmited?.Invoke();
    }

    // ---- showing ----

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        elementSelectionPanel.Show();
        LoadoutSelectedProcess(PlayerLoadout.Character);
    }

    protected override void Listen(bool on)
    {
        base.Listen(on);
        loadoutSelectionPanel.OnLoadoutSelected -= LoadoutSelectedProcess;
        if (on) loadoutSelectionPanel.OnLoadoutSelected += LoadoutSelectedProcess;
    }

    protected override void ShowBody(bool on) => body.Interactable = body.Visible = on;

    protected override void SelectedLocaleChangedProcess(Locale locale)
    {
        base.SelectedLocaleChangedProcess(locale);
        loadoutSelectionPanel.SetDisplayInformation();
    }

    // ---- input ----

    protected override void EnableUIAction()
    {
        base.EnableUIAction();
        if (_input != null) _input.OnFocusLoadoutMenuActionUI += FocusMenuProcess;
    }

    protected override void DisableUIAction()
    {
        if (_input != null) _input.OnFocusLoadoutMenuActionUI -= FocusMenuProcess;
        base.DisableUIAction();
    }

    void FocusMenuProcess(InputContext context)
    {
        if (context.IsPerformed) loadoutSelectionPanel.SelectCurrentLoadoutMenu();
    }

    protected override void ConfirmProcess(InputContext context)
    {
        if (context.IsPerformed) SubmitSelection();
    }
}
