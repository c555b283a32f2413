namespace Kelvara.Core;

/// <summary>Runs the garbage collector after a chamber has loaded, while the loading screen still hides the pause.</summary>
public sealed class GCController(SceneLoader sceneLoader) : Component
{
    protected override void OnCreate() => sceneLoader.OnMapLoaded += Collect;
    protected override void OnDestroy() => sceneLoader.OnMapLoaded -= Collect;

    /// <summary>Moves what a chamber has just preloaded into the oldest generation, one generation for each collection.
    /// Otherwise the first collections of the fight would do that, and each would take a whole frame.</summary>
    public static void PromoteNewObjects()
    {
        GC.Collect(generation: 1);
        GC.Collect(generation: 1);
    }

    static void Collect(MapType type) => GC.Collect();
}
