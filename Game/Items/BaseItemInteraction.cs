using Kelvara.Player;

namespace Kelvara.Items;

/// <summary>What lies on the ground and comes to the player.</summary>
public abstract class BaseItemInteraction : Component
{
    /// <summary>What it pays, where it pays an amount.</summary>
    public float value;

    /// <summary>The player is near.</summary>
    public virtual void OnInteraction(PlayerCharacter player) { }
}

public class HealingHerbInteraction : BaseItemInteraction;
public class CoinInteraction : BaseItemInteraction;
