namespace Kelvara.Items;

/// <summary>What lies on the ground and comes to the player.</summary>
public abstract class BaseItemInteraction : Component
{
    /// <summary>What it pays, where it pays an amount.</summary>
    public float value;
}

public class HealingHerbInteraction : BaseItemInteraction;
public class CoinInteraction : BaseItemInteraction;
