using Kelvara.Core;
using Kelvara.Engine.Ui;

namespace Kelvara.Tests.Ui;

public class PoolTests
{
    readonly World world = new(seed: 1);
    readonly PoolingObject pool = new();

    [Fact]
    public void The_first_free_object_is_lent_again()
    {
        var a = Take();
        a.Visible = true;
        var b = Take();
        b.Visible = true;
        Assert.NotSame(a, b);
        a.Visible = false;
        b.Visible = false;
        Assert.Same(a, Take());
        Assert.Equal("coin", a.Object.Name);

        Picture Take() => pool.GetPoolingObject(() => new Picture(), "coin");
    }

    [Fact]
    public void A_destroyed_object_is_replaced_in_its_place()
    {
        var first = pool.GetPoolingObject(() => new FollowConstraint().On(new("spark")), "spark");
        first.Object.Destroy();
        world.Step(0.01f);
        using var log = Log.Record();
        var second = pool.GetPoolingObject(() => new FollowConstraint().On(new("spark")), "spark");
        Assert.Equal((true, false, 1), (second.IsAlive(), second.Object.Active, pool.GetPoolingObjects<FollowConstraint>("spark").Count));
        Assert.Equal(["Null object found in pool at index 0, replacing with new instance."], log.Warnings);
    }

    [Fact]
    public void Wiping_destroys_components_and_forgets_plain_objects()
    {
        Assert.False(pool.Preload(() => new("crate"), "crate", 0));
        Assert.True(pool.Preload(() => new("crate"), "crate", 5));
        Assert.True(pool.Preload(() => new("crate"), "crate", 3));
        var crates = pool.GetPoolingObjects("crate").ToList();
        var spark = pool.GetPoolingObject(() => new FollowConstraint().On(new("spark")), "spark");
        pool.WipePool();
        world.Step(0.01f);
        Assert.Equal((5, false), (crates.Count(c => c.IsAlive()), spark.IsAlive()));
        Assert.Empty(pool.GetPoolingObjects("crate"));
    }
}

static class Placing
{
    /// <summary>The component on an object of its own.</summary>
    public static T On<T>(this T component, SceneObject o) where T : Component => o.Add(component);
}
