using Kelvara.Core;
using Kelvara.Player;

namespace Kelvara.Items;

/// <summary>What lies on the ground and flies to the player, who gets its worth on arrival.
/// Coins and experience swallow others of their kind nearby, so that a crowd of drops becomes a few big ones.</summary>
public abstract class BaseItemInteraction : Component
{
    const float FlightTime = 0.15f, MergeTime = 0.25f, FallTime = 0.45f, GatherInterval = 0.2f, RestHeight = 0.5f;

    float pickUpRange;
    Routine? gathering;
    protected PlayerCharacter? player;

    /// <summary>What it pays, where it pays an amount.</summary>
    public float value;

    /// <summary>Its looks by size; one is shown at a time.</summary>
    public SceneObject[] levelObject { get; init; } = [];
    /// <summary>How fast it grows with its worth.</summary>
    public Curve sizeCurve { get; init; } = Curve.Lines((0, 0), (0.1f, 0.3f), (1, 1));
    public float basePickUpRange { get; init; } = 4;

    /// <summary>On its way into the player or into another one: nobody else may have it.</summary>
    public bool IsCollected { get; private set; }
    protected bool isOnGround { get; private set; } = true;
    protected virtual bool isCanMerge => false;
    protected static PlayerData PlayerData => GameCore.PlayerData;

    /// <summary>The player is near.</summary>
    public virtual void OnInteraction(PlayerCharacter player)
    {
        this.player = player;
        if (!IsCollected) MoveTo(player.Object.Position);
    }

    /// <summary>Pays.</summary>
    protected virtual void CompleteMovement() { }

    protected override void OnEnable()
    {
        IsCollected = false;
        pickUpRange = basePickUpRange;
        isOnGround = FindGround(Object.Position, out _);
        if (isOnGround) Object.MoveHeightTo(RestHeight, FallTime).Ease(Ease.OutBounce);
        if (isCanMerge) gathering = Run(SettleAndGather());
    }

    protected override void OnDisable() => StopRoutines();

    // ---- flying in ----

    /// <summary>In an arc to where the target is now.</summary>
    public void MoveTo(Vector3 target)
    {
        IsCollected = true;
        gathering?.Stop();
        var from = Object.Position;
        Fly([new((target.X + from.X) / 2, (RestHeight + from.Y) / 2 + 2, (target.Z + from.Z) / 2), target with { Y = RestHeight }], () =>
        {
            CompleteMovement();
            Object.Active = false;
            ActionManager.OnInteractItem?.Invoke(this);
        });
    }

    void Fly(Vector3[] points, Action land)
    {
        Object.StopTweens();
        Object.MoveAlong(points, FlightTime).Ease(Ease.InOutQuad).Then(land);
    }

    // ---- becoming fewer ----

    IEnumerator<Wait> SettleAndGather()
    {
        yield return Wait.Seconds(World.Random.Range(1f, 2));
        if (!isOnGround)
        {
            var from = Object.Position;
            var to = FindLandingPoint(from) with { Y = RestHeight };
            Fly([(from + to) / 2 + Vector3.UnitY * 2, to], () => isOnGround = true);
            yield return Wait.Until(() => isOnGround);
        }

        while (!IsCollected)
        {
            Gather();
            yield return Wait.Seconds(GatherInterval);
        }
    }

    void Gather()
    {
        using var near = GlobalBuffers.ColliderBuffer;
        int count = World.Physics.OverlapSphere(Object.Position, pickUpRange, near.Value, Layers.Mask(Object.Layer));
        for (int i = 0; i < count; i++)
        {
            if (near.Value[i].Get<BaseItemInteraction>() is not { IsCollected: false, isOnGround: true } other || other == this) continue;
            other.Merge(this);
            value += other.value;
        }
    }

    /// <summary>Goes into another one, which has counted it already.</summary>
    public void Merge(BaseItemInteraction target)
    {
        IsCollected = true;
        gathering?.Stop();
        Object.StopTweens();
        Object.MoveTo(target.Object.Position with { Y = RestHeight }, MergeTime).Ease(Ease.Linear).Then(() =>
        {
            Object.Active = false;
            if (target.IsAlive()) target.FiniteMerge();
        });
    }

    /// <summary>Its size and reach follow its worth.</summary>
    public void FiniteMerge()
    {
        float growth = Math.Clamp(sizeCurve.At(Math.Clamp((value - 5) / 500, 0, 1)), 0, 1) * 3;
        pickUpRange = basePickUpRange + 2 * growth;
        if (value <= 5) SetLevelObject(0, growth + 1);
        else if (value <= 100) SetLevelObject(1, growth + 1.5f);
        else SetLevelObject(2, growth + 2);
    }

    protected void SetLevelObject(int level, float size)
    {
        for (int i = 0; i < levelObject.Length; i++) levelObject[i].Active = i == level;
        if (level < levelObject.Length) levelObject[level].LocalScale = new(size);
    }

    // ---- ground ----

    bool FindGround(Vector3 position, out Vector3 ground)
    {
        bool found = World.Physics.Raycast(position + Vector3.UnitY * 10, -Vector3.UnitY, 20, out var hit, LayerMasks.Ground);
        ground = hit.Point;
        return found;
    }

    /// <summary>The nearest ground in wider and wider rings.</summary>
    Vector3 FindLandingPoint(Vector3 from)
    {
        for (int radius = 2; radius <= 20; radius += 3)
        {
            for (int i = 0; i < 8; i++)
            {
                float angle = i * MathF.Tau / 8;
                if (FindGround(from + new Vector3(MathF.Cos(angle), 0, MathF.Sin(angle)) * radius, out var ground)) return ground;
            }
        }

        return from;
    }
}
