using Kelvara.Core;

namespace Kelvara.Items;

/// <summary>One item definition and the number of copies that the run can still give.</summary>
public sealed class ItemPools(BaseItemConfigSO itemConfig, int limit)
{
    public readonly BaseItemConfigSO itemConfig = itemConfig;
    public int limit = limit;    // -1 means no limit. For weapons and augments, 1 is free and 0 is taken.

    public bool IsFree => limit != 0;
}

/// <summary>A candidate for a random draw, with its weight.</summary>
public readonly record struct ItemChance(BaseItemConfigSO ItemConfig, float Chance);

/// <summary>Holds the pools of items, weapons and augments that the run can still give, and draws from them by tier. Drawing or requesting takes an
/// entry out of its pool, so return it by id if the player does not get it.</summary>
public sealed class ItemCollector : Component
{
    static readonly ItemTier[] ordinaryTiers = [ItemTier.TIER_ONE, ItemTier.TIER_TWO, ItemTier.TIER_THREE, ItemTier.TIER_FOUR];

    /// <summary>The chances in percent of tiers one to four. Each reroll of the stat booster screen moves one row down.</summary>
    public static readonly float[][] StatBoosterTierChanceTable =
    [
        [89.4f, 10, 0.5f, 0.1f],
        [81, 15, 3, 1],
        [73, 20, 5, 2],
        [66, 24, 7.3f, 2.7f],
        [59, 28, 9.6f, 3.4f],
        [52.5f, 31.5f, 12, 4],
        [48, 33.6f, 13.6f, 4.8f],
        [44, 35.2f, 15.2f, 5.6f],
        [40, 36.8f, 16.8f, 6.4f],
        [36, 38.4f, 18.4f, 7.2f],
        [32, 40, 20, 8],
        [28, 41.5f, 21.1f, 9.4f],
        [25, 42, 22.2f, 10.8f],
        [22, 42.5f, 23.3f, 12.2f],
        [19, 43, 24.4f, 13.6f],
        [15, 28.3f, 33.3f, 23.4f],
        [11.5f, 23.3f, 37.4f, 27.8f],
        [8.5f, 18.3f, 41.3f, 31.9f],
        [5.5f, 13.3f, 44.8f, 35.8f],
        [4, 8.3f, 48.2f, 39.4f],
        [2.8f, 2.8f, 51.4f, 43],
        [0, 0, 54.5f, 45.5f],
    ];

    // The pools are sorted by id in ordinal order, which also fixes the order of every draw.
    ItemPools[] itemPools = [];
    ItemPools[] weaponPools = [];
    ItemPools[] weaponAugmentPools = [];

    static Rng Random => World.Current.Random;

    // ---- pools ----

    public IEnumerator<Wait> CoroutineInitialize()
    {
        InitializePools();
        yield return Wait.EndOfFrame;
    }

    /// <summary>Refills all pools for a new run.</summary>
    public void InitializePools()
    {
        itemPools = Fill(GameDataCenter.ItemConfigDatabase.GetAll(), item => item.Limit);
        weaponPools = Fill(GameDataCenter.WeaponConfigDatabase.GetAll(), _ => 1);
        weaponAugmentPools = Fill(GameDataCenter.WeaponAugmentConfigDatabase.GetAll(), _ => 1);
    }

    /// <summary>Returns the definitions, not copies, of the items that are still available.</summary>
    public List<ItemConfigSO> GetItemInPools() => Free<ItemConfigSO>(itemPools);
    public List<WeaponConfigSO> GetWeaponInPools() => Free<WeaponConfigSO>(weaponPools);
    public List<WeaponAugmentSO> GetWeaponAugmentInPools() => Free<WeaponAugmentSO>(weaponAugmentPools);

    public List<WeaponAugmentSO> GetWeaponAugmentFollowWeaponInPools(WeaponConfigSO weapon) =>
        GetWeaponAugmentInPools().FindAll(augment => augment.BelongsTo(weapon.ItemID));

    public bool IsHaveAugmentLeftInPool() => GetAugmentsOfActiveWeapon().Count > 0;
    public int GetTotalNumberOfWeapons() => weaponPools.Length;
    public int GetTotalNumberOfAugments() => weaponAugmentPools.Length;

    /// <summary>Takes one copy from the pool that matches the id's form. Returns null if there is none.</summary>
    public BaseItemConfigSO? RequestPoolsByItemId(string id)
    {
        if (IsItemId(id)) return RequestItemInPoolsByItemId(id);
        if (IsWeaponId(id)) return RequestWeaponInPoolsByItemId(id);
        return id.Length == 6 && IsAugmentId(id) ? RequestWeaponAugmentInPoolsByItemId(id) : null;
    }

