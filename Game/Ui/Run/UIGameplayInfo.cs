namespace Kelvara.Ui;

/// <summary>The header of a run: floor, chamber, what may come next, and counters.</summary>
public class UIGameplayInfo : UIBehaviourCanvasGroup
{
    /// <summary>What the screen below wants to be seen.</summary>
    public virtual void SelectGameplayInfoToBeShow(bool showFloor, UICurrencyType currencyType, bool showChamber, bool showNextChamber) { }
}
