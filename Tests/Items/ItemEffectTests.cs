using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;
using Kelvara.Ui;

namespace Kelvara.Tests.Items;

/// <summary>Plays chambers with one item in the bag.</summary>
public class ItemEffectTests : TestWorld
{
    const CharacterStatType Stat1 = CharacterStatType.PHYSICAL_DAMAGE, Stat2 = CharacterStatType.LUCK;

    Chamber? chamber;

    SceneManagerGameplay Run1 => Core.GameplaySceneManager!;

    // ---- everything at once ----

    public static TheoryData<string> Items => [.. GameDataCenter.ItemConfigDatabase.GetAll().Where(item => item.Effects.Count > 0).Select(item => item.ItemID)];

    /// <summary>Adds the item, plays every kind of chamber and event, removes it, and checks that no handler remains.</summary>
    [Theory, MemberData(nameof(Items))]
    public void An_item_leaves_nothing_behind(string id)
    {
        BuildScreens();
        PlayerData.ClearItemEffect();
        string before = Handlers();
        PlayerData.AddItem(GameDataCenter.ItemConfigDatabase.GetById(id)!);
        foreach (var kind in (MapType[])[MapType.Normal, MapType.Blacksmith, MapType.Boss])
        {
            Enter(kind);
            var enemies = new[] { SpawnEnemy(), SpawnEnemy(EnemyType.BOSS) };
            for (int second = 60; second > 50; second--) Clock(second);
            Hit(enemies[0]);
            Revive();
            ActionManager.OnPlayerEvasion?.Invoke(new(enemies[1]), Player);
            ActionManager.OnEnemyCriticalHit?.Invoke(new(Player, 10), enemies[0]);
            ActionManager.OnUpdateMoveDistance?.Invoke(0);
            Pick(new HealingHerbInteraction());
            Pick(new CoinInteraction { value = 3 });
            PlayerData.IncreaseExp(100);
            enemies[0].Die();
            if (kind != MapType.Boss) Leave();    // the last one is left in the middle
        }

        PlayerData.ClearItemEffect();
        Assert.Equal(before, Handlers());
    }

    // ---- stats ----

    [Theory]
    [InlineData(new float[] { 60, 59 }, 0)]    // within the cooldown of 3
    [InlineData(new float[] { 60, 56.5f }, 2)]
    [InlineData(new float[] { 0, 3.5f }, 2)]    // a clock that counts up
    public void Hits_taken_give_a_bonus(float[] times, float bonus)
    {
        Hold(new BonusStatOnTakeDamageItemEffect { BonusStat = Flat(2), Cooldown = 3 });
        Enter();
        foreach (float time in times) Clock(time);
        Hit(SpawnEnemy());
        Hit(SpawnEnemy());
        Assert.Equal(bonus, Now(Stat1));
    }

    [Theory]
    [InlineData(60, -1)]
    [InlineData(0, 1)]
    public void Time_gives_a_bonus_up_to_a_limit_and_again_after_a_revival(float start, float direction)
    {
        Hold(new BonusStatOnElapsedTimeItemEffect { BonusStats = [Flat(2)], TriggerTime = 5, MaximumTrigger = 2 });
        Enter();
        List<float> seen = [];
        for (int second = 0; second <= 20; second += 5)
        {
            Clock(start + direction * second);
            seen.Add(Now(Stat1));
        }

        Assert.Equal([0, 2, 4, 4, 4], seen);
        Revive();
        Assert.Equal(4, Now(Stat1));
        Leave();
        Enter();
        Assert.Equal(0, Now(Stat1));
    }

    [Fact]
    public void Herbs_give_a_bonus_up_to_a_limit()
    {
        Hold(new BonusStatOnInteractionItemEffect { BonusStat = Flat(1), Limit = 2 });
        Enter();
        Pick(new CoinInteraction());
        for (int i = 0; i < 3; i++) Pick(new HealingHerbInteraction());
        Assert.Equal(2, Now(Stat1));
    }

    [Fact]
    public void Chambers_and_levels_give_bonuses_for_the_run()
    {
        Hold(new BonusStatOnStartChamberItemEffect { StatModifiers = [Flat(1)] },
            new BonusStatOnEndChamberItemEffect { StatModifiers = [Flat(10)] },
            new BonusStatOnLevelUpItemEffect { BonusStats = [Flat(100)] });
        foreach (var kind in (MapType[])[MapType.Normal, MapType.Blacksmith, MapType.Prophet, MapType.Normal])
        {
            Enter(kind);
            Leave();
        }

        Enter();
        PlayerData.IncreaseExp(PlayerData.GetMaxExp());
        Assert.Equal((145, 145), (Stat(Stat1), Now(Stat1)));
    }

