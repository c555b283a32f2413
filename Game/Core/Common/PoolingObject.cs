namespace Kelvara.Core;

/// <summary>Object pools by key. A pooled object is free while it is inactive, so deactivating it returns it to the pool.</summary>
public sealed class PoolingObject
{
    readonly record struct PoolAction(Action ClearAction, Action<bool> ObjectActiveAction);

    readonly Dictionary<string, object> _pools = [];
    readonly Dictionary<string, PoolAction> _clearPools = [];
    readonly Dictionary<string, List<SceneObject>> _sceneObjectPools = [];

    // ---- pools of a component type ----
    /// <summary>Returns a free, inactive object from the pool. The caller positions it, gives it a parent and activates it.</summary>
    public T GetPoolingObject<T>(Func<T> template, string key = "") where T : Component
    {
        if (key.Length == 0) key = typeof(T).Name;
        var item = PoolOf<T>(key).Request(template);
        item.Object.Name = key;
        return item;
    }

    /// <summary>Fills the pool of a component type, under the type's name, until it holds this many.</summary>
    public void Preload<T>(Func<T> template, int count) where T : Component => PoolOf<T>(typeof(T).Name).Preload(template, count);

    PoolingObjectMonoT<T> PoolOf<T>(string key) where T : Component
    {
        if (!_pools.TryGetValue(key, out var pool))
        {
            var made = new PoolingObjectMonoT<T>();
            _pools[key] = pool = made;
            _clearPools[key] = new(made.Clear, made.SetObjectActive);
        }

        return (PoolingObjectMonoT<T>)pool;
    }

    /// <summary>Returns the pool's own list for a key, or an empty list if there is no such pool.</summary>
    public IReadOnlyList<T> GetPoolingObjects<T>(string key) where T : Component =>
        _pools.TryGetValue(key, out var pool) && Typed<T>(pool) is { } typed ? typed.GetPoolObjects() : [];

    public void ClearPool<T>(string key) where T : Component
    {
        if (_pools.TryGetValue(key, out var pool)) Typed<T>(pool)?.Clear();
    }

    static PoolingObjectMonoT<T>? Typed<T>(object pool) where T : Component
    {
        if (pool is PoolingObjectMonoT<T> typed) return typed;
        Log.Error($"There is no key with data type ({typeof(T).Name}) Data Type");
        return null;
    }

    // ---- pools of plain objects ----
    public SceneObject GetPoolingObject(Func<SceneObject> template, string key)
    {
        if (!_sceneObjectPools.TryGetValue(key, out var pool)) _sceneObjectPools[key] = pool = [];
        return FindFree(key) ?? Make(template, pool);
    }

    /// <summary>Returns the first inactive object of a pool, or null if all are in use.</summary>
    public SceneObject? FindFree(string key) =>
        _sceneObjectPools.GetValueOrDefault(key)?.Find(static o => !o.Active && o.IsAlive());

    public IReadOnlyList<SceneObject> GetPoolingObjects(string key) => _sceneObjectPools.GetValueOrDefault(key) ?? [];

    /// <summary>Fills the pool of a key up to a count.</summary>
    public bool Preload(Func<SceneObject> template, string key, int count, SceneObject? parent = null)
    {
        if (count <= 0) return false;
        if (!_sceneObjectPools.TryGetValue(key, out var pool)) _sceneObjectPools[key] = pool = [];
        while (pool.Count < count)
        {
            var o = Make(template, pool);
            if (parent != null) o.Parent = parent;
        }

        return true;
    }

    static SceneObject Make(Func<SceneObject> template, List<SceneObject> pool)
    {
        var o = template();
        o.Active = false;
        if (!o.Owned) World.Current.Add(o);
        pool.Add(o);
        return o;
    }

    // ---- all pools ----
    /// <summary>Destroys all pooled components. Plain objects are only dropped from the pools; they are destroyed with their scene.</summary>
    public void WipePool()
    {
        foreach (var pool in _clearPools.Values) pool.ClearAction();
        _pools.Clear();
        _clearPools.Clear();
        _sceneObjectPools.Clear();
    }

    public void SetObjectsActive(bool active)
    {
        foreach (var pool in _clearPools.Values) pool.ObjectActiveAction(active);
        foreach (var pool in _sceneObjectPools.Values) foreach (var o in pool) o.Active = active;
    }
}

/// <summary>The pool of one key and component type.</summary>
public sealed class PoolingObjectMonoT<T> where T : Component
{
    readonly List<T> _poolObjects = [];

    public IReadOnlyList<T> GetPoolObjects() => _poolObjects;

    /// <summary>Returns the first free object, or creates a new one. The object is inactive.</summary>
    public T Request(Func<T> template)
    {
        for (int i = 0; i < _poolObjects.Count; i++)
        {
            if (!_poolObjects[i].IsAlive())
            {
                Log.Warning($"Null object found in pool at index {i}, replacing with new instance.");
                return _poolObjects[i] = InstantiateNewObject(template);
            }

            if (!_poolObjects[i].Object.Active) return _poolObjects[i];
        }

        _poolObjects.Add(InstantiateNewObject(template));
        return _poolObjects[^1];
    }

    public void Preload(Func<T> template, int count)
    {
        while (_poolObjects.Count < count) _poolObjects.Add(InstantiateNewObject(template));
    }

    public void Clear()
    {
        foreach (var item in _poolObjects) if (item.IsAlive()) item.Object.Destroy();
        _poolObjects.Clear();
    }

    public void SetObjectActive(bool active)
    {
        foreach (var item in _poolObjects) if (item.IsAlive()) item.Object.Active = active;
    }

    static T InstantiateNewObject(Func<T> template)
    {
        var item = template();
        item.Object.Active = false;
        // Elements join a canvas when their user gives them a parent.
        if (!item.Object.Owned && item is not Engine.Ui.Element) World.Current.Add(item.Object);
        return item;
    }
}
