namespace Kelvara.Items;

/// <summary>A weapon as designers wrote it.</summary>
public record WeaponConfigSO : BaseItemConfigSO;