    public ItemConfigSO? RequestItemInPoolsByItemId(string id)
    {
        if (BinarySearchPoolsItemByItemId(itemPools, id) is not { IsFree: true } pool) return null;
        if (pool.limit > 0) pool.limit--;
        return ((ItemConfigSO)pool.itemConfig).Clone();
    }

    /// <summary>Returns a copy of the weapon even if it is already taken, because a resumed run requests the weapon that it holds.</summary>
    public WeaponConfigSO? RequestWeaponInPoolsByItemId(string id) => (WeaponConfigSO?)Take(weaponPools, id);
    public WeaponAugmentSO? RequestWeaponAugmentInPoolsByItemId(string id) => (WeaponAugmentSO?)Take(weaponAugmentPools, id);

    public void ReturnPoolsByItemId(string id)
    {
        if (IsItemId(id)) ReturnItemPoolsByItemId(id);
        else if (IsWeaponId(id)) ReturnWeaponPoolsByItemId(id);
        else if (IsAugmentId(id)) ReturnWeaponAugmentPoolsByItemId(id);
        else if (id.StartsWith('W')) Log.Error("Cannot return to pool because invalid Item ID: " + id);
    }

    public void ReturnItemPoolsByItemId(string id)
    {
        if (BinarySearchPoolsItemByItemId(itemPools, id) is { limit: not -1 } pool) pool.limit++;
    }

    public void ReturnWeaponPoolsByItemId(string id) => GiveBack(weaponPools, id);
    public void ReturnWeaponAugmentPoolsByItemId(string id) => GiveBack(weaponAugmentPools, id);

    /// <summary>Finds a pool by id, or returns null. The pools must be sorted by id.</summary>
    public static ItemPools? BinarySearchPoolsItemByItemId(ItemPools[] pools, string id)
    {
        for (int low = 0, high = pools.Length - 1; low <= high;)
        {
            int middle = low + (high - low) / 2, order = string.CompareOrdinal(pools[middle].itemConfig.ItemID, id);
            if (order == 0) return pools[middle];
            if (order < 0) low = middle + 1;
            else high = middle - 1;
        }

        return null;
    }

    // ---- chances ----

    /// <summary>Returns the chance of each tier in percent, for items and weapons.</summary>
    public static Dictionary<ItemTier, float> GetItemRarityChance(int floor, float luck)
    {
        // ORDER: from the last row to the first. Lower tiers get what the higher ones leave, and draws iterate in insertion order.
        var chances = new Dictionary<ItemTier, float>();
        var rarities = GameCore.GameConfig.ItemConfigRarities;
        for (int i = rarities.Count - 1; i >= 0; i--)
        {
            float chance = floor < rarities[i].AvailableFloor ? 0 : GetChance(rarities[i], floor, luck, chances);
            chances[rarities[i].ItemTier] = MathF.Round(chance, 2, MidpointRounding.ToEven);
        }

        float rest = 100 - chances.Values.Sum();
        if (rest > 0) chances[ItemTier.TIER_ONE] = chances.GetValueOrDefault(ItemTier.TIER_ONE) + rest;
        return chances;
    }

    /// <summary>Returns the chance of each tier as a fraction, for augments.</summary>
    public static Dictionary<ItemTier, float> GetAugmentRarityChance(int floor, float luck)
    {
        float four = 0.02f + 0.0008f * luck + 0.007f * floor, other = (1 - four) / 3;
        return new() { [ItemTier.TIER_FOUR] = four, [ItemTier.TIER_THREE] = other, [ItemTier.TIER_TWO] = other, [ItemTier.TIER_ONE] = other };
    }

    static float GetChance(ItemConfigRarity rarity, int floor, float luck, Dictionary<ItemTier, float> higher)
    {
        float two = higher.GetValueOrDefault(ItemTier.TIER_TWO);
        float three = higher.GetValueOrDefault(ItemTier.TIER_THREE);
        float four = higher.GetValueOrDefault(ItemTier.TIER_FOUR);
        float chance = (1 + luck / 100) * (rarity.BaseChance + (floor - rarity.MinFloor) * rarity.ChancePerFloor);
        return rarity.ItemTier switch
        {
            ItemTier.TIER_FOUR => MathF.Min(chance, rarity.MaxChance),
            ItemTier.TIER_THREE => ShareOfRest(1 - four / 100),
            ItemTier.TIER_TWO => ShareOfRest(1 - (three + four) / 100),
            ItemTier.TIER_ONE => MathF.Min(100 - (two + three + four), rarity.MaxChance),
            ItemTier.TIER_CURSE when GameCore.CurrentGameMode != GameMode.Rank => rarity.BaseChance,
            _ => 0,
        };

        // The rest is what the higher tiers leave. The cap applies only once the share of it exceeds the tier's maximum.
        float ShareOfRest(float rest) => (chance * rest > rarity.MaxChance ? rarity.MaxChance : chance) * rest;
    }

