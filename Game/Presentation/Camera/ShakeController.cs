using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Ui;

namespace Kelvara.Presentation;

/// <summary>Shakes the camera, the gamepad and the screens. The player can switch the first two off.</summary>
public sealed class ShakeController : Component
{
    static ShakeController? instance;

    SceneObject? camera;
    float deviceShakeDuration, shakeDuration, shakeCurrentDuration, shakeMagnitude = 0.1f;
    Routine? vibrationRoutine;

    public bool ActiveCameraShake { get; set; } = true;
    public bool ActiveDeviceShake { get; set; } = true;

    /// <summary>How strong a shake still is, by the share of its time that is left.</summary>
    public Curve shakeCurve { get; init; } = new(new CurveKey(0, 0), new CurveKey(1, 1));

    static ShakeController? Instance => instance.Alive() is { IsLive: true } found ? found : null;
    static bool IsLoadingScreenShowing =>
        UICanvasManager.hasInstance && UICanvasManager.Instance.GetUI<UISceneLoading>(UIKey.SceneLoading) is { IsShowing: true };

    /// <summary>Shakes the camera, unless the running shake has more time left than this one.</summary>
    public static void CameraShake(float duration, float magnitude) => Instance?.ShakeCamera(duration, magnitude);

    /// <summary>Vibrates with the strength of the low frequency, from 0 to 1.</summary>
    public static void DeviceShake(float duration, float lowFrequency, float highFrequency) =>
        Instance?.ShakeDevice(duration, lowFrequency, highFrequency);

    /// <summary>Vibrates until <see cref="StopDeviceShake"/>, at most 10 s: for buttons that are held.</summary>
    public static void StartDeviceShake(float lowFrequency, float highFrequency, bool cancelPreviousRoutine)
    {
        if (Instance is not { } shaker) return;
        if (cancelPreviousRoutine) shaker.vibrationRoutine?.Stop();
        if (shaker.ActiveDeviceShake && !IsLoadingScreenShowing) shaker.World.Input.Rumble(lowFrequency, lowFrequency * 0.2f, seconds: 10);
    }

    public static void StopDeviceShake() => Instance?.StopMotors();

    /// <summary>Shakes all screens at once.</summary>
    public static void WholeUIShake(float duration, float strength, int vibrato, float randomness,
        bool snapping, bool fadeOut, ShakeMode randomnessMode, Ease ease)
    {
        if (!UICanvasManager.hasInstance || IsLoadingScreenShowing) return;
        UICanvasManager.Instance.Shake(duration, strength, vibrato, randomness, snapping, fadeOut, randomnessMode, ease);
    }

    public void SwitchCameraShakeToggle(bool on) => ActiveCameraShake = on;
    public void SwitchDeviceShakeToggle(bool on) => ActiveDeviceShake = on;

    protected override void OnCreate()
    {
        if (instance.IsAlive()) return;
        instance = this;
        ActiveCameraShake = World.Preferences.GetInt(PreferenceKeys.ScreenShake, 1) == 1;
        ActiveDeviceShake = World.Preferences.GetInt(PreferenceKeys.Vibration, 1) == 1;
    }

    protected override void OnFrame()
    {
        if (shakeCurrentDuration > 0) Jitter();
        if (deviceShakeDuration > 0) deviceShakeDuration -= Time.Delta;
    }

    protected override void OnDestroy()
    {
        if (instance != this) return;
        vibrationRoutine?.Stop();
        StopMotors();
        instance = null;
    }

    void StopMotors() => World.Input.Rumble(0, 0, 0);

    void Jitter()
    {
        if (!camera.IsAlive())
        {
            shakeCurrentDuration = 0;    // the shake ends with its camera
            return;
        }
        float left = Math.Clamp(shakeCurrentDuration / shakeDuration, 0, 1);
        camera.LocalPosition = Effects.Random.InUnitSphere() * (shakeMagnitude * shakeCurve.At(left));
        shakeCurrentDuration -= Time.Delta;
        if (shakeCurrentDuration <= 0) camera.LocalPosition = Vector3.Zero;
    }

    void ShakeCamera(float duration, float magnitude)
    {
        if (!ActiveCameraShake || duration < shakeCurrentDuration || IsLoadingScreenShowing) return;
        camera = World.Single<Drawables>().Camera?.Object;
        shakeDuration = shakeCurrentDuration = duration;
        shakeMagnitude = magnitude;
    }

    void ShakeDevice(float duration, float lowFrequency, float highFrequency)
    {
        if (!ActiveDeviceShake || duration < deviceShakeDuration) return;
        if (vibrationRoutine != null)
        {
            vibrationRoutine.Stop();
            StopMotors();
        }

        vibrationRoutine = Run(Vibrate());
        deviceShakeDuration = duration;

        IEnumerator<Wait> Vibrate()
        {
            StartDeviceShake(lowFrequency, highFrequency, cancelPreviousRoutine: false);
            yield return Wait.RealSeconds(duration);
            StopMotors();
            deviceShakeDuration = 0;
        }
    }
}

/// <summary>The named camera and gamepad shakes of the game.</summary>
public static class ShakePreset
{
    public static void UIInteract() => ShakeController.DeviceShake(0.1f, 0.4f, 0);
    public static void PlayerSpawn() => ShakeController.DeviceShake(0.5f, 0.2f, 0.2f);
    public static void PlayerDie() => ShakeController.DeviceShake(1.2f, 0.6f, 0.6f);
    public static void TrapBoom() => ShakeController.CameraShake(0.1f, 0.05f);

    public static void BossDie()
    {
        ShakeController.CameraShake(0.8f, 0.2f);
        ShakeController.DeviceShake(1.2f, 0.6f, 0.6f);
    }

    /// <summary>Shakes harder for a larger hit. The argument is the fraction of maximum HP that was lost.</summary>
    public static void TakeDamage(float percent)
    {
        var (seconds, magnitude, deviceSeconds, low, high) = percent switch
        {
            < 0.1f => (0.1f, 0.08f, 0.1f, 0.4f, 0f),
            < 0.4f => (0.2f, 0.12f, 0.15f, 0.6f, 0.2f),
            _ => (0.3f, 0.2f, 0.2f, 1f, 1f),
        };
        ShakeController.CameraShake(seconds, magnitude);
        ShakeController.DeviceShake(deviceSeconds, low, high);
    }

    /// <summary>Plays the shake of one of the final boss's moves, by its number.</summary>
    public static void SurtrMovement(int move)
    {
        if (move == 14) ShakeController.DeviceShake(1.2f, 0.2f, 0.1f);
        (float Seconds, float Magnitude)? shake = move switch
        {
            4 => (0.2f, 0.3f),
            5 or 12 => (0.4f, 0.3f),
            8 => (1.5f, 0.2f),
            14 => (1.2f, 0.2f),
            _ => null,
        };
        if (shake is { } s) ShakeController.CameraShake(s.Seconds, s.Magnitude);
    }
}
