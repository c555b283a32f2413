namespace Kelvara.Presentation;

/// <summary>The gameplay camera rig. It follows the player smoothly, and cutscenes can move it. The camera itself is a child, so that shakes add to
/// the rig's movement.</summary>
public sealed class IsometricCameraController : Component
{
    const float FollowSeconds = 0.2f;

    SceneObject? target;
    Vector3 cameraPos, currentPos, velocity;
    bool canMoving = true;

    /// <summary>From the target to the camera while it follows: far enough back that a weapon's reach shows on all sides.</summary>
    public Vector3 offset { get; set; } = new(0, 23.5f, -18.5f);
    /// <summary>The rig's Euler angles in degrees while it follows.</summary>
    public Vector3 rotation { get; set; } = new(56, 0, 0);
    public Vector3 startOffset { get; set; } = new(0, 7, -6);
    public Vector3 startRotation { get; set; } = new(45, 0, 0);
    public Curve easeCurve { get; init; } = new(new CurveKey(0, 0), new CurveKey(1, 1));
    public bool canFollowPlayer { get; set; } = true;
    /// <summary>Added to the follow pose, to keep a boss in the picture.</summary>
    public Vector3 Shift { get; set; }

    public SceneObject? Target => target.Alive();
    /// <summary>False while a zoom, an orbit or a fixed position controls the rig.</summary>
    public bool CanMoving => canMoving;

    /// <summary>Builds a rig with its camera. It has no target yet.</summary>
    public static SceneObject Build(float fieldOfView = 45)
    {
        var rig = new SceneObject("CameraRig");
        var controller = rig.Add(new IsometricCameraController());
        rig.Add(new BossFraming(controller));
        rig.LocalPosition = controller.offset;
        rig.LocalRotation = Maths.Euler(controller.rotation);
        var camera = new SceneObject("MainCamera");
        camera.Add(new GameCamera { FieldOfView = fieldOfView });
        rig.Add(camera);
        return rig;
    }

    public void SetFollowPlayer(bool on) => canFollowPlayer = on;

    public void SetCameraTarget(SceneObject target)
    {
        this.target = target;
        cameraPos = target.Position + offset;
    }

    public void SetStartPositon()
    {
        if (!target.IsAlive()) return;
        SetPosition(target.Position + startOffset, startRotation);
    }

    /// <summary>Places the rig, with angles in degrees; it stays there until a zoom ends.</summary>
    public void SetPosition(Vector3 position, Vector3 rotation)
    {
        canMoving = false;
        Object.Position = position;
        Object.Rotation = Maths.Euler(rotation);
    }

    /// <summary>Zooms back to the follow position, in real time.</summary>
    public void StartZoomOut(float zoomOutTime)
    {
        if (target.IsAlive()) StartZoomTo(target, offset, rotation, zoomOutTime);
    }

    public void StartZoomTo(SceneObject target, Vector3 offset, Vector3 rotation, float zoomOutTime)
    {
        StopRoutines();
        Run(Zoom(target, offset, rotation, zoomOutTime));
    }

    /// <summary>Swings round a target, such as a defeated boss, until it is seen from the front.</summary>
    public void MoveToFrontOfPlayer(SceneObject target, float targetDist, float offsetY, float curveWidth, float zoomOutTime)
    {
        StopRoutines();
        Run(OrbitToFrontRoutine(target, targetDist, offsetY, curveWidth, zoomOutTime));
    }

    public IEnumerator<Wait> Zoom(SceneObject target, Vector3 offset, Vector3 rotation, float zoomOutTime)
    {
        canMoving = false;
        var startPosition = Object.Position;
        var startTurn = Object.Rotation;
        var goalTurn = Maths.Euler(rotation);
        var goal = target.Position + offset;
        for (float elapsed = 0; elapsed < zoomOutTime;)
        {
            elapsed += Time.RealDelta;
            if (target.IsAlive()) goal = target.Position + offset;
            float share = Maths.SmoothStep(elapsed / zoomOutTime);
            Object.Position = Vector3.Lerp(startPosition, goal, share);
            Object.Rotation = Quaternion.Slerp(startTurn, goalTurn, share);
            yield return Wait.Frame;
        }

        Object.Position = currentPos = goal;
        Object.Rotation = goalTurn;
        velocity = Vector3.Zero;
        canMoving = true;
    }

    protected override void OnEnable()
    {
        if (CameraManager.hasInstance) CameraManager.Instance.MainCameraController = this;
        if (!target.IsAlive()) return;
        Object.Position = cameraPos = currentPos = target.Position + offset;
        velocity = Vector3.Zero;
    }

    protected override void OnLateFrame()
    {
        if (!canMoving || !canFollowPlayer || !target.IsAlive()) return;
        cameraPos = target.Position + offset + Shift;
        Object.Position = currentPos = Maths.SmoothDamp(currentPos, cameraPos, ref velocity, FollowSeconds, Time.Delta);
        if (cameraPos.X == target.Position.X && cameraPos.Z == target.Position.Z) LookAt(target.Position);
    }

    IEnumerator<Wait> OrbitToFrontRoutine(SceneObject target, float targetDist, float offsetY, float curveWidth, float zoomOutTime)
    {
        canMoving = false;
        var startTurn = Object.Rotation;
        float startHeight = Object.Position.Y - target.Position.Y;
        var away = Maths.Flat(Object.Position - target.Position);
        if (away.LengthSquared() < 0.001f) away = -target.Forward;
        float startDistance = away.Length();
        var startDirection = Maths.Normalize(away);
        var goalDirection = Maths.Flat(target.Forward);

        for (float elapsed = 0; elapsed < zoomOutTime && target.IsAlive(); elapsed += Time.RealDelta)
        {
            float t = elapsed / zoomOutTime, share = easeCurve.At(t);
            var direction = Maths.Slerp(startDirection, goalDirection, share);
            float distance = float.Lerp(startDistance, targetDist, share) + MathF.Sin(MathF.PI * t) * curveWidth;
            float height = float.Lerp(startHeight, offsetY, share);
            Object.Position = target.Position + new Vector3(direction.X * distance, height, direction.Z * distance);
            if (Maths.LookAlong(LookPoint(target) - Object.Position) is { } look)
            {
                Object.Rotation = Quaternion.Slerp(startTurn, look, MathF.Min(1, 2 * share));
            }
            yield return Wait.Frame;
        }

        if (target.IsAlive())
        {
            Object.Position = target.Position + new Vector3(target.Forward.X * targetDist, offsetY, target.Forward.Z * targetDist);
            LookAt(LookPoint(target));
        }
        canMoving = true;
    }

    static Vector3 LookPoint(SceneObject target) => target.Position + new Vector3(0, 1.5f, 0);

    void LookAt(Vector3 point) => Object.Rotation = Maths.LookAlong(point - Object.Position) ?? Object.Rotation;
}
