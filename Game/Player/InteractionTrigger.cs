namespace Kelvara.Player;

/// <summary>Names the layers of what can be picked up. Not placed in any scene.</summary>
public sealed class InteractionTrigger : Component
{
    public int pickUpLayerMask { get; init; } = Layers.Mask(Layers.Coin, Layers.Experience);
}
