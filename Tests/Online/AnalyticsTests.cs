using System.Text.Json.Nodes;
using Kelvara.Core;
using Kelvara.Online;

namespace Kelvara.Tests.Online;

/// <summary>What real runs write into the analytics files.</summary>
public sealed class AnalyticsTests : IDisposable
{
    readonly TempFolder folder = new();

    public void Dispose() => folder.Dispose();

    List<JsonNode> Events(string file = "app") =>
        File.Exists(folder[$"analytics/{file}.jsonl"]) ? [.. File.ReadLines(folder[$"analytics/{file}.jsonl"]).Select(line => JsonNode.Parse(line)!)] : [];

    List<string> Names(string file = "app") => Events(file).ConvertAll(line => $"{line["event"]}");

    /// <summary>Returns the fields of the last event with this name, in their order.</summary>
    string Fields(string name, params string[] except) => string.Join(' ',
        Events().Last(line => $"{line["event"]}" == name)["fields"]!.AsObject().Where(field => !except.Contains(field.Key))
            .Select(field => $"{field.Key}={field.Value}"));

    ScriptedRun Begin(bool hasConsent, float blessing)
    {
        var run = ScriptedRun.New(folder.Path, seed: 3, new(Weapon: "W008", Difficulty: DifficultyLevel.Hard, Blessing: blessing));
        run.Player.FightSeconds = 2;
        Assert.True(run.PlayUntil(() => CoreGameManager.hasInstance && GameCore.CurrentGameState == GameState.Playing, seconds: 10));
        GameCore.GeneralData.IsConsentAllowed = hasConsent;
        return run;
    }

    [Fact]
    public void A_won_run_writes_its_events_in_order_and_resuming_it_writes_none()
    {
        static bool IsOnMap() => GameCore.CurrentGameState == GameState.Playing
            && GameCore.GameplaySceneManager is { GameplayStage: GameplayStage.SELECT_CHAMBER }
            && ScriptedRun.Record is { IsCompletedChamber: true, CurrentFloor: >= 2 };
        using (var run = Begin(hasConsent: true, blessing: 5000)) Assert.True(run.PlayUntil(IsOnMap, seconds: 200));

        int floors;
        var before = Names();
        using (var run = ScriptedRun.Continue(folder.Path, seed: 4))
        {
            Assert.True(run.PlayUntil(() => CoreGameManager.hasInstance && IsOnMap(), seconds: 30));
            Assert.Equal([.. before, "login"], Names());

            run.Player.FightSeconds = 2;
            run.AfterFrame = () => run.World.Find<Kelvara.Enemies.SurtrCharacter>()?.TakeDamage(new DamageInfo(GameCore.Player, 1e7f));
            Assert.True(run.PlayUntil(() =>
            {
                run.Player.FightSeconds = GameCore.CurrentFloor < GameCore.MaxFloor ? 2 : null;
                return ScriptedRun.IsOver;
            }, seconds: 2000));
            floors = GameCore.MaxFloor;
        }

        var names = Names();
        Assert.Equal(
            ["login", "level_start", "login", "boss_encounter", "level_end", "boss_result"],
            names.Where(name => name is not ("earn_virtual_currency" or "unlock_achievement")));
        Assert.Equal("earn_virtual_currency", names[names.IndexOf("level_end") - 1]);
        Assert.Equal(names.Where(name => name != "login").Select(name => name.Replace('_', ':')), Names("game").Where(name => name != "store_user:country"));

        const string Loadout = "game_mode=Casual hero_id=PC001 weapon_id=W008 trail_id=G01";
        Assert.Equal($"{Loadout} stage_id=1 difficulty=Hard", Fields("level_start", except: "run_id"));
        Assert.Equal(
            $"realm_reached={floors} stage_id={floors} {Loadout} difficulty=Hard result=win success=true",
            Fields("level_end", "run_id", "duration_sec"));
        Assert.Equal($"boss_id=Surtr result=win {Loadout}", Fields("boss_result", "run_id", "duration_sec"));
        var achievements = Events().Select(line => $"{line["fields"]?["achievement_name"]}").ToHashSet();
        Assert.Superset(
            new HashSet<string> { "kill_surtr", "win_weapon_weapon_bow_and_arrow", "win_character_midguarian", "win_difficulty_hard" },
            achievements);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_lost_run_names_its_cause_and_without_consent_nothing_passes(bool hasConsent)
    {
        using var run = Begin(hasConsent, blessing: 0);
        Assert.True(run.PlayUntil(() => GameCore.GameplaySceneManager is { GameplayStage: GameplayStage.START_GAME }, seconds: 30));
        run.Player.IsIdle = true;
        run.Player.FightSeconds = null;
        run.AfterFrame = () => GameCore.Player?.TakeDamage(new DamageInfo(damage: 1e6f, damageCauseType: DamageCauseType.LAVA));
        Assert.True(run.PlayUntil(() => ScriptedRun.IsOver, seconds: 30));

        if (hasConsent) Assert.EndsWith("result=death success=false cause_of_death=lava", Fields("level_end"));
        else Assert.Equal(["login"], Names().Concat(Names("game").Where(name => name != "store_user:country")));
    }

    [Fact]
    public void Fertilizer_and_unlocks_outside_a_run_are_reported()
    {
        using var run = Begin(hasConsent: true, blessing: 0);
        ActionManager.OnDailyRewardFertilizer?.Invoke(200);
        Assert.Equal("virtual_currency_name=fertilizer value=200 method=daily_login", Fields("earn_virtual_currency"));
        ActionManager.OnUpgradePermaStat?.Invoke(new("PMS001", 3));
        Assert.StartsWith("item_id=PMS001 item_name=PMS001_lv3 ", Fields("spend_virtual_currency"));
        ActionManager.OnUnlockGod?.Invoke("NOBODY");
        Assert.Equal("achievement_category=trail achievement_id=trail_NOBODY", Fields("unlock_achievement"));
        ActionManager.OnUnlockAchievement?.Invoke(AchievementType.ACH_ENDLESS_SURVIVE_5_MINUTE);
        ActionManager.OnUnlockAchievement?.Invoke(AchievementType.ACH_ENDLESS_ENEMY_KILLED_200);    // has no event
        Assert.Equal("achievement_name=endless_survive__5_minute", Fields("unlock_achievement"));
    }

    [Fact]
    public void The_file_stays_bounded_and_a_failure_is_one_warning()
    {
        using var log = Log.Record();
        var file = new AnalyticsFile(folder["analytics/app.jsonl"], new Clock());
        for (int i = 0; i < 200; i++) file.Write($"event_{i}", new Dictionary<string, object> { ["text"] = new string('x', 10_000) });
        Assert.Equal("event_199", Names()[^1]);
        Assert.InRange(Directory.GetFiles(folder["analytics"]).Sum(path => new FileInfo(path).Length), 1, 2 * AnalyticsFile.MaxBytes);

        var blocked = new AnalyticsFile(folder["analytics/app.jsonl/inside a file"], new Clock());
        blocked.Write("one", fields: null);
        blocked.Write("two", fields: null);
        Assert.Single(log.Warnings);
    }
}
