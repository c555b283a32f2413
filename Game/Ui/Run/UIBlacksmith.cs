namespace Kelvara.Ui;

/// <summary>The blacksmith, who sells augments.</summary>
public class UIBlacksmith : UIBehaviourInputAction
{
    /// <summary>The cards offer nothing.</summary>
    public bool isNotShowAugment;

    /// <summary>The player leaves.</summary>
    public event Action? OnClickedContinue;

    public void ClearData() { }
    public void LoadLockedState() { }
    protected void Continue() => OnClickedContinue?.Invoke();
}
