using Kelvara.Core;

namespace Kelvara.Ui;

/// <summary>Makes the Spectral Warden dance when the player quickly rotates him back and forth. The menu is hidden during the dance.</summary>
public sealed class SpectralWardenDance(UICharacterSelectionV2 uiSelection, SceneObject target) : Component
{
    const string Dancer = "PC006";

    float lastRotationY, lastFlipTime, stopTimer;
    int lastDirection;
    bool isRunning;    // true while he is the displayed character

    /// <summary>The rotation speed, in degrees a second, that counts as spinning.</summary>
    public float thresholdSpeed { get; init; } = 100;
    /// <summary>The number of direction changes that starts the dance.</summary>
    public int requiredFlips { get; init; } = 4;
    /// <summary>The longest time allowed between two direction changes.</summary>
    public float flipTimeout { get; init; } = 0.5f;
    /// <summary>How long he keeps dancing after the rotation stops.</summary>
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
        if (!isRunning && isShaking) StopDance();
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
