using Kelvara.Core;
using Kelvara.DebugTools;

namespace Kelvara.DevTools;

/// <summary>Shows pools with and without a key. W takes an item without a key, E takes one with a key, Q clears that key's pool and D walks it.</summary>
sealed class PoolingObjectShowcase(Func<PoolItem> itemTemplate) : Component
{
    const string Key = "My Key";

    readonly PoolingObject poolingObject = new();

    protected override void OnFrame()
    {
        if (DebugKeys.IsPressed("w")) Take(key: "");
        if (DebugKeys.IsPressed("e")) Take(Key);
        if (DebugKeys.IsPressed("q")) poolingObject.ClearPool<PoolItem>(Key);
        if (DebugKeys.IsPressed("d")) WalkPool();
    }

    void Take(string key)
    {
        var item = poolingObject.GetPoolingObject(itemTemplate, key);
        item.Object.Position = PoolItem.RandomPointInBall();
        item.Object.Active = true;
    }

    /// <summary>Writes nothing: it is a place for a breakpoint.</summary>
    void WalkPool()
    {
        foreach (var item in poolingObject.GetPoolingObjects<PoolItem>(Key)) _ = item;
    }
}
