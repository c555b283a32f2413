namespace Kelvara.Ui;

/// <summary>Offers fates for the levels gained.</summary>
public class UILevelUpFate : UIBehaviourInputAction
{
    public void ClearData() { }
    public void LoadLockedState() { }
}
