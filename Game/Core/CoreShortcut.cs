namespace Kelvara.Core;

/// <summary>The short name of the core manager. The project files import it everywhere with a static using.</summary>
public static class CoreShortcut
{
    public static CoreGameManager GameCore => CoreGameManager.Instance;
}
