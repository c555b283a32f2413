using Kelvara.Audio;
using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Desktop;
using Kelvara.Enemies;
using Kelvara.Items;
using Kelvara.Weapons;

namespace Kelvara.Tests.Enemies;

/// <summary>What makes each kind of enemy different.</summary>
public class EnemyKindTests : Arena
{
    public EnemyKindTests() => World.Add(DoDamageSingleton.Build());

    public static TheoryData<string> Kinds =>
        [.. GameDataCenter.Assets.All<EnemyCharacterConfigSO>().Select(kind => kind.Id).Where(id => id.Contains("ENEMY") && id != "MUSP_ENEMY_015")];

    [Theory, MemberData(nameof(Kinds))]
    public void Every_kind_fights_dies_and_comes_again(string kind)
    {
        using var log = Log.Record();
        float health = Player.CurrentHp;
        for (int life = 0; life < 2; life++)
        {
            var enemy = Spawner.SpawnObject(RealKind(kind), new(3, 0, 2))!;
            Run(20);
            if (enemy.Object.Active && !enemy.isDie) enemy.Die();
            foreach (var other in Spawner.GetEnemyCharacterObjectsActive()) other.Die();
            Run(10);
            Assert.Equal((false, 0), (enemy.Object.Active, Spawner.CountEnemyActive));
        }

        Faults.AssertNone(log.Errors);
        Assert.DoesNotContain(World.FindAll<GroundIndicator>(), sign => sign.IsLive);
        Assert.DoesNotContain(World.FindAll<BaseBullet>(), bullet => bullet.IsLive);
        Assert.Equal(kind != "MUSP_ENEMY_014", Player.CurrentHp < health);
    }

    public static TheoryData<string> Pooled =>
        [.. GameDataCenter.Assets.All<EnemyCharacterConfigSO>().Where(kind => kind is not EggCharacterConfigSO).Select(kind => kind.Id)];

    [Theory, MemberData(nameof(Pooled))]
    public void An_enemy_that_left_in_the_middle_of_a_move_comes_back_like_a_new_one(string kind)
    {
        const float Frame = 0.02f;
        using var log = Log.Record();
        var first = Watch(seconds: 6);
        foreach (double removedAfter in (double[])[0.3, 1.7, 2.7, 4.5])
        {
            Begin();
            World.Run(removedAfter, Frame);
            Clear();
            var next = Watch(seconds: 6);
            int other = Enumerable.Range(0, next.Count).FirstOrDefault(i => !IsNear(i), -1);
            Assert.True(other < 0, $"Removed after {removedAfter} s, it is different at {other * Frame:F1} s.");

            // A few frames more or less are no difference.
            bool IsNear(int i) => first[Math.Max(0, i - 10)..Math.Min(first.Count, i + 11)].Contains(next[i]);
        }

        Faults.AssertNone(log.Errors);

        EnemyCharacter Begin()
        {
            World.Random.State = new(1, 2, 3, 4);
            Player.Object.Position = Vector3.Zero;
            Player.CurrentHp = 100000;
            return Spawner.SpawnObject(RealKind(kind), new(9, 0, 3))!;
        }

        List<(string?, string?, float)> Watch(double seconds)
        {
            var enemy = Begin();
            var seen = new List<(string?, string?, float)>();
            for (int i = 0; i < seconds / Frame; i++)
            {
                World.Step(Frame);
                seen.Add((enemy.stateController!.currentStateStr, enemy.GetAnimator()?.State, Player.CurrentHp));
            }

            Clear();
            return seen;
        }

        void Clear()
        {
            Spawner.SetEnemyInactive(force: true);
            World.Run(12, Frame);    // lets lava, webs and bullets go
        }
    }

    [Theory]
    [InlineData(false, 0, 2)]
    [InlineData(true, 8, 0)]
    public void A_fiend_explodes_for_nothing_or_dies_in_time_and_pays(bool mayBurn, float damage, int drops)
    {
        float health = Player.CurrentHp;
        var fiend = Spawner.SpawnObject(Kind("MUSP_ENEMY_004") with { ItemDropRate = 0, ConsumableDropRate = 0 }, new(2, 0, 0))!;
        Run(0.6);
        fiend.TakeDamage(new DamageInfo(Player, 1, knockback: 5));
        Run(0.3);
        Assert.Equal(2, fiend.Object.Position.X, 0.1f);    // it cannot be pushed while it burns
        if (!mayBurn) Hit(fiend, 1000);
        Run(0.9);
        Assert.Equal(0, Spawner.CountEnemyActive);
        Assert.Equal(!mayBurn, fiend.Object.Active);
        Run(1);
        Assert.Equal(damage, health - Player.CurrentHp);
        Assert.Equal(drops, Pickups<BaseItemInteraction>().Length);
    }

