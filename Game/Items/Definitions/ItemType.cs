namespace Kelvara.Items;

/// <summary>Whether an item stays in the inventory or is used up when taken.</summary>
public enum ItemType { NONE_CONSUMABLE = 0, CONSUMABLE = 1 }

public enum WeaponType { Melee = 0, Range = 1 }
