using Kelvara.Core;
using Kelvara.Player;

namespace Kelvara.Items;

/// <summary>A circle that wanders through the chamber and counts how long the player keeps up with it.</summary>
public sealed class CheckInArea : Component
{
    const float Height = 4;

    float currentTime;
    int lastUpdate;
    PlayerCharacter? playerCharacter;
    Vector3 moveDirection;
    float rayDistance, timer, moveTimer;

    /// <summary>In whole seconds, whenever they change.</summary>
    public event Action<int>? OnUpdate;

    public float moveSpeed { get; init; } = 3;
    public float stopMoveTime { get; init; } = 2;
    public float movingTime { get; init; } = 4;

    public static SceneObject Build(float radius) => new("Challenge circle")
    {
        new GroundIndicator(SignShape.Ring) { Radius = radius, Hole = 0.94f, Color = GroundIndicator.Friendly, Fill = 1 },
        new Collider(Shape.Capsule(radius, radius * 2 + Height)) { IsTrigger = true },
        new CheckInArea { rayDistance = radius + 1 },
    };

    protected override void OnEnable() => PickDirection();

    protected override void OnFrame()
    {
        Wander();
        if (playerCharacter?.IsDead() == true) playerCharacter = null;
        currentTime = MathF.Max(0, currentTime + (playerCharacter.IsAlive() ? Time.Delta : -Time.Delta));
        int seconds = Maths.WholePart(currentTime);
        if (seconds == lastUpdate) return;
        lastUpdate = seconds;
        OnUpdate?.Invoke(seconds);
    }

    protected override void OnTriggerEnter(Collider other) => playerCharacter = other.Get<PlayerCharacter>() ?? playerCharacter;

    protected override void OnTriggerExit(Collider other)
    {
        if (other.Get<PlayerCharacter>() != null) playerCharacter = null;
    }

    void Wander()
    {
        timer -= Time.Delta;
        moveTimer -= Time.Delta;
        if (moveTimer <= 0) PickDirection();
        if (World.Physics.Raycast(Object.Position + Vector3.UnitY * 0.5f, moveDirection, rayDistance, out _, LayerMasks.Obstruction)) PickDirection();
        else if (timer <= 0) Object.Position += moveDirection * moveSpeed * Time.Delta;
    }

    void PickDirection()
    {
        moveDirection = Maths.Forward(World.Random.Range(0f, 360f));
        (timer, moveTimer) = (stopMoveTime, movingTime);
    }
}
