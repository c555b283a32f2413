namespace Kelvara.Engine;

/// <summary>A request to the catalogue: <c>yield return</c> it to wait. Who asked releases what he got.</summary>
public abstract class AssetHandle : IRunning
{
    Action? release;

    /// <summary>Not released yet.</summary>
    public bool IsValid { get; private set; } = true;
    public bool IsRunning { get; private set; } = true;
    public abstract bool Succeeded { get; }

    /// <summary>A release before the end takes the request back: nobody is told.</summary>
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

    /// <summary>False when it was released meanwhile: then the asset goes back at once.</summary>
    private protected bool End(Action? giveBack)
    {
        IsRunning = false;
        if (IsValid) release = giveBack; else giveBack?.Invoke();
        return IsValid;
    }
}

public sealed class AssetHandle<T> : AssetHandle where T : class
{
    /// <summary>Null while it runs, when it failed and after the release.</summary>
    public T? Result { get; private set; }
    public override bool Succeeded => Result != null;

    /// <summary>Called once, also for a failure.</summary>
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

/// <summary>What the game loads by name while it runs: templates, pictures, clips. One key leads to one asset, a label to many.
/// An asset is made for its first user and forgotten after its last.</summary>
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

    /// <summary>Says how an asset is made. A template is a <c>Func&lt;SceneObject&gt;</c>.</summary>
    public void Add<T>(string key, Func<T> make, params string[] labels) where T : class => entries[key] = new(key, typeof(T), make, labels);

    public bool Has(string key) => entries.ContainsKey(key);

    /// <summary>Loads one asset by key, or the first of a label. It is there in the next frame.</summary>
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

    /// <summary>Every asset of the kind under a label, by key. A label without any gives an empty list: that is no failure.</summary>
    public AssetHandle<IReadOnlyList<T>> LoadAll<T>(string label) where T : class
    {
        var handle = new AssetHandle<IReadOnlyList<T>>();
        world.Post(() => FinishAll(handle, label));
        return handle;
    }

    /// <summary>Builds an object from a template below a parent. Releasing the handle destroys it.</summary>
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
