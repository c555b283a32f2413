using System.Text.Json.Serialization;
using Kelvara.Core;
using Kelvara.Items;

namespace Kelvara.Gods;

/// <summary>The base of the rewards that the prophet offers on cards. Some take effect when they are chosen, others when they are claimed.</summary>
public abstract class BaseProphetReward : IConditionAble
{
    const string PROPHET_REWARD_CLASS_TAG = "ProphetReward";

    /// <summary>If false, the reward is never offered.</summary>
    public bool IsAvailable { get; init; }

    /// <summary>If true, the reward is offered at most once per visit.</summary>
    public bool NoDuplicated { get; init; }

    /// <summary>The text id of the card's description.</summary>
    public string rewardDescription { get; init; } = "";

    /// <summary>The text id for the summary screen. If empty, the card's description is used.</summary>
    public string rewardFullDescription { get; init; } = "";

    /// <summary>True once the player has chosen this card.</summary>
    [JsonIgnore] public bool IsTaken { get; set; }

    /// <summary>The picture on the card of a reward that has no slot, such as the icon of a stat.</summary>
    [JsonIgnore] public virtual string? Symbol => null;

    protected static PlayerData PlayerData => GameCore.PlayerData;
    protected static float Luck => PlayerData.GetFinalStatByType(CharacterStatType.LUCK, isClamped: true);

    /// <summary>The fates on the cards that the player has locked for the next level-up.</summary>
    protected static List<string> LockedFateIds =>
        [.. (GameCore.RunProgressionData?.LockedFateItems.Values ?? Enumerable.Empty<Persistence.FateItemDTO>()).Select(card => card.FateDetail?.Id ?? "")
            .Where(id => id != "")];

    public virtual bool Condition() => true;
    public virtual string GetPartialDescription() => Locales.Get(rewardDescription);
    public virtual void ChooseReward() => IsTaken = true;
    public abstract void GiveReward();
    public virtual string GetRewardResultDescription() => rewardFullDescription != "" ? Locales.Get(rewardFullDescription) : GetPartialDescription();

    /// <summary>Called when the player chooses another card of the same set.</summary>
    public virtual void OnRewardDeny() { }

    /// <summary>Returns the id used in the run's record and reports, such as "Coin" or "RandomItem".</summary>
    public string GetRewardId() => GetType().Name.Replace(PROPHET_REWARD_CLASS_TAG, "", StringComparison.Ordinal);

    public BaseProphetReward Clone() => (BaseProphetReward)MemberwiseClone();

    protected static string InsertAmount(string text, float amount) =>
        text.Fill("amount", amount);

    /// <summary>Raises a player stat for the rest of the run and saves the gain for a resumed run.</summary>
    protected static void GiveStat(CharacterStatType type, float value)
    {
        var given = PlayerData.AddStatModifier(new(type, StatModifierType.FLAT, value), calWithMod: true);
        GameCore.RunProgressionData?.AddItemSaveStat(type, given.value);
    }
}

// ---- base classes ----

/// <summary>A reward with an icon and an amount.</summary>
public abstract class BaseSlotProphetReward : BaseProphetReward, ISlotInfo
{
    public string? icon { get; set; }
    public int amount { get; init; }

    [JsonIgnore] public virtual string? SlotBackground => icon;
    [JsonIgnore] public string? SlotDisplayImage => icon;
    [JsonIgnore] public virtual ItemTier Tier => ItemTier.NONE;

    public virtual string? GetResultRewardIcon() => icon;
    public virtual int GetAmount() => amount;
    public virtual string GetItemPlaceHolderName() => "";
    public string? GetRewardIcon() => icon;

    /// <summary>If <paramref name="showDetails"/> is set, replaces the card's icon with that of the drawn reward.</summary>
    public void SetSlotImage(bool showDetails)
    {
        if (showDetails) icon = GetResultRewardIcon();
    }

    public override string GetPartialDescription() => ReplaceAmount(base.GetPartialDescription());
    public override string GetRewardResultDescription() => ReplaceItemPlaceHolder(base.GetRewardResultDescription());
    public string ReplaceItemPlaceHolder(string text) => ReplaceAmount(text).Replace("%item%", GetItemPlaceHolderName(), StringComparison.Ordinal);

    string ReplaceAmount(string text) => InsertAmount(text, GetAmount());
}

/// <summary>The base of rewards that give an item, a weapon or an augment.</summary>
public abstract class BaseItemConfigProphetReward : BaseSlotProphetReward
{
    /// <summary>The fixed item to give, for rewards that do not draw one.</summary>
    public Ref<ItemConfigSO>? Gift { get; init; }

    [JsonIgnore] public BaseItemConfigSO? data { get => field ?? Gift?.Value; set; }

