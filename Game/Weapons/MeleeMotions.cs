/*
 * Places a weapon by its target and swings it down in one timed routine. Attack checks its inputs,
 * positions the weapon and starts Slam, which plays two turns in sequence and then opens the
 * impact collider for a short time. Touched enemies collect in hitObject until the component is
 * disabled.
 */
namespace Kelvara.Weapons;

/// <summary>An attack that raises a weapon beside the target and slams it down, which briefly enables its impact collider.</summary>
public sealed class Stomp : Component, IAttackable
{
    const float Raised = -70, Down = 90, ImpactSeconds = 0.5f;
    static readonly Vector3 hip = new(0, 0.5f, 0);

    public float stompTime { get; init; }
    public float stompOffsetFromEnemy { get; init; }

    /// <summary>The fraction of <see cref="stompTime"/> that is spent raising the weapon.</summary>
    public float prepareToStompRatio { get; init; } = 0.1f;
    public required Collider sphereCollider { get; init; }

    /// <summary>The enemies that this attack has touched.</summary>
    public List<SceneObject> hitObject { get; } = [];

    protected override void OnDisable() => hitObject.Clear();
    protected override void OnTriggerEnter(Collider other) { if (other.Object.Tag == "Enemy") hitObject.Add(other.Object); }

    public void Attack(AttackInfo atkInfo)
    {
        if (atkInfo.weapon.Alive() is not { } weapon || atkInfo.target.Alive() is not { } target || atkInfo.player.Alive() is not { } player) return;
        weapon.Active = true;
        var way = target.Position - player.Object.Position;
        weapon.Rotation = Maths.Turn(Maths.Yaw(way) + 90);    // The model swings sideways.
        // A positive offset moves the weapon past the target as seen from the player, a negative
        // one back towards the player.
        weapon.Position = target.Position + hip + Maths.Normalize(way) * stompOffsetFromEnemy;
        Run(Slam(weapon));
    }

    IEnumerator<Wait> Slam(SceneObject weapon)
    {
        var start = Object.Rotation;
        var angles = Maths.EulerOf(start);
        Quaternion raised = Maths.Euler(angles with { Z = Raised }), down = Maths.Euler(angles with { Z = Down });
        // Raising is part of stompTime, not added to it: with 1 second and a ratio of 0.1, it
        // takes 0.1 seconds and the slam 0.9.
        float raiseSeconds = stompTime * prepareToStompRatio;
        yield return Wait.For(Turn(start, raised, raiseSeconds));
        yield return Wait.For(Turn(raised, down, stompTime - raiseSeconds));

        sphereCollider.Object.Active = true;
        // Turn stops short of its final angle, so the exact one is set here.
        Object.Rotation = down;
        yield return Wait.Seconds(ImpactSeconds);
        sphereCollider.Object.Active = false;
        weapon.Active = false;
    }

    IEnumerator<Wait> Turn(Quaternion from, Quaternion to, float seconds)
    {
        // With zero seconds the body never runs, so nothing is divided by zero.
        for (float elapsed = 0; elapsed < seconds; elapsed += Time.Delta)
        {
            Object.Rotation = Quaternion.Slerp(from, to, elapsed / seconds);
            yield return Wait.Frame;
        }
    }
}
