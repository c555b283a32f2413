using Kelvara.Core;

namespace Kelvara.Player;

/// <summary>The run events that are passed to a character's passive.</summary>
public enum SpecialEffectTriggerEvent { None = 0, WhenLevelUp = 1, WhenRevived = 2, WhenAddDashRelate = 3 }

/// <summary>A character's passive.</summary>
public interface ISpecialEffectTrigger
{
    void Initialize(PlayerData playerData);
    void ClearData();
    void TriggerSpecialEffect(SpecialEffectTriggerEvent playerEvent);
}
