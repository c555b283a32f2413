using Kelvara.Engine.Drawing;

namespace Kelvara.Presentation;

/// <summary>Grows or shrinks each time it is switched on.</summary>
public sealed class ScaleMovement : Component
{
    public float startSize { get; init; } = 1;
    public float endSize { get; init; } = 0.2f;
    public float startTime { get; init; }
    public float endTime { get; init; } = 1;

    protected override void OnEnable() => Run(Scale());
    protected override void OnDisable() => StopRoutines();

    IEnumerator<Wait> Scale()
    {
        Object.LocalScale = new(startSize);
        if (startTime > 0) yield return Wait.Seconds(startTime);
        var from = Object.LocalScale;
        for (float t = 0, duration = endTime - startTime; t < duration;)
        {
            t += Time.Delta;
            Object.LocalScale = Vector3.Lerp(from, new(endSize), Maths.SmoothStep(t / duration));
            yield return Wait.Frame;
        }
    }
}

/// <summary>Lets a pickup bob until it is taken.</summary>
public sealed class DropMovement : Component
{
    float phaseOffset;

    public float speed { get; init; } = 1.5f;
    public float height { get; init; } = 0.5f;
    public required SceneObject moveTransform { get; init; }
    /// <summary>True once the pickup has been taken.</summary>
    public Func<bool>? isCollected { get; init; }

    protected override void OnCreate() => phaseOffset = Effects.Random.Range(1, 3 * MathF.PI);

    protected override void OnFrame()
    {
        if (isCollected?.Invoke() == true) return;
        moveTransform.LocalPosition = new(0, height * MathF.Sin((float)Time.Now * speed + phaseOffset), 0);
    }
}

/// <summary>Turns about its own vertical axis for ever.</summary>
public sealed class ContinuousRotator : Component
{
    /// <summary>Degrees a second.</summary>
    public float rotationSpeed { get; set; } = 50;

    protected override void OnFrame() => Object.LocalRotation = Quaternion.Normalize(Object.LocalRotation * Maths.Turn(rotationSpeed * Time.Delta));
}

/// <summary>Looks a new way each time it is switched on.</summary>
public sealed class RandomRotateYOnEnable : Component
{
    public SceneObject? Target { get; init; }

    protected override void OnEnable()
    {
        if (Target.IsAlive()) Target.Rotation = Maths.Turn(Effects.Random.Range(0f, 360f));
    }
}

/// <summary>Lets the picture's tint run through all hues.</summary>
public sealed class GammaColorSpinner : Component
{
    public PostVolume? volume { get; init; }
    public float speed { get; init; } = 0.5f;
    public float saturation { get; init; } = 1;
    public float brightness { get; init; }

    protected override void OnEnable()
    {
        if (volume.IsAlive()) volume.Gamma ??= Vector4.Zero; else Enabled = false;
    }

    protected override void OnFrame()
    {
        if (!volume.IsAlive()) return;
        float hue = (float)(Time.Now * speed % 1);
        volume.Gamma = new Vector4(Hue(hue) + new Vector3(brightness), volume.Gamma?.W ?? 0);
    }

    Vector3 Hue(float hue)
    {
        float Part(float shift) => 1 - saturation * (1 - Math.Clamp(MathF.Abs((hue + shift) % 1 * 6 - 3) - 1, 0, 1));
        return new(Part(1), Part(2 / 3f), Part(1 / 3f));
    }
}

/// <summary>Turns back to its rest after something else stopped turning it.</summary>
public sealed class AutoResetRotation : Component
{
    float timer, lastYRotation, yVelocity;

    public float targetYAngle { get; init; } = 10;
    public float timeToWait { get; init; } = 0.5f;
    public float smoothTime { get; init; } = 0.25f;
    /// <summary>In degrees.</summary>
    public float sensitivity { get; init; } = 0.05f;

    protected override void OnStart() => lastYRotation = Maths.EulerOf(Object.Rotation).Y;

    protected override void OnFrame()
    {
        var angles = Maths.EulerOf(Object.Rotation);
        if (MathF.Abs(Maths.DeltaAngle(angles.Y, lastYRotation)) > sensitivity)
        {
            timer = 0;
        }
        else if ((timer += Time.Delta) > timeToWait)
        {
            angles.Y = Maths.SmoothDampAngle(angles.Y, targetYAngle, ref yVelocity, smoothTime, Time.Delta);
            Object.Rotation = Maths.Euler(angles);
        }

        lastYRotation = angles.Y;    // its own turning must not count as somebody else's
    }
}

