using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;
using Kelvara.Player;

namespace Kelvara.Online;

/// <summary>Unlocks achievements during play. It keeps no record: an unlock is repeated whenever its condition holds.</summary>
public sealed class GameServiceAchievementUnlockHandler : Component
{
    bool _isPlayerHpDecreased;
    bool isRunResumed;    // if so, the flag above does not cover the whole run
    int _lastEndlessTime;
    int _killedEnemies;

    /// <summary>Whether damage that the shield took also spoils a win without damage.</summary>
    public bool isIncludeShieldDamage { get; init; }

    static bool IsEndless => GameCore.RunProgressionData is { IsEndless: true };

    /// <summary>A resumed run raises the events of its earlier chambers again. They earn nothing.</summary>
    static bool IsReplaying => GameCore.CurrentGameState == GameState.Loading;

    protected override void OnCreate()
    {
        ActionManager.OnStartGameController += BeginFight;
        ActionManager.OnEndGameController += CheckWin;
        ActionManager.OnStartChamber += BeginChamber;
        ActionManager.OnEndChamber += EndChamber;
        ActionManager.OnHpDecrease += RememberDamage;
        ActionManager.OnChamberTimeUpdate += CheckEndlessTime;
        ActionManager.OnEnemyAfterTakeDamage += CheckKill;
        ActionManager.OnTrapDamage += CheckTrap;
        ActionManager.OnPlayerDataStatChange += CheckRunStat;
        ActionManager.OnPlayerCharacterStatChange += CheckCharacterStat;
        ActionManager.OnPlayerSpectralWardenDanceStart += UnlockDance;
    }

    protected override void OnDestroy()
    {
        ActionManager.OnStartGameController -= BeginFight;
        ActionManager.OnEndGameController -= CheckWin;
        ActionManager.OnStartChamber -= BeginChamber;
        ActionManager.OnEndChamber -= EndChamber;
        ActionManager.OnHpDecrease -= RememberDamage;
        ActionManager.OnChamberTimeUpdate -= CheckEndlessTime;
        ActionManager.OnEnemyAfterTakeDamage -= CheckKill;
        ActionManager.OnTrapDamage -= CheckTrap;
        ActionManager.OnPlayerDataStatChange -= CheckRunStat;
        ActionManager.OnPlayerCharacterStatChange -= CheckCharacterStat;
        ActionManager.OnPlayerSpectralWardenDanceStart -= UnlockDance;
        if (CoreGameManager.hasInstance) StopCheckingLevel();
    }

    void BeginFight()
    {
        if (IsReplaying)
        {
            isRunResumed = true;
        }
        else if (GameCore.CurrentFloor == 1)
        {
            isRunResumed = false;
            _isPlayerHpDecreased = false;
            _killedEnemies = 0;
        }
    }

    void BeginChamber()
    {
        _lastEndlessTime = 0;
        StopCheckingLevel();    // a chamber that was left through the pause menu never ended
        GameCore.PlayerData.OnLevelUpChange += CheckLevel;
    }

    void EndChamber()
    {
        CheckLevel(pendingLevelUps: 0);
        StopCheckingLevel();
    }

    void StopCheckingLevel() => GameCore.PlayerData.OnLevelUpChange -= CheckLevel;
    void RememberDamage(float hp, float maxHp) => _isPlayerHpDecreased = true;

    void CheckWin()
    {
        // A player who gives up is not dead in the chamber, only in the result.
        var result = GameCore.PlayerData.ResultGameData;
        if (IsReplaying || GameCore.Player is not { isDie: false } || result.PlayerDead || GameCore.CurrentFloor != GameCore.MaxFloor) return;

        UnlockFrom(AchievementTables.Weapons, GameCore.AbilityManager.CurrentWeaponData?.ItemID ?? "");
        UnlockFrom(AchievementTables.Characters, GameCore.PlayerData.GetCharacterConfig()?.CharacterId ?? "");
        UnlockFrom(AchievementTables.Difficulties, GameCore.DifficultyLevel);
        bool isUndamaged = isIncludeShieldDamage || isRunResumed ? result.PlayerTakeDamage <= 0 : !_isPlayerHpDecreased;
        if (isUndamaged) OnUnlock(AchievementType.ACH_WIN_RUN_WITH_NO_DAMAGE);
        _isPlayerHpDecreased = false;
    }

    /// <summary>Sees the level from before the level-up, so a level's achievement comes with the next level or the chamber's end.</summary>
    static void CheckLevel(float pendingLevelUps) => UnlockFrom(AchievementTables.Levels, GameCore.PlayerData.CurrentLevel);

    void CheckEndlessTime(float time, float fullTime)
    {
        if (!IsEndless) return;
        int second = float.IsFinite(time) ? (int)MathF.Floor(time) : int.MinValue;
        if (second <= _lastEndlessTime) return;
        _lastEndlessTime = second;
        UnlockFrom(AchievementTables.EndlessSeconds, second);
    }

    void CheckKill(DamageInfo hit, EnemyCharacter enemy)
    {
        if (!enemy.isDie) return;
        if (IsEndless && ++_killedEnemies == AchievementTables.EndlessKills) OnUnlock(AchievementType.ACH_ENDLESS_ENEMY_KILLED_200);

        if (enemy is SurtrCharacter) OnUnlock(AchievementType.ACH_KILL_SURTR);
        else if (enemy is ChiliSpiritCharacter) OnUnlock(AchievementType.ACH_KILL_CHILI_SPIRIT);
        else if (enemy is SpicySpiderCharacter) OnUnlock(AchievementType.ACH_KILL_SPICY_SPIDER);
    }

    static void CheckTrap(BaseTrap trap, BaseCharacter victim)
    {
        if (victim is PlayerCharacter { isDie: true } && trap is GroundTrap or RockTrap) OnUnlock(AchievementType.ACH_DIE_FROM_TRAP);
    }

    static void CheckRunStat(CharacterStatType stat)
    {
        if (CoreGameManager.hasInstance) CheckStat(stat, static type => GameCore.PlayerData.GetFinalStatByType(type, isClamped: false));
    }

    static void CheckCharacterStat(CharacterStatType stat)
    {
        if (CoreGameManager.hasInstance && GameCore.Player != null) CheckStat(stat, static type => GameCore.Player!.GetFinalStatValue(type));
    }

    static void CheckStat(CharacterStatType stat, Func<CharacterStatType, float> read)
    {
        if (IsReplaying || !AchievementTables.Stats.TryGetValue(stat, out var mark) || !(read(stat) >= mark.AtLeast)) return;
        OnUnlock(mark.Achievement);

        // The save takes its highest stats at the end of a chamber, when a skill's bonus is gone. Other computers know only the save.
        var highest = GameCore.AllTimeProgressionData.HighestStats;
        highest[stat] = MathF.Max(highest.GetValueOrDefault(stat), mark.AtLeast);
    }

    static void UnlockDance() => OnUnlock(AchievementType.ACH_SPECTRAL_WARDEN_DANCE);

    static void UnlockFrom<TKey>(Dictionary<TKey, AchievementType> table, TKey key) where TKey : notnull
    {
        if (table.TryGetValue(key, out var achievement)) OnUnlock(achievement);
    }

    static void OnUnlock(AchievementType achievement)
    {
        if (IsReplaying) return;
        ActionManager.OnUnlockAchievement?.Invoke(achievement);
        if (GameServiceManager.hasInstance) GameServiceManager.Instance.UnlockAchievement(achievement);
    }
}
