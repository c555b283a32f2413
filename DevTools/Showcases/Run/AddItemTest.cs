using Kelvara.Core;

namespace Kelvara.DevTools;

/// <summary>Gives the player an item from the run's pools.</summary>
sealed class AddItemTest : Component
{
    /// <summary>The item's id without its leading T.</summary>
    public string itemID { get; set; } = "1001";

    /// <summary>Adds the item, unless the pools have run out of it.</summary>
    public void AddBaseFlatStat()
    {
        var core = CoreGameManager.Instance;
        if (core.ItemCollector.RequestItemInPoolsByItemId("T" + itemID) is { } item) core.PlayerData.AddItem(item);
    }
}
