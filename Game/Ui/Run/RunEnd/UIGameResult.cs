using Kelvara.Core;

namespace Kelvara.Ui;

/// <summary>Closes a run: what it reached and what it earned.</summary>
public class UIGameResult : UIBehaviourInputAction
{
    public void SetGameResult(IChamberController.ChamberEndData data) { }
}
