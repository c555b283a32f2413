using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Engine.Drawing;
using Kelvara.Weapons;

namespace Kelvara.Tests.Enemies;

/// <summary>What makes each kind of enemy different.</summary>
public class FoeTests : Arena
{
    public FoeTests() => World.Add(DoDamageSingleton.Build());

    public static TheoryData<string> Kinds => [.. GameDataCenter.Assets.All<EnemyCharacterConfigSO>().Select(kind => kind.Id).Where(id => id.Contains("ENEMY") && id != "MUSP_ENEMY_015")];

    [Theory, MemberData(nameof(Kinds))]
    public void Every_kind_fights_dies_and_comes_again(string kind)
    {
        using var log = Log.Record();
        float health = Player.CurrentHp;
        for (int life = 0; life < 2; life++)
        {
            var enemy = Spawn(kind, new(3, 0, 2));
            Run(20);
            if (enemy.Object.Active && !enemy.isDie) enemy.Die();
            foreach (var other in Spawner.GetEnemyCharacterObjectsActive()) other.Die();
            Run(10);
            Assert.Equal((false, 0), (enemy.Object.Active, Spawner.CountEnemyActive));
        }

        Assert.Empty(log.Errors);
        Assert.DoesNotContain(World.FindAll<GroundSign>(), sign => sign.IsLive);
        Assert.DoesNotContain(World.FindAll<BaseBullet>(), bullet => bullet.IsLive);
        Assert.Equal(kind != "MUSP_ENEMY_014", Player.CurrentHp < health);
    }
}
