namespace Kelvara.Core;

/// <summary>Moves the program from scene to scene behind the loading screen.</summary>
public sealed class SceneLoader : MonoSingleton<SceneLoader>
{
    /// <summary>A chamber's load begins.</summary>
    public Action<MapType>? OnMapLoading;
    /// <summary>The chamber is set up.</summary>
    public Action<MapType>? OnMapLoaded;

    public bool IsLoading { get; set; }
}
