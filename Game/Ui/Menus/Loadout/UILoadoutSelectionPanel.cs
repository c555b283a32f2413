/*
 * Lets the player pick which part of the loadout to change and shows the current choice for each.
 * A button reports a submit or click to the panel, which moves the pressed state to it and raises
 * OnLoadoutSelected for the list. The element then chosen comes back through
 * SetSelectedLoadoutData, which stores it in the preferences and redraws the current button. One
 * button is pressed at a time, and the panel returns to the character button whenever it is
 * enabled or disabled.
 */
using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Presentation;
using static Kelvara.Ui.MultiTargetButton;

namespace Kelvara.Ui;

/// <summary>Shows the loadout as three buttons. The pressed button decides which kind the list beside it shows.</summary>
public sealed class UILoadoutSelectionPanel : Element
{
    /// <summary>
    /// The order is fixed: SetDisplayInformation fills the buttons by index, and PressFirst treats
    /// index 0 as the default.
    /// </summary>
    readonly List<UILoadoutInfoButton> loadoutInfoButtons = [new(PlayerLoadout.Character), new(PlayerLoadout.Weapon), new(PlayerLoadout.GodsTrails)];
    UILoadoutInfoButton currentSelectedButton;

    public UILoadoutSelectionPanel()
    {
        currentSelectedButton = loadoutInfoButtons[0];
        Add(Column(20, [.. loadoutInfoButtons]).Stretch());
    }

    /// <summary>Raised when the player presses the button of another kind.</summary>
    public event Action<PlayerLoadout>? OnLoadoutSelected;

    public PlayerCharacterConfigSO SelectedCharacter { get; private set; } = RecentLoadout.Character;
    public WeaponConfigSO SelectedWeapon { get; private set; } = RecentLoadout.Weapon;
    public GodsTrailsSO SelectedGodsTrails { get; private set; } = RecentLoadout.God;

    /// <summary>Loads the player's last choices and shows them on the buttons.</summary>
    public void SetDisplayInformation()
    {
        SelectedCharacter = RecentLoadout.Character;
        SelectedWeapon = RecentLoadout.Weapon;
        SelectedGodsTrails = RecentLoadout.God;
        // Each config is passed twice because it plays both roles: the slot gives the icon and
        // tier, the loadout info the texts.
        loadoutInfoButtons[0].SetLoadoutData(SelectedCharacter, SelectedCharacter);
        loadoutInfoButtons[1].SetLoadoutData(SelectedWeapon, SelectedWeapon);
        loadoutInfoButtons[2].SetLoadoutData(SelectedGodsTrails, SelectedGodsTrails);
    }

    /// <summary>Stores the element that was chosen in the list and shows it on the current button.</summary>
    public void SetSelectedLoadoutData(UISlotButton slot)
    {
        // The caller must pass an element of the kind that the current button stands for. The
        // switch stores by the element's type, but the display goes to currentSelectedButton, so a
        // weapon passed while the character button is pressed would appear on that button.
        var data = slot.GetSlotData();
        switch (data)
        {
            case PlayerCharacterConfigSO character:
                SelectedCharacter = character;
                World.Preferences.Set(RecentLoadout.CharacterKey, character.CharacterId);
                break;
            case WeaponConfigSO weapon:
                SelectedWeapon = weapon;
                World.Preferences.Set(RecentLoadout.WeaponKey, weapon.ItemID);
                break;
            case GodsTrailsSO god:
                SelectedGodsTrails = god;
                World.Preferences.Set(RecentLoadout.GodKey, god.GodId);
                break;
        }

        if (data is ILoadoutInfo info) currentSelectedButton.SetLoadoutData(data, info);
    }

    /// <summary>
    /// Selects the button's Area, since that is the control navigation works with. Without a canvas
    /// nothing happens.
    /// </summary>
    public void SelectCurrentLoadoutMenu() => Canvas?.Events.Select(currentSelectedButton.Area);

    protected override void OnEnable()
    {
        foreach (var button in loadoutInfoButtons) button.OnButtonSubmit += Press;
        // Raises no OnLoadoutSelected, so whoever shows the list has to begin with characters on
        // its own.
        PressFirst();
        SelectCurrentLoadoutMenu();
    }

    /// <summary>
    /// Runs once. A choice changed elsewhere after that appears only when SetDisplayInformation is
    /// called again.
    /// </summary>
    protected override void OnStart() => SetDisplayInformation();

    protected override void OnDisable()
    {
        foreach (var button in loadoutInfoButtons) button.OnButtonSubmit -= Press;
        PressFirst();
    }

    void PressFirst()
    {
        currentSelectedButton = loadoutInfoButtons[0];
        // The setter ignores an unchanged value, so only buttons whose state differs are updated.
        foreach (var button in loadoutInfoButtons) button.IsSubmitted = button == currentSelectedButton;
    }

