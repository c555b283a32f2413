using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Player;
using Kelvara.Tests.Enemies;
using static Kelvara.Core.CharacterStatType;

namespace Kelvara.Tests.Player;

/// <summary>The passives of the twelve characters, in a chamber with real enemies.</summary>
public sealed class PassiveTests : Arena
{
    static readonly Dictionary<CharacterStatType, float> stats = new() { [MAX_HP] = 100, [DASH_RANGE] = 6, [DASH_DURATION] = 0.2f, [DASH_CHARGE] = 1 };

    /// <summary>The stat bonuses that each character has after ten levels.</summary>
    static readonly Dictionary<string, Dictionary<CharacterStatType, float>> afterTenLevels = new()
    {
        ["PC001"] = new() { [NORSE_COIN_GAIN_RATE] = 10, [EXP_GAIN_RATE] = 10 },
        ["PC002"] = new() { [ATTACK_RANGE] = 30 },
        ["PC003"] = new() { [SPELL_DAMAGE] = 20 },
        ["PC004"] = new() { [MAX_HP] = 130, [EXTRA_DAMAGE] = 43 },
        ["PC005"] = new() { [EVASION] = 30, [EXTRA_DAMAGE] = 10 },
        ["PC006"] = new() { [MOVEMENT_SPEED] = 10, [EXTRA_DAMAGE] = 10, [DASH_RANGE] = 16, [DASH_CHARGE] = 3 },
        ["PC007"] = new() { [LUCK] = 50 },
        ["PC011"] = new()
        {
            [DAMAGE_NULLIFIER] = 2,
            [MAX_HP] = 111,
            [ARMOR] = 11,
            [EXTRA_DAMAGE] = 11,
            [ATTACK_SPEED] = 22,
            [EVASION] = 22,
            [MOVEMENT_SPEED] = 11,
        },
        ["PC013"] = new() { [PICKUP_RANGE] = 10 },
        ["PC015"] = new() { [PHYSICAL_DAMAGE] = 20 },
        ["PC016"] = new() { [ATTACK_SPEED] = 50 },
        ["PC018"] = new() { [THORN] = 1000 },
    };

    public static TheoryData<string> Characters => [.. afterTenLevels.Keys];

    protected override PlayerCharacterConfigSO Character => new() { CharacterStats = List() };

    static CharacterStat[] List(params (CharacterStatType Type, float Value)[] changes)
    {
        var values = new Dictionary<CharacterStatType, float>(stats);
        foreach (var (type, value) in changes) values[type] = value;
        return [.. Enum.GetValues<CharacterStatType>().Select(type => new CharacterStat(type, StatModifierType.FLAT, values.GetValueOrDefault(type)))];
    }

    void Choose(string id, params (CharacterStatType, float)[] changes)
    {
        PlayerData.Initialize(GameDataCenter.CharacterConfigDatabase.GetById(id)! with
        {
            CharacterStats = List(changes),
            ModificationStats = [],
            CustomStatBounds = [],
        });
        NextChamber();
    }

    void NextChamber()
    {
        SafeExecution.SafeStart(Core, Player.Initialize(PlayerData));
        Run(0.1);
    }

    void LevelUp(int levels)
    {
        for (int i = 0; i < levels; i++) PlayerData.TriggerLevelUpEvent();
    }

    /// <summary>Revives the player as the chamber does.</summary>
    void Revive()
    {
        Player.Die();
        PlayerData.TriggerSpecialEffectEvent(SpecialEffectTriggerEvent.WhenRevived);
        NextChamber();
        ActionManager.OnAfterRevival?.Invoke();
    }

    [Theory, MemberData(nameof(Characters))]
    public void A_passive_grows_with_levels_through_chambers_and_a_revival(string id)
    {
        Choose(id);
        LevelUp(4);
        Spawn(Dog, new(4, 0, 0));
        Run(4);
        NextChamber();
        LevelUp(6);
        Run(0.5);
        Revive();

        var expected = new Dictionary<CharacterStatType, float>(stats);
        foreach (var (type, value) in afterTenLevels[id]) expected[type] = value;
        foreach (var type in Enum.GetValues<CharacterStatType>())
        {
            float value = expected.GetValueOrDefault(type);
            Assert.True(
                value == Stat(type) && value == Player.GetFinalStatValue(type),
                $"{type}: {value}, but {Stat(type)} for the run and {Player.GetFinalStatValue(type)} in the chamber");
        }

        PlayerData.Initialize(Character);    // the first character's passive must no longer apply
        LevelUp(5);
        Assert.All(Enum.GetValues<CharacterStatType>(), type => Assert.Equal(stats.GetValueOrDefault(type), Stat(type)));
    }

