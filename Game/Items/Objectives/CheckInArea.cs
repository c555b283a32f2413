using Kelvara.Core;

namespace Kelvara.Items;

/// <summary>A circle that wanders through the chamber and counts how long the player keeps up with it.</summary>
public sealed class CheckInArea : Component
{
    /// <summary>A player who touches the edge is inside.</summary>
    const float PlayerRadius = 0.5f;

    float currentTime;
    int lastUpdate;
    Vector3 moveDirection;
    float radius, timer, moveTimer;

    /// <summary>In whole seconds, whenever they change.</summary>
    public event Action<int>? OnUpdate;

    public float moveSpeed { get; init; } = 3;
    public float stopMoveTime { get; init; } = 2;
    public float movingTime { get; init; } = 4;

    public static SceneObject Build(float radius) => new("Challenge circle")
    {
        new GroundIndicator(SignShape.Ring) { Radius = radius, Hole = 0.94f, Color = GroundIndicator.Friendly, Fill = 1 },
        new CheckInArea { radius = radius },
    };

    protected override void OnEnable() => PickDirection();

    protected override void OnFrame()
    {
        Wander();
        currentTime = MathF.Max(0, currentTime + (IsPlayerInside() ? Time.Delta : -Time.Delta));
        int seconds = Maths.WholePart(currentTime);
        if (seconds == lastUpdate) return;
        lastUpdate = seconds;
        OnUpdate?.Invoke(seconds);
    }

    /// <summary>Goes by distance, because a trigger misses a player who dashes: their collider is off then.</summary>
    bool IsPlayerInside() => GameCore.Player.Alive() is { isDie: false } player
        && Maths.FlatDistance(player.Object.Position, Object.Position) <= radius + PlayerRadius;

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
