using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Items;
using Kelvara.Tests.Enemies;

namespace Kelvara.Tests.Items;

/// <summary>Tests spikes, rocks and lava against the player and real enemies, and the breakable objects.</summary>
public sealed class TrapTests : Arena
{
    const float MaxHp = 100;

    static readonly Vector3 far = new(0, 0, -12);

    readonly List<(double Time, BaseCharacter Who)> touched = [];

    public TrapTests()
    {
        Core.CurrentFloor = 5;
        ActionManager.OnTrapDamage += Note;
    }

    protected override PlayerCharacterConfigSO Character => new()
    {
        CharacterStats = [.. Enum.GetValues<CharacterStatType>()
            .Select(type => new CharacterStat(type, StatModifierType.FLAT, type == CharacterStatType.MAX_HP ? MaxHp : 0))],
    };

    float Lost => MaxHp - Player.CurrentHp;

    public override void Dispose()
    {
        ActionManager.OnTrapDamage -= Note;
        base.Dispose();
    }

    void Note(BaseTrap trap, BaseCharacter who) => touched.Add((World.Time.Now, who));

    T Put<T>(SceneObject o, Vector3 at) where T : Component
    {
        o.LocalPosition = at;
        return World.Add(o).Require<T>();
    }

    RockTrap? Rock => World.FindAll<RockTrap>().FirstOrDefault(r => r.Object.ActiveInHierarchy);

    // ---- spikes ----

    [Fact]
    public void Spikes_hit_whoever_stays_every_three_seconds()
    {
        Put<GroundTrap>(GroundTrap.Build(), Vector3.Zero).Initialize();
        Run(6.5);
        Assert.Equal(60, Lost);
        Assert.Equal([3, 3], touched.Zip(touched.Skip(1)).Select(pair => Maths.Round((float)(pair.Second.Time - pair.First.Time))));
    }

    [Theory]
    [InlineData(Dog, 0.1f)]
    [InlineData("MUSP_ENEMY_003E", 0.1f)]
    [InlineData("MUSP_BOSS_001", 0)]
    public void Spikes_hurt_ordinary_enemies_only_but_notice_all(string id, float share)
    {
        var enemy = Spawn(id, far);
        enemy.SetStatValue(CharacterStatType.ARMOR, 0);
        float hp = enemy.CurrentHp;
        Put<GroundTrap>(GroundTrap.Build(), far).Initialize();
        Run(0.2);
        Assert.Same(enemy, touched.Single().Who);
        Assert.Equal(MathF.Round(hp * share), hp - enemy.CurrentHp, 1f);
    }

    [Fact]
    public void Spikes_rest_while_the_player_lies_dead_and_on_the_first_floors()
    {
        var trap = Put<GroundTrap>(GroundTrap.Build(), far);
        Player.isDie = true;
        Spawn(Dog, far);
        Run(0.5);
        Assert.Empty(touched);
        Core.CurrentFloor = 2;
        trap.Initialize();
        Assert.False(trap.Object.Active);
    }

    // ---- rocks ----

    [Fact]
    public void The_first_rock_falls_after_ten_to_twenty_seconds_of_the_fight()
    {
        var controller = Put<TrapController>(new SceneObject("Traps") { new TrapController() }, default);
        controller.Run(controller.CoroutineInitialize());
        Run(25);
        Assert.Null(Rock);
        controller.StartPlayRockTrap();
        double start = World.Time.Now;
        for (int i = 0; i < 250 && Rock == null; i++) Run(0.1);
        Assert.InRange(World.Time.Now - start, 10, 20.2);

        ActionManager.OnEndChamber?.Invoke();
        controller.StopActiveTrap();
        Run(25);
        Assert.Null(Rock);
    }

    [Fact]
    public void A_rock_hurts_once_where_it_lands_and_stands_in_the_way_until_it_crumbles()
    {
        Core.GameplaySceneManager!.CurrentController = Chamber;
        Put<NavigationBaker>(new SceneObject("Baker") { new NavigationBaker() }, default);
        for (int fall = 1; fall <= 2; fall++)
        {
            Player.Object.Position = fall == 1 ? far : Vector3.Zero;
            TrapController.ActiveRock(far);
            Run(2);
            Assert.Equal(fall - 1, touched.Count);
            Run(0.7);
            if (fall == 2) Player.Object.Position = far + Vector3.UnitX * 1.7f;    // it is still hot
            Run(0.1);
            Assert.Equal(fall * 20, Lost);
            Assert.True(Maths.FlatDistance(Player.Object.Position, far) > 0.9f);
            Assert.False(World.Navigation.IsOn(far));
            Run(15);
            Assert.True(World.Navigation.IsOn(far));
            Run(5);
            Assert.Null(Rock);
            Assert.Equal(fall, touched.Count);
        }
    }

    [Fact]
    public void No_rock_falls_before_the_fifth_floor()
    {
        Core.CurrentFloor = 4;
        TrapController.ActiveRock(far);
        Run(0.1);
        Assert.Null(Rock);
    }

