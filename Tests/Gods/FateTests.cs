using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Gods;
using Kelvara.Presentation;
using static Kelvara.Core.CharacterStatType;

namespace Kelvara.Tests.Gods;

/// <summary>One table for each god: what a fate does in a fight, as chosen and upgraded.</summary>
public sealed class FateTests : GodArena
{
    /// <summary>One case: with a given stat and after an action, a value is read and compared for the normal and the upgraded fate.</summary>
    public sealed record Case(string Fate, (CharacterStatType Type, float Value)? Given, Action<FateTests>? When,
        Func<FateTests, float> Read, float Chosen, float Upgraded);

    static Case Follows(string fate, CharacterStatType counted, float value, CharacterStatType type, float chosen, float upgraded) =>
        new(fate, (counted, value), null, t => t.FightStat(type), chosen, upgraded);

    static Case Gains(string fate, CharacterStatType type, Action<FateTests> when, float chosen, float upgraded) =>
        new(fate, null, when, t => t.FightStat(type), chosen, upgraded);
    static Case Hurts(string fate, (CharacterStatType, float)? given, Action<FateTests> when, float chosen, float upgraded) =>
        new(fate, given, when + Land, t => t.Hurt, chosen, upgraded);

    /// <summary>A case that reads the highest bonus that the fate adds to any of ten attacks.</summary>
    static Case Strengthens(string fate, (CharacterStatType, float)? given, float chosen, float upgraded, Action<FateTests>? when = null) =>
        new(fate, given, when, t => Enumerable.Range(0, 10).Max(_ => FateManager.Attack().Sum(m => m.value)), chosen, upgraded);

    /// <summary>A case that reads what a later gain of 100 in a stat is worth.</summary>
    static Case Scales(string fate, CharacterStatType type) => new(fate, null, null, t => t.GainOfHundred(type), 110, 125);

    static Case Rouses(string fate, BuffType chosen, BuffType upgraded, CharacterStatType type, Action<FateTests> when) =>
        Gains(fate, type, when, StatOf(chosen, type), StatOf(upgraded, type));

    static readonly Case[] aegir =
    [
        Follows("Aegir01", LIFE_STEAL, 3, THORN, 25, 50),
        new("Aegir02", null, t =>
        {
            t.Player.CurrentHp = 10;
            Bounded.Until(() => t.Player.CurrentHp != 10, () => t.Evade());
        }, t => t.Player.CurrentHp, 11, 13),
        Scales("Aegir03", EVASION),
        Rouses(
            "Aegir04",
            BuffType.BerserkerIII,
            BuffType.BerserkerIV,
            ATTACK_SPEED,
            t => ActionManager.OnPlayerDashComplete?.Invoke(t.Player.PlayerController)),
        Strengthens("Aegir05", (LIFE_STEAL, 10), 230, 350),
        Strengthens("Aegir05", (LIFE_STEAL, -10), 200, 300),
        new("Aegir06", (HP_REGENERATION, 4), null, t => t.FightStat(LIFE_STEAL) + 100 * t.FightStat(HP_REGENERATION), 4, 14),
        Hurts("Aegir07", (EVASION, 10), t => t.Evade(2), 75, 250),
        new("Aegir08", null, t =>
        {
            t.EndFight();
            t.StartFight();
            t.EndFight();
        }, t => t.Stat(LIFE_STEAL), 4, 6),
        Gains("Aegir09", ATTACK_SPEED, t => t.Run(5.2), 2, 4),
        new("Aegir09", null, t =>
        {
            t.Player.IncreaseShield(50);
            t.Run(3.2);
        }, t => t.Player.CurrentHp, 97, 97),
        Gains("Aegir10", EVASION, t => Times(10, TakeHerb), 30, 50),
        Gains("Aegir11", LIFE_STEAL, t => t.Kill(50), 1, 1),
        Gains("Aegir11", EVASION, t => t.Kill(50), 0, 1),
        Gains("Aegir11", LIFE_STEAL, t =>
        {
            t.Kill(49);
            t.EndFight();
            t.StartFight();
            t.Kill();
        }, 0, 0),
        Follows("Aegir12", ARMOR, 6, LIFE_STEAL, 5, 10),
        Follows("Aegir12", ARMOR, 5, LIFE_STEAL, 0, 0),
        Follows("Aegir12", ARMOR, -1, EVASION, 5, 10),
        Follows("Aegir13", EVASION, 7, SPELL_DAMAGE, 2, 4),
        Follows("Aegir14", EVASION, 7, PHYSICAL_DAMAGE, 2, 4),
    ];

