namespace Kelvara.Engine;

/// <summary>Reuses objects built by a template. Deactivate an object to give it back.</summary>
public sealed class Pool<T>(World world, Func<T> template) where T : Component
{
    readonly List<T> all = [];
    int next;

    public IReadOnlyList<T> All => all;

    /// <summary>An inactive instance, or a new one, placed and activated.</summary>
    public T Take(Vector3 position, Quaternion? turn = null)
    {
        for (int i = 0; i < all.Count; i++)
        {
            int k = (next + i) % all.Count;
            if (all[k].IsDestroyed) all[k] = template();
            else if (all[k].Object.Active) continue;
            next = k + 1;
            return Place(all[k], position, turn);
        }
        all.Add(template());
        return Place(all[^1], position, turn);
    }

    T Place(T item, Vector3 position, Quaternion? turn)
    {
        var o = item.Object;
        o.LocalPosition = position;
        o.LocalRotation = turn ?? Quaternion.Identity;
        if (!o.Owned) world.Add(o);
        o.Active = true;
        return item;
    }
}
