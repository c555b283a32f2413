namespace Kelvara.Items;

/// <summary>What lies on the ground and comes to the player.</summary>
public abstract class BaseItemInteraction : Component;