    static readonly Case[] eir =
    [
        Hurts("Eir01", (HP_REGENERATION, 10), t => FateManager.TakeDamage(t.enemy, 5), 120, 180),
        Follows("Eir02", MAX_HP, -50, THORN, 0, 0),
        Follows("Eir02", MAX_HP, -49, THORN, 500, 0),
        Follows("Eir02", MAX_HP, 1, THORN, 500, 1500),
        new("Eir03", null, t =>
        {
            t.Player.CurrentHp = 10;
            Dash(t);
            Dash(t);
        }, t => t.Player.CurrentHp, 20, 30),
        Scales("Eir04", MAX_HP),
        Hurts("Eir05", (HP_REGENERATION, 10), t => t.Run(0.5), 20, 40),
        Strengthens("Eir06", null, 100, 200),
        Rouses("Eir07", BuffType.IronSpikeI, BuffType.IronSpikeII, ARMOR, t => t.Player.HealCurrentHp(1)),
        new("Eir08", null, t => t.EndFight(), t => t.Stat(HP_REGENERATION), 2, 3),
        Hurts("Eir09", null, t => t.Run(20.3), 145, 210),
        Rouses("Eir10", BuffType.RegenerationII, BuffType.RegenerationIII, HP_REGENERATION, t =>
        {
            t.Player.CurrentHp = 29;
            AfterHit(t);
        }),
        Gains("Eir10", HP_REGENERATION, t =>
        {
            t.Player.CurrentHp = 31;
            AfterHit(t);
        }, 0, 0),
        Follows("Eir11", MAX_HP, 0, EXTRA_DAMAGE, 33, 66),
        Follows("Eir12", MAX_HP, 0, THORN, 495, 825),
        Follows("Eir13", REVIVALS, 2, THORN, 912, 1578),
        Hurts("Eir14", null, t => ActionManager.OnUseGodTrail?.Invoke(), 100, 200),
    ];

    static readonly Case[] forseti =
    [
        new("Forseti01", null, null, t => t.Shield, 25, 50),
        Hurts("Forseti02", (THORN, 10), AfterHit, 60, 115),
        Strengthens("Forseti03", null, 70, 70, t => t.Player.IncreaseShield(7)),
        new("Forseti04", null, t => t.Kill(60), t => t.Shield, 15, 20),
        Follows("Forseti05", ARMOR, 5, EXTRA_DAMAGE, 4, 10),
        Rouses("Forseti06", BuffType.BerserkerI, BuffType.BerserkerII, ATTACK_SPEED, t => ActionManager.OnShieldBreaking?.Invoke()),
        new("Forseti07", null, t =>
        {
            t.Player.CurrentHp = 24;
            AfterHit(t);
            AfterHit(t);
        }, t => t.Shield, 100, 150),
        new("Forseti08", null, t => t.Player.IncreaseShield(10), t => FateManager.DashDoDamage(1), 21, 31),
        Scales("Forseti09", ARMOR),
        Hurts("Forseti10", (ARMOR, 2), t => t.Run(4), 110, 220),
        new("Forseti11", null, t => t.Run(8.5), t => t.Shield, 10, 20),
        Follows("Forseti12", THORN, 250, MAX_HP, 102, 104),
        Follows("Forseti13", ARMOR, 3, TRAIL_ECHO, 6, 15),
        new("Forseti14", null, null, t => t.Stat(REVIVALS), 1, 2),
        new("Forseti14", null, t => Times(3, () => ActionManager.OnAfterRevival?.Invoke()), t => t.Stat(THORN) + t.Stat(ARMOR), 0, 615),
    ];

