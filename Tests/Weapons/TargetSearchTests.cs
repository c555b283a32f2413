/*
 * Checks which enemy a weapon's RangeChecker picks: by importance first, then by distance, and by
 * direction when aiming by hand. The constructor prepares a fresh search for each test case, and
 * Look asks it after enemies have been placed.
 */
using Kelvara.Enemies;
using Kelvara.Weapons;

namespace Kelvara.Tests.Weapons;

public class TargetSearchTests : WeaponFight
{
    readonly RangeChecker search;

    public TargetSearchTests()
    {
        Wield(Hammer);
        // Keeps the hammer from striking the enemies that the search is to choose from.
        Driver.isAttacking = false;
        search = Driver.NewRangeChecker()!;
    }

    /// <summary>
    /// Asks twice, 0.15 s apart, and returns the second answer, so that enemies placed just before
    /// have had time to be noticed.
    /// </summary>
    SceneObject? Look()
    {
        search.GetNearest(12);
        Run(0.15);
        return search.GetNearest(12);
    }

    /// <summary>
    /// The four pairs are neighbours in rank, so together they fix the whole order from BOSS down
    /// to EGG.
    /// </summary>
    [Theory]
    [InlineData(EnemyType.BOSS, EnemyType.MINIBOSS)]
    [InlineData(EnemyType.MINIBOSS, EnemyType.ELITE)]
    [InlineData(EnemyType.ELITE, EnemyType.NORMAL)]
    [InlineData(EnemyType.NORMAL, EnemyType.EGG)]
    public void The_more_important_one_is_chosen_though_it_is_farther(EnemyType better, EnemyType worse)
    {
        Spawn(worse, new(0, 0, 2));
        var chosen = Spawn(better, new(0, 0, 9));
        Assert.Same(chosen.Object, Look());
    }

    [Fact]
    public void A_treasure_box_comes_before_a_boss_and_the_nearer_of_equals_first()
    {
        TestEnemy far = Spawn(EnemyType.NORMAL, new(3, 0, 0)), near = Spawn(EnemyType.NORMAL, new(-2, 0, 0)), dead = Spawn(EnemyType.NORMAL, new(1, 0, 0));
        // The dead one is nearest, at 1, and must be passed over.
        dead.isDie = true;
        Assert.Same(near.Object, Look());
        Assert.Equal([near.Object, far.Object], search.GetNearestEnemies(3));
        Spawn(EnemyType.BOSS, new(0, 0, 5));
        var chest = new SceneObject("Box", Layers.Enemy) { LocalPosition = new(0, 0, 10) };
        chest.Add(new Collider(Shape.Sphere(0.5f)));
        chest.Add(new TreasureBoxCharacter());
        World.Add(chest);
        Assert.Same(chest, Look());
    }

    [Fact]
    public void Aiming_by_hand_prefers_those_in_its_direction()
    {
        World.Preferences.Set("AUTO_AIM", 0);
        TestEnemy near = Spawn(EnemyType.NORMAL, new(0, 0, -2)), aimed = Spawn(EnemyType.NORMAL, new(4, 0, 4));
        ManualFocus.instance!.Direction = Vector3.UnitX;
        Assert.Same(aimed.Object, Look());
        // The near enemy now stands at a right angle to the aim and the other behind it, so
        // distance decides again.
        ManualFocus.instance.Direction = -Vector3.UnitX;    // nobody there: all count
        Assert.Same(near.Object, Look());
    }
}