    [Fact]
    public void Standing_still_gives_a_bonus_that_goes_with_the_first_step()
    {
        PlayerData.AddStatModifier(Flat(50), calWithMod: false);
        Hold(new BonusStatOnStandStillItemEffect { BonusStat = Percent(20) });
        Enter();
        List<float> seen = [];
        foreach (float distance in (float[])[1, 0, 0, 0.5f, 0])
        {
            ActionManager.OnUpdateMoveDistance?.Invoke(distance);
            seen.Add(Now(Stat1));
        }

        Assert.Equal([50, 60, 60, 50, 60], seen);
    }

    [Fact]
    public void Living_enemies_give_a_bonus_each()
    {
        Hold(new BonusStatPerEnemyLivingItemEffect { BonusStat = Flat(2) }, new BonusStatPerEnemyLivingItemEffect { BonusStat = Flat(1) });
        Enter();
        var enemies = new[] { SpawnEnemy(), SpawnEnemy(), SpawnEnemy() };
        Assert.Equal(9, Now(Stat1));
        enemies[1].Die();
        Assert.Equal(6, Now(Stat1));
        Revive();
        Assert.Equal(6, Now(Stat1));
        enemies[0].Die();
        enemies[2].Die();
        Assert.Equal(0, Now(Stat1));
    }

    [Fact]
    public void A_stat_follows_another_one()
    {
        Hold(new BonusStatPerAnotherStatItemEffect
        {
            BonusStatType = Stat1,
            BonusStatValue = 2,
            RefStatType = Stat2,
            RefStatValue = 10,
            NotActiveMaps = [MapType.Boss],
        });
        List<float> seen = [];
        foreach (float change in (float[])[25, 4.9f, 0.1f, -5, -30])
        {
            PlayerData.AddStatModifier(new(Stat2, StatModifierType.FLAT, change), calWithMod: false);
            seen.Add(Stat(Stat1));
        }

        Assert.Equal([4, 4, 6, 4, 0], seen);

        PlayerData.AddStatModifier(new(Stat2, StatModifierType.FLAT, 25), calWithMod: false);    // 20
        Enter();
        Player.AddFlatStatValue(Stat2, 10);
        Assert.Equal((4, 6), (Stat(Stat1), Now(Stat1)));
        Revive();
        Assert.Equal((4, 4), (Stat(Stat1), Now(Stat1)));
        Leave();
        Enter(MapType.Boss);    // off here
        Assert.Equal((0, 0), (Stat(Stat1), Now(Stat1)));
        Leave();
        Enter();
        Assert.Equal((4, 4), (Stat(Stat1), Now(Stat1)));
    }

    // ---- damage ----

    [Theory]
    [InlineData(EnemyType.ELITE, 20)]
    [InlineData(EnemyType.MINIBOSS, 2)]
    public void Critical_hits_take_a_share_of_the_HP(EnemyType type, float damage)
    {
        Hold(new DealDamageOnCriticalHitItemEffect { DamagePercentNormal = 2, DamagePercentBoss = 0.2f });
        Enter();
        var enemy = SpawnEnemy(type);
        ActionManager.OnEnemyCriticalHit?.Invoke(new(Player, 10), enemy);
        Assert.Equal(damage, enemy.Taken, 3);
    }

    [Fact]
    public void Kills_evasions_and_hits_taken_strike_back()
    {
        PlayerData.AddStatModifier(Flat(40), calWithMod: false);
        Hold(new DealDamageOnEnemyDieItemEffect { PercentChance = 100, Damage = Flat(80) });
        Enter();
        var enemy = SpawnEnemy();
        ActionManager.OnKillEnemy?.Invoke(new(Player), enemy);
        Assert.Equal(80, enemy.Taken);

        Hold(new DealDamageOnEvasionItemEffect { BaseDamage = 50, AdditionalDamage = Percent(300) });
        ActionManager.OnPlayerEvasion?.Invoke(new(enemy), Player);
        ActionManager.OnPlayerEvasion?.Invoke(new(), Player);    // a trap
        Assert.Equal(80 + 170, enemy.Taken);

        Hold(new DealDamageOnTakeDamageItemEffect { Damage = Percent(50) });
        var other = SpawnEnemy();
        Hit(enemy);
        Assert.Equal((270, 20), (enemy.Taken, other.Taken));
    }

