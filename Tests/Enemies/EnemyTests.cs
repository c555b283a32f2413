using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;

namespace Kelvara.Tests.Enemies;

/// <summary>Tests a single enemy: its stats, taking damage, attacking and dying.</summary>
public class EnemyTests : Arena
{
    [Theory]
    [InlineData(DifficultyLevel.Normal, EnemyType.NORMAL, 1, 0.8f, 1)]
    [InlineData(DifficultyLevel.Hard, EnemyType.BOSS, 1.8f, 1.12f, 1.1f)]
    [InlineData(DifficultyLevel.Hell, EnemyType.ELITE, 2.6f, 1.2f, 1.2f)]
    [InlineData(DifficultyLevel.Hell, EnemyType.BOSS, 10.4f, 1.2f, 1.2f)]
    [InlineData(DifficultyLevel.Ragnarok, EnemyType.MINIBOSS, 3, 1, 1.4f)]
    [InlineData(DifficultyLevel.Ragnarok, EnemyType.BOSS, 16, 1.4f, 1.4f)]
    [InlineData(DifficultyLevel.Ranking, EnemyType.BOSS, 1, 1, 1)]
    public void Floors_and_difficulty_make_enemies_stronger(DifficultyLevel level, EnemyType type, float health, float damage, float speed)
    {
        Core.DifficultyLevel = level;
        Core.CurrentFloor = 4;
        var kind = new SpicyDogConfigSO
        {
            Id = Dog,
            EnemyType = type,
            StartGrowth = 2,
            Stats = new Dictionary<CharacterStatType, float>
            {
                [CharacterStatType.MAX_HP] = 16,
                [CharacterStatType.PHYSICAL_DAMAGE] = 4,
                [CharacterStatType.MOVEMENT_SPEED] = 7,
            },
            Growth = new Dictionary<CharacterStatType, float> { [CharacterStatType.MAX_HP] = 10, [CharacterStatType.PHYSICAL_DAMAGE] = 0.8f },
        };
        var enemy = Spawner.SpawnObject(kind, new(20, 0, 0))!;

        Assert.Equal((16 + 2 * 10) * health, enemy.CurrentHp, 0.01f);
        Assert.Equal((4 + 2 * 0.8f) * damage, enemy.GetFinalStatValue(CharacterStatType.PHYSICAL_DAMAGE), 0.001f);
        Assert.Equal(7 * speed, enemy.Object.Require<NavAgent>().Speed, 0.001f);
    }

    [Fact]
    public void Changing_the_stats_of_a_kind_changes_its_enemies()
    {
        Core.CurrentFloor = 3;
        var kind = RealKind(Dog) with { StartGrowth = 1 };
        float health = SpawnAndReadHealth(kind);
        Assert.Equal(health * 2, SpawnAndReadHealth(kind with { Stats = Double(kind.Stats), Growth = Double(kind.Growth) }), 0.01f);

        float SpawnAndReadHealth(EnemyCharacterConfigSO config) => Spawner.SpawnObject(config, new(20, 0, 0))!.CurrentHp;

        static Dictionary<CharacterStatType, float> Double(IReadOnlyDictionary<CharacterStatType, float> stats) =>
            stats.ToDictionary(stat => stat.Key, stat => stat.Value * 2);
    }

    [Theory]
    [InlineData(0, 0, 1, 1)]
    [InlineData(300, 0, 1.3f, 1)]
    [InlineData(600, 0, 2.2f, 1)]
    [InlineData(100, 10, 3, 1.35f)]
    public void Endless_chambers_get_harder_with_time(float seconds, int wave, float health, float damage)
    {
        var factors = EnemyScaling.GetEndlessFactors(seconds, wave);
        Assert.Equal(health, factors.Health, 0.001f);
        Assert.Equal(damage, factors.Damage, 0.001f);
    }

    [Theory]
    [InlineData(2.5f, 0, 1, 2)]    // half rounds to even
    [InlineData(3.5f, 0, 1, 4)]
    [InlineData(0.2f, 0, 1, 1)]    // every hit deals at least 1
    [InlineData(30, 15, 1, 15)]
    [InlineData(30, 0, 0.5f, 15)]
    [InlineData(30, 0, 1.5f, 30)]    // a factor above 1 does not increase the damage
    [InlineData(30, 0, -1, 1)]
    public void A_hit_goes_through_reduction_and_armour(float damage, float armor, float factor, int taken)
    {
        var enemy = Spawn(Behemoth, new(20, 0, 0));
        enemy.SetStatValue(CharacterStatType.ARMOR, armor);
        enemy.DamageReductionFactor = factor;
        Hit(enemy, damage);
        Assert.Equal(taken, enemy.EffectiveDamage);
    }

    [Fact]
    public void What_others_add_to_a_hit_counts_once_or_always()
    {
        var enemy = Spawn(Behemoth, new(20, 0, 0));
        enemy.SetStatValue(CharacterStatType.ARMOR, 0);
        enemy.funcModifierDamageInfos.Add(new(isOnceTime: true, (_, _) => new DamageInfo(damage: 5)));
        enemy.funcModifierDamageInfos.Add(new(isOnceTime: false, (hit, _) => new DamageInfo(damage: hit.damage)));
        enemy.TakeDamage(new DamageInfo(Player, 3, critChance: 100, critDamage: 100));
        Assert.Equal(22, enemy.EffectiveDamage);
        Hit(enemy, 3);
        Assert.Equal(6, enemy.EffectiveDamage);
        Assert.Equal(28, enemy.CalculateTotalDamageInTimeRange(0.3f));
    }