    /// <summary>The sound of a slow attack begins with its warning and ends with its blow.</summary>
    [Theory]
    [InlineData("MUSP_ENEMY_004", "FLEND_EXPLODE", "leaves")]
    [InlineData("MUSP_ENEMY_006", "SPECTER_JUMP_ATTACK", "is stunned")]
    [InlineData("MUSP_ENEMY_013", "TENTACLE_ATTACK", "is stunned")]
    [InlineData("MUSP_MINIBOSS_002", "SPICY_SPIDER_ATTACK", "dies")]
    [InlineData("MUSP_BOSS_001", "SURTR_ATTACK_MOVE", "dies")]
    public void No_blow_is_heard_from_an_enemy_that_cannot_strike_any_more(string kind, string sound, string end)
    {
        World.Add(new SceneObject("Sound") { new SoundManager { soundSo = new() }, new SoundEventManager() });
        var enemy = Spawner.SpawnObject(RealKind(kind), new(2, 0, 0))!;
        Until(IsHeard);
        if (end == "leaves") enemy.Object.Active = false;
        else if (end == "dies") enemy.Die();    // The body of a boss stays.
        else enemy.ApplyStatusEffect(GameDataCenter.Assets.Get<BaseStatusEffectSO>("stun"), duration: 2);
        Run(0.2);
        Assert.False(IsHeard());

        bool IsHeard() => World.Sound.Playing.Any(playing => playing.Event!.Name.Contains(sound));
    }

    [Fact]
    public void A_stunned_fiend_stays_with_its_burning_fuse()
    {
        var fiend = (FlameFiendCharacter)Spawn("MUSP_ENEMY_004", new(2, 0, 0));
        Until(() => fiend.IsFuseLit);
        fiend.ApplyStatusEffect(GameDataCenter.Assets.Get<BaseStatusEffectSO>("stun"), duration: 0.2f);
        Player.Object.Position = new(-10, 0, 0);
        Until(() => !fiend.Object.Active);
        Assert.Equal(2, fiend.Object.Position.X, 0.1f);
    }

    [Theory]
    [InlineData(1, 40, 0f)]
    [InlineData(2, 40, -20f, 20f)]
    [InlineData(3, 40, -20f, 0f, 20f)]
    [InlineData(0, 40)]
    public void Fireballs_spread_evenly_over_the_fan(int amount, int angle, params float[] ways)
    {
        var elemental = (PepperElementalCharacter)Spawner.SpawnObject(Kind("MUSP_ENEMY_005") with { } is PepperElementalConfigSO kind
            ? kind with { AttackAmount = amount, AttackAngle = angle } : throw new InvalidOperationException(), new(0, 0, -10))!;
        Run(0.1);
        var balls = new List<SceneObject>();
        elemental.OnFireBall += balls.Add;
        elemental.Object.Rotation = Quaternion.Identity;
        elemental.Shoot();
        Assert.Equal(ways.Length, balls.Count);
        Assert.All(balls.Zip(ways), pair => Assert.Equal(pair.Second, Maths.Yaw(pair.First.Forward), 1f));    // from the hand, not from the middle
        Assert.All(balls, ball => Assert.Equal(elemental.muzzle.Position.Y, ball.Position.Y, 0.01f));
    }

    [Theory]
    [InlineData("MUSP_ENEMY_006", 1.3, 10)]    // in the air
    [InlineData("MUSP_ENEMY_006", 2.1, 20)]    // landed
    [InlineData("MUSP_ENEMY_007", 0.7, 10)]    // spins
    [InlineData("MUSP_ENEMY_007", 1.4, 20)]    // has thrown
    public void Some_take_less_in_the_middle_of_their_attack(string kind, double after, int taken)
    {
        var enemy = Spawn(kind, new(5, 0, 0));
        Run(after);
        Hit(enemy, 20);
        Assert.Equal(taken, enemy.EffectiveDamage);
    }

