namespace Kelvara.Items;

/// <summary>What changes a weapon for the rest of the run.</summary>
public record WeaponAugmentSO : BaseItemConfigSO;