/// <summary>Rocks like a boat.</summary>
public sealed class BoatBobbing : Component
{
    Vector3 startPos, startRotate;

    public float floatHeight { get; init; } = 0.5f;
    public float bobSpeed { get; init; } = 1;
    /// <summary>In degrees.</summary>
    public float rockAmount { get; init; } = 5;
    public float rockSpeed { get; init; } = 0.5f;

    protected override void OnStart() => (startPos, startRotate) = (Object.Position, Maths.EulerOf(Object.Rotation));

    protected override void OnFrame()
    {
        float now = (float)Time.Now;
        Object.Position = Object.Position with { Y = startPos.Y + floatHeight * MathF.Sin(now * bobSpeed) };
        float pitch = startRotate.X + 0.5f * rockAmount * MathF.Cos(now * rockSpeed * 0.5f);
        float roll = startRotate.Z + rockAmount * MathF.Sin(now * rockSpeed);
        Object.Rotation = Maths.Euler(pitch, Maths.EulerOf(Object.Rotation).Y, roll);
    }
}

/// <summary>Faces the camera.</summary>
public sealed class LookAtCamera : Component
{
    SceneObject? target;

    protected override void OnStart() => target = World.Single<Drawables>().Camera?.Object;

    protected override void OnFrame()
    {
        if (target.IsAlive()) Object.Rotation = Maths.LookAlong(target.Position - Object.Position) ?? Object.Rotation;
    }
}

/// <summary>Faces the camera, but stays upright.</summary>
public sealed class LookAtCameraY : Component
{
    SceneObject? target;

    protected override void OnStart() => target = World.Single<Drawables>().Camera?.Object;

    protected override void OnFrame()
    {
        if (target.IsAlive()) Object.Rotation = Maths.LookAlong(Maths.Flat(target.Position - Object.Position)) ?? Object.Rotation;
    }
}

/// <summary>Keeps its object at a target's side: effects that ride on characters.</summary>
public sealed class SnapTarget : Component
{
    public SceneObject? Target { get; set; }
    public Vector3 offset { get; set; }
    public bool isHideIfNullTarget { get; set; }
    public bool isHideIfTargetDisable { get; set; }

    public void SetUp(SceneObject? target, Vector3 offset)
    {
        (Target, this.offset) = (target, offset);
        if (target.IsAlive()) Object.Position = target.Position + offset;
    }

    protected override void OnFrame()
    {
        if (Target.IsAlive())
        {
            Object.Position = Target.Position + offset;
            if (isHideIfTargetDisable && !Target.Active) Object.Active = false;
        }
        else if (isHideIfNullTarget)
        {
            Object.Active = false;
        }
    }
}

/// <summary>Finds points of the world by their place on the screen, measured once when the scene starts.</summary>
public sealed class ScreenCameraPos3D : Component
{
    const float Ahead = 10;

    static ScreenCameraPos3D? instance;

    GameCamera? cam;
    Vector3 buttonLeft, topRight, startPos;

    /// <summary>From (0, 0) at the lower left to (1, 1).</summary>
    public Vector2 position { get; set; }

    public static Vector3 GetPos(float x, float y)
    {
        if (instance.Alive() is not { } found) return Vector3.Zero;
        var size = found.topRight - found.buttonLeft;
        var moved = (found.cam.Alive()?.Object.Position ?? found.startPos) - found.startPos;
        return found.buttonLeft + new Vector3(x * size.X, y * size.Y, size.Z) + moved;
    }

    public void Move()
    {
        var from = Object.Position;
        Run(Glide());

        IEnumerator<Wait> Glide()
        {
            for (float t = 0; t < 1;)
            {
                t += Time.Delta;
                Object.Position = Vector3.Lerp(from, GetPos(position.X, position.Y), 1 - MathF.Pow(1 - Math.Clamp(t, 0, 1), 2));
                yield return Wait.Frame;
            }
        }
    }

    protected override void OnStart()
    {
        if (instance.IsAlive() || World.Single<Drawables>().Camera is not { } camera) return;
        (instance, cam, startPos) = (this, camera, camera.Object.Position);
        buttonLeft = camera.ToWorld(Vector2.Zero, Ahead);
        topRight = camera.ToWorld(camera.ScreenSize, Ahead);
    }
}