    [Fact]
    public void A_leap_ends_near_the_player_where_the_circle_was()
    {
        for (int i = 0; i < 5; i++)
        {
            var specter = Spawn("MUSP_ENEMY_006", new(6, 0, 0));
            Run(2.1);
            var at = specter.Object.Position - Player.Object.Position;
            Assert.InRange(MathF.Max(MathF.Abs(at.X), MathF.Abs(at.Z)), 0, 3.7f);
            specter.Object.Active = false;
        }
    }

    [Theory]
    [InlineData(8, 45)]
    [InlineData(7, 51)]    // the step is rounded down, which leaves a gap in the ring
    public void Knives_fly_in_equal_steps(int count, int step)
    {
        var config = (CherryAssassinConfigSO)Kind("MUSP_ENEMY_007");
        var cherry = (CherryAssassinCharacter)Spawner.SpawnObject(config with { knifeCount = count }, new(5, 0, 0))!;
        int rings = 0;
        cherry.OnSpinShoot += _ => rings++;
        Run(1.3);
        var ways = World.FindAll<NormalBullet>().Where(knife => knife.IsLive).Select(knife => Maths.Yaw(knife.Object.Forward)).ToList();
        Assert.Equal((1, count), (rings, ways.Count));
        Assert.All(ways.Zip(ways.Skip(1)), pair => Assert.Equal(step, Maths.Wrap(pair.Second - pair.First), 0.5f));
    }

    [Fact]
    public void A_cherry_that_is_pushed_again_and_again_still_throws()
    {
        var cherry = (CherryAssassinCharacter)Spawn("MUSP_ENEMY_007", new(3, 0, 0));
        int rings = 0;
        cherry.OnSpinShoot += _ => rings++;
        for (int i = 0; i < 10; i++)
        {
            Run(0.8);
            cherry.TakeDamage(new DamageInfo(Player, 1, knockback: 0.3f));
        }

        Assert.InRange(rings, 4, 5);
    }

    [Fact]
    public void A_pear_bounces_off_walls_and_an_elder_one_bursts()
    {
        AddWalls();
        var pear = (EmberPearCharacter)Spawn("MUSP_ENEMY_008E", new(-9, 0, 2));
        float health = Player.CurrentHp;
        var told = new List<string>();
        pear.onAttackEvent += told.Add;
        Until(() => told.Contains("bounce"), step: 0.1);
        Assert.InRange(Player.CurrentHp, health - 9, health - 1);    // once on its way
        Assert.InRange(pear.Object.Position.X, 20, Half);
        Until(() => !pear.IsDashing, step: 0.1);
        Assert.Equal(["charg", "dash", "bounce", "bounce"], told);

        Hit(pear, 10000);
        Assert.Equal(8, World.FindAll<BaseBullet>().Count(ember => ember.IsLive));
    }

    [Fact]
    public void A_bear_changes_its_stance_as_it_walks()
    {
        Player.Object.Position = new(25, 0, 0);
        var bear = Spawn("MUSP_ENEMY_009", new(-25, 0, 0));
        Run(0.5);
        Assert.Equal((7f, 5f), Stance());    // aggressive: faster
        Run(4);
        bear.Object.Position = new(-25, 0, 0);
        Run(4);
        Assert.Equal((5f, 25f), Stance());    // defensive: armoured

        (float Speed, float Armor) Stance() => (bear.GetFinalStatValue(CharacterStatType.MOVEMENT_SPEED), bear.GetFinalStatValue(CharacterStatType.ARMOR));
    }

    [Fact]
    public void A_pear_between_near_walls_leaves_time_to_see_each_bounce()
    {
        foreach (float x in new[] { -2f, 2 })
        {
            World.Add(new SceneObject("Wall", Layers.Obstruction) { LocalPosition = new(x, 1, 0) }).Add(new Collider(Shape.Box(new(0.5f, 2, 20))));
        }

        var pear = (EmberPearCharacter)Spawn("MUSP_ENEMY_008", new(-1, 0, 0));
        var starts = new List<double>();
        pear.onAttackEvent += told => { if (told is "dash" or "bounce") starts.Add(World.Time.Now); };
        Until(() => starts.Count == 3, step: 0.01);
        Assert.All(starts.Zip(starts.Skip(1), static (from, to) => to - from), static seconds => Assert.True(seconds > 0.29, $"{seconds}"));
    }

