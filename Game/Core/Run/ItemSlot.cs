using Kelvara.Items;

namespace Kelvara.Core;

/// <summary>One entry of the inventory: an item and how many of it the player holds.</summary>
public sealed class ItemSlot(ItemConfigSO itemData, int amount = 0)
{
    public ItemConfigSO ItemData { get; } = itemData with { };
    public int Amount { get; private set; } = amount;

    public void IncreaseAmount(int amount) => Amount += amount;
    public void DecreaseAmount(int amount) => Amount = Math.Max(0, Amount - amount);
}
