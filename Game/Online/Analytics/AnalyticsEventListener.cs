using Kelvara.Core;
using Kelvara.Gods;
using Kelvara.Persistence;
using Kelvara.Player;

namespace Kelvara.Online;

/// <summary>Reports the start and end of runs, bosses, fertilizer and unlocks.</summary>
public sealed class AnalyticsEventListener : BaseAnalyticsEventListener
{
    const string Currency = "fertilizer";

    static readonly (string Prefix, string Family)[] achievementFamilies =
    [
        ("ACH_WIN_RUN_", "win_character_"),
        ("ACH_WIN_USING_", "win_weapon_"),
        ("ACH_WIN_DIFFICULTY_", "win_difficulty_"),
        ("ACH_REACH_LEVEL_", "reach_level_"),
        ("ACH_KILL_", "kill_"),
        ("ACH_ENDLESS_SURVIVE", "endless_survive_"),
    ];

    string _causeOfDeath = "";
    float _runDuration;      // the sum of the full times of the chambers that have ended
    float _floorGameTime;

    static string RunId => GameCore.RunProgressionData?.Id ?? "";

    public int GetFloor() => GameCore.CurrentFloor;
    public float GetPlayedTime() => _runDuration;

    protected override void RegisterEvent()
    {
        ActionManager.OnPlayerAfterTakeDamage += RememberCauseOfDeath;
        ActionManager.OnStartChamber += ReportChamberStart;
        ActionManager.OnEndChamberWithData += ReportChamberEnd;
        ActionManager.OnUnlockPlayerCharacter += ReportCharacter;
        ActionManager.OnUnlockGod += ReportGod;
        ActionManager.OnUnlockWeapon += ReportWeapon;
        ActionManager.OnUnlockAchievement += ReportAchievement;
        ActionManager.OnUpgradePermaStat += ReportUpgrade;
        ActionManager.OnDailyRewardFertilizer += ReportDailyReward;
    }

    protected override void UnregisterEvent()
    {
        ActionManager.OnPlayerAfterTakeDamage -= RememberCauseOfDeath;
        ActionManager.OnStartChamber -= ReportChamberStart;
        ActionManager.OnEndChamberWithData -= ReportChamberEnd;
        ActionManager.OnUnlockPlayerCharacter -= ReportCharacter;
        ActionManager.OnUnlockGod -= ReportGod;
        ActionManager.OnUnlockWeapon -= ReportWeapon;
        ActionManager.OnUnlockAchievement -= ReportAchievement;
        ActionManager.OnUpgradePermaStat -= ReportUpgrade;
        ActionManager.OnDailyRewardFertilizer -= ReportDailyReward;
    }

    // ---- runs ----

    void RememberCauseOfDeath(DamageInfo hit, PlayerCharacter player)
    {
        if (!player.isDie) return;
        _causeOfDeath = hit.character is { } attacker ? "enemy_" + attacker.CharacterName : hit.damageCauseType switch
        {
            DamageCauseType.LAVA => "lava",
            DamageCauseType.ROCK => "rock",
            DamageCauseType.TRAP => "trap",
            _ => "death",
        };
    }

    void ReportChamberStart()
    {
        if (GameCore.CurrentGameState == GameState.Loading) return;    // a resumed run replays chambers that were reported when they were played
        if (GetFloor() == 1)
        {
            var fields = new Dictionary<string, object>();
            AddLoadout(fields);
            fields["run_id"] = RunId;
            fields["stage_id"] = GetFloor();
            AddDifficulty(fields);
            Send("level_start", fields);
        }

        if (GameCore.GameplaySceneManager?.InGameMapType == MapType.Boss) Send("boss_encounter", new() { ["realm"] = GetFloor(), ["run_id"] = RunId });
        if (GameCore.CurrentGameController is { } fight) _floorGameTime = fight.GetFullGameTime();
    }

    void ReportChamberEnd(IChamberController.ChamberEndData end)
    {
        float fertilizer = GameCore.PlayerData.ResultGameData.ReceivedFertilizer.Value;
        if (fertilizer > 0)
        {
            var fields = Income((int)fertilizer, "stage_completion");
            fields["run_id"] = RunId;
            Send("earn_virtual_currency", fields);
        }

        if (!end.CanGoNextSequence || end.IsFailed) ReportRunEnd(end.IsFailed);
        if (end.BossCharacter is { } boss) ReportBossResult(boss.CharacterName, end.EndWhenBossDefeated);

        // ORDER: the reported durations do not include the chamber that has just ended.
        if (GetFloor() == 1) _runDuration = 0;
        _runDuration += _floorGameTime;
    }

