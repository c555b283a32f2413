namespace Kelvara.Core;

/// <summary>Moves the program from scene to scene behind the loading screen.</summary>
public sealed class SceneLoader : MonoSingleton<SceneLoader>
{
    /// <summary>A chamber's load begins.</summary>
    public Action<MapType>? OnMapLoading;
    /// <summary>The chamber is set up.</summary>
    public Action<MapType>? OnMapLoaded;

    public bool IsLoading { get; set; }

    /// <summary>Replaces everything by another scene.</summary>
    public void LoadScene(string name, bool isShowLoadingScreen, bool hideLoadingScreen, float startProgress, float endProgress) => World.Scenes.Load(name);

    /// <summary>Where the program goes when a scene cannot be set up.</summary>
    public void LoadFallbackScene() => LoadScene("MainMenu", true, true, 0, 1);

    /// <summary>Replaces the chamber in the run scene by another, and sets it up.</summary>
    public void LoadGameplayAdditiveScene(string name, MapType type, bool isShowLoadingScreen, bool hideLoadingScreen, float startProgress, float endProgress) =>
        Run(LoadAdditiveScene(name, type));

    /// <summary>The same without the loading screen, as a part of a load that already runs.</summary>
    public IEnumerator<Wait> LoadAdditiveScene(string name, MapType type) { yield return World.Scenes.Add(name); }
}
