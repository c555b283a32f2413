/*
 * Checks burning, icy and electric ground as well as two projectiles, the spike rocket and the
 * falling star. Ground tests lay an area of radius 3 at the origin and move enemies in and out of
 * it, advancing either the world or the enemy's own statuses. The projectile tests initialize an
 * object, start it and look at its flight and its end. Expected values follow from the durations,
 * radii and speeds set in each test.
 */
using Kelvara.Combat;
using Kelvara.Enemies;
using Kelvara.Weapons;

namespace Kelvara.Tests.Weapons;

public class GroundAreaTests : ArmedFight
{
    /// <summary>
    /// The trigger collider is put on before the area, and the object joins the world before the
    /// area component is added. Callers set the area's fields in the initializer, so they are in
    /// place by then.
    /// </summary>
    T Lay<T>(T area) where T : GroundArea
    {
        var o = new SceneObject("Area");
        o.Add(new Collider(Shape.Sphere(3)) { IsTrigger = true });
        World.Add(o);
        return o.Add(area);
    }

    /// <summary>
    /// The tag is set for the ground tests; the rocket and the star find their enemies without it.
    /// </summary>
    TestEnemy Stand(float distance)
    {
        var enemy = Target(distance);
        enemy.Object.Tag = "Enemy";
        return enemy;
    }

    [Theory]
    [InlineData(30)]
    [InlineData(144)]
    public void Fire_burns_once_a_second_and_three_seconds_longer_than_its_flames(int framesPerSecond)
    {
        // With a radius of 3, the enemies at 1 and -1 start inside the fire and the one at 5
        // outside.
        TestEnemy inside = Stand(1), outside = Stand(5), dead = Stand(-1);
        var fire = Lay(new FireGround
        {
            statusName = "Fire",
            burnEffect = WeaponTemplates.Status<BurnEffectSO>("burn"),
            duration = 3,
            elapseTime = 1,
            lifeTime = 4,
            fireDamage = 25,
        });
        World.Run(0.5, 1f / framesPerSecond);
        // This enemy dies and is moved after 0.5 s, before the first burn at one second, so it
        // must end with no hits.
        dead.isDie = true;
        dead.Object.Position = new(20, 0, 0);
        World.Run(8, 1f / framesPerSecond);
        Assert.False(fire.Object.Active);
        // The flames last 4 s and the burning goes on for 3 s more, about 7 s at one burn a
        // second. The first or last tick may fall on either side of the limit, hence 6 or 7.
        Assert.InRange(inside.Hits.Count, 6, 7);
        Assert.All(inside.Hits, hit => Assert.Equal(25, hit));
        Assert.Equal("Fire", Assert.Single(inside.StatusEffects).StatusName);
        Assert.Empty(outside.Hits.Concat(dead.Hits));
    }

    [Fact]
    public void Ice_keeps_slowing_until_an_enemy_leaves()
    {
        var enemy = Stand(1);
        Lay(new IceGround { statusName = "Ice", slowEffect = WeaponTemplates.Status<SlowEffectSO>("slow"), slowDuration = 1.5f, slowPercentage = 40 });
        // Four seconds outlast a single slow of 1.5 s, so the status can be there only if the
        // ground renews it, and it must renew one status without stacking others.
        enemy.RunStatus(4);
        Assert.Single(enemy.StatusEffects);
        enemy.Object.Position = new(0, 0, 10);
        // 1.7 s is just longer than the slow lasts, so it runs out once nothing renews it.
        enemy.RunStatus(1.7);
        Assert.Empty(enemy.StatusEffects);
    }

    [Fact]
    public void Lightning_stuns_each_enemy_once()
    {
        var enemy = Stand(1);
        var ground = Lay(new LightningGround { statusName = "Shock", stunEffect = WeaponTemplates.Status<StunEffectSO>("stun"), stunDuration = 0.5f });
        // Takes the enemy out for 0.7 s, longer than the 0.5 s stun, then puts it back and gives
        // the ground time to notice. Any stun seen afterwards is a new one.
        void Return()
        {
            enemy.Object.Position = new(0, 0, 10);
            enemy.RunStatus(0.7);
            enemy.Object.Position = new(0, 0, 1);
            World.Run(0.1);
        }

        World.Run(0.1);
        Assert.Single(enemy.StatusEffects);
        Return();
        Assert.Empty(enemy.StatusEffects);
        // Switching the ground off and on makes it forget whom it has stunned, so the next return
        // stuns again.
        ground.Object.Active = false;
        ground.Object.Active = true;
        Return();
        Assert.Single(enemy.StatusEffects);
    }

    [Theory]
    [InlineData(30)]
    [InlineData(144)]
    public void A_rocket_follows_its_target_and_hits_all_around_it_once(int framesPerSecond)
    {
        // The third enemy stands where the target is at launch. Once the target has moved to (4,
        // 0, 25) it is about 6.4 away from it, while the one beside is 2 away.
        TestEnemy target = Target(20), beside = Spawn(EnemyType.NORMAL, new(6, 0, 25)), away = Spawn(EnemyType.NORMAL, new(0, 0, 20));
        var rocket = World.Add(SpikeRocket.Template.Create()).Require<SpikeRocket>();
        rocket.Initialize(new(damage: 40), new(0, 1.5f, 0), target.Object.Position, target, speed: 20);
        rocket.StartMove();
        target.Object.Position = new(4, 0, 25);
        World.Run(0.5, 1f / framesPerSecond);
        // In mid-flight the rocket has climbed well above its starting height of 1.5, and nobody
        // has been hurt yet.
        Assert.InRange(rocket.Object.Position.Y, 4, 8);
        Assert.Empty(target.Hits);
        World.Run(1.2, 1f / framesPerSecond);
        Assert.Equal([40f, 40f], [.. target.Hits, .. beside.Hits]);
        Assert.Empty(away.Hits);
        Assert.False(rocket.Object.Active);
    }

    [Fact]
    public void A_falling_star_tells_of_one_hit()
    {
        var enemy = Target(10);
        var o = new SceneObject("Star");
        o.Add(new Collider(Shape.Sphere(0.3f)) { IsTrigger = true });
        var star = o.Add(new StarFallBullet());
        o.Active = false;
        World.Add(o);
        var hits = new List<EnemyCharacter>();
        star.OnHit += hits.Add;
        // The way from height 20 to an enemy 10 away is about 22.4, which takes 1.1 s at speed 20,
        // so 3 s are ample.
        star.Initialize(new(), new(0, 20, 0), enemy.Object, speed: 20);
        star.StartMove();
        World.Run(3);
        Assert.Same(enemy, Assert.Single(hits));
        // The star only reports the hit through OnHit; damage is left to whoever listens.
        Assert.Empty(enemy.Hits);
        Assert.False(o.Active);
    }
}