    [Fact]
    public void A_broken_rock_is_harmless()
    {
        TrapController.ActiveRock(far);
        Run(1);
        var shell = Rock!.Object.Require<BaseObjectInteraction>();
        shell.ActivateInteraction();    // still in the air
        Run(1.5);
        Assert.True(Rock.collider.Enabled);
        shell.ActivateInteraction();
        Player.Object.Position = far;
        Run(4.8);
        Assert.NotNull(Rock);
        Run(0.4);
        Assert.Null(Rock);
        Assert.Empty(touched);
    }

    // ---- lava ----

    [Theory]
    [InlineData(1, DifficultyLevel.Normal, 2)]
    [InlineData(4, DifficultyLevel.Normal, 5)]
    [InlineData(9, DifficultyLevel.Normal, 5)]
    [InlineData(8, DifficultyLevel.Hard, 9)]
    [InlineData(12, DifficultyLevel.Hell, 10)]
    public void Lava_burns_whoever_stands_in_it_twice_a_second(int floor, DifficultyLevel difficulty, float damage)
    {
        Core.CurrentFloor = floor;
        Core.DifficultyLevel = difficulty;
        Put<LavaTrap>(new SceneObject("Lava") { new LavaTrap(Footprint.Path(1, (-5, 0), (5, 0))) }, default);
        Run(0.45);
        Player.Object.Position = far;    // across in time
        Run(0.2);
        Player.Object.Position = Vector3.Zero;
        Run(0.45);
        Assert.Equal(0, Lost);
        Run(1);
        Assert.Equal(2 * damage, Lost);
        Player.Object.Position = new(0, 0, 0.7f);    // beside it
        Run(1);
        Assert.Equal(2 * damage, Lost);
        Chamber.IsOn = false;
        Player.Object.Position = Vector3.Zero;
        Run(2);
        Assert.Equal(2 * damage, Lost);
    }

    [Fact]
    public void A_boss_lets_lava_boil_up_after_a_warning()
    {
        World.Add(DoDamageSingleton.Build());
        var boss = Spawn(Dog, new(-28, 0, 28));
        var controller = Put<TrapController>(new SceneObject("Traps") { new TrapController() }, default);
        controller.PlayLavaTrap(boss, damage: 5, damageInterval: 0.5f, duration: 2, radius: 100, delay: 1);
        Run(2.3);
        Assert.Equal(0, Lost);
        Run(2.1);
        Assert.Contains(
            Core.GameplaySceneManager!.effectPool.Values.SelectMany(copies => copies),
            pool => pool.Active && pool.LocalScale == new Vector3(100, 1, 100));
        Run(0.4);
        Assert.Equal(20, Lost);
    }

    // ---- breakable objects ----

    [Fact]
    public void A_jar_breaks_once_and_clears_the_way()
    {
        int broken = 0;
        ActionManager.OnObjectInterctivonTrigger += Count;
        Put<NavigationBaker>(new SceneObject("Baker") { new NavigationBaker() }, default);
        var jar = Put<BaseObjectInteraction>(Breakables.Jar(), far);
        World.Navigation.Rebuild();
        Assert.False(World.Navigation.IsOn(far));
        jar.SetInteractionEnabled(false);
        Dash();
        Assert.Equal(0, broken);
        jar.SetInteractionEnabled(true);
        Player.Object.Position = far + Vector3.UnitX;    // walking into it does not break it
        Run(0.2);
        Assert.Equal(0, broken);
        Dash();
        jar.ActivateInteraction();
        Assert.Equal(1, broken);
        Run(0.6);
        Assert.True(World.Navigation.IsOn(far));
        Run(4);
        Assert.False(jar.IsAlive());
        ActionManager.OnObjectInterctivonTrigger -= Count;

        void Count() => broken++;

        void Dash()
        {
            Player.Object.Position = far;
            Player.dashTriggerDamage.sphereCollider.Enabled = true;
            Run(0.1);
            Player.dashTriggerDamage.Stop();
        }
    }

    /// <summary>Every fight except the first has breakable objects, and all of them can be reached.</summary>
    [Fact]
    public void Every_chamber_has_its_breakables_and_traps()
    {
        foreach (string name in new[] { "02", "03", "04", "MiniBoss", "Boss", "Endless" })
        {
            var world = new World(seed: 1);
            GameScenes.Register(world);
            world.Scenes.Load($"Muspelheim_{name}");
            world.Run(0.6);
            var things = world.FindAll<BaseObjectInteraction>().Select(b => b.Object).ToList();
            Assert.InRange(things.Count, 4, 8);
            Assert.True(name == "Boss" || world.FindAll<GroundTrap>().Count() >= 4);
            foreach (var thing in things.Concat(world.FindAll<GroundTrap>().Select(t => t.Object)))
                Assert.True(world.Navigation.FindPath(Vector3.Zero, thing.Position + Vector3.UnitX * 2, []), $"{thing.Name} in {name}");
            world.Clear();
        }
    }
}
