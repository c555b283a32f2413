using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;

namespace Kelvara.Tests.Enemies;

/// <summary>Tests the last boss: his moves, his phases, his horse, and what remains after he dies.</summary>
public class SurtrTests : Arena
{
    const string Boss = "MUSP_BOSS_001", Horse = "MUSP_HORSE_001";

    readonly List<string> told = [];
    int hits;

    public SurtrTests()
    {
        World.Add(DoDamageSingleton.Build());
        ActionManager.OnPlayerAfterTakeDamage += CountHit;
    }

    public override void Dispose()
    {
        ActionManager.OnPlayerAfterTakeDamage -= CountHit;
        base.Dispose();
    }

    void CountHit(DamageInfo hit, Kelvara.Player.PlayerCharacter player) => hits++;

    SurtrCharacter SpawnBoss(Vector3 at)
    {
        var boss = (SurtrCharacter)Spawn(Boss, at);
        boss.onSurtrMoveEventAction += (name, _) => told.Add(name);
        Run(0.1);
        return boss;
    }

    public static TheoryData<SurtrStateType> Moves => [.. Enum.GetValues<SurtrStateType>().Where(state => state.ToString().StartsWith("MOVE"))];

    [Theory, MemberData(nameof(Moves))]
    public void Every_move_hits_who_stands_still_and_ends(SurtrStateType move)
    {
        using var log = Log.Record();
        var boss = SpawnBoss(new(7, 0, 0));
        boss.SetEnableDevTestMode(true);
        bool isDone = false;
        boss.SetSurtrState(move, () => isDone = true);
        for (int i = 0; i < 25 && !isDone; i++) Run(1);
        Assert.True(isDone);
        Assert.True(boss.IsAllowedDamage);
        Assert.Contains(move.ToString()[..6], told);
        if (move is not (SurtrStateType.MOVE10_ST03 or SurtrStateType.MOVE14)) Assert.InRange(hits, 1, 30);

        Run(0.1);
        boss.RequestNextState();
        Assert.Equal(SurtrStateType.RETREAT_WALK_TO_PLAYER, boss.SurtrStateType);
        Run(3);    // lets the last projectiles land
        Faults.AssertNone(log.Errors);
    }

    [Theory]
    [InlineData(SurtrStateType.MOVE01_ST01)]
    [InlineData(SurtrStateType.MOVE02_ST01)]
    [InlineData(SurtrStateType.MOVE04_ST02)]
    [InlineData(SurtrStateType.MOVE05_ST02)]
    [InlineData(SurtrStateType.MOVE06_ST02)]
    [InlineData(SurtrStateType.MOVE09_ST03)]
    [InlineData(SurtrStateType.MOVE12_ST03)]
    [InlineData(SurtrStateType.MOVE13_ST03)]
    public void Whoever_is_hit_has_seen_a_sign_fill_up(SurtrStateType move)
    {
        var boss = SpawnBoss(new(4, 0, 0));
        boss.SetEnableDevTestMode(true);
        boss.SetSurtrState(move);
        double begin = double.NaN, full = double.NaN;
        Bounded.Until(() => hits > 0, () =>
        {
            var signs = World.Single<Drawables>().Indicators.Where(sign => sign.Color == GroundIndicator.Danger).ToArray();
            if (signs.Length > 0 && double.IsNaN(begin)) begin = World.Time.Now;
            if (signs.Any(sign => sign.Fill > 0.95f)) full = World.Time.Now;
            World.Step(0.02f);
        });
        Assert.True(World.Time.Now - begin > 0.5);
        Assert.True(World.Time.Now - full < 0.2);
    }

    [Theory]
    [InlineData(8)]
    [InlineData(18)]
    public void Fists_hit_who_stands_still_and_miss_who_steps_aside(float distance)
    {
        var boss = (SurtrCharacter)Spawner.SpawnObject(RealKind(Boss), new(0, 0, distance))!;
        Run(0.1);
        boss.SetEnableDevTestMode(true);
        boss.SetSurtrState(SurtrStateType.MOVE03_ST02);
        Run(2.5);
        Assert.Equal(2, hits);

        boss.Object.Position = new(0, 0, distance);
        boss.SetSurtrState(SurtrStateType.MOVE03_ST02);
        Run(0.25);    // the time to see a fist
        for (int i = 0; i < 100; i++)
        {
            Player.Object.Position += new Vector3(0.1f, 0, 0);
            World.Step(0.01f);
        }

        Assert.Equal(2, hits);
    }

