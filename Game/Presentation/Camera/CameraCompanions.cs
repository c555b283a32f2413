/*
 * Holds four independent camera and scenery components that do not call one another. The aspect
 * fit recomputes the field of view on enabling, on a scene change and when the screen size
 * changes. The zoom is a routine its caller has to run, the tilt shift moves toward a fresh goal
 * each frame, and the fade starts its own routine in place of the one before.
 */
using Kelvara.Core;
using Kelvara.Engine.Drawing;

namespace Kelvara.Presentation;

/// <summary>Widens the view on screens narrower than 16:9, so that showrooms keep their width.</summary>
public sealed class CameraAspectFit : Component
{
    Vector2 lastScreen = new(-1, -1);
    /// <summary>
    /// True after an allowed scene, so that leaving it restores the reference once and later calls
    /// leave the camera alone.
    /// </summary>
    bool isOwningFieldOfView;

    public GameCamera? camera { get; set; }
    public float referenceAspect { get; init; } = 16f / 9;
    /// <summary>0 keeps the reference, 1 keeps the width exactly.</summary>
    public float matchWidth { get; init; } = 1;
    public bool narrowScreensOnly { get; init; } = true;
    public (float Min, float Max) fieldOfViewRange { get; init; } = (30, 100);
    /// <summary>Empty: every scene.</summary>
    public IReadOnlyList<string> activeSceneNames { get; init; } = ["CharacterSelection", "Ranking"];

    /// <summary>Vertical, in degrees, at the reference aspect.</summary>
    public float ReferenceFieldOfView
    {
        get;
        set
        {
            field = value;
            if (IsLive) Apply();
        }
    } = 60;

    public void Apply()
    {
        if (!camera.IsAlive() || camera.IsOrthographic) return;
        // Recorded even in scenes that are not allowed, or OnLateFrame would call this again every
        // frame.
        lastScreen = camera.ScreenSize;
        if (IsAllowedScene)
        {
            isOwningFieldOfView = true;
            if (camera.Aspect > 0) camera.FieldOfView = Fit(camera.Aspect);
        }
        else if (isOwningFieldOfView)
        {
            isOwningFieldOfView = false;
            camera.FieldOfView = ReferenceFieldOfView;
        }
    }

    protected override void OnEnable()
    {
        camera ??= Object.Get<GameCamera>();
        World.Scenes.OnActiveChanged += ApplyTo;
        Apply();
    }

    protected override void OnDisable() => World.Scenes.OnActiveChanged -= ApplyTo;

    protected override void OnLateFrame()
    {
        if (camera.IsAlive() && camera.ScreenSize != lastScreen) Apply();
    }

    bool IsAllowedScene => activeSceneNames.Count == 0 || activeSceneNames.Contains(World.Scenes.Active.Name, StringComparer.OrdinalIgnoreCase);

    void ApplyTo(Scene scene) => Apply();

    /// <summary>
    /// Keeps the horizontal view by scaling the tangent of half the angle as the aspect shrinks. A
    /// reference of 60 degrees becomes about 75.2 on a 4:3 screen, or 67.6 with matchWidth 0.5. On
    /// 9:16 it would be about 122.6, which the default range cuts to 100.
    /// </summary>
    float Fit(float aspect)
    {
        if (narrowScreensOnly && aspect >= referenceAspect) return ReferenceFieldOfView;
        float half = ReferenceFieldOfView / 2 * MathF.PI / 180;
        float fitted = 2 * MathF.Atan(MathF.Tan(half) * referenceAspect / aspect) * 180 / MathF.PI;
        float wanted = ReferenceFieldOfView + (fitted - ReferenceFieldOfView) * Math.Clamp(matchWidth, 0, 1);
        return Math.Clamp(wanted, fieldOfViewRange.Min, fieldOfViewRange.Max);
    }
}

/// <summary>Moves the camera from where it is to where it follows the player.</summary>
public sealed class CameraZoom : Component
{
    public required IsometricCameraController mainCamera { get; init; }
    public float zoomOutTime { get; init; } = 1;

    /// <summary>
    /// Reads the player's position again each frame, so the glide ends at a moving player. A
    /// zoomOutTime of 0 skips the loop and places the rig at once.
    /// </summary>
    public IEnumerator<Wait> ZoomOut()
    {
        if (CoreGameManager.Instance?.Player is not { } player) yield break;
        mainCamera.Enabled = false;
        var rig = mainCamera.Object;
        var (startPosition, startTurn) = (rig.Position, rig.Rotation);
        var goalTurn = Maths.Euler(mainCamera.startRotation);
        for (float elapsed = 0; elapsed < zoomOutTime && player.IsAlive();)
        {
            elapsed += Time.Delta;
            float share = Maths.SmoothStep(elapsed / zoomOutTime);
            rig.Position = Vector3.Lerp(startPosition, player.Object.Position + mainCamera.offset, share);
            rig.Rotation = Quaternion.Slerp(startTurn, goalTurn, share);
            yield return Wait.Frame;
        }

        if (player.IsAlive()) rig.Position = player.Object.Position + mainCamera.offset;
        rig.Rotation = goalTurn;
        mainCamera.Enabled = true;
    }
}

