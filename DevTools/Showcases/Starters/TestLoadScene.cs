namespace Kelvara.DevTools;

/// <summary>Adds a scene to the open ones and unloads it again.</summary>
sealed class TestLoadScene(string sceneName) : Component
{
    public void Load() => World.Scenes.Add(sceneName);

    public void DeLoad()
    {
        if (World.Scenes.IsLoaded(sceneName)) World.Scenes.Unload(sceneName);
    }
}
