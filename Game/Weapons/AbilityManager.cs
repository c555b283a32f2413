using Kelvara.Core;

namespace Kelvara.Weapons;

/// <summary>The weapon and augments that the player carries in this run.</summary>
public sealed class AbilityManager : Component
{
    public float GetSumOfWeaponAndAugmentsStatValue(CharacterStatType type) => 0;
    public void ClearData() { }
}