    /// <summary>
    /// Pressing the current button again does nothing, so the list is not asked to reload. The
    /// event comes last, so its handlers already find the new button current and can call
    /// SetSelectedLoadoutData.
    /// </summary>
    void Press(UILoadoutInfoButton button)
    {
        if (button == currentSelectedButton) return;
        currentSelectedButton.IsSubmitted = false;
        currentSelectedButton = button;
        button.IsSubmitted = true;
        OnLoadoutSelected?.Invoke(button.Loadout);
    }
}

/// <summary>Shows the chosen character, weapon or god, and stays pressed while its list is open.</summary>
public sealed class UILoadoutInfoButton : UIBehaviourCanvasGroup, ISubmit, IPointerClick, ISelect, IDeselect
{
    /// <summary>
    /// The image takes 24 to 156 across the button. The text starts at 176 and ends at 396, which
    /// leaves 24 free on the right.
    /// </summary>
    const float Width = 420, Height = 180, ImageSize = 132, TextWidth = 220;

    static readonly TweenBehaviourBlock grow = new(SelectedBehaviour: new() { IsDoScale = true, DoScaleArg = new(1.03f, 0.12f) });

    readonly List<UITweening> uiTweensOnPressed = [], uiTweensOnSelected = [];
    readonly PlayerLoadout loadout;
    readonly Picture background = new(), displayImage = new() { PreserveAspect = true };
    readonly Picture pressed = new Picture(Art.CardHot).Stretch().Hidden();
    readonly Picture selection = new Picture(Art.Select).Stretch(-5, -5, -5, -3).Hidden();
    readonly Text descriptionHeader = Value(Style.Name).Wrapped(TextWidth), descriptionText = Value(Style.Small).Wrapped(TextWidth);
    readonly Element noData = Icon("g_info", 60);
    bool isSubmitted;
    /// <summary>
    /// The state to fall back to when the selection leaves: Pressed while submitted, otherwise
    /// Normal.
    /// </summary>
    ButtonState currentState;

    public UILoadoutInfoButton(PlayerLoadout loadout)
    {
        this.loadout = loadout;
        this.Size(Width, Height);
        Area = new(this);
        Add(new Picture(Art.Card).Stretch(), pressed,
            new Element().Size(ImageSize, ImageSize).Pin(Left, 24).With(background.Stretch(), displayImage.Stretch(8, 8, 8, 8), noData.Pin(Centre)),
            new Element { Clips = true }.Size(TextWidth, Height - 40).Pin(Left, 176).With(Lines(4, descriptionHeader, descriptionText).Pin(TopLeft)),
                selection, Area);
        uiTweensOnSelected.Add(Object.Add(new UITweening(this) { TweenBehaviourBlock = grow }));
    }

    public event Action<UILoadoutInfoButton>? OnButtonSubmit;

    public PlayerLoadout Loadout => loadout;
    /// <summary>The control that keyboard and gamepad navigation selects.</summary>
    public SelectionArea Area { get; }

    /// <summary>
    /// Set by the panel and not by the button's own click, so that releasing the old button and
    /// pressing the new one happen together.
    /// </summary>
    public bool IsSubmitted
    {
        get => isSubmitted;
        set
        {
            if (value == isSubmitted) return;
            isSubmitted = pressed.Visible = value;
            currentState = value ? ButtonState.Pressed : ButtonState.Normal;
            SetUITweensState(uiTweensOnPressed, currentState);
        }
    }

    /// <summary>
    /// A null plate or image clears the old sprite. The noData icon shows until the first call and
    /// is not brought back afterwards.
    /// </summary>
    public void SetLoadoutData(ISlotInfo slot, ILoadoutInfo info)
    {
        background.Sprite = slot.SlotBackground is { } plate ? Sprite.Get(plate) : null;
        background.Color = GameDataCenter.GameConfig.GetBackgroundIconColorItemTier(slot.Tier);
        displayImage.Sprite = slot.SlotDisplayImage is { } image ? Sprite.Get(image) : null;
        descriptionHeader.Value = info.LoadoutHeader;
        descriptionText.Value = Tools.ApplyDescriptionColors(info.LoadoutDescriptionText);
        noData.Visible = false;
    }

    public static void SetUITweensState(List<UITweening> tweens, ButtonState state)
    {
        foreach (var tween in tweens) tween.Play(state);
    }

    /// <summary>
    /// Submit and pointer click raise the same event, so both kinds of input take one path through
    /// the panel.
    /// </summary>
    public void OnSubmit() => OnButtonSubmit?.Invoke(this);
    public void OnPointerClick(UiEvent e) => OnButtonSubmit?.Invoke(this);

    public void OnSelect()
    {
        selection.Visible = true;
        SetUITweensState(uiTweensOnSelected, ButtonState.Selected);
    }

    public void OnDeselect()
    {
        selection.Visible = false;
        // Returns to currentState and not simply to Normal, because a button can lose the
        // selection while it is still pressed.
        SetUITweensState(uiTweensOnSelected, currentState);
    }
}
