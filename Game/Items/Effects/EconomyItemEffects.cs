using Kelvara.Core;
using Kelvara.Player;
using Kelvara.Ui;

namespace Kelvara.Items;

/// <summary>Coins picked up during a fight have a chance to grant bonus coins.</summary>
public sealed class BonusCoinOnInteractionItemEffect : FightItemEffect
{
    public float PercentChance { get; init; }
    public float Value { get; init; }

    /// <summary>Whether the value is a flat amount or a percentage of the coins picked up.</summary>
    public StatModifierType ModifierType { get; init; }

    protected override void StartFight() => ActionManager.OnInteractItem += AddCoins;
    protected override void EndFight() => ActionManager.OnInteractItem -= AddCoins;

    void AddCoins(BaseItemInteraction pickup)
    {
        if (pickup is CoinInteraction coins && HasChance(PercentChance)) PlayerData.IncreaseCoin(GetAmount(ModifierType, Value, coins.value));
    }
}

/// <summary>Grants coins at the start of each chamber.</summary>
public sealed class BonusCoinOnStartChamberItemEffect : ChamberStartItemEffect
{
    public float Value { get; init; }

    /// <summary>Whether the value is a flat amount or a percentage of the coins held.</summary>
    public StatModifierType ModifierType { get; init; }

    protected override void StartChamber()
    {
        if (Value < 0) Log.Error("The value to increase coin shouldn't be negative.");
        else PlayerData.IncreaseCoin(GetAmount(ModifierType, Value, PlayerData.CurrentNorseCoin));
    }
}

/// <summary>Grants experience at the start of each chamber.</summary>
public sealed class BonusExpOnStartChamberItemEffect : ChamberStartItemEffect
{
    public float Value { get; init; }

    /// <summary>Whether the value is a flat amount or a percentage of the experience needed for the next level.</summary>
    public StatModifierType ModifierType { get; init; }

    protected override void StartChamber()
    {
        if (Value < 0) Log.Error("The value to increase exp shouldn't be negative.");
        else PlayerData.IncreaseExp(GetAmount(ModifierType, Value, PlayerData.GetMaxExp()));
    }
}

/// <summary>Coins and experience fly to the player as soon as they drop.</summary>
public sealed class ItemInteractionAttractorItemEffect : ItemEffectOneTimeActive
{
    protected override void ActivateEffect() => ActionManager.OnPlayerFinishInitialize += Attract;
    protected override void DeactivateEffect() => ActionManager.OnPlayerFinishInitialize -= Attract;

    void Attract(PlayerCharacter player) =>
        GameCore.CurrentItemSpawner?.AddInstantAttract(ItemSpawner.InteractionObject.Coin | ItemSpawner.InteractionObject.Exp);
}

/// <summary>Stops the shop and the blacksmith from offering augments.</summary>
public sealed class NotShowAugmentItemEffect : ItemEffectOneTimeActive
{
    protected override void ActivateEffect()
    {
        UICanvasManager.Instance.EnsureUI<UIShop>(UIKey.Shop, shop => { if (shop != null) shop.IsNotShowAugment = true; });
        UICanvasManager.Instance.EnsureUI<UIBlacksmith>(UIKey.Blacksmith, smith => { if (smith != null) smith.IsNotShowAugment = true; });
    }

    /// <summary>Resets only the screens that exist, without loading them.</summary>
    protected override void DeactivateEffect()
    {
        if (!UICanvasManager.hasInstance) return;
        if (UICanvasManager.Instance.GetUI<UIShop>(UIKey.Shop) is { } shop) shop.IsNotShowAugment = false;
        if (UICanvasManager.Instance.GetUI<UIBlacksmith>(UIKey.Blacksmith) is { } smith) smith.IsNotShowAugment = false;
    }
}

/// <summary>Makes the shop offer the matching sword, and triples the sword's stats once the player owns it.</summary>
public sealed class SacredSwordSheathFreyrEffect : BaseItemEffect
{
    public const string ITEM_REQUIRE = "T4024";
    const int BonusTimes = 2;    // Added to the sword's own stats.

    // The list is shared by all copies, so two sheaths give only one bonus.
    readonly List<StatModifier> cacheStatModifiers = [];
    UIShop? uiShop;

    public override bool Condition()
    {
        if (UICanvasManager.hasInstance) UICanvasManager.Instance.EnsureUI<UIShop>(UIKey.Shop, shop => uiShop = shop);
        return uiShop.IsAlive();
    }

    /// <summary>Updates the bonus. Called at the start and end of each chamber and whenever an item is gained.</summary>
    protected override void ActivateEffect()
    {
        UpdateStats();
        if (!isActive) uiShop!.OnSetUpItemDone += OfferSword;
    }

    protected override void DeactivateEffect()
    {
        if (uiShop.IsAlive()) uiShop.OnSetUpItemDone -= OfferSword;
    }

    void UpdateStats()
    {
        foreach (var modifier in cacheStatModifiers) PlayerData.RemoveStatModifier(modifier);
        cacheStatModifiers.Clear();
        if (!PlayerData.TryGetItemSlotFromInventory(ITEM_REQUIRE, out var sword)) return;
        foreach (var modifier in sword.ItemData.StatModifiers)
        {
            var bonus = new StatModifier(modifier.statType, modifier.statModifierType, modifier.value * sword.Amount * BonusTimes);
            cacheStatModifiers.Add(PlayerData.AddStatModifier(bonus, calWithMod: true));
        }
    }

    void OfferSword()
    {
        if (PlayerData.TryGetItemSlotFromInventory(ITEM_REQUIRE, out _) || GameCore.ItemCollector.RequestItemInPoolsByItemId(ITEM_REQUIRE) is not { } sword)
        {
            uiShop!.OnSetUpItemDone -= OfferSword;
            return;
        }

        var cards = uiShop!.UISaleItems.Where(card => !card.IsLock).ToList();
        if (cards.Count == 0)
        {
            GameCore.ItemCollector.ReturnPoolsByItemId(ITEM_REQUIRE);    // The next shop set-up tries again.
            return;
        }

        var chosen = Random.Pick(cards);
        if (chosen.ItemData is { } replaced) GameCore.ItemCollector.ReturnPoolsByItemId(replaced.ItemID);
        uiShop.TrySetDataToSaleItem(chosen, sword);
        uiShop.OnSetUpItemDone -= OfferSword;
    }
}
