namespace Kelvara.Engine;

/// <summary>Reuses objects built by a template. Deactivate an object to give it back.</summary>
public sealed class Pool<T>(World world, Func<T> template) where T : Component
{
    readonly List<T> _all = [];
    int _from;

    public IReadOnlyList<T> All => _all;

    /// <summary>An inactive instance, or a new one, placed and activated.</summary>
    public T Take(Vector3 position, Quaternion? turn = null)
    {
        for (int i = 0; i < _all.Count; i++)
        {
            int k = (_from + i) % _all.Count;
            if (_all[k].IsDestroyed) _all[k] = template();
            else if (_all[k].Object.Active) continue;
            _from = k + 1;
            return Place(_all[k], position, turn);
        }
        _all.Add(template());
        return Place(_all[^1], position, turn);
    }

    T Place(T item, Vector3 position, Quaternion? turn)
    {
        var o = item.Object;
        o.LocalPosition = position;
        o.LocalRotation = turn ?? Quaternion.Identity;
        if (o.Owner == null) world.Add(o); else o.Active = true;
        return item;
    }
}