    [Fact]
    public void His_charge_goes_where_its_sign_points()
    {
        AddWalls();
        var boss = SpawnBoss(new(0, 0, 15));
        boss.SetEnableDevTestMode(true);
        boss.SetSurtrState(SurtrStateType.MOVE02_ST01);
        var from = boss.Object.Position;
        var way = Vector3.Zero;
        Bounded.Until(() => Vector3.Distance(from, boss.Object.Position) > 2, () =>
        {
            Player.Object.Position += new Vector3(0.12f, 0, 0);
            World.Step(0.02f);
            if (World.Single<Drawables>().Indicators.SingleOrDefault() is { } sign) way = sign.Object.Forward;
        });
        Assert.InRange(Maths.Angle(way, boss.Object.Position - from), 0, 2);
    }

    /// <summary>From close by, nobody could see his first fist in time.</summary>
    [Theory]
    [InlineData(5, false)]
    [InlineData(12, true)]
    public void He_punches_only_from_a_distance(float distance, bool isPunching)
    {
        var boss = (SurtrCharacter)Spawner.SpawnObject(RealKind(Boss), new(distance, 0, 0))!;
        boss.onSurtrMoveEventAction += (name, _) => told.Add(name);
        boss.CurrentHp *= 0.6f;
        for (int i = 0; i < 2000; i++)
        {
            Player.Object.Position = boss.Object.Position - new Vector3(distance, 0, 0);
            World.Step(0.05f);
        }

        Assert.Equal(isPunching, told.Contains("MOVE03"));
        Assert.Contains("MOVE04", told);
    }

    [Theory, MemberData(nameof(Moves))]
    public void A_move_lasts_as_long_at_any_frame_rate(SurtrStateType move)
    {
        var boss = SpawnBoss(new(7, 0, 0));
        boss.SetEnableDevTestMode(true);
        var seconds = new List<double>();
        foreach (int framesPerSecond in (int[])[30, 60, 144])
        {
            // Some moves begin with a run in steps of 0.2 s. From this distance no step ends right on the edge of his range.
            boss.Object.Position = Player.Object.Position + new Vector3(19, 0, 0);
            double start = World.Time.Now;
            bool isDone = false;
            boss.SetSurtrState(move, () => isDone = true);
            Bounded.Until(() => isDone, () => World.Step(1f / framesPerSecond));
            seconds.Add(World.Time.Now - start);
        }

        Assert.InRange(seconds.Max() - seconds.Min(), 0, 0.05);
    }

    [Fact]
    public void Every_move_of_the_real_boss_comes_in_ordinary_fights_and_the_roar_in_each()
    {
        const float FightSeconds = 120, Frame = 0.05f;
        var seen = new HashSet<string>();
        var moves = Enum.GetNames<SurtrStateType>().Where(name => name.StartsWith("MOVE")).Select(name => name[..6]).ToHashSet();
        for (int fight = 0; fight < 20 && !seen.IsSupersetOf(moves); fight++)
        {
            told.Clear();
            var boss = (SurtrCharacter)Spawner.SpawnObject(RealKind(Boss), new(15, 0, 0))!;
            boss.onSurtrMoveEventAction = (name, _) => told.Add(name);
            boss.SetStatValue(CharacterStatType.ARMOR, 0);
            float damage = boss.CurrentHp / FightSeconds;
            Bounded.Until(() => boss.isDie, () =>
            {
                var spot = World.Random.InUnitCircle() * 15;
                Player.Object.Position = new(spot.X, 0, spot.Y);
                Player.CurrentHp = 100000;
                World.Run(1, Frame);
                Hit(boss, damage);
            }, atMost: 500);
            Assert.Contains("MOVE14", told);
            seen.UnionWith(told);
            Spawner.SetEnemyInactive(force: true);
            boss.Object.Active = false;
        }

        Assert.Empty(moves.Except(seen));
    }

    [Fact]
    public void He_dismounts_draws_his_sword_and_falls()
    {
        using var log = Log.Record();
        var phases = new List<EnemyPhase>();
        ActionManager.OnBossChangePhase += phases.Add;
        var boss = SpawnBoss(new(15, 0, 0));
        Run(1.8);
        Assert.DoesNotContain(told, name => name.StartsWith("MOVE"));    // he comes closer first
        Run(10);
        Assert.All(told.Where(name => name.StartsWith("MOVE")), name => Assert.True(name[..6] is "MOVE01" or "MOVE02"));

        HurtTo(boss, 0.6f);
        Assert.Equal([EnemyPhase.PHASE_TWO], phases);
        float before = boss.CurrentHp;
        Hit(boss, 500);
        Assert.Equal(before, boss.CurrentHp);    // invulnerable during the phase change
        Run(4.5);
        var horse = Assert.Single(World.FindAll<SurtrHorseCharacter>());
        Assert.True(horse.Object.ActiveInHierarchy);
        Assert.False(boss.surtrHorseAnimation.Object.Active);

        Run(30);
        HurtTo(boss, 0.3f);
        Run(60);
        Assert.Equal([EnemyPhase.PHASE_TWO, EnemyPhase.PHASE_THREE], phases);
        Assert.Equal(1, told.Count(name => name == "P2TOP3"));
        Assert.True(told.Distinct().Count(name => name.StartsWith("MOVE") && name.Length == 6) > 8);

        boss.IsAllowedDamage = true;
        Hit(boss, 1e7f);
        Assert.True(boss.isDie);
        Spawner.SetEnemyInactive(force: false);
        Run(6);
        hits = 0;
        told.Clear();
        Run(10);
        Assert.Equal((0, 0, true), (hits, told.Count, boss.Object.Active));
        ActionManager.OnBossChangePhase -= phases.Add;
        Faults.AssertNone(log.Errors);

        void HurtTo(SurtrCharacter boss, float share)
        {
            for (int i = 0; i < 400 && !boss.IsAllowedDamage; i++) Run(0.1);
            boss.CurrentHp = boss.GetFinalStatValue(CharacterStatType.MAX_HP) * share;
            string change = share > 0.4f ? "P1TOP2" : "P2TOP3";
            for (int i = 0; i < 400 && !told.Contains(change); i++) Run(0.1);
            Run(0.1);
        }
    }

