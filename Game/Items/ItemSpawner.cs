namespace Kelvara.Items;

/// <summary>Drops and collects a combat chamber's pickups.</summary>
public sealed class ItemSpawner : Component
{
    /// <summary>Kinds of pickups.</summary>
    [Flags]
    public enum InteractionObject { None = 0, HealingHerb = 1, Coin = 2, Exp = 4, BoxItem = 8, All = 16, RedBoxItem = 32 }

    InteractionObject instantAttract;

    /// <summary>From now on these kinds fly to the player as soon as they drop.</summary>
    public void AddInstantAttract(InteractionObject kinds) => instantAttract |= kinds;

    public bool IsInstantAttract(InteractionObject kind) => (instantAttract & kind) != 0;
}
