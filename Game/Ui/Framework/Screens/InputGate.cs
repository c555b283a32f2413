using Kelvara.Core;
using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Decides which screens may take keys, pad and pointer at this moment.
/// During a load that is only the loading screen, and during a pause only the pause menu and what lies above it.</summary>
static class InputGate
{
    public static bool IsOpenFor(Element element)
    {
        if (!UICanvasManager.hasInstance) return true;

        var screens = UICanvasManager.Instance;
        if (SceneLoader.hasInstance && SceneLoader.Instance.IsLoading) return !screens.LiesBelow(element, UIKey.SceneLoading);
        if (CoreGameManager.hasInstance && GameCore.PauseManager.IsPaused) return !screens.LiesBelow(element, UIKey.PauseMenu);
        return true;
    }
}
