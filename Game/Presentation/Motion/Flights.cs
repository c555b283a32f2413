namespace Kelvara.Presentation;

/// <summary>The base of projectile movements. It runs one routine, which stops when the component is disabled.</summary>
public abstract class Flight : Component
{
    Routine? flight;

    protected void Fly(IEnumerator<Wait> steps)
    {
        Land();
        flight = Run(steps);
    }

    protected void Land()
    {
        flight?.Stop();
        flight = null;
    }

    protected override void OnDisable() => Land();

    /// <summary>Returns the target's position, or its last known position once it is destroyed.</summary>
    protected static Vector3 Follow(SceneObject? target, ref Vector3 last) => last = target.Alive()?.Position ?? last;
}

/// <summary>A ballistic flight that reaches its end point after a given time.</summary>
public class ArrowMovement : Flight
{
    protected Vector3 startPosition, endPosition, velocity, offset;
    protected float duration = 2, gravity = -9.81f;
    protected bool isMoving;

    public bool IsMoving => isMoving;
    public Vector3 Velocity => velocity;

    public void Init(Vector3 startPosition, Vector3 endPosition, float gravity, Vector3 offset, float duration)
    {
        this.startPosition = startPosition;
        this.endPosition = endPosition;
        this.gravity = gravity;
        this.offset = offset;
        this.duration = duration;
    }

    public virtual void SetupAndStart()
    {
        SetupTransform();
        StartMovement();
    }

    public virtual void SetupTransform()
    {
        Object.Position = startPosition;
        if (duration <= 0)
        {
            Log.Error("Time to target must be greater than 0!");
            return;
        }
        var way = endPosition - startPosition;
        velocity = new(way.X / duration, (way.Y - 0.5f * gravity * duration * duration) / duration, way.Z / duration);
    }

    public virtual void StartMovement()
    {
        if (isMoving || !Object.ActiveInHierarchy) return;
        isMoving = true;
        StopRoutines();
        Fly(Move());
    }

    protected virtual void MovementComplete() { }

    protected override void OnDisable()
    {
        base.OnDisable();
        isMoving = false;
    }

    IEnumerator<Wait> Move()
    {
        for (float elapsed = 0; elapsed < duration;)
        {
            elapsed += Time.Delta;
            velocity.Y += gravity * Time.Delta;
            Object.Position += velocity * Time.Delta;
            if (velocity.Length() > 0.1f) Object.Rotation = Maths.LookAlong(velocity) ?? Object.Rotation;
            if (elapsed < duration) yield return Wait.Frame;
        }
        MovementComplete();
        isMoving = false;
    }
}

/// <summary>A flight along an arc to a target that may move.</summary>
public abstract class ArcMovement : Flight
{
    protected SceneObject? startTarget, endTarget;
    protected Vector3 parabolic, startPos, offset, aim;
    protected float duration = 2;

    public Vector3 TargetOffset { get; set; } = new(0, 1.5f, 0);

    public virtual void Init(SceneObject startTarget, SceneObject? endTarget, Vector3 parabolic, Vector3 offset, float duration)
    {
        this.startTarget = startTarget;
        this.endTarget = endTarget;
        this.parabolic = parabolic;
        this.offset = offset;
        this.duration = duration;
        aim = endTarget.Alive()?.Position ?? startTarget.Position;
    }

    public void SetupTransform() => Object.Position = startPos = (startTarget.Alive()?.Position ?? startPos) + offset;

    public void StartMovement() => Fly(Move());

    protected abstract IEnumerator<Wait> Move();
}

/// <summary>A homing flight with an arc and a wobble; without its target it flies on to where the target was.</summary>
public sealed class MissileMovement : ArcMovement
{
    public MissileMovement() => offset = new(0, 1.5f, 0);

    public float OscillationAmplitude { get; set; } = 1;
    public float OscillationFrequency { get; set; } = 15;
    public event Action? OnComplete;

    public override void Init(SceneObject startTarget, SceneObject? endTarget, Vector3 parabolic, Vector3 offset, float duration)
    {
        base.Init(startTarget, endTarget, parabolic, offset, duration);
        SetupTransform();
    }

    protected override IEnumerator<Wait> Move()
    {
        for (float elapsedTime = 0; elapsedTime < duration;)
        {
            elapsedTime += Time.Delta;
            float t = elapsedTime / duration;
            if (endTarget.Alive() is not { Active: true }) endTarget = null;
            Follow(endTarget, ref aim);

            var arc = new Vector3(parabolic.X, parabolic.Y, 0) * MathF.Sin(MathF.PI * t);
            float wobble = (float)Math.Sin(Time.Now * OscillationFrequency) * OscillationAmplitude;
            var side = Vector3.Transform(new Vector3(wobble, wobble, 0), Object.Rotation);
            Object.Position = Vector3.Lerp(startPos, aim + TargetOffset, Math.Clamp(t, 0, 1)) + arc + side;
            Object.Rotation = Maths.LookAlong(aim - Object.Position) ?? Object.Rotation;
            yield return Wait.Frame;
        }
        OnComplete?.Invoke();
    }
}

/// <summary>A flight along an arc to a moving target. Its owner hides it at the end.</summary>
public sealed class ParabolicMovement : ArcMovement
{
    protected override IEnumerator<Wait> Move()
    {
        for (float elapsedTime = 0; elapsedTime < duration;)
        {
            elapsedTime += Time.Delta;
            float t = elapsedTime / duration;
            var end = Follow(endTarget, ref aim) + TargetOffset;
            Object.Position = Vector3.Lerp(startPos, end, Math.Clamp(t, 0, 1)) + parabolic * MathF.Sin(MathF.PI * t);
            yield return Wait.Frame;
        }
    }
}

/// <summary>A straight flight between two points or to a moving target.</summary>
public sealed class BulletMovement : Flight
{
    SceneObject? startTarget, endTarget;
    Vector3 startPos, endPos, offset;
    float duration = 2;

    public Vector3 TargetOffset { get; set; } = new(0, 1.5f, 0);
    public bool DisableWhenFinish { get; set; }

    public void Init(SceneObject startTarget, SceneObject? endTarget, Vector3 offset, float duration)
    {
        this.startTarget = startTarget;
        this.endTarget = endTarget;
        this.offset = offset;
        this.duration = duration;
        endPos = (endTarget.Alive()?.Position ?? startTarget.Position) + TargetOffset;
    }

    public void Init(Vector3 startPosition, Vector3 endPosition, float duration)
    {
        startTarget = endTarget = null;
        startPos = startPosition;
        endPos = endPosition;
        this.duration = duration;
    }

    public void SetupTransform() => Object.Position = startPos = (startTarget.Alive()?.Position ?? startPos) + offset;

    public void StartMovement() => Fly(Move());

    IEnumerator<Wait> Move()
    {
        for (float elapsedTime = 0; elapsedTime < duration;)
        {
            elapsedTime += Time.Delta;
            if (endTarget.Alive() is { } target) endPos = target.Position + TargetOffset;
            Object.Position = Vector3.Lerp(startPos, endPos, Math.Clamp(elapsedTime / duration, 0, 1));
            yield return Wait.Frame;
        }
        if (DisableWhenFinish) Object.Active = false;
    }
}
