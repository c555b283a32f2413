using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>Holds still with the run, though its time is not the run's.</summary>
public interface IPausable
{
    void OnPause();
    void OnResume();
}

/// <summary>Stops the run's time, not that of its menus.</summary>
public sealed class PauseManager : Component
{
    bool isPaused;

    public bool IsPaused => isPaused;

    /// <summary>A load and the end of a fight or a run go on in real time, so they cannot be paused.</summary>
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

    /// <summary>Only in the run scene.</summary>
    public void Pause()
    {
        if (isPaused || !CanPause) return;
        isPaused = true;
        if (UICanvasManager.hasInstance) UICanvasManager.Instance.EnsureUI<UIBehaviourCanvasGroup>(UIKey.PauseMenu, ShowMenu);
        UIBehaviourInputAction.UpdateInputListener();
        foreach (var thing in World.FindAll<IPausable>()) thing.OnPause();
        ActionManager.OnPause?.Invoke(true);
        TimeController.StopTime(true);
    }

    public void Resume()
    {
        if (!isPaused) return;
        isPaused = false;
        if (UICanvasManager.hasInstance) UICanvasManager.Instance.GetUI<UIBehaviourCanvasGroup>(UIKey.PauseMenu)?.Hide();
        UIBehaviourInputAction.UpdateInputListener();
        foreach (var thing in World.FindAll<IPausable>()) thing.OnResume();
        ActionManager.OnPause?.Invoke(false);
        TimeController.StopTime(false);
    }

    /// <summary>It may have taken a moment to build the menu.</summary>
    void ShowMenu(UIBehaviourCanvasGroup? menu)
    {
        if (isPaused) menu?.Show();
    }
}