    static readonly Case[] frigg =
    [
        Scales("Frigg01", LUCK),
        Follows("Frigg02", TRAIL_ECHO, 12, THORN, 50, 100),
        Hurts("Frigg03", (LUCK, 10), t =>
        {
            for (int i = 0; i < 60 && t.Cues.Count == 0; i++) TakeHerb();
            t.Run(0.7);
        }, 120, 230),
        Rouses("Frigg04", BuffType.RegenerationI, BuffType.RegenerationII, HP_REGENERATION, t => ActionManager.OnUseGodTrail?.Invoke()),
        Gains("Frigg06", TRAIL_PRAY, t => Times(2, TakeHerb), 6, 12),
        Follows("Frigg07", LUCK, 12, EXTRA_DAMAGE, 8, 12),
        new("Frigg08", null, t =>
        {
            t.Player.CurrentHp = 10;
            t.Player.ApplyLifeSteal();
        }, t => t.Player.CurrentMana - t.Player.CurrentHp, -9, -9),
        Rouses(
            "Frigg09",
            BuffType.BerserkerV,
            BuffType.BerserkerVI,
            ATTACK_SPEED,
            t => Bounded.Until(() => t.FightStat(ATTACK_SPEED) != 0, () => FateManager.Attack())),
        Hurts("Frigg10", null, t => { for (int i = 0; i < 8 && t.Hurt == 0; i++)
        {
            t.Run(7.1);
            ActionManager.OnUpdateMoveDistance?.Invoke(1);
        } }, 777, 777),
        new("Frigg11", null, t => t.Run(3.2), t => t.Player.CurrentMana, 15, 22.5f),
        Hurts("Frigg12", (LUCK, 10), Dash, 110, 220),
        Follows("Frigg13", LUCK, 12, TRAIL_PRAY, 4, 10),
        Gains("Frigg14", TRAIL_ECHO, t => Times(3, () => ActionManager.OnUseGodTrail?.Invoke()), 9, 18),
    ];

    static readonly Case[] hodr =
    [
        Follows("Hodr01", CRIT_CHANCE, 106, CRIT_DAMAGE, 2, 4),
        Follows("Hodr01", CRIT_CHANCE, 100, CRIT_DAMAGE, 0, 0),
        Hurts("Hodr02", (CRIT_CHANCE, 10), t => Bounded.Until(() => t.Hurt != 0, () =>
        {
            t.KillCritically();
            t.Run(0.4);
        }), 130, 200),
        new("Hodr03", null, t => Bounded.Until(() => t.PlayerData.CurrentNorseCoin != 0, () => t.KillCritically()), t => t.PlayerData.CurrentNorseCoin, 1, 1),
        Hurts("Hodr04", (MOVEMENT_SPEED, 10), t => Bounded.Until(() => t.Hurt != 0, () => ActionManager.OnUpdateMoveDistance?.Invoke(12)), 230, 550),
        Scales("Hodr05", MOVEMENT_SPEED),
        Strengthens("Hodr06", (MOVEMENT_SPEED, 10), 130, 350),
        Rouses(
            "Hodr07",
            BuffType.DeadlyStrikeI,
            BuffType.DeadlyStrikeII,
            CRIT_CHANCE,
            t => ActionManager.OnPlayerDashComplete?.Invoke(t.Player.PlayerController)),
        Follows("Hodr08", MOVEMENT_SPEED, 7, EXTRA_DAMAGE, 4, 10),
        Follows("Hodr09", MOVEMENT_SPEED, 7, LIFE_STEAL, 2, 4),
        Hurts("Hodr10", (PHYSICAL_DAMAGE, 40), t =>
        {
            ActionManager.OnUpdateMoveDistance?.Invoke(1);
            t.Moves(1.3);
        }, 30, 40),
        new("Hodr11", (MOVEMENT_SPEED, 10), null, t => FateManager.DashDoDamage(5), 75, 125),
        Gains("Hodr12", CRIT_CHANCE, t => ActionManager.OnUpdateMoveDistance?.Invoke(12.5f), 1.2f, 2.4f),
        Follows("Hodr13", DASH_CHARGE, 2, MOVEMENT_SPEED, 10, 30),
        Gains("Hodr14", MOVEMENT_SPEED, t => t.Evade(2), 3, 5),
    ];

    static readonly Case[] mimir =
    [
        Scales("Mimir01", SPELL_DAMAGE),
        Hurts("Mimir02", (TRAIL_PRAY, 10), t =>
        {
            Bounded.Until(() => t.Cues.Count > 0, () => FateManager.Attack());
            t.Run(0.62);
        }, 60, 120),
        Hurts("Mimir03", (SPELL_DAMAGE, 10), t => t.Evade(2), 60, 120),
        Strengthens("Mimir04", (SPELL_DAMAGE, 10), 15, 30),
        new("Mimir05", null, t => t.EndFight(), t => t.Stat(SPELL_DAMAGE), 3, 5),
        Follows("Mimir06", TRAIL_PRAY, 25, EXTRA_DAMAGE, 6, 12),
        new("Mimir07", null, t => t.Suffer(2), t => FateManager.EnemyTakeDamage(t.enemy, 100), 102, 110),
        Follows("Mimir08", TRAIL_PRAY, 12, THORN, 30, 50),
        Hurts("Mimir09", (SPELL_DAMAGE, 10), t => t.Run(7), 60, 120),
        Hurts("Mimir10", (SPELL_DAMAGE, 10), t => t.Run(20.3), 220, 350),
        Follows("Mimir11", TRAIL_PRAY, 12, PHYSICAL_DAMAGE, 2, 4),
        Gains("Mimir12", SPELL_DAMAGE, t => t.Kill(100), 2, 2),
        new("Mimir13", null, null, t => t.Stat(EXP_GAIN_RATE), 15, 25),
        Hurts("Mimir14", (SPELL_DAMAGE, 10), Dash, 60, 130),
    ];

