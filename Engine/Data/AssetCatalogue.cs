namespace Kelvara.Engine;

/// <summary>An asynchronous load request. A coroutine can <c>yield return</c> it to wait. The caller must release it when done.</summary>
public abstract class AssetHandle : IRunning
{
    Action? release;

    /// <summary>True until the handle is released.</summary>
    public bool IsValid { get; private set; } = true;
    public bool IsRunning { get; private set; } = true;
    public abstract bool Succeeded { get; }

    /// <summary>Releases the asset. If it is still loading, the request is cancelled and no completion event is raised.</summary>
    public void Release()
    {
        if (!IsValid) return;
        IsValid = false;
        IsRunning = false;
        Forget();
        release?.Invoke();
    }

    public static implicit operator Wait(AssetHandle handle) => Wait.For(handle);

    protected abstract void Forget();

    /// <summary>Marks the request as finished. If the handle was already released, it releases the asset at once and returns false.</summary>
    private protected bool End(Action? giveBack)
    {
        IsRunning = false;
        if (IsValid) release = giveBack; else giveBack?.Invoke();
        return IsValid;
    }
}

public sealed class AssetHandle<T> : AssetHandle where T : class
{
    /// <summary>The loaded asset. Null while loading, after a failure and after release.</summary>
    public T? Result { get; private set; }
    public override bool Succeeded => Result != null;

    /// <summary>Raised once when loading ends, whether it succeeded or failed.</summary>
    public event Action<AssetHandle<T>>? Completed;

    protected override void Forget()
    {
        Result = null;
        Completed = null;
    }

    internal void Finish(T? result, Action? giveBack)
    {
        if (!End(giveBack)) return;
        Result = result;
        Completed?.Invoke(this);
    }
}

/// <summary>Loads templates, pictures and clips by name at run time. A key identifies one asset and a label a group. Assets are reference counted:
/// created for the first user and dropped after the last one releases them.</summary>
public sealed class AssetCatalogue
{
    sealed class Entry(string key, Type type, Func<object> make, string[] labels)
    {
        object? asset;
        int users;

        public string Key => key;
        public bool Has(string label) => labels.Contains(label);
        public bool Is(Type wanted) => wanted.IsAssignableFrom(type);

        public object Take()
        {
            asset ??= make();
            users++;
            return asset;
        }

        public void GiveBack()
        {
            if (--users == 0) asset = null;
        }
    }

    readonly World world;
    readonly Dictionary<string, Entry> entries = new(StringComparer.Ordinal);

    internal AssetCatalogue(World world) => this.world = world;

    /// <summary>Registers the factory of an asset. A template is a <c>Func&lt;SceneObject&gt;</c>.</summary>
    public void Add<T>(string key, Func<T> make, params string[] labels) where T : class => entries[key] = new(key, typeof(T), make, labels);

    public bool Has(string key) => entries.ContainsKey(key);

    /// <summary>Loads an asset by key, or the first asset with that label. The handle completes in the next frame.</summary>
    public AssetHandle<T> Load<T>(string keyOrLabel) where T : class
    {
        var handle = new AssetHandle<T>();
        world.Post(() =>
        {
            var entry = entries.GetValueOrDefault(keyOrLabel) ?? entries.Values.FirstOrDefault(e => e.Has(keyOrLabel) && e.Is(typeof(T)));
            if (entry != null && entry.Is(typeof(T)) && Take(entry) is T asset) handle.Finish(asset, entry.GiveBack);
            else Fail(handle, keyOrLabel);
        });
        return handle;
    }

    /// <summary>Loads all assets of this type with a label, sorted by key. If there are none, it succeeds with an empty list.</summary>
    public AssetHandle<IReadOnlyList<T>> LoadAll<T>(string label) where T : class
    {
        var handle = new AssetHandle<IReadOnlyList<T>>();
        world.Post(() => FinishAll(handle, label));
        return handle;
    }

    /// <summary>Creates an object from a template, optionally under a parent. Releasing the handle destroys the object.</summary>
    public AssetHandle<SceneObject> Instantiate(string key, SceneObject? parent = null)
    {
        var handle = new AssetHandle<SceneObject>();
        Load<Func<SceneObject>>(key).Completed += template =>
        {
            var o = template.Result?.Invoke();
            template.Release();
            if (o == null) handle.Finish(null, null);
            else if (handle.IsValid) handle.Finish(Place(o, parent), o.Destroy);
        };
        return handle;
    }

    SceneObject Place(SceneObject o, SceneObject? parent)
    {
        if (parent.IsAlive()) parent.Add(o); else world.Add(o);
        return o;
    }

    void FinishAll<T>(AssetHandle<IReadOnlyList<T>> handle, string label) where T : class
    {
        var assets = new List<T>();
        var taken = new List<Entry>();
        foreach (var entry in entries.Values.Where(e => e.Has(label) && e.Is(typeof(T))).OrderBy(e => e.Key, StringComparer.Ordinal))
        {
            if (Take(entry) is not T asset) continue;
            assets.Add(asset);
            taken.Add(entry);
        }
        handle.Finish(assets, () => taken.ForEach(static e => e.GiveBack()));
    }

    object? Take(Entry entry)
    {
        try { return entry.Take(); }
        catch (Exception e)
        {
            world.OnError(this, e);
            return null;
        }
    }

    static void Fail<T>(AssetHandle<T> handle, string key) where T : class
    {
        Log.Error($"[AssetCatalogue] Failed: there is no {typeof(T).Name} '{key}'.");
        handle.Finish(null, null);
    }
}
