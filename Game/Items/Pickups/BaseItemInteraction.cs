using Kelvara.Core;
using Kelvara.Player;

namespace Kelvara.Items;

/// <summary>The base of pickups, which lie on the ground, fly to the player and take effect on arrival. Coins and experience merge with nearby
/// pickups of their kind, so that many drops become a few large ones.</summary>
public abstract class BaseItemInteraction : Component
{
    const float FlightTime = 0.15f, MergeTime = 0.25f, FallTime = 0.45f, GatherInterval = 0.2f, RestHeight = 0.5f;

    float pickUpRange;
    protected PlayerCharacter? player;

    /// <summary>The amount of coins or experience that it is worth.</summary>
    public float value;

    /// <summary>The models for small, medium and large amounts. One is shown at a time.</summary>
    public SceneObject[] levelObject { get; init; } = [];
    /// <summary>The curve that maps its value to its size.</summary>
    public Curve sizeCurve { get; init; } = Curve.Lines((0, 0), (0.1f, 0.3f), (1, 1));
    public float basePickUpRange { get; init; } = 4;

    /// <summary>True once it is flying to the player or merging into another pickup, so that it cannot be taken twice.</summary>
    public bool IsCollected { get; private set; }
    protected bool isOnGround { get; private set; } = true;
    protected virtual bool isCanMerge => false;
    protected static PlayerData PlayerData => GameCore.PlayerData;

    /// <summary>Called when the player is in pickup range. Starts the flight to the player.</summary>
    public virtual void OnInteraction(PlayerCharacter player)
    {
        this.player = player;
        if (!IsCollected) MoveTo(player.Object.Position);
    }

    /// <summary>Called on arrival, to give the pickup's reward.</summary>
    protected virtual void CompleteMovement() { }

    protected override void OnEnable()
    {
        IsCollected = false;
        pickUpRange = basePickUpRange;
        isOnGround = FindGround(Object.Position, out _);
        if (isOnGround) Object.MoveHeightTo(RestHeight, FallTime).Ease(Ease.OutBounce);
        if (isCanMerge) RunAndForget(SettleAndGather());
    }

    protected override void OnDisable() => StopRoutines();

    // ---- flying to the player ----

    /// <summary>Flies in an arc to a position and completes the pickup there.</summary>
    public void MoveTo(Vector3 target)
    {
        IsCollected = true;
        StopGathering();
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

    // ---- merging ----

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

    void StopGathering()
    {
        if (isCanMerge) StopRoutines();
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

    /// <summary>Moves into another pickup and disappears. The caller adds this one's value to the target.</summary>
    public void Merge(BaseItemInteraction target)
    {
        IsCollected = true;
        StopGathering();
        Object.StopTweens();
        Object.MoveTo(target.Object.Position with { Y = RestHeight }, MergeTime).Ease(Ease.Linear).Then(() =>
        {
            Object.Active = false;
            if (target.IsAlive()) target.FiniteMerge();
        });
    }

    /// <summary>Updates the pickup's model, size and merge range from its value.</summary>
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

    /// <summary>Searches for ground in widening rings. Returns the start position if there is none.</summary>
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
