using Kelvara.Core;
using Kelvara.Items;
using Kelvara.Online;
using Kelvara.Persistence;
using Kelvara.Tests.Enemies;
using static Kelvara.Online.AchievementType;

namespace Kelvara.Tests.Online;

/// <summary>The achievement rules, from an event in a chamber or a number in the save to the file of the local profile.</summary>
public sealed class AchievementTests : Arena
{
    readonly TempFolder folder = new();

    public AchievementTests()
    {
        World.Machine = new() { UserFolder = folder.Path };
        var store = new PcStoreServiceObject(new LocalProfile(World, account: ""), new(), commandLine: []);
        World.Add(new SceneObject("Services") { new SceneObject("Store") { store }, new GameServiceManager { serviceObjects = [store] } });
        World.Run(seconds: 5, frame: 0.1f);
        PlayerData.SetPlayerDataStats(Enum.GetValues<CharacterStatType>().Select(type => new CharacterStat(type, StatModifierType.FLAT, 0)));
        World.Add(new SceneObject("Rules") { new GameServiceAchievementUnlockHandler() });
        Core.DifficultyLevel = DifficultyLevel.Ranking;    // earns none by itself
    }

    public override void Dispose()
    {
        base.Dispose();
        folder.Dispose();
    }

    AchievementType[] Unlocked =>
        [.. System.Text.Json.JsonSerializer.Deserialize<Dictionary<AchievementType, DateTime>>(File.ReadAllText(folder["achievements.json"]))!.Keys];

    static readonly Dictionary<AchievementType, (string Kind, string What)> rules = new()
    {
        [ACH_REACH_MAX_HEALTH_100] = ("MAX_HP", "100"),
        [ACH_REACH_MOVE_SPEED_100] = ("MOVEMENT_SPEED", "100"),
        [ACH_REACH_ATTACK_SPEED_300] = ("ATTACK_SPEED", "300"),
        [ACH_WIN_RUN_MIDGUARIAN] = ("character", "PC001"),
        [ACH_WIN_RUN_VALKYRIAN] = ("character", "PC002"),
        [ACH_WIN_RUN_MIMIR_FOLLOWER] = ("character", "PC003"),
        [ACH_WIN_RUN_VORUNDR] = ("character", "PC004"),
        [ACH_WIN_RUN_NORN_WEAVER] = ("character", "PC005"),
        [ACH_WIN_RUN_SPECTRAL_WARDEN] = ("character", "PC006"),
        [ACH_WIN_RUN_ETERNAL_KEEPER] = ("character", "PC007"),
        [ACH_WIN_RUN_PC011] = ("character", "PC011"),
        [ACH_WIN_RUN_PC013] = ("character", "PC013"),
        [ACH_WIN_RUN_PC015] = ("character", "PC015"),
        [ACH_WIN_RUN_PC016] = ("character", "PC016"),
        [ACH_WIN_RUN_PC018] = ("character", "PC018"),
        [ACH_WIN_RUN_WITH_NO_DAMAGE] = ("undamaged", ""),
        [ACH_WIN_USING_WEAPON_WARHAMMER] = ("weapon", "W001"),
        [ACH_WIN_USING_WEAPON_ELEMENTAL_SPEAR] = ("weapon", "W002"),
        [ACH_WIN_USING_WEAPON_W003] = ("weapon", "W003"),
        [ACH_WIN_USING_WEAPON_W004] = ("weapon", "W004"),
        [ACH_WIN_USING_WEAPON_BOW_AND_ARROW] = ("weapon", "W008"),
        [ACH_WIN_USING_WEAPON_YGGDRAZILL_STICK] = ("weapon", "W011"),
        [ACH_WIN_USING_WEAPON_RUNARS_VEX] = ("weapon", "W015"),
        [ACH_WIN_DIFFICULTY_NORMAL] = ("difficulty", "0"),
        [ACH_WIN_DIFFICULTY_HARD] = ("difficulty", "1"),
        [ACH_WIN_DIFFICULTY_HELL] = ("difficulty", "2"),
        [ACH_WIN_DIFFICULTY_RAGNAROK] = ("difficulty", "3"),
        [ACH_REACH_LEVEL_5] = ("level", "5"),
        [ACH_REACH_LEVEL_10] = ("level", "10"),
        [ACH_REACH_LEVEL_15] = ("level", "15"),
        [ACH_REACH_LEVEL_20] = ("level", "20"),
        [ACH_KILL_SURTR] = ("boss", "MUSP_BOSS_001"),
        [ACH_KILL_CHILI_SPIRIT] = ("boss", "MUSP_MINIBOSS_001"),
        [ACH_KILL_SPICY_SPIDER] = ("boss", "MUSP_MINIBOSS_002"),
        [ACH_DIE_FROM_TRAP] = ("trap", ""),
        [ACH_ENDLESS_SURVIVE_5_MINUTE] = ("seconds", "300"),
        [ACH_ENDLESS_SURVIVE_10_MINUTE] = ("seconds", "600"),
        [ACH_ENDLESS_SURVIVE_15_MINUTE] = ("seconds", "900"),
        [ACH_ENDLESS_ENEMY_KILLED_200] = ("kills", "200"),
        [ACH_SPECTRAL_WARDEN_DANCE] = ("dance", ""),
    };

