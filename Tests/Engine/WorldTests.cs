namespace Kelvara.Tests.Engine;

public class WorldTests
{
    [Fact]
    public void A_destroyed_object_goes_at_the_end_of_the_frame()
    {
        var world = new World(seed: 1);
        var barrel = world.Add(new SceneObject("Barrel"));
        barrel.Destroy();
        Assert.True(barrel.IsAlive());
        world.Step(0.016f);
        Assert.False(barrel.IsAlive());
    }
}
