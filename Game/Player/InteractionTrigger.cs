namespace Kelvara.Player;

/// <summary>Holds the layer mask of pickups. Not placed in any scene.</summary>
public sealed class InteractionTrigger : Component
{
    public int pickUpLayerMask { get; init; } = Layers.Mask(Layers.Coin, Layers.Experience);
}
