using Kelvara.Core;
using Kelvara.Items;

namespace Kelvara.Weapons;

/// <summary>The weapon and augments that the player carries in this run.</summary>
public sealed class AbilityManager : Component
{
    /// <summary>The weapon in the player's hand.</summary>
    public WeaponConfigSO? CurrentWeaponData { get; set; }

    public float GetSumOfWeaponAndAugmentsStatValue(CharacterStatType type) => 0;
    public void ClearData() { }
}
