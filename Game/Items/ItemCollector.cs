namespace Kelvara.Items;

/// <summary>Holds the items, weapons and augments that this run can still give.</summary>
public sealed class ItemCollector : Component;
