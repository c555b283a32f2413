namespace Kelvara.Core;

/// <summary>Moves the program from scene to scene behind the loading screen.</summary>
public sealed class SceneLoader : MonoSingleton<SceneLoader>
{
    public bool IsLoading { get; set; }
}