    // ---- draws ----

    /// <summary>Draws a random item that is neither a consumable nor a stat booster.</summary>
    public ItemConfigSO? GetRandomItem(int floor, float luck) =>
        (ItemConfigSO?)GetRandomItem(GetRandomItemChanceList(floor, luck), includeZeroChanceItem: false);

    public List<ItemChance> GetRandomItemChanceList(int floor, float luck) =>
        GetChanceList(GetItemRarityChance(floor, luck), GetItemInPools().FindAll(IsOrdinary), shuffled: false);

    public ItemConfigSO? GetRandomItemByTier(int floor, float luck, ItemTier tier)
    {
        var chances = new Dictionary<ItemTier, float> { [tier] = GetItemRarityChance(floor, luck).GetValueOrDefault(tier) };
        return (ItemConfigSO?)GetRandomItem(GetChanceList(chances, GetItemInPools().FindAll(IsOrdinary), shuffled: false), includeZeroChanceItem: true);
    }

    public ItemConfigSO? GetRandomItemShopFromPools(int floor, float luck)
    {
        var offers = GetItemInPools().FindAll(item => item.ItemType == ItemType.NONE_CONSUMABLE && item.ItemTier != ItemTier.TIER_CURSE && item.IsShowInShop);
        return (ItemConfigSO?)GetRandomItem(GetChanceList(GetItemRarityChance(floor, luck), offers, shuffled: true), includeZeroChanceItem: false);
    }

    /// <summary>Draws a random augment for the equipped weapon, or returns null if none is left.</summary>
    public WeaponAugmentSO? GetRandomAugmentFromPools(int floor, float luck, bool includeZeroChanceItem)
    {
        var augments = GetAugmentsOfActiveWeapon();
        if (augments.Count == 0) return null;
        return (WeaponAugmentSO?)GetRandomItem(GetChanceList(GetAugmentRarityChance(floor, luck), augments, shuffled: true), includeZeroChanceItem);
    }

    public WeaponConfigSO? GetRandomWeaponFromPools(int floor, float luck)
    {
        var weapons = GetWeaponInPools();
        if (weapons.Count == 0) return null;
        return (WeaponConfigSO?)GetRandomItem(GetChanceList(GetItemRarityChance(floor, luck), weapons, shuffled: true), includeZeroChanceItem: false)
            ?? weapons[0];
    }

    /// <summary>Draws an entry by weight and takes it out of its pool.</summary>
    public BaseItemConfigSO? GetRandomItem(List<ItemChance> list, bool includeZeroChanceItem)
    {
        if (list.Count == 0)
        {
            Log.Error("There're no item widths to random.");
            return null;
        }

        var candidates = list.OrderBy(candidate => candidate.ItemConfig.ItemTier).ToList();
        float total = candidates.Sum(candidate => candidate.Chance);
        if (total <= 0)
        {
            if (total < 0 || !includeZeroChanceItem) return null;
            var any = Random.Pick(candidates).ItemConfig;
            return IsItemAvailable(any) ? any.Clone() : null;
        }

        float roll = Random.Range(0, total), left = roll;
        foreach (var (item, chance) in candidates)
        {
            if (chance > 0 && left <= chance && IsItemAvailable(item)) return item.Clone();
            left -= chance;
        }

        // Rounding can push the roll past the total, so fall back to the last candidate with a chance.
        for (int i = candidates.Count - 1; i >= 0; i--)
        {
            if (candidates[i].Chance > 0 && IsItemAvailable(candidates[i].ItemConfig)) return candidates[i].ItemConfig.Clone();
        }

        Log.Error($"The random value {roll} doesn't match with any item in random item list.");
        return null;
    }

    /// <summary>Takes the item out of its pool and returns whether that succeeded.</summary>
    public bool IsItemAvailable(BaseItemConfigSO item) => item switch
    {
        ItemConfigSO => RequestItemInPoolsByItemId(item.ItemID) != null,
        WeaponConfigSO => RequestWeaponInPoolsByItemId(item.ItemID) != null,
        WeaponAugmentSO => RequestWeaponAugmentInPoolsByItemId(item.ItemID) != null,
        _ => false,
    };