    [Fact]
    public void A_bonus_follows_its_stat_both_ways_in_the_running_chamber()
    {
        Choose("PC004");
        Assert.Equal(33, Player.GetFinalStatValue(EXTRA_DAMAGE));
        Player.AddFlatStatValue(MAX_HP, 2);
        Assert.Equal(34, Player.GetFinalStatValue(EXTRA_DAMAGE));
        Player.AddFlatStatValue(MAX_HP, -3);
        Assert.Equal(33, Player.GetFinalStatValue(EXTRA_DAMAGE));
        Player.AddFlatStatValue(MAX_HP, -200);
        Assert.Equal(0, Player.GetFinalStatValue(EXTRA_DAMAGE));
        Assert.Equal(33, Stat(EXTRA_DAMAGE));
    }

    [Fact]
    public void Rockets_fly_only_while_the_player_stands_still()
    {
        Choose("PC013", (SPELL_DAMAGE, 250));
        var enemy = Spawn(Dog, new(9, 0, 0));
        var hits = new List<float>();
        ActionManager.OnEnemyBeforeTakeDamage += Note;
        ActionManager.OnPlayerStandStill!.Invoke(Player.PlayerController);
        Run(2.9);
        ActionManager.OnPlayerStartMoving!.Invoke(Player.PlayerController);
        ActionManager.OnPlayerStandStill.Invoke(Player.PlayerController);
        Run(2.9);
        Assert.Empty(hits);
        Keep(enemy);
        Run(2.8);
        Player.Die();
        Run(4);
        Assert.Equal(Enumerable.Repeat(520f, 7), hits);
        ActionManager.OnEnemyBeforeTakeDamage -= Note;

        void Note(DamageInfo hit, EnemyCharacter who) => hits.Add(hit.damage);
    }

    [Fact]
    public void Every_third_attack_lashes_until_the_burst_is_over()
    {
        Choose("PC016", (PHYSICAL_DAMAGE, 10), (SPELL_DAMAGE, 20));
        var enemy = Spawn(Dog, new(9, 0, 0));
        Keep(enemy);
        Attack(2);
        Assert.Empty(Whips);
        Attack(1);
        Run(0.3);
        Assert.Single(Whips);
        Assert.Equal(3, enemy.GetStatus<PoisonEffectSO>()!.Duration);
        Assert.Equal(3, enemy.GetStatus<BleedEffectSO>()!.Duration, 0.1f);
        for (int i = 0; i < 20; i++)
        {
            Attack(1);
            Run(0.04);
        }

        Assert.Equal(5, Whips.Length);
        Run(1.3);
        Assert.Empty(Whips);
        Player.Die();
        Attack(3);
        Run(0.3);
        Assert.Empty(Whips);

        void Attack(int times)
        {
            for (int i = 0; i < times; i++)
            {
                ActionManager.OnAttack!.Invoke(
                    World.Find<PoisonWhip>() ?? new PoisonWhip { damageCollider = null!, whips = null!, poisonEffect = null });
            }
        }
    }

    [Fact]
    public void A_poisoned_enemy_takes_a_twentieth_more()
    {
        Choose("PC016");
        var enemy = Spawn(Behemoth, new(9, 0, 0));
        Keep(enemy);
        enemy.SetStatValue(ARMOR, 0);
        Hit(enemy, 200);
        Assert.Equal(200, enemy.EffectiveDamage);
        enemy.ApplyStatusEffect(GameDataCenter.Assets.Get<BaseStatusEffectSO>("poison"));
        Hit(enemy, 200);
        Assert.Equal(210, enemy.EffectiveDamage);
    }

    [Fact]
    public void The_wolf_puts_his_strength_into_dashes()
    {
        Choose("PC015", (PHYSICAL_DAMAGE, 20));
        var hit = new DashDamageInfo(Spawn(Dog, new(9, 0, 0)), new DamageInfo(Player, 100, knockback: 3));
        ActionManager.OnCalculateDashDamage!.Invoke(hit);
        Assert.Equal((160, 13, null), (hit.DamageInfo.damage, hit.DamageInfo.knockback, hit.DamageInfo.character));
    }

    [Fact]
    public void A_shield_after_a_hit_comes_at_most_every_five_seconds()
    {
        Choose("PC018", (MAX_HP, 100000));
        float shield = 0;
        var times = new List<double>();
        for (int i = 0; i < 600; i++)
        {
            Player.SetStatValue(SHIELD, shield = 0);
            Player.TakeDamage(new DamageInfo(damage: 1, isGiveInvulnerability: false));
            if (Player.GetFinalStatValue(SHIELD) > shield) times.Add(World.Time.Now);
            Run(0.1);
        }

        Assert.InRange(times.Count, 5, 12);
        Assert.All(times.Zip(times.Skip(1)), pair => Assert.True(pair.Second - pair.First >= 4.9));
    }

    PoisonWhip[] Whips => [.. World.FindAll<PoisonWhip>().Where(w => w.Object.ActiveInHierarchy)];

    static void Keep(EnemyCharacter enemy)
    {
        enemy.SetStatValue(MAX_HP, 1e6f);
        enemy.CurrentHp = 1e6f;
    }
}