    public static TheoryData<AchievementType> All => [.. Enum.GetValues<AchievementType>()];

    [Theory, MemberData(nameof(All))]
    public void Each_unlocks_by_its_event_and_not_before(AchievementType achievement)
    {
        var (kind, what) = rules[achievement];
        StartChamber();
        Play(kind, what, isEnough: false);
        Assert.DoesNotContain(achievement, Unlocked);
        Play(kind, what, isEnough: true);
        Assert.Contains(achievement, Unlocked);
        Assert.All(Unlocked, other => Assert.Equal(kind, rules[other].Kind));
        Assert.True(Locales.Has($"achievement.{achievement}"));
    }

    void Play(string kind, string what, bool isEnough)
    {
        int mark = (int.TryParse(what, out int number) ? number : 0) - (isEnough ? 0 : 1);
        switch (kind)
        {
            case "character":
                PlayerData.SetCharacterConfig(GameDataCenter.CharacterConfigDatabase.GetById(what));
                EndFight(isLast: isEnough);
                break;
            case "weapon":
                if (!isEnough) Core.AbilityManager.AddWeapon(GameDataCenter.WeaponConfigDatabase.GetById(what)!);
                EndFight(isLast: isEnough);
                if (isEnough) Core.AbilityManager.ClearData();
                break;
            case "difficulty":
                Core.DifficultyLevel = (DifficultyLevel)number;
                EndFight(isLast: isEnough);
                break;
            case "undamaged":
                EndFight(isLast: true, isHurt: !isEnough);
                break;
            case "level":    // a level counts when the next one is gained
                ReachLevel(mark + 1);
                break;
            case "boss":
                Hit(Spawn(what, new(9, 0, 0)), isEnough ? 1e8f : 1);
                break;
            case "trap":
                Player.isDie = isEnough;
                ActionManager.OnTrapDamage?.Invoke(GroundTrap.Build().Require<GroundTrap>(), Player);
                break;
            case "seconds":
                Core.RunProgressionData!.IsEndless = true;
                ActionManager.OnChamberTimeUpdate?.Invoke(mark + 0.9f, 0);
                break;
            case "kills":
                Core.RunProgressionData!.IsEndless = true;
                for (int i = 0; i < (isEnough ? 1 : mark); i++) Hit(Spawn(Dog, new(9, 0, 0)), 1e8f);
                break;
            case "dance":
                if (isEnough) ActionManager.OnPlayerSpectralWardenDanceStart?.Invoke();
                break;
            default:
                PlayerData.AddStatModifier(new(Enum.Parse<CharacterStatType>(kind), StatModifierType.FLAT, isEnough ? 1 : mark), calWithMod: false);
                break;
        }
    }

