namespace Kelvara.Core;

/// <summary>The one owner of the game's time scale: pause, slow motion, the speed that the player chose, and staged moments
/// such as a death. All of them can hold at once, and each ends without undoing the others.</summary>
public sealed class TimeController : Component
{
    const float HoldSeconds = 0.15f, RecoverySpeed = 3, RecoveryStart = 0.1f;

    public static TimeController? instance;

    float minSlow;
    float timeSpeed;    // of the factor, per real second
    float timeScale = 1;    // the slow motion's factor
    Wait waiting = Wait.RealSeconds(HoldSeconds);    // at the lowest factor
    bool stopTime;
    int multiplyTime = 1;
    float? staged;
    bool isHeldForPlayer;

    /// <summary>The window is minimised, or another one has the focus.</summary>
    public static bool IsPlayerAway => World.Current.IsPaused || !World.Current.HasFocus;

    /// <summary>A load goes on without the player: it would be taken for stalled if its waits stood still.</summary>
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

    /// <summary>Stops time, or lets it run as it would have run meanwhile.</summary>
    public static void StopTime(bool active)
    {
        if (instance.Alive() is not { } controller) return;
        controller.stopTime = active;
        controller.Apply();
    }

    /// <summary>For staged moments: the game runs at exactly this speed until it is set to 1. A pause in between keeps it.</summary>
    public static void SetScale(float scale)
    {
        if (instance.Alive() is not { } controller) return;
        controller.staged = scale == 1 ? null : scale;
        controller.Apply();
    }

    /// <summary>How many times faster the player wants the game.</summary>
    public void SetMultiplyTime(int value)
    {
        multiplyTime = value;
        Apply();
    }

    public int GetMultiplyTime() => multiplyTime;

    /// <summary>Slow motion down to a factor and back.</summary>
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

    /// <summary>From almost standing still back to full speed.</summary>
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
        timeScale = 1;    // not the little more that the last frame reached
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
