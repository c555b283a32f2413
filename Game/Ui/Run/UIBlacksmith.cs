namespace Kelvara.Ui;

/// <summary>The blacksmith, who sells augments.</summary>
public class UIBlacksmith : UIBehaviourInputAction
{
    /// <summary>The cards offer nothing.</summary>
    public bool isNotShowAugment;
}