    void ReachLevel(int level)
    {
        for (int i = 0; i < level && PlayerData.CurrentLevel < level; i++) PlayerData.IncreaseExp(PlayerData.GetMaxExp() - PlayerData.CurrentExp);
    }

    void EndFight(bool isLast, bool isHurt = true)
    {
        Core.CurrentFloor = isLast ? Core.MaxFloor : Core.MaxFloor - 1;
        if (isHurt) ActionManager.OnHpDecrease?.Invoke(1, 2);
        EndChamber();
    }

    [Theory, MemberData(nameof(All))]
    public void Each_unlocks_from_the_save_at_the_start(AchievementType achievement)
    {
        var (kind, what) = rules[achievement];
        var save = Core.AllTimeProgressionData;
        _ = int.TryParse(what, out int mark);
        if (mark > 4) Earn(save, kind, what, mark - 1);
        GameServiceManager.Instance.Run(EarnedAchievements.Synchronise());
        Run(0.2);
        Assert.DoesNotContain(achievement, Unlocked);

        Earn(save, kind, what, mark);
        GameServiceManager.Instance.Run(EarnedAchievements.Synchronise());
        Run(0.2);
        Assert.Contains(achievement, Unlocked);
        Assert.All(Unlocked, other => Assert.Equal(kind, rules[other].Kind));
    }

    static void Earn(AllTimeProgressionData save, string kind, string what, int mark)
    {
        switch (kind)
        {
            case "character": save.WinCharacterIds["DFC002"] = [what]; break;
            case "weapon": save.WinWeaponIds["DFC001"] = [what]; break;
            case "difficulty": save.WinDifficultyIds.Add($"DFC00{what}"); break;
            case "undamaged": save.LowestDamageTaken = 0; break;
            case "level": save.HighestLevelReached = mark; break;
            case "boss": save.KilledBossIds.Add(what); break;
            case "trap": save.TotalTrapDeaths = 1; break;
            case "seconds": save.EndlessHighestSurvivalTime = mark; break;
            case "kills": save.EndlessHighestEnemiesKilled = mark; break;
            case "dance": save.HasDancedAsSpectralWarden = true; break;
            default: save.HighestStats[Enum.Parse<CharacterStatType>(kind)] = mark; break;
        }
    }

    [Fact]
    public void What_a_skill_reached_for_a_moment_stays_earned_in_the_save()
    {
        var bonus = PlayerData.AddStatModifier(new(CharacterStatType.MOVEMENT_SPEED, StatModifierType.FLAT, 100), calWithMod: false);
        PlayerData.RemoveStatModifier(bonus);
        EndFight(isLast: false);
        Assert.Equal([ACH_REACH_MOVE_SPEED_100], EarnedAchievements.Of(Core.AllTimeProgressionData));
    }

    [Fact]
    public void The_level_in_which_a_fight_ends_counts_too()
    {
        StartChamber();
        ReachLevel(5);
        Assert.Empty(Unlocked);
        EndFight(isLast: false);
        Assert.Equal([ACH_REACH_LEVEL_5], Unlocked);
    }

    [Fact]
    public void Giving_up_on_the_last_floor_is_no_win()
    {
        PlayerData.ResultGameData.PlayerDead = true;
        EndFight(isLast: true, isHurt: false);
        Assert.Empty(Unlocked);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(12, false)]
    public void A_resumed_run_earns_nothing_by_its_replay_and_is_judged_by_its_saved_damage(float damageTaken, bool isUndamaged)
    {
        PlayerData.ResultGameData.PlayerTakeDamage = damageTaken;
        Core.CurrentGameState = GameState.Loading;
        StartChamber();
        EndFight(isLast: true, isHurt: false);
        Assert.Empty(Unlocked);

        Core.CurrentGameState = GameState.Playing;
        StartChamber();
        EndFight(isLast: true, isHurt: false);
        Assert.Equal(isUndamaged, Unlocked.Contains(ACH_WIN_RUN_WITH_NO_DAMAGE));
    }
}