    [Fact]
    public void Enemies_also_bite_at_triple_speed_on_a_slow_machine()
    {
        float health = Player.CurrentHp;
        Spawn(Dog, new(0, 0, -3));
        World.Time.Scale = 3;
        Bounded.Until(() => Player.CurrentHp < health, () => World.Step(1 / 15f), atMost: 100);
    }

    /// <summary>The warning and the blow are one sound, mixed here as a player hears it. As the warning begins, the game
    /// stands still for half a second. Then it goes on, perhaps at another speed.</summary>
    [Theory]
    [InlineData("MUSP_ENEMY_004", "FLAME_FLEND_EXPLODE", 60, 1, 1)]
    [InlineData("MUSP_ENEMY_004", "FLAME_FLEND_EXPLODE", 60, 1, 3)]
    [InlineData("MUSP_ENEMY_004", "FLAME_FLEND_EXPLODE", 15, 3, 3)]    // A slow machine does not reach triple speed.
    [InlineData("MUSP_ENEMY_006", "FIREMELON_SPECTER_JUMP_ATTACK", 60, 2, 2)]
    public void A_blow_is_heard_when_it_lands_at_any_speed(string kind, string sound, int framesPerSecond, int speed, int laterSpeed)
    {
        World.Add(DoDamageSingleton.Build());
        World.Add(new SceneObject("Sound") { new SoundManager { soundSo = new() }, new SoundEventManager() });
        World.Sound.Files = new OneSound(sound);
        var output = new float[2 * Mixer.Rate / framesPerSecond];
        double blow = 0;
        int still = framesPerSecond / 2;
        float before = 0, steepest = 0, health = Player.CurrentHp;
        Spawner.SpawnObject(RealKind(kind), new(3, 0, 0));
        Bounded.Until(() => Player.CurrentHp < health, Listen);
        double hurt = World.Time.RealNow;
        for (int i = 0; i < framesPerSecond / 10; i++) Listen();
        Assert.Equal(hurt, blow, 0.1);

        void Listen()
        {
            World.Time.Scale = steepest == 0 ? speed : still-- > 0 ? 0 : laterSpeed;
            World.Step(1f / framesPerSecond);
            World.Sound.Mixer.Mix(output);
            float peak = World.Sound.Mixer.Peak;
            if (peak - before > steepest) (steepest, blow) = (peak - before, World.Time.RealNow);
            before = peak;
        }
    }

    /// <summary>Decodes a single sound of the game. All others are silent.</summary>
    sealed class OneSound(string name) : ISoundFiles
    {
        readonly VorbisFiles files = new();

        public SoundClip? Load(string path) => path.EndsWith($"{name}.ogg", StringComparison.Ordinal) ? files.Load(path) : null;
        public ISoundReader? Open(string path) => null;
    }

    [Fact]
    public void A_titan_charges_straight_along_the_line_it_showed()
    {
        var titan = (PepperTitanCharacter)Spawn("MUSP_ENEMY_010", new(0, 0, -10));
        Until(() => titan.lineRegion.Enabled, step: 0.02);
        var from = titan.Object.Position;
        var way = titan.Object.Forward;
        titan.TakeDamage(new DamageInfo(Player, 1, knockback: 5));
        Player.Object.Position = new(12, 0, 0);
        Until(() => titan.IsDashing, step: 0.02);
        Run(0.97);
        float reach = titan.damageDealerAttack.sphereCollider.Shape.Radius;
        Assert.InRange(Vector3.Distance(titan.Object.Position + way * reach, from + way * titan.lineRegion.Length), 0, 1);
        Assert.False(titan.lineRegion.Enabled);
    }

    [Theory]
    [InlineData(0.8f)]
    [InlineData(1.2f)]
    [InlineData(1.6f)]
    public void A_titan_walks_around_a_pillar_that_would_stop_its_dash(float aside)
    {
        World.Add(new SceneObject("Pillar", Layers.Obstruction) { LocalPosition = new(aside, 1.5f, -5) }).Add(new Collider(Shape.Capsule(0.6f, 3)));
        World.Navigation.Rebuild();
        float health = Player.CurrentHp;
        Spawn("MUSP_ENEMY_010", new(0, 0, -10));
        Until(() => Player.CurrentHp < health);
    }

