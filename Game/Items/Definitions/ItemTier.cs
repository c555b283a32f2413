namespace Kelvara.Items;

public enum ItemTier { NONE = 0, TIER_ONE = 1, TIER_TWO = 2, TIER_THREE = 3, TIER_FOUR = 4, TIER_CURSE = 5 }
