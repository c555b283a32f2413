/*
 * Checks when a stab and a stomp move, hit and switch themselves off. Each test builds a weapon
 * object that is inactive at first, adds it to the world, starts the motion with Attack and
 * samples position and activity between short runs.
 */
using Kelvara.Enemies;
using Kelvara.Weapons;

namespace Kelvara.Tests.Weapons;

public class MeleeMotionTests : WeaponFight
{
    readonly SceneObject weapon = new("Weapon") { Active = false };

    TestEnemy Target()
    {
        var enemy = Spawn(EnemyType.NORMAL, new(0, 0, 3));
        enemy.Object.Tag = "Enemy";
        return enemy;
    }

    [Fact]
    public void A_stab_hits_on_its_way_and_rests_a_moment()
    {
        var enemy = Target();
        weapon.Add(new Collider(Shape.Sphere(0.5f)) { IsTrigger = true });
        weapon.Add(new WeaponDetail { damage = 7 });
        var stab = weapon.Add(new Stab { stabOffset = 1, stabDistance = 4, stabTime = 0.2f });
        World.Add(weapon);
        for (int blow = 1; blow <= 2; blow++)
        {
            stab.Attack(new(enemy.Object, weapon, Player, new()));
            Run(0.1);
            // Halfway through the 0.2 s the weapon is near 1 + 4 / 2 = 3, where the enemy stands.
            Assert.InRange(weapon.Position.Z, 2.7f, 3.5f);
            Run(0.25);
            // At 0.35 s the stab itself is over but the weapon still rests, and by 0.45 s it is
            // gone. It ends at offset 1 + distance 4 = 5.
            Assert.True(weapon.Active);
            Run(0.1);
            Assert.False(weapon.Active);
            Assert.Equal(5, weapon.Position.Z, 0.01f);
            // The second round shows that the weapon can strike the same enemy again, once for
            // each attack.
            Assert.Equal(blow, enemy.Hits.Count(hit => hit == 7));
        }
    }

    [Fact]
    public void A_stomp_opens_its_impact_for_half_a_second()
    {
        var enemy = Target();
        var impact = new SceneObject("Impact") { Active = false };
        var sphere = impact.Add(new Collider(Shape.Sphere(2)) { IsTrigger = true });
        impact.Add(new WeaponDetail { damage = 9 });
        var stomp = weapon.Add(new Stomp { stompTime = 1, sphereCollider = sphere });
        // The impact is a child of the weapon with its own activity, so it can stay closed while
        // the weapon is moving.
        weapon.Add(impact);
        World.Add(weapon);
        stomp.Attack(new(enemy.Object, weapon, Player, new()));
        Run(0.95);
        Assert.False(impact.Active);
        Assert.Empty(enemy.Hits);
        // The impact opens at 1 s and closes at 1.5 s. The samples at 0.95, 1.25 and 1.65 s lie
        // before, within and after that time.
        Run(0.3);
        Assert.True(impact.Active);
        Run(0.4);
        Assert.False(impact.Active || weapon.Active);
        Assert.Equal([9], enemy.Hits);
    }
}