    [Fact]
    public void A_titan_does_not_hurt_through_a_pillar()
    {
        World.Add(new SceneObject("Pillar", Layers.Obstruction) { LocalPosition = new(0, 1.5f, -1) }).Add(new Collider(Shape.Capsule(0.5f, 3)));
        World.Navigation.Rebuild();
        float health = Player.CurrentHp;
        var titan = Spawn("MUSP_ENEMY_010", new(0, 0, -2.1f));
        Until(() => Player.CurrentHp < health);
        var way = Player.Object.Position - titan.Object.Position;
        Assert.False(World.Physics.Raycast(titan.Object.Position + Vector3.UnitY, way, way.Length(), out _, LayerMasks.Obstruction));
    }

    [Theory]
    [InlineData("MUSP_ENEMY_010", 0.2f)]    // the titan would slide over a low ball
    [InlineData("MUSP_ENEMY_010", 3)]       // and under a high one
    [InlineData("MUSP_MINIBOSS_002", 0.2f)]
    public void A_dash_ends_at_a_round_obstacle_and_does_not_slide_off_its_sign(string kind, float ballHeight)
    {
        Player.Object.Position = new(0, 0, 25);
        World.Add(new SceneObject("Ball", Layers.Obstruction) { LocalPosition = new(0.5f, ballHeight, -15) }).Add(new Collider(Shape.Sphere(1.5f)));
        var enemy = Spawn(kind, new(0, 0, -20));
        enemy.stateController!.Enabled = false;
        Run(0.05);
        enemy.Object.Rotation = Quaternion.Identity;
        (enemy as PepperTitanCharacter)?.StartDash();
        (enemy as SpicySpiderCharacter)?.StartDash();
        Run(0.6);
        Assert.True(enemy.Object.Position is { X: > -0.1f and < 0.1f, Y: > -0.01f and < 0.01f, Z: > -19.5f and < -15 }, $"{enemy.Object.Position}");
    }

    [Fact]
    public void A_tentacle_that_is_stunned_in_its_wind_up_does_not_slam()
    {
        var tentacle = (ChiliTentacleCharacter)Spawn("MUSP_ENEMY_013", new(0, 0, -3));
        float health = Player.CurrentHp;
        Until(() => tentacle.hitIncicator.Enabled);
        tentacle.ApplyStatusEffect(GameDataCenter.Assets.Get<BaseStatusEffectSO>("stun"), duration: 1.5f);
        Run(1.5);
        Assert.Equal(health, Player.CurrentHp);
        Until(() => Player.CurrentHp < health);
    }

    sealed record ForgottenConfigSO : EnemyCharacterConfigSO;

    [Fact]
    public void Only_a_kind_without_a_type_falls_back_on_the_biter()
    {
        Assert.True(EnemyTemplates.CanBuild(new EnemyCharacterConfigSO()));
        Assert.False(EnemyTemplates.CanBuild(new ForgottenConfigSO()));
    }

    [Fact]
    public void A_treasure_box_pays_more_with_each_hit_and_escapes_from_who_is_slow()
    {
        var box = (TreasureBoxCharacter)Spawn("MUSP_ENEMY_014", new(12, 0, 0));
        Run(1.1);
        int paid = 0;
        foreach (int worth in new[] { 17, 23, 35, 70, 70 })
        {
            Hit(box, 1);
            int all = Pickups<CoinInteraction>().Sum(coin => coin.coinMultiply);
            Assert.Equal(worth, all - paid);
            paid = all;
        }

        Assert.True(box.isDie);
        Run(2);
        box = (TreasureBoxCharacter)Spawn("MUSP_ENEMY_014", new(12, 0, 0));
        Run(1 + 5 + 4.7);
        Assert.Equal(1, Spawner.CountEnemyActive);
        Run(0.3);
        Assert.Equal((0, false), (Spawner.CountEnemyActive, box.Object.Active));
    }

