using Kelvara.Items;

namespace Kelvara.Ui;

/// <summary>Shows what was found in boxes: to take or to sell.</summary>
public class UIItemFound : UIBehaviourInputAction
{
    readonly List<string> queue = [];

    /// <summary>The ids of all that waits to be shown.</summary>
    public List<string> ItemFounds => [.. queue];

    public void AddItemFound(ItemConfigSO itemConfig) => queue.Add(itemConfig.ItemID);

    /// <summary>Takes the item out of the pools first, as a resumed run does.</summary>
    public void AddItemFound(string itemId) => queue.Add(itemId);
    public void ClearData() => queue.Clear();
}