    [Fact]
    public void Healing_is_released_as_damage_once_a_second()
    {
        Hold(new DamageOfHealItemEffect { DamageMultiply = 1.5f, Radius = 6 });
        Enter();
        var near = SpawnEnemy();
        var far = SpawnEnemy();
        far.Object.Position = new(20, 0, 0);
        World.Step(0.02f);

        Clock(60);
        Player.HealCurrentHp(0.6f);
        Clock(59);
        Assert.Equal(0, near.Taken);    // healing below 1 is saved up
        Player.HealCurrentHp(11.4f);
        Clock(58.9f);
        Assert.Equal(18, near.Taken, 3);
        Clock(57);
        Player.HealCurrentHp(10);
        Clock(58);    // an endless chamber counts up
        Assert.Equal((33, 0), (near.Taken, far.Taken));
    }

    [Theory]
    [InlineData(EnemyType.BOSS, 20)]
    [InlineData(EnemyType.NORMAL, 0)]
    public void Bosses_take_more(EnemyType type, float more)
    {
        Hold(new IncreaseDamageOnBossItemEffect { DamageIncreasePercent = 20 });
        Enter();
        var enemy = SpawnEnemy(type);
        ActionManager.OnEnemyBeforeTakeDamage?.Invoke(new(Player, 100), enemy);
        Assert.Equal(more, enemy.funcModifierDamageInfos.Sum(m => m.func(new(Player, 100), enemy).damage));
    }

    // ---- HP ----

    [Fact]
    public void A_share_of_the_HP_is_lost_once_in_each_chamber()
    {
        MaxHp(100);
        Hold(new DecreaseCurrentHpOnStartGameItemEffect { HpDecreasePercent = 10 });
        Enter();
        Assert.Equal(90, Player.CurrentHp);
        Leave();
        Enter(setUps: 2);    // once more before the fight, as after the stat booster
        Assert.Equal(100, Player.CurrentHp);
        Revive();
        Assert.Equal(90, Player.CurrentHp);
    }

    [Fact]
    public void Kills_and_herbs_heal()
    {
        MaxHp(30);
        Hold(new HealOnEnemyDieItemEffect { PercentChance = 100, RefStat = new(CharacterStatType.MAX_HP, StatModifierType.PERCENT, 10) });
        Enter();
        var enemy = SpawnEnemy();
        Player.CurrentHp = 10;
        ActionManager.OnKillEnemy?.Invoke(new(Player), enemy);
        ActionManager.OnKillEnemy?.Invoke(new(Player), enemy);
        Assert.Equal(13, Player.CurrentHp);    // at most ten times a second
        PlayerData.ClearItemEffect();

        var herb = new HealOnInteractionItemEffect { HealingModifier = new(CharacterStatType.MAX_HP, StatModifierType.PERCENT, 1) };
        Hold(herb);
        Revive();
        Player.CurrentHp = 10;
        Pick(new HealingHerbInteraction());
        Assert.Equal(11, Player.CurrentHp);    // 0.3 counts as 1
        PlayerData.ItemEffects.OfType<HealOnInteractionItemEffect>().Single().AddHealingStatModifier(new(CharacterStatType.MAX_HP, StatModifierType.FLAT, 9));
        Pick(new HealingHerbInteraction());
        Assert.Equal(14, Player.CurrentHp);
    }

    [Fact]
    public void The_undying_ember_holds_death_off_for_three_seconds_of_each_chamber()
    {
        MaxHp(50);
        PlayerData.AddItem(GameDataCenter.ItemConfigDatabase.GetById("T4002")!);
        for (int i = 0; i < 2; i++)
        {
            Enter();
            Play(100);
            Player.TakeDamage(new(SpawnEnemy(), 500));
            Assert.Equal((1, false), (Player.CurrentHp, Player.isDie));
            Play(2.5f);
            Player.TakeDamage(new(SpawnEnemy(), 500));
            Assert.False(Player.isDie);
            Play(1);
            Assert.False(Player.IsPreventDead);
            Leave();
        }
    }