    /// <summary>Draws a random stat booster. Its tier tends to rise with the number of rerolls.</summary>
    /// <param name="randomCount">How often the screen has rerolled.</param>
    public ItemConfigSO? GetRandomStatBoosterItem(int randomCount)
    {
        float roll = Random.Range(0f, 100f);
        var drawn = GetStatBoosterTier(randomCount, roll);
        // If the drawn tier is empty, use the next lower tier, or else any other, so that the card is still filled.
        var stocked = GetItemInPools().Where(static item => item.IsStatBooster).Select(static item => item.ItemTier).Distinct().OrderDescending().ToList();
        var available = stocked.Find(tier => tier <= drawn);
        if (available == ItemTier.NONE) available = stocked.LastOrDefault(drawn);
        return GetStatBoosterItemFromTier(available);
    }

    /// <summary>Returns the tier for a roll. Some rows add up to slightly less than 100; a roll above the sum gives the highest tier.</summary>
    internal static ItemTier GetStatBoosterTier(int randomCount, float roll)
    {
        float[] row = StatBoosterTierChanceTable[Math.Clamp(randomCount, 0, StatBoosterTierChanceTable.Length - 1)];
        float sum = 0;
        for (int i = 0; i < row.Length; i++)
        {
            sum += row[i];
            if (row[i] > 0 && roll <= sum) return ordinaryTiers[i];
        }

        return ordinaryTiers[Array.FindLastIndex(row, chance => chance > 0)];
    }

    public ItemConfigSO? GetStatBoosterItemFromTier(ItemTier tier)
    {
        var boosters = GetItemInPools().FindAll(item => item.IsStatBooster && item.ItemTier == tier);
        if (boosters.Count > 0 && ordinaryTiers.Contains(tier)) return RequestItemInPoolsByItemId(Random.Pick(boosters).ItemID);
        Log.Error($"Item pool for tier {(int)tier} is missing or empty.");
        return null;
    }

    public static void ShuffleList<T>(IList<T> list) => Random.Shuffle(list);

    // ---- helpers ----

    static ItemPools[] Fill<T>(List<T> definitions, Func<T, int> limit) where T : BaseItemConfigSO =>
        [.. definitions.OrderBy(d => d.ItemID, StringComparer.Ordinal).Select(d => new ItemPools(d, limit(d)))];

    static List<T> Free<T>(ItemPools[] pools) where T : BaseItemConfigSO
    {
        var free = new List<T>();
        foreach (var pool in pools)
        {
            if (pool.IsFree) free.Add((T)pool.itemConfig);
        }
        return free;
    }

    static BaseItemConfigSO? Take(ItemPools[] pools, string id)
    {
        if (BinarySearchPoolsItemByItemId(pools, id) is not { } pool) return null;
        pool.limit = 0;
        return pool.itemConfig.Clone();
    }

    static void GiveBack(ItemPools[] pools, string id)
    {
        if (BinarySearchPoolsItemByItemId(pools, id) is { } pool) pool.limit = 1;
    }

    /// <summary>Splits each tier's chance equally between its candidates. A tier without candidates is left out.</summary>
    static List<ItemChance> GetChanceList<T>(Dictionary<ItemTier, float> chances, List<T> candidates, bool shuffled) where T : BaseItemConfigSO
    {
        var list = new List<ItemChance>();
        foreach (var (tier, chance) in chances)
        {
            var ofTier = candidates.FindAll(item => item.ItemTier == tier);
            if (shuffled) ShuffleList(ofTier);
            foreach (var item in ofTier) list.Add(new(item, chance / ofTier.Count));
        }

        return list;
    }

    List<WeaponAugmentSO> GetAugmentsOfActiveWeapon() =>
        GameCore.AbilityManager.CurrentWeaponData is { } weapon ? GetWeaponAugmentFollowWeaponInPools(weapon) : [];

    static bool IsOrdinary(ItemConfigSO item) => item.ItemType == ItemType.NONE_CONSUMABLE && !item.IsStatBooster;
    static bool IsItemId(string id) => id.StartsWith('T');
    static bool IsWeaponId(string id) => id.StartsWith('W') && id.Length == 4;
    static bool IsAugmentId(string id) => id.StartsWith('W') && id.Length > 5 && id[4] == 'A';
}
