using Kelvara.Core;
using Kelvara.Items;
using Kelvara.Player;

namespace Kelvara.Weapons;

/// <summary>The weapon and augments that the player carries in this run.</summary>
public sealed class AbilityManager : Component
{
    /// <summary>The weapon in the player's hand.</summary>
    public WeaponConfigSO? CurrentWeaponData { get; set; }

    public ImproveFreeze improveFreeze { get; } = new();

    public float GetSumOfWeaponAndAugmentsStatValue(CharacterStatType type) => 0;
    public void ClearData() { }

    /// <summary>Puts the weapon into the player's hand for a chamber.</summary>
    public void Init(PlayerCharacter player, SceneObject abilityContainer) { }
}

/// <summary>On while an augment makes freezing hurt.</summary>
public sealed class ImproveFreeze { public bool isImprove; }
