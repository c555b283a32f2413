namespace Kelvara.Ui;

/// <summary>The prophet with a story and a gift.</summary>
public class UIProphet : UIBehaviourInputAction
{
    /// <summary>The player took the rewards and leaves.</summary>
    public event Action? OnClickClaimRewardButton;

    public void ClearData() { }
    protected void Claim() => OnClickClaimRewardButton?.Invoke();
}