    static readonly Case[] njord =
    [
        Strengthens("Njord01", null, 30, 50, t =>
        {
            t.PlayerData.SetCoin(200);
            t.Run(3.1);
        }),
        new("Njord02", null, t =>
        {
            t.PlayerData.SetCoin(200);
            t.Run(1.1);
        }, t => t.PlayerData.CurrentNorseCoin, 210, 220),
        Hurts("Njord04", null, t =>
        {
            t.PlayerData.SetCoin(29);
            t.Run(20.2);
            t.PlayerData.SetCoin(50);
            t.Run(0.1);
        }, 525, 1250),
        new("Njord05", null, t => t.Kill(60), t => t.PlayerData.CurrentNorseCoin, 10, 50),
        new("Njord06", null, t =>
        {
            t.EndFight();
            t.PlayerData.SetCoin(999);
            t.StartFight();
        }, t => t.FightStat(DAMAGE_NULLIFIER), 1, 2),
        new("Njord07", null, t =>
        {
            t.EndFight();
            t.PlayerData.SetCoin(250);
            t.PlayerData.DecreaseCoin(250);
            t.StartFight();
        }, t => t.FightStat(HP_REGENERATION), 10, 20),
        Gains("Njord08", EXTRA_DAMAGE, t => t.PlayerData.DecreaseCoin(650), 4, 4),
        Gains("Njord08", EVASION, t => t.PlayerData.DecreaseCoin(650), 0, 2),
        new("Njord09", null, t =>
        {
            t.Run(9);
            FateManager.TakeDamage(t.enemy, 1);
            t.Run(9);
        }, t => t.PlayerData.CurrentNorseCoin, 0, 0),
        new("Njord09", null, t => t.Run(10.3), t => t.PlayerData.CurrentNorseCoin, 10, 20),
        new("Njord10", null, t => TakeHerb(), t => t.PlayerData.CurrentNorseCoin, 5, 20),
        new("Njord11", null, t =>
        {
            t.Player.CurrentHp = 10;
            ActionManager.OnCollectedNorseCoin?.Invoke(120);
        }, t => t.Player.CurrentHp, 30, 50),
        Hurts("Njord12", null, t =>
        {
            t.PlayerData.SetCoin(10);
            Dash(t);
            Dash(t);
        }, 220, 530),
        Rouses("Njord13", BuffType.QuickStepI, BuffType.QuickStepII, MOVEMENT_SPEED, t => ActionManager.OnCollectedNorseCoin?.Invoke(50)),
        Strengthens("Njord14", null, 125, 250, t => t.PlayerData.SetCoin(100)),
    ];

    static readonly Case[] vidar =
    [
        Scales("Vidar01", PHYSICAL_DAMAGE),
        Follows("Vidar02", IGNORE_ARMOR, 12, EXTRA_DAMAGE, 8, 12),
        Follows("Vidar03", DASH_COOLDOWN, 5, THORN, 6, 10),
        new("Vidar04", null, null, t => Enumerable.Range(0, 2000).Max(_ => FateManager.EnemyTakeDamage(t.enemy, 120)), EnemyHp, EnemyHp),
        new("Vidar05", null, t =>
        {
            t.Player.CurrentHp = 10;
            Bounded.Until(() => t.Player.CurrentHp != 10, () => ActionManager.OnKillEnemy?.Invoke(new(isIgnoreArmor: true), t.enemy));
        }, t => t.Player.CurrentHp, 11, 12),
        Hurts("Vidar06", (PHYSICAL_DAMAGE, 10), Dash, 115, 185),    // 5 of it is the wound's damage
        Hurts("Vidar07", (PHYSICAL_DAMAGE, 10), Dash, 60, 120),
        Gains("Vidar08", PHYSICAL_DAMAGE, t => Times(2, () => FateManager.TakeDamage(t.enemy, 5)), 3, 5),
        Strengthens("Vidar09", (PHYSICAL_DAMAGE, 10), 15, 30),
        Hurts("Vidar10", (PHYSICAL_DAMAGE, 10), t => t.Evade(2), 110, 170),
        new("Vidar11", (DASH_COOLDOWN, 48), t => t.EndFight(), t => t.Stat(DASH_COOLDOWN) + 1000 * t.Stat(DASH_CHARGE), 50, 1052),
        new("Vidar12", null, t => t.enemy = t.Target(6, "MUSP_MINIBOSS_001"), t => FateManager.EnemyTakeDamage(t.enemy, 1000), 1020, 1050),
        Follows("Vidar13", ARMOR, -1, CRIT_CHANCE, 10, 25),
        Follows("Vidar13", ARMOR, 0, LIFE_STEAL, 0, 0),
        Follows("Vidar14", ARMOR, -59, DAMAGE_NULLIFIER, 1, 2),
    ];