    [Theory]
    [InlineData(EnemyType.BOSS, 0)]
    [InlineData(EnemyType.MINIBOSS, 2)]
    public void A_push_holds_and_releases(EnemyType type, float way)
    {
        var enemy = Spawner.SpawnObject(Kind(Behemoth) with { EnemyType = type }, new(10, 0, 0))!;
        enemy.SetStatValue(CharacterStatType.MOVEMENT_SPEED, 0);
        enemy.TakeDamage(new DamageInfo(Player, 1, knockback: 2));
        Run(0.1);
        Assert.Equal(way > 0, enemy.stateController!.IsStopState);
        Run(0.2);
        Assert.False(enemy.stateController.IsStopState);
        Assert.Equal(10 + way, enemy.Object.Position.X, 0.1f);
        Assert.Equal(0, enemy.Object.Position.Y, 0.01f);
    }

    [Fact]
    public void A_death_completes_whatever_its_listeners_do()
    {
        using var log = Log.Record();
        int kills = 0;
        Action<DamageInfo, EnemyCharacter> fail = (_, _) => throw new InvalidOperationException("a listener"), count = (_, _) => kills++;
        ActionManager.OnKillEnemy += fail;
        ActionManager.OnKillEnemy += count;
        var enemy = Spawn(Dog, new(15, 0, 0));
        Hit(enemy, 1000);
        Hit(enemy, 1000);
        Assert.Equal((1, 0), (kills, Spawner.CountEnemyActive));
        Assert.Single(log.Errors);
        Run(0.9);
        Assert.True(enemy.Object.Active);
        Run(0.2);
        Assert.False(enemy.Object.Active);
        ActionManager.OnKillEnemy -= fail;
        ActionManager.OnKillEnemy -= count;
    }

    [Fact]
    public void A_new_life_knows_nothing_of_the_last_one()
    {
        var enemy = Spawn(Dog, new(15, 0, 0));
        string name = enemy.Object.Name;
        enemy.DamageReductionFactor = 0.1f;
        enemy.funcModifierDamageInfos.Add(new(false, (_, _) => new DamageInfo(damage: 100)));
        enemy.ApplyStatusEffect(GameDataCenter.Assets.Get<BaseStatusEffectSO>("slow"));
        enemy.ChangeState(EnemyPhase.PHASE_TWO);
        enemy.isCanDrop = false;
        Run(0.1);
        Spawner.SetEnemyInactive(force: true);

        var next = Spawn(Dog, new(15, 0, 0));
        Assert.Same(enemy, next);
        Assert.Equal(
            (name, 1f, 0, 0, true),
            (next.Object.Name, next.DamageReductionFactor, next.funcModifierDamageInfos.Count, next.StatusEffects.Count, next.isCanDrop));
        Assert.Equal((EnemyPhase.PHASE_ONE, 7f), (next.CurrentPhase, next.Object.Require<NavAgent>().Speed));
    }

    [Theory]
    [InlineData(Dog, 50)]
    [InlineData(Enigma, 43)]
    [InlineData(Behemoth, 34)]
    public void The_frame_rate_does_not_decide_how_often_an_enemy_bites(string kind, int blows)
    {
        foreach (int rate in (int[])[30, 60, 144])
        {
            var enemy = (MeleeEnemyCharacter)Spawn(kind, new(8, 0, 0));
            World.Run(3, 1f / rate);    // time to approach and attack
            int hits = 0;
            enemy.damageDealerAttack.OnHitPlayer += _ => hits++;
            World.Run(60, 1f / rate);
            Assert.InRange(hits, blows - 1, blows);
            Spawner.SetEnemyInactive(force: true);
            enemy.Object.Destroy();
            World.Step(0);
        }
    }

    [Fact]
    public void No_more_enemies_carry_an_aura_than_it_allows()
    {
        var aura = new AuraEffectConfigSO
        {
            AuraChance = 100,
            DifficultyMode = [DifficultyLevel.Hard],
            AvailableSineFloor = MapType.Horde,
            AuraEffectData = [new(GameDataCenter.Assets.Get<BaseStatusEffectSO>("aura_armor"), "aura_armor", LimitEffect: 2)],
        };
        var kind = Kind(Behemoth) with { AuraEffectConfigSo = aura };
        Assert.False(Spawner.SpawnObject(kind, new(20, 0, 0))!.IsAuraEnemy);
        Core.DifficultyLevel = DifficultyLevel.Hard;
        var carriers = Enumerable.Range(0, 3).Select(i => Spawner.SpawnObject(kind, new(20, 0, 2 + i))!).ToArray();
        Assert.Equal([true, true, false], carriers.Select(e => e.IsAuraEnemy));

        var near = Spawn(Enigma, new(18, 0, 2));
        Run(0.1);
        Assert.Single(near.StatusEffects, e => e.StatusName == "AuraArmor");    // one, however many pulses reach it
        carriers[0].Object.Active = false;    // removed without dying
        Assert.True(Spawner.SpawnObject(kind, new(20, 0, 9))!.IsAuraEnemy);
    }

    [Fact]
    public void The_dummy_measures_and_stands()
    {
        var dummy = (DummyCharacter)Spawn("DUMMY", new(5, 0, 0));
        Hit(dummy, 12.5f);
        Assert.Equal((12, 12, 120), (dummy.listHitDamage, dummy.totalDamage, dummy.dpsDamage));
        dummy.SetStatValue(CharacterStatType.ARMOR, 15);
        Hit(dummy, 100);
        Assert.Equal((50, 62, 1000f), (dummy.listHitDamage, dummy.totalDamage, dummy.CurrentHp));
    }
}
