using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>A component that is notified of pause and resume, because it runs in real time and the time scale does not stop it.</summary>
public interface IPausable
{
    void OnPause();
    void OnResume();
}

/// <summary>Pauses and resumes a run. Game time stops while menus keep working.</summary>
public sealed class PauseManager : Component
{
    bool isPaused;

    public bool IsPaused => isPaused;

    /// <summary>False outside a run, while loading, and at the end of a fight or run, since those sequences use real time.</summary>
    static bool CanPause
    {
        get
        {
            if (GameCore.GameplaySceneManager is not { GameplayStage: not GameplayStage.END_RUN }) return false;
            if (GameCore.CurrentGameController is { IsEndingFight: true }) return false;
            return !SceneLoader.hasInstance || !SceneLoader.Instance.IsLoading;
        }
    }

    protected override void OnCreate()
    {
        if (!TimeController.instance.IsAlive()) Object.Add(new TimeController());
    }

    /// <summary>Pauses the run and opens the pause menu. Does nothing outside the run scene.</summary>
    public void Pause()
    {
        if (isPaused || !CanPause) return;
        isPaused = true;
        if (UICanvasManager.hasInstance)
        {
            UICanvasManager.Instance.DrawBehindPauseMenu(false);
            UICanvasManager.Instance.EnsureUI<UIBehaviourCanvasGroup>(UIKey.PauseMenu, ShowMenu);
        }

        UIBehaviourInputAction.UpdateInputListener();
        foreach (var thing in World.FindAll<IPausable>()) thing.OnPause();
        ActionManager.OnPause?.Invoke(true);
        TimeController.StopTime(true);
    }

    public void Resume()
    {
        if (!isPaused) return;
        isPaused = false;
        if (UICanvasManager.hasInstance)
        {
            UICanvasManager.Instance.DrawBehindPauseMenu(true);
            UICanvasManager.Instance.GetUI<UIBehaviourCanvasGroup>(UIKey.PauseMenu)?.Hide();
        }

        UIBehaviourInputAction.UpdateInputListener();
        foreach (var thing in World.FindAll<IPausable>()) thing.OnResume();
        ActionManager.OnPause?.Invoke(false);
        TimeController.StopTime(false);
    }

    /// <summary>Shows the pause menu once it has loaded, unless the game was resumed in the meantime.</summary>
    void ShowMenu(UIBehaviourCanvasGroup? menu)
    {
        if (isPaused) menu?.Show();
    }
}
