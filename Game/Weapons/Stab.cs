using Kelvara.Combat;

namespace Kelvara.Weapons;

/// <summary>An attack that thrusts a weapon from the player towards the target. Not placed in any scene.</summary>
public sealed class Stab : Component, IAttackable
{
    const float Reached = 0.01f, Rest = 0.2f;
    static readonly Vector3 hip = new(0, 0.5f, 0);

    /// <summary>The distance in front of the player at which the thrust starts.</summary>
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

/// <summary>Damages an enemy every time it touches this object. Not placed in any scene.</summary>
public sealed class WeaponDetail : Component
{
    public float damage { get; set; }
    public float knockback { get; set; }

    public void UpdateDetail(float damage, float knockback)
    {
        this.damage = damage;
        this.knockback = knockback;
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Object.Tag == "Enemy") other.Get<IDamageable>()?.TakeDamage(new(GameCore.Player, damage, knockback));
    }
}
