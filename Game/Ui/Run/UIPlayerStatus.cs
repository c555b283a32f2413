using Kelvara.Combat;
using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>The strip of icons for the player's states and buffs.</summary>
public class UIPlayerStatus : Element
{
    public void ApplyUIStatus(BaseStatusEffectSO status) { }
    public void ApplyUIStatus(string statusId, Sprite? sprite, float duration, bool overwrite) { }
    public void ResetUIStatus(string statusId) { }
    public void PopUIStatus(string statusId) { }
    public void InActiveUIStatus() { }
    public void ClearData() { }
}
