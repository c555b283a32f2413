namespace Kelvara.Items;

/// <summary>Holds the items, weapons and augments that this run can still give.</summary>
public sealed class ItemCollector : Component
{
    /// <summary>Takes one copy of a run item from its pool; null when none is left.</summary>
    public ItemConfigSO? RequestItemInPoolsByItemId(string id) => null;
}