    EnemyCharacter enemy = null!;    // stands 2 from the player

    float Hurt => EnemyHp - enemy.CurrentHp;
    float Shield => MathF.Round(Player.GetShield());    // it decays
    List<string> Cues { get; } = [];

    public static TheoryData<string, int, string> All()
    {
        var rows = new TheoryData<string, int, string>();
        foreach (var (god, cases) in Tables) for (int i = 0; i < cases.Length; i++) rows.Add(god, i, cases[i].Fate);
        return rows;
    }

    static (string God, Case[] Cases)[] Tables =>
        [("Aegir", aegir), ("Eir", eir), ("Forseti", forseti), ("Frigg", frigg), ("Hodr", hodr), ("Mimir", mimir), ("Njord", njord), ("Vidar", vidar)];

    [Theory, MemberData(nameof(All))]
    public void A_fate_does_what_it_says(string god, int row, string fate)
    {
        var test = Tables.First(table => table.God == god).Cases[row];
        Assert.Equal(test.Chosen, Play(test, fate, isUpgraded: false), 0.01f);
        ResetRun();
        Assert.Equal(test.Upgraded, Play(test, fate, isUpgraded: true), 0.01f);
    }

    [Fact]
    public void A_decoy_draws_common_enemies_and_lets_them_go()
    {
        Choose("Njord03");
        StartFight();
        enemy = Target();
        var boss = Target(-3, "MUSP_MINIBOSS_001");
        Run(0.1);
        Dash(this);
        Player.Object.Position = new(0, 0, 20);
        Run(1);
        Assert.Equal(0, enemy.stateController!.GetTargetPosition().Z, 0.1f);
        Assert.Equal(20, boss.stateController!.GetTargetPosition().Z, 0.1f);
        Run(5);
        Assert.Equal(20, enemy.stateController.GetTargetPosition().Z, 0.1f);
    }

    [Fact]
    public void Interest_flies_to_the_coin_counter_wherever_the_player_is()
    {
        Player.Object.Position = new(12, 0, 8);
        var rig = World.Add(IsometricCameraController.Build());
        rig.Position += Player.Object.Position;
        var camera = World.Find<GameCamera>()!;
        Choose("Njord02");
        StartFight();
        Run(1.1);
        var coin = World.FindAll<ParabolicMovement>().First(flight => flight.IsLive);
        var end = camera.ToScreen(camera.Object.Position + coin.TargetOffset)!.Value / camera.ScreenSize;
        Assert.InRange(Vector2.Distance(end, new(0.98f, 0.93f)), 0, 0.01f);
    }

    [Fact]
    public void Herbs_collected_after_a_fight_give_nothing_in_the_next_one()
    {
        Choose("Aegir10");
        StartFight();
        EndFight();
        TakeHerb();
        StartFight();
        float before = FightStat(EVASION);
        TakeHerb();
        Assert.Equal(3, FightStat(EVASION) - before);
    }

    /// <summary>The reward screens before an endless fight open in its chamber, where the character already stands.</summary>
    [Theory]
    [InlineData("Vidar13", ARMOR, -1, CRIT_CHANCE, 25)]
    [InlineData("Eir02", MAX_HP, 20, THORN, 1500)]
    public void Rewards_taken_before_an_endless_fight_count_in_it(string fate, CharacterStatType item, float amount, CharacterStatType bonus, float expected)
    {
        StartFight();
        Choose(fate);
        Choose(fate);
        Give(item, amount);
        SafeExecution.SafeStart(Core, Player.Initialize(PlayerData));
        Run(0.1);
        Assert.Equal(expected, FightStat(bonus));
    }

