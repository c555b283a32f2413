namespace Kelvara.Ui;

/// <summary>The large words at the end of a fight, and the offer to come back.</summary>
public class UIGameEnd : UIBehaviourInputAction
{
    public void ShowGameOver() { }

    /// <summary>Takes the text id of the boss's name.</summary>
    public void ShowBossDefeated(string bossID) { }

    /// <summary>Asks whether to pay for a revival. Exactly one of the two is called.</summary>
    public void ReviveUI(int price, Action onBuy, Action onCancel) => onCancel();
}
