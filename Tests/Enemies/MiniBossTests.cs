using Kelvara.Audio;
using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Player;

namespace Kelvara.Tests.Enemies;

/// <summary>Tests every attack of the two mini-bosses, and what remains after they die.</summary>
public class MiniBossTests : Arena
{
    const string Spirit = "MUSP_MINIBOSS_001", Spider = "MUSP_MINIBOSS_002";

    public MiniBossTests() => World.Add(DoDamageSingleton.Build());

    [Theory]
    [InlineData(Spirit)]
    [InlineData(Spider)]
    public void It_uses_all_its_attacks_never_twice_in_a_row_and_leaves_only_its_body(string id)
    {
        using var log = Log.Record();
        int hits = 0;
        Action<DamageInfo, Kelvara.Player.PlayerCharacter> count = (_, _) => hits++;
        ActionManager.OnPlayerAfterTakeDamage += count;
        var boss = (BossCharacter)Spawn(id, new(12, 0, 0));
        var attacks = new List<string>();
        boss.stateController!.OnStateChanged += state => { if (state == StateController.Attack) attacks.Add(CurrentAttack(boss)); };
        for (int i = 0; i < 90; i++)
        {
            Run(1);
            Hit(boss, 5);    // knockback does not disturb its attack
        }

        Assert.Equal(4, attacks.Distinct().Count());
        Assert.All(attacks.Zip(attacks.Skip(1)), pair => Assert.NotEqual(pair.First, pair.Second));
        Assert.NotEqual("Basic", attacks[0]);
        Assert.InRange(hits, 8, 400);

        Hit(boss, 1e6f);
        Run(3);
        hits = 0;
        Run(9);
        ActionManager.OnPlayerAfterTakeDamage -= count;
        Assert.Equal((true, 0, 0), (boss.Object.Active, hits, Spawner.CountEnemyActive));
        Assert.DoesNotContain(World.FindAll<SpiderWebGround>(), web => web.Object.ActiveInHierarchy);
        Faults.AssertNone(log.Errors);

        Spawner.SetEnemyInactive(force: true);
        Assert.Same(boss, Spawn(id, new(12, 0, 0)));
        Assert.True(boss.model!.Object.Active);
    }

    [Fact]
    public void It_shows_where_its_rising_will_hurt()
    {
        Spawner.SpawnEnemyPreset(GameDataCenter.Assets.Get<PresetEnemyConfigSO>("chili_spirit"), spawnDelay: 6);
        Run(5.9);
        var sign = World.Single<Drawables>().Indicators.Single();
        Player.Object.Position = sign.Object.Position with { Y = 0 } + Vector3.UnitX * (sign.Radius - 0.1f);
        float health = Player.CurrentHp;
        Run(0.3);
        Assert.True(Player.CurrentHp < health);
    }

    [Fact]
    public void Its_sign_goes_when_the_chamber_is_cleared_before_it_rises()
    {
        Spawner.SpawnEnemyPreset(GameDataCenter.Assets.Get<PresetEnemyConfigSO>("chili_spirit"), spawnDelay: 6);
        Run(5.5);
        Assert.Single(World.Single<Drawables>().Indicators);
        Spawner.SetEnemyInactive(force: true);
        Run(0.1);
        Assert.Empty(World.Single<Drawables>().Indicators);
    }

    static string CurrentAttack(BossCharacter boss) => boss switch
    {
        SpicySpiderCharacter spider => spider.CurrentAttackType.ToString(),
        ChiliSpiritCharacter spirit => spirit.CurrentAttackType.ToString(),
        _ => "",
    };

    [Fact]
    public void A_dash_that_connects_holds_and_squeezes_twice()
    {
        var spider = SpawnHeld<SpicySpiderCharacter>(Spider, new(0, 0, -8));
        var heard = new List<string>();
        spider.OnAttackEventString += heard.Add;
        int hits = 0;
        bool isDone = false;
        spider.damageDealerAttack.OnHitPlayer += _ => hits++;
        spider.Attack(SpicySpiderCharacter.AttackType.DashStunt, () => isDone = true);
        RunStatus(1.7);
        Assert.Equal(0, hits);
        RunStatus(1.3);
        Assert.Equal(["GRAP_PLAYER_SUCCESS"], heard);
        Assert.True(Player.PlayerController.IsStopMovement);
        Assert.False(isDone);
        RunStatus(1.6);
        Assert.Equal((3, true), (hits, isDone));    // the dash itself, and two squeezes
        RunStatus(0.5);
        Assert.False(Player.PlayerController.IsStopMovement);
    }

