using Kelvara.Core;

namespace Kelvara.Ui;

/// <summary>The ghost dances when he is turned back and forth fast enough, and nobody wants to look at a menu then.</summary>
public sealed class SpectralWardenDance(UICharacterSelectionV2 uiSelection, SceneObject target) : Component
{
    const string Dancer = "PC006";

    float lastRotationY, lastFlipTime, stopTimer;
    int lastDirection;
    bool isRunning;    // he is the one on the stand

    /// <summary>Degrees a second that count as spinning.</summary>
    public float thresholdSpeed { get; init; } = 100;
    /// <summary>Changes of direction that start the dance.</summary>
    public int requiredFlips { get; init; } = 4;
    /// <summary>The longest time between two of them.</summary>
    public float flipTimeout { get; init; } = 0.5f;
    /// <summary>How long he dances on without being turned.</summary>
    public float keepAliveTime { get; init; } = 0.3f;

    public Action? OnShakeStart { get; init; }
    public Action? OnShaking { get; init; }
    public Action? OnShakeStop { get; init; }

    public float currentSpeed { get; private set; }
    public int currentFlipCount { get; private set; }
    public bool isShaking { get; private set; }

    protected override void OnCreate() => uiSelection.OnSelectedCharacter += WatchDancer;
    protected override void OnStart() => lastRotationY = Angle;

    protected override void OnDestroy()
    {
        if (uiSelection.IsAlive()) uiSelection.OnSelectedCharacter -= WatchDancer;
    }

    float Angle => Maths.Yaw(target.Forward);

    void WatchDancer(string model)
    {
        isRunning = model.Contains(Dancer, StringComparison.OrdinalIgnoreCase);
        if (!isRunning && isShaking) uiSelection.StopFakeHide();    // the menu must not stay away for good
    }

    protected override void OnFrame()
    {
        if (!isRunning || Time.Delta <= 0) return;
        float angle = Angle, delta = Maths.DeltaAngle(lastRotationY, angle);
        lastRotationY = angle;
        currentSpeed = MathF.Abs(delta / Time.Delta);
        if (currentSpeed > thresholdSpeed) Count(delta > 0 ? 1 : -1);
        else if (isShaking) stopTimer += Time.Delta;
        else if ((float)Time.Now - lastFlipTime > flipTimeout) currentFlipCount = 0;

        if (!isShaking)
        {
            if (currentFlipCount >= requiredFlips) StartDance();
            return;
        }

        OnShaking?.Invoke();
        if (stopTimer > keepAliveTime) StopDance();
    }

    void Count(int direction)
    {
        stopTimer = 0;
        if (direction == lastDirection) return;
        float now = (float)Time.Now;
        currentFlipCount = now - lastFlipTime <= flipTimeout ? currentFlipCount + 1 : 1;
        lastDirection = direction;
        lastFlipTime = now;
    }

    void StartDance()
    {
        isShaking = true;
        uiSelection.StartFakeHide();
        OnShakeStart?.Invoke();
        ActionManager.OnPlayerSpectralWardenDanceStart?.Invoke();
        GameCore.AllTimeProgressionData.HasDancedAsSpectralWarden = true;
        GameCore.SaveLoadSystem.SaveGame(false);
    }

    void StopDance()
    {
        isShaking = false;
        currentFlipCount = 0;
        uiSelection.StopFakeHide();
        OnShakeStop?.Invoke();
        ActionManager.OnPlayerSpectralWardenDanceFinish?.Invoke();
    }
}
