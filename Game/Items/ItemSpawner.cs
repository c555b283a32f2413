using Kelvara.Player;

namespace Kelvara.Items;

/// <summary>Drops and collects a combat chamber's pickups.</summary>
public sealed class ItemSpawner : Component
{
    /// <summary>Kinds of pickups.</summary>
    [Flags]
    public enum InteractionObject { None = 0, HealingHerb = 1, Coin = 2, Exp = 4, BoxItem = 8, All = 16, RedBoxItem = 32 }

    InteractionObject instantAttract;

    public int ItemDropCount { get; private set; }
    public int ConsumableDropCount { get; private set; }

    public IEnumerator<Wait> CoroutineInitialize() { yield return Wait.Frame; }

    public void SpawnCoin(Vector3 position) => SpawnCoin(position, 1);
    public void SpawnCoin(Vector3 position, int coinCount) { }
    public void SpawnExp(Vector3 position) { }
    public void SpawnConsumable(Vector3 position) { }
    public void SpawnItem(Vector3 position) { }
    public void SpawnRedItem(Vector3 position) { }

    /// <summary>From now on these kinds fly to the player as soon as they drop.</summary>
    public void AddInstantAttract(InteractionObject kinds) => instantAttract |= kinds;
    public void SetInstantAttract(InteractionObject kinds) => instantAttract = kinds;

    public bool IsInstantAttract(InteractionObject kind) => (instantAttract & kind) != 0;

    public void StartCollectItems(PlayerCharacter player, InteractionObject kinds) => Run(CoroutineCollectItems(player, kinds, delay: 2));

    /// <summary>Lets all that lies about fly to the player, one after another, and waits the delay.</summary>
    public IEnumerator<Wait> CoroutineCollectItems(PlayerCharacter player, InteractionObject kinds, float delay) { yield return Wait.Frame; }

    public void ClearData() { }
}
