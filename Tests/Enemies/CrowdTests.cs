namespace Kelvara.Tests.Enemies;

/// <summary>Whole fights with a full chamber.</summary>
public class CrowdTests : Arena
{
    [Fact]
    public void Chambers_full_of_enemies_reuse_what_they_made()
    {
        using var log = Log.Record();
        int parts = 0;
        for (int round = 0; round < 5; round++)
        {
            if (round > 0) Open();
            Fight(seconds: 20);
            Assert.InRange(Spawner.CountEnemyActive, 75, 115);
            Spawner.SetEnemyInactive(false);
            Items.ClearData();
            Spawner.ResetEnemySpawner();
            World.Run(1);
            if (round == 1) parts = Count();
        }

        Assert.InRange(Count(), parts * 0.9, parts * 1.1);
        Faults.AssertNone(log.Errors);
        Assert.False(Spawner.HasEnemySpawned());

        int Count() => World.FindAll<Component>().Count();
    }
}