    [JsonIgnore] public override string? SlotBackground => data?.SlotBackground ?? icon;
    [JsonIgnore] public override ItemTier Tier => data?.Tier ?? ItemTier.NONE;
    public BaseItemConfigSO? GetRewardData() => data;
    public override string? GetResultRewardIcon() => KnownData()?.GetSprite();
    public override string GetItemPlaceHolderName() => KnownData()?.ItemName ?? "";

    /// <summary>Returns the card's text. It names a fixed gift, while a drawn item stays hidden until the summary.</summary>
    public override string GetPartialDescription() => Gift == null ? base.GetPartialDescription() : ReplaceItemPlaceHolder(base.GetPartialDescription());

    public override void GiveReward()
    {
        switch (KnownData())
        {
            case null:
                break;
            case ItemConfigSO item:
                PlayerData.AddItem(item);
                break;
            case WeaponConfigSO weapon:
                GameCore.AbilityManager.AddWeapon(weapon);
                break;
            case WeaponAugmentSO augment:
                GameCore.AbilityManager.AddAugment(augment);
                break;
            case var other:
                Log.Error($"Error to give reward for {other.GetType().Name}");
                break;
        }
    }

    BaseItemConfigSO? KnownData()
    {
        if (data == null) Log.Error("No reward data to get");
        return data;
    }
}

/// <summary>The base of rewards that give a fate, which takes effect as soon as the card is chosen.</summary>
public abstract class BaseFateFlavorProphetReward : BaseSlotProphetReward
{
    [JsonIgnore] public FateDetails? fateFlavorData { get; set; }

    public FateDetails? GetRewardData() => fateFlavorData;
    public override string? GetResultRewardIcon() => fateFlavorData is { } fate ? GodTrailsManager.GetGodsTrailData(fate.Type)?.GetSprite() : icon;
    public override string GetItemPlaceHolderName() => fateFlavorData?.LocalizedName ?? "";

    public override void ChooseReward()
    {
        base.ChooseReward();
        if (fateFlavorData == null) Log.Error("Cannot choose a fate flavor reward without fate data.");
        else ActionManager.OnFateSelection?.Invoke(fateFlavorData.Id);
    }

    public override void GiveReward() { }
}

/// <summary>A reward without a slot.</summary>
public abstract class BaseTextProphetReward : BaseProphetReward
{
    public abstract string GetRewardInfo();
    public override void GiveReward() { }
}

// ---- coins and the like: given when claimed ----

public sealed class CoinProphetReward : BaseSlotProphetReward
{
    public int addPerFloor { get; init; } = 50;

    public override int GetAmount() => amount + Math.Max(addPerFloor, 0) * Math.Max(GameCore.CurrentFloor - 1, 0);
    public override void GiveReward() => PlayerData.IncreaseCoin(GetAmount());
}

public sealed class XpProphetReward : BaseSlotProphetReward
{
    public int addPerFloor { get; init; } = 50;

    public override int GetAmount() => amount + Math.Max(addPerFloor, 0) * Math.Max(GameCore.CurrentFloor - 1, 0);
    public override void GiveReward() => PlayerData.IncreaseExp(GetAmount());
}

public sealed class FertilizerProphetReward : BaseSlotProphetReward
{
    public int amountFloorMultiply { get; init; } = 5;
    public int baseReward { get; init; } = 20;

    public override int GetAmount() => baseReward + GameCore.CurrentFloor * amountFloorMultiply;
    public override void GiveReward() => PlayerData.AddFertilizer(new(GetAmount()));
}

public sealed class RerollProphetReward : BaseSlotProphetReward
{
    public override void GiveReward() => PlayerData.IncreaseReroll(amount);
}

/// <summary>Grants revivals. A resumed run grants one again for each of these rewards in its record.</summary>
public sealed class GiveMeRevivalProphetReward : BaseSlotProphetReward
{
    public override void GiveReward() => PlayerData.AddStatModifier(new(CharacterStatType.REVIVALS, StatModifierType.FLAT, amount), calWithMod: true);
}

// ---- items: drawn when chosen, given when claimed ----

public sealed class RandomItemProphetReward : BaseItemConfigProphetReward
{
    public override void ChooseReward()
    {
        base.ChooseReward();
        data = GameCore.ItemCollector.GetRandomItem(GameCore.CurrentFloor, Luck);
    }
}

public sealed class RandomItemByTierProphetReward : BaseItemConfigProphetReward
{
    public ItemTier itemTier { get; init; }

    public override void ChooseReward()
    {
        base.ChooseReward();
        data = GameCore.ItemCollector.GetRandomItemByTier(GameCore.CurrentFloor, Luck, itemTier);
    }
}

