/*
 * Runs a repeating search around the player and calls OnInteraction on the items it finds.
 * Initialize must be run first, since it stores the player and starts the routine.
 */
using Kelvara.Core;
using Kelvara.Items;

namespace Kelvara.Player;

/// <summary>Collects the pickups within the player's pickup range, checking four times per second.</summary>
public sealed class PlayerInteraction : Component
{
    PlayerCharacter? playerCharacter;
    Routine? search;

    public float delayPickUp { get; init; } = 0.25f;
    public int pickUpLayerMask { get; init; } = Layers.Mask(Layers.Coin, Layers.Experience, Layers.Interaction);
    /// <summary>The radius of the last search.</summary>
    public float pickUpRange { get; private set; }

    public IEnumerator<Wait> Initialize(PlayerCharacter player)
    {
        playerCharacter = player;
        // Ends the routine of an earlier call, so repeated initialisation does not leave two
        // searches running.
        search?.Stop();
        search = null;
        if (!Object.ActiveInHierarchy)
        {
            Log.Error("[PlayerInteraction] The player is inactive: nothing is picked up.");
            yield break;
        }

        search = Run(Search());
        yield return Wait.Frame;
    }

    IEnumerator<Wait> Search()
    {
        while (true)
        {
            // Both branches wait; without that, this endless loop would never hand control back.
            if (playerCharacter.IsAlive())
            {
                PickUp(playerCharacter);
                yield return Wait.Seconds(delayPickUp);
            }
            else
            {
                yield return Wait.Frame;
            }
        }
    }

    void PickUp(PlayerCharacter player)
    {
        // Read anew for each search, so a changed stat counts from the next one.
        pickUpRange = player.GetFinalStatClampedValue(CharacterStatType.PICKUP_RANGE);
        using var found = GlobalBuffers.ColliderBuffer;
        int count = World.Physics.OverlapSphere(player.Object.Position, pickUpRange, found.Value, pickUpLayerMask);
        // Only the first count entries belong to this search.
        for (int i = 0; i < count; i++) found.Value[i].Get<BaseItemInteraction>()?.OnInteraction(player);
    }
}
