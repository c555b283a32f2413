namespace Kelvara.Items;

/// <summary>Drops and collects a combat chamber's pickups.</summary>
public sealed class ItemSpawner : Component;