    [Theory]
    [InlineData(6, 0.5f, 12)]
    [InlineData(1, 0.3f, 4)]    // rounds up
    public void The_stomping_run_has_its_number_of_stomps(float seconds, float period, int stomps)
    {
        var config = (SpicySpiderConfigSO)Kind(Spider) with { Move4AttackDuration = seconds, Move4TempAttackSpeed = period, Move4ChargeDuration = 0.1f };
        var spider = Hold((SpicySpiderCharacter)Spawner.SpawnObject(config, new(20, 0, 0))!);
        int done = 0;
        spider.OnAttackReady += _ => done++;
        spider.Attack(SpicySpiderCharacter.AttackType.GroundSmash, static () => { });
        Run(0.3);
        Assert.Equal(7 * 1.5f, spider.GetFinalStatValue(CharacterStatType.MOVEMENT_SPEED), 0.01f);
        Run(9);
        Assert.Equal(stomps, done);
        Assert.Equal(7, spider.GetFinalStatValue(CharacterStatType.MOVEMENT_SPEED), 0.01f);
    }

    [Theory]
    [InlineData(30)]
    [InlineData(144)]
    public void Each_blow_of_a_series_is_heard_when_it_lands(int framesPerSecond)
    {
        World.Add(new SceneObject("Sound") { new SoundManager { soundSo = new() }, new SoundEventManager() });
        List<double> heard = [], hurt = [];
        World.Sound.OnStarted += NoteBlow;
        ActionManager.OnPlayerAfterTakeDamage += NoteHit;
        SpawnHeld<SpicySpiderCharacter>(Spider, new(4, 0, 0)).Attack(SpicySpiderCharacter.AttackType.GroundSmash, static () => { });
        World.Run(10, 1f / framesPerSecond);
        SpawnHeld<ChiliSpiritCharacter>(Spirit, new(-4, 0, 0)).Attack(ChiliSpiritCharacter.AttackType.SwingLims, static () => { });
        World.Run(5, 1f / framesPerSecond);
        ActionManager.OnPlayerAfterTakeDamage -= NoteHit;
        Assert.Equal((12 + 3, 12 + 3), (hurt.Count, heard.Count));
        Assert.All(hurt.Zip(heard), pair => Assert.Equal(pair.First, pair.Second, 0.05));

        void NoteHit(DamageInfo hit, PlayerCharacter player) => hurt.Add(World.Time.Now);
        void NoteBlow(SoundInstance sound)
        {
            if (sound.Event!.Name is "SFX_ENEMY_SPICY_SPIDER_ATTACK_GROND_SMASH" or "SFX_ENEMY_CHILI_SPIRIT_ATTACK") heard.Add(World.Time.Now);
        }
    }

    [Fact]
    public void Tentacles_slam_who_stands_before_them_and_go_before_new_ones_come()
    {
        var spirit = SpawnHeld<ChiliSpiritCharacter>(Spirit, new(20, 0, 0));
        var called = new List<EnemyCharacter>();
        spirit.OnChiliTentacleSpawn += called.Add;
        spirit.Attack(ChiliSpiritCharacter.AttackType.Tentacles, static () => { });
        Run(0.6);
        Assert.Equal(4, called.Count);
        Assert.All(called, tentacle => Assert.InRange(Maths.FlatDistance(tentacle.Object.Position, Player.Object.Position), 0, 9.1f));
        Run(2);
        spirit.Attack(ChiliSpiritCharacter.AttackType.Tentacles, static () => { });
        Assert.All(called, tentacle => Assert.True(tentacle.isDie));
        Run(1.9);
        Assert.Equal(4, called.Count);
        Run(0.3);
        Assert.Equal(8, called.Count);
        spirit.Die();
        Assert.All(called, tentacle => Assert.True(tentacle.isDie));

        var lone = (ChiliTentacleCharacter)Spawn("MUSP_ENEMY_013", new(0, 0, 3));
        int slams = 0, hits = 0;
        lone.OnAttackReady += _ => slams++;
        lone.damageDealerAttack.OnHitPlayer += _ => hits++;
        Run(12);
        Assert.InRange(slams, 3, 5);
        Assert.Equal(slams, hits);
    }

    /// <summary>Lets the player's states run as well, as a chamber does.</summary>
    void RunStatus(double seconds)
    {
        for (double left = seconds; left > 0.01; left -= 0.02)
        {
            World.Step(0.02f);
            Player.ActiveStatus();
        }
    }

    /// <summary>Spawns a boss that acts only when the test tells it to.</summary>
    T SpawnHeld<T>(string id, Vector3 at) where T : BossCharacter => Hold((T)Spawn(id, at));

    T Hold<T>(T boss) where T : BossCharacter
    {
        Run(0.1);
        boss.stateController!.Enabled = false;
        boss.Object.LookAt(Player.Object.Position);
        return boss;
    }
}