    [Fact]
    public void A_tamer_calls_a_new_pack_only_when_the_last_one_is_dead()
    {
        var tamer = (HotOfTamerCharacter)Spawn("MUSP_ENEMY_012", new(16, 0, 0));
        var pack = new List<EnemyCharacter>();
        int bolts = 0;
        tamer.OnSummonEnemy += (minion, _) => pack.Add(minion);
        tamer.OnMage += _ => bolts++;
        Run(14);
        Assert.Equal(4, pack.Count);
        Assert.InRange(bolts, 2, 3);
        foreach (var minion in pack.ToArray()) minion.Die();
        Run(9);
        Assert.Equal(8, pack.Count);
    }

    [Fact]
    public void A_goat_leaves_a_strip_of_lava_for_every_two_units_and_bolts_when_hit()
    {
        var goat = (TanngrisnirpepCharacter)Spawn("MUSP_ENEMY_011", new(-20, 0, 0));
        Run(0.1);
        int strips = 0;
        float way = 0;
        goat.onAttackEvent += _ => strips++;
        for (int i = 0; i < 300; i++)
        {
            var from = goat.Object.Position;
            Run(1 / 60.0);
            way += Vector3.Distance(from, goat.Object.Position);
        }

        Assert.InRange(strips, way / 2 * 0.85f, way / 2 + 1);
        var speeds = new List<float>();
        for (int i = 0; i < 7; i++)
        {
            Hit(goat, 1);
            Run(0.1);
            speeds.Add(MathF.Round(goat.GetFinalStatValue(CharacterStatType.MOVEMENT_SPEED), 1));
            Run(0.9);
        }

        Assert.Equal([7.8f, 7.8f, 6, 6, 6, 7.8f, 7.8f], speeds);
    }

    [Fact]
    public void The_lava_of_a_goat_is_seen_before_it_hurts()
    {
        var goat = (TanngrisnirpepCharacter)Spawn("MUSP_ENEMY_011", new(-20, 0, 0));
        double laid = double.NaN;
        goat.onAttackEvent += _ =>
        {
            if (!double.IsNaN(laid)) return;
            laid = World.Time.Now;
            Player.Object.Position = goat.Object.Position;
        };
        float health = Player.CurrentHp;
        Until(() => Player.CurrentHp < health, step: 0.02);
        Assert.InRange(World.Time.Now - laid, 0.27, 0.4);
    }

    [Fact]
    public void Only_an_elder_goat_attacks()
    {
        Assert.Equal((false, true), (Attacks("MUSP_ENEMY_011", 9.8f), Attacks("MUSP_ENEMY_011E", 11.5f)));

        // From this distance, a goat goes neither closer nor away.
        bool Attacks(string kind, float distance)
        {
            bool attacks = false;
            Spawn(kind, new(distance, 0, 0)).stateController!.OnStateChanged += state => attacks |= state == StateController.Attack;
            Run(2);
            return attacks;
        }
    }

    [Theory]
    [InlineData(1, 0, 0, 0)]    // explodes
    [InlineData(0, 1, 0, 0)]
    [InlineData(0, 0, 1, 0)]
    [InlineData(0, 0, 0, 1)]
    [InlineData(0, 0, 0, 0)]    // explodes as well
    public void An_egg_holds_one_thing_and_makes_way(float blast, float item, float exp, float coin)
    {
        var config = (EggCharacterConfigSO)Kind("MUSP_ENEMY_015") with { explosionRate = blast, ItemDropRate = item, expDropRate = exp, coinDropRate = coin };
        var egg = World.Add(EggCharacter.Build(config)).Require<EggCharacter>();
        egg.Object.Position = new(20, 0, 0);
        World.Add(new SceneObject("Baker")).Add(new NavigationBaker());
        Run(0.5);
        Assert.False(World.Navigation.IsOn(egg.Object.Position));

        if (item + exp + coin == 0) Player.Object.Position = new(17, 0, 0);
        int broken = 0;
        ActionManager.OnKillEgg += Count;
        float health = Player.CurrentHp;
        Hit(egg, 1);
        Hit(egg, 1);
        Run(7);
        ActionManager.OnKillEgg -= Count;
        Assert.Equal((1, false, true), (broken, egg.Object.Active, World.Navigation.IsOn(new(20, 0, 0))));
        Assert.Equal(item + exp + coin > 0 ? 0 : 12, health - Player.CurrentHp);
        Assert.Equal((item, exp, coin), (Pickups<BoxItemInteraction>().Length, Pickups<ExpInteraction>().Length, Pickups<CoinInteraction>().Length));

        void Count() => broken++;
    }
}
