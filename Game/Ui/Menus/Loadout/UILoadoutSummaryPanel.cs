/*
 * Presents the player's last character, weapon and god side by side and turns a submitted card
 * into a SelectionStep event for the owner. Each showing reads RecentLoadout again and hands the
 * result to the cards, so choices saved in the meantime appear. The card handlers are attached
 * just while the panel is shown. Scrolling, clearing and locale changes are passed on to the three
 * cards.
 */
using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Gods;
using Kelvara.Items;
using static Kelvara.Ui.UICharacterSelectionV2;

namespace Kelvara.Ui;

/// <summary>Shows the whole loadout on three cards. Submitting a card opens its selection list.</summary>
public sealed class UILoadoutSummaryPanel : UIBehaviourCanvasGroup
{
    const float CardWidth = 460, CardHeight = 700;

    readonly UILoadoutInformationButton characterInfo = new(CardWidth), weaponInfo = new(CardWidth), godInfo = new(CardWidth);

    public UILoadoutSummaryPanel()
    {
        First = characterInfo.Button;
        Add(Row(60, Card(PlayerLoadout.Character, characterInfo), Card(PlayerLoadout.Weapon, weaponInfo), Card(PlayerLoadout.GodsTrails, godInfo))
            .Pin(Centre, 0, 10));

        static Element Card(PlayerLoadout kind, UILoadoutInformationButton card) =>
            Column(10, Label(KeyOf(kind), Style.Heading), card.Size(CardWidth, CardHeight));
        static string KeyOf(PlayerLoadout kind) => kind switch
        {
            PlayerLoadout.Character => "menu.character",
            PlayerLoadout.Weapon => "menu.weapon",
            _ => "menu.god",
        };
    }

    public event Action<SelectionStep>? OnSelectStep;

    // Each is null until the panel has been shown.
    public PlayerCharacterConfigSO? SelectedCharacter { get; private set; }
    public WeaponConfigSO? SelectedWeapon { get; private set; }
    public GodsTrailsSO? SelectedGodTrail { get; private set; }

    IEnumerable<UILoadoutInformationButton> Cards => [characterInfo, weaponInfo, godInfo];

    /// <summary>
    /// The input goes to all cards, and each one filters it: only the selected card accepts a
    /// press, while a release reaches them all.
    /// </summary>
    public void PerformedVerticalScrollingActionProcess(InputContext context)
    {
        foreach (var card in Cards) card.PerformedVerticalScrollingActionProcess(context);
    }

    public void ClearData()
    {
        foreach (var card in Cards) card.ClearData();
        SelectedCharacter = null;
        SelectedWeapon = null;
        SelectedGodTrail = null;
    }

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        // The adding branch of Listen does not remove anything first. Without this call, showing
        // the panel twice in a row would attach the handlers twice and raise OnSelectStep twice
        // for one submit.
        Listen(false);
        Listen(true);
        SelectedCharacter = RecentLoadout.Character;
        SelectedWeapon = RecentLoadout.Weapon;
        SelectedGodTrail = RecentLoadout.God;
        // Uses the overload that takes the element directly, which redraws even if the choice is
        // the same as before.
        characterInfo.SetData(SelectedCharacter, isLockedInfo: false);
        weaponInfo.SetData(SelectedWeapon, isLockedInfo: false);
        godInfo.SetData(SelectedGodTrail, isLockedInfo: false);
    }

    protected override void ExecuteBeforeHide()
    {
        base.ExecuteBeforeHide();
        Listen(false);
    }

    protected override void SelectedLocaleChangedProcess(Locale locale)
    {
        base.SelectedLocaleChangedProcess(locale);
        // The cards redraw from the element they stored, so a card without data is left alone.
        foreach (var card in Cards) card.SelectedLocaleChangedProcess();
    }

    void Listen(bool on)
    {
        if (on)
        {
            characterInfo.OnSubmitted += ChooseCharacter;
            weaponInfo.OnSubmitted += ChooseWeapon;
            godInfo.OnSubmitted += ChooseGod;
        }
        else
        {
            characterInfo.OnSubmitted -= ChooseCharacter;
            weaponInfo.OnSubmitted -= ChooseWeapon;
            godInfo.OnSubmitted -= ChooseGod;
        }
    }

    /// <summary>
    /// OnSubmitted carries no argument, so each card needs its own handler to tell which step to
    /// open. Named methods also let Listen remove them again.
    /// </summary>
    void ChooseCharacter() => OnSelectStep?.Invoke(SelectionStep.ChooseCharacter);
    void ChooseWeapon() => OnSelectStep?.Invoke(SelectionStep.ChooseWeapon);
    void ChooseGod() => OnSelectStep?.Invoke(SelectionStep.ChooseGodTrail);
}
