namespace Kelvara.Engine;

/// <summary>A part of the world that is loaded and unloaded as a whole.</summary>
public sealed class Scene
{
    readonly World world;

    internal Scene(World world, string name)
    {
        this.world = world;
        Name = name;
    }

    public string Name { get; }

    public SceneObject Add(SceneObject o) => world.Add(o, this);
}

/// <summary>A requested scene load or unload. A coroutine can <c>yield return</c> it to wait.</summary>
public sealed class SceneOperation : IRunning
{
    internal readonly Action Work;
    internal readonly Action? Done;

    internal SceneOperation(string name, Action work, Action? done)
    {
        Name = name;
        Work = work;
        Done = done;
    }

    public string Name { get; }
    /// <summary>The progress from 0 to 1. The new scene's objects exist from 0.9 on.</summary>
    public float Progress { get; internal set; }
    public bool Failed { get; internal set; }
    public bool IsRunning => !Failed && Progress < 1;

    public static implicit operator Wait(SceneOperation o) => Wait.For(o);
}

/// <summary>Loads scenes by name. One scene is active and others can be loaded additively. Persistent objects survive all scene changes.</summary>
public sealed class Scenes
{
    readonly World world;
    readonly Dictionary<string, Action<Scene>> builders = new(StringComparer.Ordinal);
    readonly List<Scene> loaded = [];
    readonly List<SceneOperation> asked = [], finishing = [];
    double loadedAt;

    internal Scenes(World world)
    {
        this.world = world;
        Persistent = new(world, "");
        Active = new(world, "");
        loaded.Add(Active);
    }

    /// <summary>The scene that was last loaded with <see cref="Load"/>. Additive scenes do not change it.</summary>
    public Scene Active { get; private set; }
    public IReadOnlyList<Scene> Loaded => loaded;
    /// <summary>Scaled seconds since the active scene was loaded.</summary>
    public float SecondsSinceLoad => (float)(world.Time.Now - loadedAt);
    internal Scene Persistent { get; }
    internal Scene? Building { get; private set; }

    /// <summary>Raised when a scene's objects have been created, before their OnStart callbacks.</summary>
    public event Action<Scene>? OnLoaded;
    public event Action<Scene>? OnActiveChanged;

    /// <summary>Registers a scene as a function that adds its objects.</summary>
    public void Register(string name, Action<Scene> build) => builders[name] = build;

    public bool IsKnown(string name) => builders.ContainsKey(name);
    public bool IsLoaded(string name) => loaded.Exists(s => s.Name == name);

    /// <summary>Replaces all loaded scenes with this one. The operation completes after the OnStart callbacks of its objects.</summary>
    public SceneOperation Load(string name) => Ask(name, IsKnown(name), () => Replace(name), MarkLoaded);

    /// <summary>Loads a scene additively.</summary>
    public SceneOperation Add(string name) => Ask(name, IsKnown(name), () => Build(name));

    /// <summary>Destroys the scene's objects. Operations requested later run after this one.</summary>
    public SceneOperation Unload(string name) => Ask(name, IsLoaded(name) || asked.Exists(o => o.Name == name), () => Remove(name));

    SceneOperation Ask(string name, bool known, Action work, Action? done = null)
    {
        var operation = new SceneOperation(name, work, done);
        if (known)
        {
            asked.Add(operation);
        }
        else
        {
            Log.Error($"[Scenes] There is no scene '{name}'.");
            operation.Failed = true;
        }
        return operation;
    }

    /// <summary>Performs the pending loads and unloads in the order in which they were requested.</summary>
    internal void Build()
    {
        if (asked.Count == 0) return;
        finishing.AddRange(asked);
        asked.Clear();
        foreach (var operation in finishing)
        {
            world.Guard(operation, static o => o.Work());
            operation.Progress = 0.9f;
        }
    }

    /// <summary>Completes this frame's operations. It is called after the OnStart callbacks.</summary>
    internal void Finish()
    {
        foreach (var operation in finishing)
        {
            operation.Progress = 1;
            operation.Done?.Invoke();
        }
        finishing.Clear();
    }

    void MarkLoaded() => loadedAt = world.Time.Now;

    void Replace(string name)
    {
        foreach (var scene in loaded.ToArray()) Remove(scene);
        Active = Build(name);
        OnActiveChanged?.Invoke(Active);
    }

    Scene Build(string name)
    {
        var scene = new Scene(world, name);
        loaded.Add(scene);
        var outer = Building;
        Building = scene;
        try { builders[name](scene); }
        catch (Exception e) { world.OnError(this, e); }
        finally { Building = outer; }
        OnLoaded?.Invoke(scene);
        return scene;
    }

    void Remove(string name)
    {
        if (loaded.Find(s => s.Name == name) is { } scene) Remove(scene);
    }

    void Remove(Scene scene)
    {
        loaded.Remove(scene);
        world.DestroyAll(o => o.RootScene == scene);
    }
}