    [Theory]
    [InlineData(DifficultyLevel.Ragnarok, SurtrStateType.IDLE_ST03, 60)]
    [InlineData(DifficultyLevel.Ragnarok, SurtrStateType.IDLE_ST02, 100)]
    [InlineData(DifficultyLevel.Hard, SurtrStateType.IDLE_ST03, 100)]
    public void At_the_end_of_days_his_last_phase_takes_less(DifficultyLevel level, SurtrStateType state, int taken)
    {
        Core.DifficultyLevel = level;
        var boss = SpawnBoss(new(20, 0, 0));
        boss.SetEnableDevTestMode(true);
        boss.SetStatValue(CharacterStatType.ARMOR, 0);
        boss.SetSurtrState(state);
        Hit(boss, 100);
        Assert.Equal(taken, boss.EffectiveDamage);
    }

    [Fact]
    public void A_move_that_fails_does_not_leave_him_standing()
    {
        using var log = Log.Record();
        var boss = SpawnBoss(new(7, 0, 0));
        boss.onSurtrMoveEventAction += static (name, _) => { if (name == "MOVE09_ATTACK") throw new InvalidOperationException("ears"); };
        World.OnError = static (_, _) => { };
        boss.SetEnableDevTestMode(true);
        boss.IsAllowedDamage = false;
        boss.SetSurtrState(SurtrStateType.MOVE09_ST03, boss.RequestNextState);
        Run(1.5);
        Assert.Equal((true, SurtrStateType.RETREAT_WALK_TO_PLAYER), (boss.IsAllowedDamage, boss.SurtrStateType));
        Assert.Single(log.Errors);
    }

    [Theory]
    [InlineData(1.5f, 1)]
    [InlineData(2.6f, 0)]
    public void The_horse_hits_who_is_close_to_its_way_once(float aside, int expected)
    {
        Player.Object.Position = new(aside, 0, 0);
        var kind = (SurtrHorseConfigSO)Kind(Horse) with { TargetPlayerPercent = 0, RandomTargetMaxDegree = 0 };
        var horse = Spawner.SpawnObject(kind, new(0, 0, -20))!;
        horse.Object.Rotation = Maths.Turn(180);
        Hit(horse, 1000);
        Run(3.6);
        Assert.Equal((expected, 0, false), (hits, Spawner.CountEnemyActive, horse.isDie));
        Assert.True(horse.Object.Position.Z > 20);
    }

    [Theory]
    [InlineData(true, 1)]
    [InlineData(false, 3)]
    public void His_horses_leave_with_him_only_in_an_endless_chamber(bool isEndless, int left)
    {
        Core.RunProgressionData!.IsEndless = isEndless;
        SurtrCharacter boss = SpawnBoss(new(15, 0, 0)), other = SpawnBoss(new(-15, 0, 0));
        for (int i = 0; i < 2; i++) boss.SpawnHorse(new(10, 0, i * 10), Quaternion.Identity);
        other.SpawnHorse(new(-10, 0, 0), Quaternion.Identity);
        Run(1);
        Hit(boss, 1e7f);
        Run(1);
        Assert.Equal(left, World.FindAll<SurtrHorseCharacter>().Count());
    }

    [Fact]
    public void Trails_and_rings_are_laid_out_evenly()
    {
        Assert.Equal([7 / 9f, 5 / 9f, 3 / 9f, 1 / 9f, 0], SurtrEarlyMoves.TrailShares(length: 9, padding: 2));
        Assert.Equal([-180, -90, 0, 90, 180], Enumerable.Range(0, 5).Select(i => SurtrLateMoves.RingYaw(i, 5)));
    }
}
