using Kelvara.Gods;

namespace Kelvara.Ui;

/// <summary>The gods of the run and the fates that the player has taken of each.</summary>
public sealed class UIGodAndFateInfoPanel : UIBehaviourInputAction
{
    GodType _firstDisplayGodType;

    public void SetFirstInfoToDisplay(GodType godType) => _firstDisplayGodType = godType;
}
