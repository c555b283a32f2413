using Kelvara.Core;
using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Items;

/// <summary>Spawns a combat chamber's pickups and collects the remaining ones when the fight is over. Its callers decide what drops.</summary>
public sealed class ItemSpawner : Component
{
    /// <summary>Kinds of pickups.</summary>
    [Flags]
    public enum InteractionObject { None = 0, HealingHerb = 1, Coin = 2, Exp = 4, BoxItem = 8, All = 16, RedBoxItem = 32 }

    const float SweepDelay = 1.22f, LongestGap = 0.1f, GapDecrease = 0.01f, ShortestGap = 0.001f, BoxHeight = 1.5f;
    const int PreloadedPerFloor = 10;

    readonly PoolingObject poolingObject = new();
    readonly List<AssetHandle> handles = [];
    InteractionObject instantAttractObjects;
    Func<HealingHerbInteraction>? healingHerbPrefab;
    Func<CoinInteraction>? coinPrefab;
    Func<ExpInteraction>? expPrefab;
    Func<BoxItemInteraction>? boxItemPrefab;
    Func<RedBoxItemInteraction>? redBoxItemPrefab;

    /// <summary>The number of normal and red boxes dropped in this chamber. Each one lowers the chance of the next.</summary>
    public int ItemDropCount { get; private set; }
    public int ConsumableDropCount { get; private set; }

    public IEnumerator<Wait> CoroutineInitialize()
    {
        ItemDropCount = ConsumableDropCount = 0;
        Routine[] loads =
        [
            Load<HealingHerbInteraction>(template => healingHerbPrefab = template),
            Load<CoinInteraction>(template => coinPrefab = template),
            Load<ExpInteraction>(template => expPrefab = template),
            Load<BoxItemInteraction>(template => boxItemPrefab = template),
            Load<RedBoxItemInteraction>(template => redBoxItemPrefab = template),
        ];
        foreach (var load in loads) yield return load;

        // PERF: built while the chamber loads, not in the middle of its fight.
        int count = PreloadedPerFloor * GameCore.CurrentFloor;
        if (coinPrefab != null) poolingObject.Preload(coinPrefab, count);
        if (expPrefab != null) poolingObject.Preload(expPrefab, count);
    }

    /// <summary>Loads a pickup's template. Its key in the catalogue is the name of its class.</summary>
    Routine Load<T>(Action<Func<T>?> keep) => Run(AssetLoadUtility.Load<Func<T>>(typeof(T).Name, (handle, template) =>
    {
        handles.Add(handle);
        keep(template);
    }));

    // ---- dropping ----

    public void SpawnCoin(Vector3 position) => Spawn(InteractionObject.Coin, coinPrefab, position, static coin => coin.coinMultiply = 1);

    /// <summary>Spawns one pickup that is worth several coin drops.</summary>
    public void SpawnCoin(Vector3 position, int coinCount) =>
        Spawn(InteractionObject.Coin, coinPrefab, position, coin => coin.coinMultiply = coinCount);

    public void SpawnExp(Vector3 position) => Spawn(InteractionObject.Exp, expPrefab, position);

    public void SpawnConsumable(Vector3 position)
    {
        ConsumableDropCount++;
        Spawn(InteractionObject.HealingHerb, healingHerbPrefab, position);
    }

    public void SpawnItem(Vector3 position)
    {
        ItemDropCount++;
        Spawn(InteractionObject.BoxItem, boxItemPrefab, position + Vector3.UnitY * BoxHeight);
    }

    public void SpawnRedItem(Vector3 position)
    {
        ItemDropCount++;
        Spawn(InteractionObject.RedBoxItem, redBoxItemPrefab, position + Vector3.UnitY * BoxHeight);
    }

    void Spawn<T>(InteractionObject kind, Func<T>? template, Vector3 position, Action<T>? prepare = null) where T : BaseItemInteraction
    {
        if (template == null)
        {
            Log.Error($"[ItemSpawner] The template of {typeof(T).Name} is not loaded.");
            return;
        }

        var pickup = poolingObject.GetPoolingObject(template, typeof(T).Name);
        if (pickup.Object.Parent != Object) pickup.Object.Parent = Object;
        pickup.Object.Position = position;
        prepare?.Invoke(pickup);
        pickup.Object.Active = true;
        if (IsInstantAttract(kind) && GameCore.Player is { } player) pickup.OnInteraction(player);
    }

    // ---- automatic collection ----

    public void SetInstantAttract(InteractionObject kinds) => instantAttractObjects = kinds;

    /// <summary>From now on these kinds fly to the player as soon as they drop.</summary>
    public void AddInstantAttract(InteractionObject kinds) => instantAttractObjects |= kinds;

    public bool IsInstantAttract(InteractionObject kind) => IsCanAttract(instantAttractObjects, kind);

    public static InteractionObject GetEveryInteractionObjects() => (InteractionObject)63;

    /// <summary>Returns whether the two sets have a kind of pickup in common.</summary>
    public static bool IsCanAttract(InteractionObject reference, InteractionObject check) => (reference & check) != 0;

    // ---- the end of the fight ----

    public void StartCollectItems(PlayerCharacter player, InteractionObject kinds) => Run(CoroutineCollectItems(player, kinds, delay: 2));

    /// <summary>Sends all pickups of these kinds to the player one by one, at an increasing rate, and then waits for the delay.</summary>
    public IEnumerator<Wait> CoroutineCollectItems(PlayerCharacter player, InteractionObject kinds, float delay)
    {
        yield return Wait.Seconds(SweepDelay);
        if (IsCanAttract(kinds, InteractionObject.All)) kinds = GetEveryInteractionObjects();

        List<BaseItemInteraction> left = [];
        Gather<HealingHerbInteraction>(InteractionObject.HealingHerb);
        Gather<BoxItemInteraction>(InteractionObject.BoxItem);
        Gather<RedBoxItemInteraction>(InteractionObject.RedBoxItem);
        Gather<CoinInteraction>(InteractionObject.Coin);
        Gather<ExpInteraction>(InteractionObject.Exp);
        Tools.ShuffleList(left);

        float speed = GapDecrease;
        foreach (var pickup in left)
        {
            if (pickup.IsAlive() && pickup.Object.Active) pickup.OnInteraction(player);
            speed += GapDecrease;
            yield return Wait.Seconds(Math.Clamp(LongestGap - speed, ShortestGap, LongestGap));
        }

        yield return left.Count == 0 ? Wait.EndOfFrame : Wait.Seconds(delay);

        // Wait for the last pickups to arrive, because they give their reward on arrival and the pool is wiped after this.
        yield return Wait.Until(() => !left.Exists(static pickup => pickup.IsAlive() && pickup.Object.Active && pickup.IsCollected));

        void Gather<T>(InteractionObject kind) where T : BaseItemInteraction
        {
            if (IsCanAttract(kinds, kind))
            {
                left.AddRange(poolingObject.GetPoolingObjects<T>(typeof(T).Name).Where(pickup => pickup.IsAlive() && pickup.Object.Active));
            }
        }
    }

    public void ClearData()
    {
        ItemDropCount = ConsumableDropCount = 0;
        poolingObject.WipePool();
        ReleaseTemplates();
    }

    protected override void OnDestroy() => ReleaseTemplates();

    void ReleaseTemplates()
    {
        foreach (var handle in handles) handle.Release();
        handles.Clear();
    }
}