/// <summary>Shifts the camera a little the way the device is tilted, while the player aims by hand.</summary>
public sealed class CameraCursorOffset : Component
{
    /// <summary>
    /// The rest position. Goals are measured from it, so shifts do not add up over the frames.
    /// </summary>
    Vector3 startLocalPos;

    public float gyroSensitivity { get; init; } = 5;
    public float maxOffset { get; init; } = 3;
    public float smoothSpeed { get; init; } = 10;
    public bool inverse { get; init; }
    /// <summary>Which way is down on the device, x right and y up; none without a sensor.</summary>
    public Func<Vector2>? gravity { get; init; }

    protected override void OnStart() => startLocalPos = Object.LocalPosition;

    protected override void OnFrame()
    {
        var goal = IsAiming ? startLocalPos + Offset() : startLocalPos;
        if (Vector3.DistanceSquared(Object.LocalPosition, goal) < 1e-10f) return;
        // Covers a share of the remaining way: a fifth for a speed of 10 and a frame of 0.02 s.
        // Without the clamp, frames over 0.1 s would overshoot.
        Object.LocalPosition = Vector3.Lerp(Object.LocalPosition, goal, Math.Clamp(smoothSpeed * Time.RealDelta, 0, 1));
    }

    bool IsAiming => World.Preferences.GetInt("AUTO_AIM", 1) == 0 && CoreGameManager.Instance?.CurrentGameController is { IsInGameplay: true };

    Vector3 Offset()
    {
        // With the defaults, a gravity of (0.1, 0) gives a tilt of 0.5 and a shift of 1.5 to the
        // right. (0.3, 0) would give 4.5, which is cut to 3.
        var tilt = (gravity?.Invoke() ?? Vector2.Zero) * gyroSensitivity * (inverse ? -1 : 1);
        var right = Level(Vector3.Transform(Vector3.UnitX, Object.Rotation), Vector3.UnitX);
        // A camera that looks straight down has no level forward, so its up axis is used instead,
        // and world Z if that fails too.
        var ahead = Level(Object.Forward, Level(Vector3.Transform(Vector3.UnitY, Object.Rotation), Vector3.UnitZ));
        var offset = (right * tilt.X + ahead * tilt.Y) * maxOffset;
        if (offset.Length() > maxOffset) offset = Maths.Normalize(offset) * maxOffset;
        var parent = Object.Parent?.Rotation ?? Quaternion.Identity;
        // LocalPosition is relative to the parent, so the world offset is turned by the inverse of
        // the parent's rotation.
        return Vector3.Transform(offset, Quaternion.Conjugate(parent));
    }

    static Vector3 Level(Vector3 direction, Vector3 otherwise)
    {
        direction = Maths.Flat(direction);
        return direction.LengthSquared() < 0.001f ? otherwise : Vector3.Normalize(direction);
    }
}

/// <summary>Scenery that can turn see-through where it hides the player.</summary>
public sealed class EnvironmentFade : Component
{
    float originalOpacity;
    Routine? fadeRoutine;

    public required ModelView render { get; init; }
    /// <summary>Fades a second.</summary>
    public float fadeSpeed { get; init; } = 10;
    /// <summary>The opacity while it is faded.</summary>
    public float fadeAmount { get; init; } = 0.2f;
    public bool isFade { get; private set; }

    public void SetIsFade(bool value)
    {
        if (!IsLive) return;
        isFade = value;
        fadeRoutine?.Stop();
        fadeRoutine = Run(FadeTo(value ? fadeAmount : originalOpacity));
    }

    /// <summary>
    /// Fade runs opposite to opacity: a Fade of 0.3 is an opacity of 0.7.
    /// </summary>
    protected override void OnStart() => originalOpacity = 1 - render.Fade;

    IEnumerator<Wait> FadeTo(float opacity)
    {
        // Starting from the present opacity keeps a reversal halfway from jumping. It still takes
        // the full time.
        float start = 1 - render.Fade;
        for (float t = 0; t < 1;)
        {
            t += fadeSpeed * Time.Delta;
            // With steps of 0.16 the seventh frame reaches 1.12, which the clamp turns into
            // exactly the goal.
            render.Fade = 1 - float.Lerp(start, opacity, Math.Clamp(t, 0, 1));
            yield return Wait.Frame;
        }
    }
}