    void ReportRunEnd(bool isFailed)
    {
        var fields = new Dictionary<string, object> { ["run_id"] = RunId, ["realm_reached"] = GetFloor(), ["stage_id"] = GetFloor() };
        AddLoadout(fields);
        AddDifficulty(fields);
        if (!isFailed) fields["duration_sec"] = (int)_runDuration;
        fields["result"] = isFailed ? "death" : "win";
        fields["success"] = !isFailed;
        if (isFailed && _causeOfDeath.Length > 0)
        {
            fields["cause_of_death"] = _causeOfDeath;
            _causeOfDeath = "";
        }

        Send("level_end", fields);
    }

    void ReportBossResult(string boss, bool isDefeated)
    {
        var fields = new Dictionary<string, object>
        {
            ["boss_id"] = boss,
            ["result"] = isDefeated ? "win" : "death",
            ["duration_sec"] = (int)_runDuration,
            ["run_id"] = RunId,
        };
        AddLoadout(fields);
        Send("boss_result", fields);
    }

    static void AddLoadout(Dictionary<string, object> fields)
    {
        fields["game_mode"] = GameCore.CurrentGameMode.ToString();
        fields["hero_id"] = GameCore.PlayerData.GetCharacterConfig()?.CharacterId ?? "";
        fields["weapon_id"] = GameCore.AbilityManager.CurrentWeaponData?.ItemID ?? "Unknown";
        fields["trail_id"] = GodTrailsManager.GodActive()?.GodId ?? "None";
    }

    static void AddDifficulty(Dictionary<string, object> fields)
    {
        if (GameCore.CurrentGameMode == GameMode.Rank) fields["difficulty"] = "n/a";
        else if (GameCore.CurrentGameMode == GameMode.Casual) fields["difficulty"] = GameCore.DifficultyLevel.ToString();
    }

    // ---- fertilizer and unlocks ----

    static void ReportDailyReward(int reward)
    {
        if (reward > 0) Send("earn_virtual_currency", Income(reward, "daily_login"));
    }

    static Dictionary<string, object> Income(int amount, string method) =>
        new() { ["virtual_currency_name"] = Currency, ["value"] = amount, ["method"] = method };

    static void ReportUpgrade(PermaStaItemInfo upgrade) => Send("spend_virtual_currency", new()
    {
        ["item_id"] = upgrade.Id ?? "",
        ["item_name"] = $"{upgrade.Id}_lv{upgrade.CurrentLevel}",
        ["item_category"] = "progression",
        ["virtual_currency_name"] = Currency,
        ["quantity"] = 1,
    });

    static void ReportCharacter(PlayerCharacterConfigSO character) => Send("unlock_achievement", new()
    {
        ["achievement_category"] = "hero",
        ["achievement_id"] = "hero_" + character.CharacterId,
        ["achievement_name"] = "hero_" + character.CharacterName,
    });

    static void ReportGod(string godId)
    {
        var fields = new Dictionary<string, object> { ["achievement_category"] = "trail", ["achievement_id"] = "trail_" + godId };
        if (GameDataCenter.GodsTrailsConfigDatabase.GetById(godId) is { } god) fields["achievement_name"] = god.GodName;
        Send("unlock_achievement", fields);
    }

    static void ReportWeapon(string weaponId) =>
        Send("unlock_achievement", new() { ["achievement_id"] = "weapon_" + weaponId, ["achievement_category"] = "weapon" });

    static void ReportAchievement(AchievementType achievement)
    {
        string id = achievement.ToString();
        foreach (var (prefix, family) in achievementFamilies)
        {
            if (!id.StartsWith(prefix, StringComparison.Ordinal)) continue;
            Send("unlock_achievement", new() { ["achievement_name"] = family + id[prefix.Length..].ToLowerInvariant() });
            return;
        }
    }

    static void Send(string eventName, Dictionary<string, object> fields) => Analytics?.AnalyticEvent(eventName, fields);
}