    [Fact]
    public void Battle_mead_works_for_twenty_seconds_of_each_chamber()
    {
        PlayerData.AddItem(GameDataCenter.ItemConfigDatabase.GetById("T4004")!);
        for (int i = 0; i < 2; i++)
        {
            Enter();
            Play(15);
            Assert.Equal(40, Now(CharacterStatType.ATTACK_SPEED));
            Play(10);
            Assert.Equal(0, Now(CharacterStatType.ATTACK_SPEED));
            Leave();
        }
    }

    // ---- coins, experience, screens ----

    [Fact]
    public void Coins_and_experience_come_with_chambers_and_pickups()
    {
        PlayerData.SetCoin(250);
        Hold(new BonusCoinOnStartChamberItemEffect { Value = 10, ModifierType = StatModifierType.PERCENT },
            new BonusExpOnStartChamberItemEffect { Value = 40, ModifierType = StatModifierType.PERCENT },
            new BonusCoinOnInteractionItemEffect { PercentChance = 100, Value = 50, ModifierType = StatModifierType.PERCENT });
        Enter(MapType.Blacksmith);
        Assert.Equal((275, 10), (PlayerData.CurrentNorseCoin, PlayerData.CurrentExp));
        Leave();
        PlayerData.SetCoin(0);
        Enter();
        Pick(new CoinInteraction { value = 6 });
        Pick(new HealingHerbInteraction { value = 6 });
        Assert.Equal(3, PlayerData.CurrentNorseCoin);
        Leave();
        Pick(new CoinInteraction { value = 6 });    // the sweep after the fight
        Assert.Equal(3, PlayerData.CurrentNorseCoin);
    }

    [Fact]
    public void Coins_and_experience_fly_to_the_player()
    {
        Hold(new ItemInteractionAttractorItemEffect());
        Enter();
        var spawner = Core.CurrentItemSpawner!;
        Assert.True(spawner.IsInstantAttract(ItemSpawner.InteractionObject.Coin) && spawner.IsInstantAttract(ItemSpawner.InteractionObject.Exp));
        Assert.False(spawner.IsInstantAttract(ItemSpawner.InteractionObject.HealingHerb));
    }

    [Fact]
    public void The_oath_keeps_augments_out_of_shop_and_smithy()
    {
        var (shop, smith) = BuildScreens();
        Hold(new NotShowAugmentItemEffect());
        Assert.True(shop.IsNotShowAugment && smith.IsNotShowAugment);
        PlayerData.ClearItemEffect();
        Assert.False(shop.IsNotShowAugment || smith.IsNotShowAugment);
    }

    [Fact]
    public void The_sheath_brings_its_sword_and_triples_it()
    {
        var (shop, _) = BuildScreens();
        Core.ItemCollector.InitializePools();
        foreach (var card in shop.UISaleItems) card.SetLock(true);
        var sheath = Core.ItemCollector.RequestItemInPoolsByItemId("T4023")!;
        PlayerData.AddItem(sheath);
        shop.SetupSaleItems();
        Assert.All(shop.UISaleItems, card => Assert.Null(card.ItemData));
        shop.UISaleItems[1].SetLock(false);
        shop.SetupSaleItems();
        Assert.Equal("T4024", shop.UISaleItems[1].ItemData?.ItemID);

        PlayerData.AddItem(sheath);    // a second sheath adds nothing
        PlayerData.AddItem((ItemConfigSO)shop.UISaleItems[1].ItemData!);
        Assert.Equal(3 * 8, Stat(CharacterStatType.PHYSICAL_DAMAGE));
        PlayerData.AddItem(Core.ItemCollector.RequestItemInPoolsByItemId("T4024")!);    // the other of two: the locked shop gave its copy back
        Assert.Equal(6 * 8, Stat(CharacterStatType.PHYSICAL_DAMAGE));
    }

    // ---- helpers ----

    static StatModifier Flat(float value) => new(Stat1, StatModifierType.FLAT, value);
    static StatModifier Percent(float value) => new(Stat1, StatModifierType.PERCENT, value);

    float Now(CharacterStatType type) => Player.GetFinalStatValue(type);
    void MaxHp(float value) => PlayerData.AddStatModifier(new(CharacterStatType.MAX_HP, StatModifierType.FLAT, value), calWithMod: false);
    void Hold(params BaseItemEffect[] effects) => PlayerData.AddItem(new() { Effects = effects });
    static void Clock(float time) => ActionManager.OnChamberTimeUpdate?.Invoke(time, 60);
    void Hit(EnemyCharacter enemy) => ActionManager.OnPlayerAfterTakeDamage?.Invoke(new(enemy, 1), Player);
    static void Pick(BaseItemInteraction pickup) => ActionManager.OnInteractItem?.Invoke(new SceneObject("Pickup").Add(pickup));

