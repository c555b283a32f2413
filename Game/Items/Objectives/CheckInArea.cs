using Kelvara.Core;

namespace Kelvara.Items;

/// <summary>A circle that wanders through the chamber. Its timer counts up while the player is inside and down while they are outside.
/// Outside, an arrow beside the player points to it.</summary>
public sealed class CheckInArea : Component
{
    /// <summary>Added to the radius, so that a player who touches the edge counts as inside.</summary>
    const float PlayerRadius = 0.5f;
    const float ArrowDistance = 1.8f;

    readonly SceneObject arrow = new("Way to the circle")
    {
        new GroundIndicator(SignShape.Arrow) { Width = 1.6f, Length = 2.4f, Color = GroundIndicator.Friendly, Fill = 1 },
    };
    float currentTime;
    int lastUpdate;
    Vector3 moveDirection;
    float radius, timer, moveTimer;

    /// <summary>Raised with the timer's whole seconds whenever they change.</summary>
    public event Action<int>? OnUpdate;

    public float moveSpeed { get; init; } = 3;
    public float stopMoveTime { get; init; } = 2;
    public float movingTime { get; init; } = 4;

    public static SceneObject Build(float radius) => new("Challenge circle")
    {
        new GroundIndicator(SignShape.Ring) { Radius = radius, Hole = 0.94f, Color = GroundIndicator.Friendly, Fill = 1 },
        new CheckInArea { radius = radius },
    };

    protected override void OnCreate() => Object.Add(arrow);
    protected override void OnEnable() => PickDirection();

    protected override void OnFrame()
    {
        Wander();
        bool isInside = IsPlayerInside();
        PointTheWay(isInside);
        currentTime = MathF.Max(0, currentTime + (isInside ? Time.Delta : -Time.Delta));
        int seconds = Maths.WholePart(currentTime);
        if (seconds == lastUpdate) return;
        lastUpdate = seconds;
        OnUpdate?.Invoke(seconds);
    }

    /// <summary>Checks by distance, because a trigger would miss a dashing player, whose collider is disabled.</summary>
    bool IsPlayerInside() => GameCore.Player.Alive() is { isDie: false } player
        && Maths.FlatDistance(player.Object.Position, Object.Position) <= radius + PlayerRadius;

    void PointTheWay(bool isInside)
    {
        arrow.Active = !isInside && GameCore.Player.Alive() is { isDie: false };
        if (!arrow.Active) return;
        var start = GameCore.Player!.Object.Position;
        var way = Maths.Normalize(Maths.Flat(Object.Position - start));
        arrow.Position = start + way * ArrowDistance;
        arrow.Rotation = Maths.LookAlong(way) ?? arrow.Rotation;
    }

    void Wander()
    {
        timer -= Time.Delta;
        moveTimer -= Time.Delta;
        if (moveTimer <= 0) PickDirection();
        if (World.Physics.Raycast(Object.Position + Vector3.UnitY * 0.5f, moveDirection, radius + 1, out _, LayerMasks.Obstruction)) PickDirection();
        else if (timer <= 0) Object.Position += moveDirection * moveSpeed * Time.Delta;
    }

    void PickDirection()
    {
        moveDirection = Maths.Forward(World.Random.Range(0f, 360f));
        timer = stopMoveTime;
        moveTimer = movingTime;
    }
}
