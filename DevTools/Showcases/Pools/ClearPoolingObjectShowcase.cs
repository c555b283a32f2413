using Kelvara.Core;

namespace Kelvara.DevTools;

/// <summary>Fills two pools with ten items each, to show how pools are cleared, wiped and switched on and off.</summary>
sealed class ClearPoolingObjectShowcase(Func<PoolItem> poolItem) : Component
{
    const string KeyA = "POOL_ITEM_KEY_A", KeyB = "POOL_ITEM_KEY_B";
    const int ItemsPerPool = 10;

    readonly PoolingObject poolingObject = new();

    protected override void OnStart()
    {
        Fill(KeyA);
        Fill(KeyB);
    }

    public void ClearPoolA() => poolingObject.ClearPool<PoolItem>(KeyA);
    public void ClearPoolB() => poolingObject.ClearPool<PoolItem>(KeyB);
    public void WipePool() => poolingObject.WipePool();
    public void SetActive() => poolingObject.SetObjectsActive(true);
    public void SetInActive() => poolingObject.SetObjectsActive(false);

    void Fill(string key)
    {
        for (int i = 0; i < ItemsPerPool; i++)
        {
            var item = poolingObject.GetPoolingObject(poolItem, key);
            item.Object.Active = true;
            item.Object.Position = PoolItem.RandomPointOnGround();
        }
    }
}