    void Enter(MapType kind = MapType.Normal, int setUps = 1)
    {
        bool isFight = kind is not (MapType.Blacksmith or MapType.Prophet);
        var place = World.Add(new SceneObject(kind.ToString()));
        if (isFight)
        {
            var fight = place.Add(new Fight(kind) { EnemySpawner = place.Add(new EnemySpawner()), ItemSpawner = place.Add(new ItemSpawner()) });
            fight.Run(fight.ItemSpawner!.CoroutineInitialize());
            chamber = fight.State;
            Run1.CurrentController = fight;
        }
        else
        {
            var visit = place.Add(new Visit(kind));
            chamber = visit.State;
            Run1.CurrentController = visit;
        }

        chamber.IsOn = true;
        for (int i = 0; i < setUps; i++) Revive();
        Toggle();
        ActionManager.OnStartChamber?.Invoke();
        if (isFight) ActionManager.OnStartGameController?.Invoke();
    }

    /// <summary>The chamber lets status effects act in each frame.</summary>
    void Play(float seconds)
    {
        for (float time = 0; time < seconds; time += 0.05f)
        {
            Player.ActiveStatus();
            World.Step(0.05f);
        }
    }

    void Leave()
    {
        chamber!.IsOn = false;
        ActionManager.OnEndChamber?.Invoke();
        if (Core.CurrentGameController != null) ActionManager.OnEndGameController?.Invoke();
        chamber.End();
        Toggle();
    }

    void Toggle()
    {
        foreach (var effect in PlayerData.ItemEffects) effect.CheckConditionAndToggleEffect();
    }

    /// <summary>Sets the character up anew, as a revival does.</summary>
    void Revive()
    {
        Player.Run(Player.Initialize(PlayerData));
        World.Run(0.1);
    }

    Target SpawnEnemy(EnemyType type = EnemyType.NORMAL)
    {
        var o = new SceneObject(type.ToString(), Layers.Enemy);
        o.Add(new Collider(Shape.Sphere(1)));
        var enemy = o.Add(new Target(type));
        World.Add(o);
        enemy.CurrentHp = 1000;
        Core.CurrentEnemySpawner?.Track(enemy);
        return enemy;
    }

    (UIShop Shop, UIBlacksmith Smith) BuildScreens()
    {
        var shop = new UIShop();
        var smith = new UIBlacksmith();
        World.Add(UICanvasManager.Build(null, new DirectUIEntry(UIKey.Shop, shop, 0), new DirectUIEntry(UIKey.Blacksmith, smith, 0)).Object);
        return (shop, smith);
    }

    static string Handlers() =>
        string.Join(", ", ActionManager.Events().Select(e => $"{e.Name} {((Delegate?)e.GetValue(null))?.GetInvocationList().Length ?? 0}"));

    sealed class Target(EnemyType type) : EnemyCharacter
    {
        public float Taken;

        public override EnemyType GetEnemyType() => type;
        public override void TakeDamage(DamageInfo damageInfo) => Taken += damageInfo.damage;
    }

    sealed class Chamber
    {
        public bool IsOn;
        public IChamberController.EndChamberAction? OnEnd;
        public void End() => OnEnd?.Invoke(default);
    }

    sealed class Fight(MapType kind) : GameController
    {
        public readonly Chamber State = new();
        public override bool IsInGameplay => State.IsOn;
        public override MapType MapType => kind;
        public override SceneObject PlayerSpawnPoint => Object;
        public override event IChamberController.EndChamberAction OnEndChamber { add => State.OnEnd += value; remove => State.OnEnd -= value; }
    }

    sealed class Visit(MapType kind) : Component, IChamberController
    {
        public readonly Chamber State = new();
        public bool IsInGameplay => State.IsOn;
        public MapType MapType => kind;
        public SceneObject PlayerSpawnPoint => Object;
        public event IChamberController.EndChamberAction OnEndChamber { add => State.OnEnd += value; remove => State.OnEnd -= value; }
        public IEnumerator<Wait> InitializeChamber(GameplayDataConfigSO gameplayData, Action<float, string>? loading) { yield break; }
        public void StartPreState() { }
        public void StartMainState() { }
        public void StartPostState() { }
    }
}
