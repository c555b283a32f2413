using Kelvara.Combat;
using Kelvara.Core;

namespace Kelvara.Weapons;

/// <summary>Thrusts a weapon from the player towards the target. For weapons that carry it as their attack.</summary>
public sealed class Stab : Component, IAttackable
{
    const float Reached = 0.01f, Rest = 0.2f;
    static readonly Vector3 hip = new(0, 0.5f, 0);

    /// <summary>How far before the player it begins.</summary>
    public float stabOffset { get; init; }
    public float stabDistance { get; init; }
    public float stabTime { get; init; }

    public void Attack(AttackInfo atkInfo)
    {
        if (atkInfo.weapon.Alive() is not { } weapon || atkInfo.target.Alive() is not { } target || atkInfo.player.Alive() is not { } player) return;
        weapon.Active = true;
        var way = target.Position - player.Object.Position;
        weapon.Rotation = Maths.Turn(Maths.Yaw(way));
        weapon.Position = player.Object.Position + hip + Maths.Normalize(way) * stabOffset;
        Run(Thrust(weapon, weapon.Position + weapon.Forward * stabDistance, stabDistance / stabTime));
    }

    IEnumerator<Wait> Thrust(SceneObject weapon, Vector3 end, float speed)
    {
        while (Vector3.Distance(weapon.Position, end) > Reached)
        {
            weapon.Position = Maths.MoveTowards(weapon.Position, end, speed * Time.Delta);
            yield return Wait.Frame;
        }

        yield return Wait.Seconds(Rest);
        weapon.Position = end;
        weapon.Active = false;
    }
}

/// <summary>Raises a weapon beside the target and slams it down, which opens its impact for a moment. For weapons that carry it as their attack.</summary>
public sealed class Stomp : Component, IAttackable
{
    const float Raised = -70, Down = 90, ImpactSeconds = 0.5f;
    static readonly Vector3 hip = new(0, 0.5f, 0);

    public float stompTime { get; init; }
    public float stompOffsetFromEnemy { get; init; }

    /// <summary>The share of the time in which it is raised.</summary>
    public float prepareToStompRatio { get; init; } = 0.1f;
    public required Collider sphereCollider { get; init; }

    /// <summary>Whom this blow has touched.</summary>
    public List<SceneObject> hitObject { get; } = [];

    protected override void OnDisable() => hitObject.Clear();
    protected override void OnTriggerEnter(Collider other) { if (other.Object.Tag == "Enemy") hitObject.Add(other.Object); }

    public void Attack(AttackInfo atkInfo)
    {
        if (atkInfo.weapon.Alive() is not { } weapon || atkInfo.target.Alive() is not { } target || atkInfo.player.Alive() is not { } player) return;
        weapon.Active = true;
        var way = target.Position - player.Object.Position;
        weapon.Rotation = Maths.Turn(Maths.Yaw(way) + 90);    // it strikes to its side
        weapon.Position = target.Position + hip + Maths.Normalize(way) * stompOffsetFromEnemy;
        Run(Slam(weapon));
    }

    IEnumerator<Wait> Slam(SceneObject weapon)
    {
        var start = Object.Rotation;
        var angles = Maths.EulerOf(start);
        Quaternion raised = Maths.Euler(angles with { Z = Raised }), down = Maths.Euler(angles with { Z = Down });
        float raiseSeconds = stompTime * prepareToStompRatio;
        yield return Wait.For(Turn(start, raised, raiseSeconds));
        yield return Wait.For(Turn(raised, down, stompTime - raiseSeconds));

        sphereCollider.Object.Active = true;
        Object.Rotation = down;
        yield return Wait.Seconds(ImpactSeconds);
        sphereCollider.Object.Active = false;
        weapon.Active = false;
    }

    IEnumerator<Wait> Turn(Quaternion from, Quaternion to, float seconds)
    {
        for (float elapsed = 0; elapsed < seconds; elapsed += Time.Delta)
        {
            Object.Rotation = Quaternion.Slerp(from, to, elapsed / seconds);
            yield return Wait.Frame;
        }
    }
}

/// <summary>Hurts every enemy that touches it, each time anew.</summary>
public sealed class WeaponDetail : Component
{
    public float damage { get; set; }
    public float knockback { get; set; }

    public void UpdateDetail(float damage, float knockback) => (this.damage, this.knockback) = (damage, knockback);

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Object.Tag == "Enemy") other.Get<IDamageable>()?.TakeDamage(new(CoreGameManager.Instance.Player, damage, knockback));
    }
}
