namespace Kelvara.Core;

/// <summary>The only class that sets the time scale. It combines pause, slow motion, the player's speed setting and cutscene speeds. Several can be
/// active at once, and ending one does not cancel the others.</summary>
public sealed class TimeController : Component
{
    const float HoldSeconds = 0.15f, RecoverySpeed = 3, RecoveryStart = 0.1f;

    public static TimeController? instance;

    float minSlow;
    float timeSpeed;    // The change of the slow motion factor per real second.
    float timeScale = 1;    // The slow motion factor.
    Wait waiting = Wait.RealSeconds(HoldSeconds);    // How long the lowest factor is held.
    bool stopTime;
    int multiplyTime = 1;
    float? staged;
    bool isHeldForPlayer;

    /// <summary>True while the window is minimised or not focused.</summary>
    public static bool IsPlayerAway => World.Current.IsPaused || !World.Current.HasFocus;

    /// <summary>True in a run while nothing is loading. Time must keep running during a load, or the loader would time out.</summary>
    static bool IsRunOnScreen =>
        CoreGameManager.hasInstance && GameCore.GameplaySceneManager != null && !(SceneLoader.hasInstance && SceneLoader.Instance.IsLoading);

    protected override void OnCreate()
    {
        if (!instance.IsAlive()) instance = this;
    }

    protected override void OnFrame() => HoldWhilePlayerIsAway();
    protected override void OnApplicationFocus(bool focused) => HoldWhilePlayerIsAway();
    protected override void OnApplicationPause(bool paused) => HoldWhilePlayerIsAway();

    protected override void OnDestroy()
    {
        if (instance != this) return;
        instance = null;
        Time.Scale = 1;
    }

    /// <summary>Stops time, or resumes it at the speed given by the other settings.</summary>
    public static void StopTime(bool active)
    {
        if (instance.Alive() is not { } controller) return;
        controller.stopTime = active;
        controller.Apply();
    }

    /// <summary>Overrides the time scale for a cutscene until it is set back to 1. The override survives a pause.</summary>
    public static void SetScale(float scale)
    {
        if (instance.Alive() is not { } controller) return;
        controller.staged = scale == 1 ? null : scale;
        controller.Apply();
    }

    /// <summary>Sets the game speed multiplier chosen by the player.</summary>
    public void SetMultiplyTime(int value)
    {
        multiplyTime = value;
        Apply();
    }

    public int GetMultiplyTime() => multiplyTime;

    /// <summary>Plays slow motion: slows time down to the factor <paramref name="minSlow"/>, holds it briefly and speeds up again.</summary>
    public static void Slow(float minSlow, float time)
    {
        if (instance.Alive() is not { } controller) return;
        controller.minSlow = minSlow;
        controller.waiting = Wait.RealSeconds(minSlow * 0.5f);
        controller.timeSpeed = 2 / time;
        controller.SlowTime();
    }

    public void SlowTime()
    {
        StopRoutines();
        Run(SlowDown());
    }

    /// <summary>Drops time to almost a standstill and ramps it back up to full speed.</summary>
    public void UnStop()
    {
        timeSpeed = RecoverySpeed;
        timeScale = RecoveryStart;
        Apply();
        Run(Recover());
    }

    IEnumerator<Wait> SlowDown()
    {
        while (timeScale > minSlow)
        {
            ChangeFactor(-Time.RealDelta * timeSpeed);
            yield return Wait.Frame;
        }

        yield return waiting;
        Run(Recover());
    }

    IEnumerator<Wait> Recover()
    {
        while (timeScale < 1)
        {
            ChangeFactor(Time.RealDelta * timeSpeed);
            yield return Wait.Frame;
        }

        yield return Wait.Frame;
        timeScale = 1;    // Removes the overshoot of the last step.
        Apply();
    }

    void HoldWhilePlayerIsAway()
    {
        bool hold = IsPlayerAway && IsRunOnScreen;
        if (hold == isHeldForPlayer) return;

        isHeldForPlayer = hold;
        Apply();
    }

    void ChangeFactor(float by)
    {
        if (stopTime) return;
        timeScale += by;
        Apply();
    }

    void Apply() => Time.Scale = stopTime || isHeldForPlayer ? 0 : staged ?? timeScale * multiplyTime;
}
