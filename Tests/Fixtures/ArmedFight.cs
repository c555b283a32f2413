using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;
using Kelvara.Weapons;

namespace Kelvara.Tests.Weapons;

/// <summary>A fight that records every attack, shot and sound event of the weapon, and keeps a list of its enemies.</summary>
public abstract class ArmedFight : WeaponFight
{
    protected readonly List<IAttackable> attacks = [];
    protected readonly List<IAttackAugment> shots = [];
    protected readonly List<string> cues = [];

    protected ArmedFight()
    {
        Chamber.EnemySpawner = World.Add(new SceneObject("Spawner")).Add(new EnemySpawner());
        ActionManager.OnAttack += attacks.Add;
        ActionManager.OnAttackAugment += shots.Add;
        ActionManager.OnAttackAugmentString += NoteCue;
    }

    public override void Dispose()
    {
        ActionManager.OnAttack -= attacks.Add;
        ActionManager.OnAttackAugment -= shots.Add;
        ActionManager.OnAttackAugmentString -= NoteCue;
        base.Dispose();
    }

    void NoteCue(string cue, SceneObject at) => cues.Add(cue);

    protected TestEnemy Target(float distance = 6) => Spawn(EnemyType.NORMAL, new(0, 0, distance));

    protected new TestEnemy Spawn(EnemyType type, Vector3 at, float maxHp = 1000)
    {
        var enemy = base.Spawn(type, at, maxHp);
        Chamber.EnemySpawner!.Track(enemy);
        return enemy;
    }

    /// <summary>Fights a crowd through three chambers, and checks that nothing logs an error and that the pool stops growing.</summary>
    protected void FightOn(WeaponConfigSO weapon, int[] augments)
    {
        for (int i = 0; i < 10; i++) Spawn(EnemyType.NORMAL, new(i - 5, 0, 7));
        using var log = Log.Record();
        Wield(weapon, augments);
        int Pooled() => Core.GameplaySceneManager!.effectPool.Values.Sum(copies => copies.Count);
        Run(60);
        NextChamber();    // for a moment there are two weapons
        int made = Pooled();
        Run(30);
        NextChamber();
        Run(30);
        Faults.AssertNone(log.Errors);
        Assert.InRange(Pooled(), made, made * 1.2f);
        Assert.True(attacks.Count > 90);
        Driver.isAttacking = false;
        Run(20);
        bool IsLeft(Component shot) => shot.IsAlive() && shot.Object.ActiveInHierarchy;
        Assert.DoesNotContain(shots.OfType<Component>(), shot => shot is not W015FlameAura && IsLeft(shot));
        Driver.ClearAllData();
        Run(0.1);
        Assert.DoesNotContain(shots.OfType<Component>(), IsLeft);
    }
}
