namespace Kelvara.Core;

/// <summary>Collects the garbage of a chamber's load while the loading screen still covers it.</summary>
public sealed class GCController(SceneLoader sceneLoader) : Component
{
    protected override void OnCreate() => sceneLoader.OnMapLoaded += Collect;
    protected override void OnDestroy() => sceneLoader.OnMapLoaded -= Collect;

    static void Collect(MapType type) => GC.Collect();
}