    [Fact]
    public void Thorns_come_and_go_once_as_max_hp_changes_in_a_fight()
    {
        Choose("Eir02");
        StartFight();
        Player.AddStatValue(new(MAX_HP, StatModifierType.FLAT, 3));
        Assert.Equal(500, FightStat(THORN));
        Player.AddStatValue(new(MAX_HP, StatModifierType.FLAT, -60));
        Assert.Equal(0, FightStat(THORN));
    }

    [Fact]
    public void No_fate_fights_or_pays_for_a_dead_player()
    {
        foreach (string id in AllFates) ActionManager.OnFateSelection?.Invoke(id);
        PlayerData.IncreaseCoin(500);
        StartFight();
        var enemy = Target();
        Run(7);
        Assert.InRange(enemy.CurrentHp, 1, EnemyHp - 1);
        Player.Die();
        Run(1);    // What is on its way arrives.
        var before = (enemy.CurrentHp, PlayerData.CurrentNorseCoin);
        Run(21);
        Assert.Equal(before, (enemy.CurrentHp, PlayerData.CurrentNorseCoin));
    }

    [Fact]
    public void Vidar11_gives_one_more_dash()
    {
        Give(DASH_CHARGE, 1);
        Give(DASH_COOLDOWN, 49);
        Choose("Vidar11");
        StartFight();
        EndFight();
        StartFight();
        Assert.Equal(2, Player.PlayerController.DashMaxCharge);
    }

    float Play(Case test, string fate, bool isUpgraded)
    {
        void Hear(string cue, SceneObject where) => Cues.Add(cue);
        Cues.Clear();
        GodTrailsManager.OnGodFateString += Hear;
        if (test.Given is { } given) Give(given.Type, given.Value);
        Choose(fate);
        if (isUpgraded) Choose(fate);
        WithoutGodBonus(fate, isUpgraded ? 2 : 1);
        StartFight();
        enemy = Target(2.7f);
        Run(0.1);    // fates with a cooldown are not ready earlier
        test.When?.Invoke(this);
        GodTrailsManager.OnGodFateString -= Hear;
        return test.Read(this);
    }

    void WithoutGodBonus(string fate, int times)
    {
        foreach (var bonus in FateTools.GetGodTrailDataByGodType(FateTools.GetFateTypeById(IdOf(fate)))!.BonusStat)
            PlayerData.AddStatModifier(new(bonus.statType, StatModifierType.FLAT, -bonus.value / 2 * times), calWithMod: true);
    }

    void ResetRun()
    {
        Chamber.IsOn = false;
        foreach (var left in Spawner.GetEnemyCharacterObjectsActive())
        {
            Spawner.Forget(left);
            left.Object.Active = false;
        }

        PlayerData.Initialize(Character);
    }

    float GainOfHundred(CharacterStatType type)
    {
        float before = Stat(type);
        Give(type, 100);
        return Stat(type) - before;
    }

    static float StatOf(BuffType buff, CharacterStatType type) =>
        GameDataCenter.Assets.All<BuffEffectSO>().Single().GetBuffData(buff).StatModifiers.Where(m => m.statType == type).Sum(m => m.value);

    /// <summary>Waits for projectiles to land, if nothing has hit yet.</summary>
    static void Land(FateTests t)
    {
        if (t.Hurt == 0) t.Run(0.6);
    }

    void KillCritically() => ActionManager.OnKillEnemy?.Invoke(new(Player, isCriticalHit: true), enemy);

    void Suffer(int effects)
    {
        foreach (var type in new[] { FateEffectType.Bleed, FateEffectType.Poison }.Take(effects))
        {
            enemy.ApplyStatusEffect(FateManager.GetEffectSOInstance(type)!);
        }
    }

    void Moves(double seconds)
    {
        for (; seconds > 0; seconds -= 0.05)
        {
            ActionManager.OnUpdateMoveDistance?.Invoke(1);
            Run(0.05);
        }
    }

    static void Dash(FateTests t) => ActionManager.OnPlayerDashPerform?.Invoke(t.Player.PlayerController);
    static void AfterHit(FateTests t) => ActionManager.OnPlayerAfterTakeDamage?.Invoke(new(), t.Player);

    static void Times(int times, Action what)
    {
        for (int i = 0; i < times; i++) what();
    }
}