/// <summary>Gives a random augment. It is offered only while the weapon has a free slot and an augment left in the pool.</summary>
public sealed class RandomAugmentProphetReward : BaseItemConfigProphetReward
{
    public override bool Condition() =>
        GameCore.AbilityManager is { IsHaveMaxAugment: false, CurrentWeaponData: { } weapon }
            && GameCore.ItemCollector.GetWeaponAugmentFollowWeaponInPools(weapon).Count > 0;

    public override void ChooseReward()
    {
        base.ChooseReward();
        data = GameCore.ItemCollector.GetRandomAugmentFromPools(GameCore.CurrentFloor, Luck, includeZeroChanceItem: true);
    }
}

public sealed class SpecificItemProphetReward : BaseItemConfigProphetReward
{
    public string itemId { get; init; } = "";

    public override bool Condition() => GameCore.ItemCollector.GetItemInPools().Exists(item => item.ItemID == itemId);

    public override void ChooseReward()
    {
        base.ChooseReward();
        data = GameCore.ItemCollector.RequestItemInPoolsByItemId(itemId);
    }
}

/// <summary>Gives its fixed gift and a rune of the royal.</summary>
public sealed class ObtainRunesOfTheRoyalProphetReward : BaseItemConfigProphetReward
{
    const string RuneOfTheRoyal = "T2005";

    public override void GiveReward()
    {
        base.GiveReward();
        if (GameCore.ItemCollector.RequestItemInPoolsByItemId(RuneOfTheRoyal) is { } rune) PlayerData.AddItem(rune);
    }
}

// ---- fates ----

/// <summary>Gives a random fate, except those that the player has locked for the next level-up.</summary>
public sealed class RandomFateFlavorProphetReward : BaseFateFlavorProphetReward
{
    public override bool Condition() => FateManager.HasAvailableFate(LockedFateIds);

    public override void ChooseReward()
    {
        if (FateManager.RandomFate(LockedFateIds) is not { } fate)
        {
            Log.Warning("Unable to choose a random fate because no unlocked fate is available.");
            IsTaken = true;
            return;
        }

        fateFlavorData = fate;
        base.ChooseReward();
    }
}

/// <summary>Gives random fates, except those that the player has locked for the next level-up.</summary>
public sealed class GiveMeAFateProphetReward : BaseProphetReward
{
    public int amount { get; init; }
    [JsonIgnore] public override string Symbol => "GameInfo_LevelUp";

    public override bool Condition() => FateManager.HasAvailableFate(LockedFateIds);
    public override string GetPartialDescription() => InsertAmount(base.GetPartialDescription(), amount);

    public override void GiveReward()
    {
        for (int i = 0; i < amount; i++)
        {
            if (FateManager.RandomFate(LockedFateIds) is not { } fate)
            {
                Log.Warning("Unable to grant a random fate because no fate is available.");
                return;
            }

            ActionManager.OnFateSelection?.Invoke(fate.Id);
        }
    }
}

// ---- stats for the rest of the run ----

public sealed class SpellProphetReward : BaseTextProphetReward
{
    public int spell { get; init; }
    [JsonIgnore] public override string Symbol => "GameInfo_SpellDamage";

    public override string GetRewardInfo() => $"+SPELL\n{spell}";
    public override string GetPartialDescription() => InsertAmount(base.GetPartialDescription(), spell);
    public override void GiveReward() => GiveStat(CharacterStatType.SPELL_DAMAGE, spell);
}

public sealed class SpellDamageProphetReward : BaseTextProphetReward
{
    public float spellDamage { get; init; }
    [JsonIgnore] public override string Symbol => "GameInfo_SpellDamage";

    public override string GetRewardInfo() => FormattableString.Invariant($"+SPELL DAMAGE\n{spellDamage}");
    public override string GetPartialDescription() => InsertAmount(base.GetPartialDescription(), spellDamage);
    public override void GiveReward() => GiveStat(CharacterStatType.SPELL_DAMAGE, spellDamage);
}

public sealed class MaxHpProphetReward : BaseTextProphetReward
{
    public int hp { get; init; }
    [JsonIgnore] public override string Symbol => "GameInfo_MaxHp";

    public override string GetRewardInfo() => $"+MAX HP\n{hp}";
    public override string GetPartialDescription() => InsertAmount(base.GetPartialDescription(), hp);
    public override void GiveReward() => GiveStat(CharacterStatType.MAX_HP, hp);
}

public sealed class PhysicalProphetReward : BaseTextProphetReward
{
    public float amount { get; init; }
    [JsonIgnore] public override string Symbol => "GameInfo_PhysicalDamage";

    public override string GetRewardInfo() => FormattableString.Invariant($"+PHYSICAL\n{amount}");
    public override string GetPartialDescription() => InsertAmount(base.GetPartialDescription(), amount);
    public override void GiveReward() => GiveStat(CharacterStatType.PHYSICAL_DAMAGE, amount);
}
