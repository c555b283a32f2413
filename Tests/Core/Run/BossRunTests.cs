/*
 * Plays the boss chamber in a ScriptedRun, with a temporary folder for its files, and checks how a
 * run ends. PlayUntil moves the game on until a condition holds or the time is up, and AfterFrame
 * is where a test deals damage, presses keys or saves between frames. MeetBoss and Kill are the
 * shortcuts of the tests that care only about what follows the fight. Each run is disposed at the
 * end of its test, before Dispose deletes the folder.
 */
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Persistence;
using Kelvara.Ui;

namespace Kelvara.Tests.Core;

/// <summary>The last chamber of a run, from its loading to the victory.</summary>
public sealed class BossRunTests : IDisposable
{
    readonly string folder = Path.Combine(Path.GetTempPath(), $"kelvara-test-{Guid.NewGuid():N}");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Theory]
    [InlineData("spider", "Spicy Spider")]
    [InlineData("spirit", "Chili Spirit")]
    [InlineData("surtr", "Surtr")]
    public void Who_beats_the_last_boss_wins_the_run(string room, string name)
    {
        Action<Scene> build = room switch { "spider" => BossRoomScene.BuildSpider, "spirit" => BossRoomScene.BuildSpirit, _ => BossRoomScene.BuildSurtr };
        using var run = new ScriptedRun(seed: 3, folder, "BossRoom", build);
        var told = new List<string>();
        bool isWon = false;
        BossCharacter? boss = null;
        float offMiddle = 0;    // degrees between the camera's direction and the victor, at the end of the banner
        // Only an end that is caused by the boss's defeat counts as won; a failed run or another
        // kind of end leaves or sets this to false.
        Action<IChamberController.ChamberEndData> end = data => isWon = data is { IsFailed: false, EndWhenBossDefeated: true };
        Action play = () => told.Add("comic"), stop = () => told.Add("end of the comic"), start = () => told.Add("fight");
        ActionManager.OnEndChamberWithData += end;
        ActionManager.OnComicPlay += play;
        ActionManager.OnComicStop += stop;
        ActionManager.OnStartChamber += start;

        Assert.True(run.PlayUntil(() => (boss = run.World.Find<BossCharacter>()) is { Object.ActiveInHierarchy: true }, seconds: 60));
        // Surtr is introduced by a comic, which has to be over before the fight starts. The other
        // bosses start the fight at once.
        Assert.Equal(room == "surtr" ? ["comic", "end of the comic", "fight"] : ["fight"], told);
        Assert.Equal(name, boss!.CharacterName);
        run.AfterFrame = () =>
        {
            if (boss is { isDie: false })
            {
                // Each frame takes 1/1500 of the boss's full health past its armour, so the fight
                // lasts a while but ends within about 1500 frames of damage, however the player
                // does.
                boss.TakeDamage(new DamageInfo(GameCore.Player, boss.GetFinalStatValue(CharacterStatType.MAX_HP) / 1500, isIgnoreArmor: true));
            }
            else if (UICanvasManager.Instance.GetUI<UIGameEnd>(UIKey.GameEnd) is { IsShowing: true })
            {
                // The dot product of two unit vectors is the cosine of the angle between them. The
                // value is overwritten in every frame of the banner, so the last one remains for
                // the check below.
                var camera = run.World.Single<Drawables>().Camera!.Object;
                var victor = Maths.Normalize(GameCore.Player!.HeadPosition - camera.Position);
                offMiddle = MathF.Acos(Vector3.Dot(camera.Forward, victor)) * 180 / MathF.PI;
            }
        };
        Assert.True(run.PlayUntil(() => ScriptedRun.IsOver, seconds: 150));
        Assert.True(isWon);
        if (room == "surtr") Assert.InRange(offMiddle, 0, 10);
        Assert.True(GameCore.Player!.PlayerDieVolume!.volume is { Saturation: >= 1, Exposure: >= 1 }, "a victory keeps its colour and light");
        // Either screen may follow the victory, so the first one to show ends the wait.
        Assert.True(run.PlayUntil(
            () => UICanvasManager.Instance.GetUI<UIGameProgress>(UIKey.GameProgress) is { IsShowing: true }
                || UICanvasManager.Instance.GetUI<UIGameResult>(UIKey.GameResult) is { IsShowing: true },
            seconds: 10));
        ActionManager.OnEndChamberWithData -= end;
        Faults.AssertNone(run.Errors);
    }

    [Fact]
    public void A_boss_who_dies_with_the_player_is_beaten_after_a_bought_revival()
    {
        using var run = new ScriptedRun(seed: 3, folder, "BossRoom", BossRoomScene.BuildSpider);
        var boss = MeetBoss(run);
        var core = GameCore;
        // The player can afford a revival and is allowed the offer, but has no free revivals left,
        // so that only a bought one can bring them back.
        core.CurrencyData.AddFertilizer(new(500));
        core.PlayerData.SetAbilityToUseReviveOffer(true);
        core.PlayerData.ClearStatModifier(CharacterStatType.REVIVALS);
        bool isBossBeaten = false;
        ActionManager.OnEndChamberWithData += data => isBossBeaten = data is { IsFailed: false, EndWhenBossDefeated: true };

        // The order matters: the player is already dead when the boss falls half a second later,
        // and the victory must still count once the revival is paid for.
        core.Player!.Die();
        run.World.Run(seconds: 0.5);
        Kill(boss);
        // Enter is pressed after each frame, which accepts the offer whenever it comes up.
        run.AfterFrame = () => run.Player.Press("enter");
        Assert.True(run.PlayUntil(() => ScriptedRun.IsOver, seconds: 40));
        Assert.Equal((true, 1), (isBossBeaten, core.PlayerData.ResultGameData.PlayerRevivalBought));
    }

    /// <summary>The program may end after any frame, and saves once more when it does.</summary>
    [Fact]
    public void No_save_counts_a_victory_that_can_be_won_again()
    {
        using var run = new ScriptedRun(seed: 3, folder, "BossRoom", BossRoomScene.BuildSpider);
        Kill(MeetBoss(run));
        var saves = GameCore.SaveLoadSystem;
        var seen = new List<string>();
        // Each save is noted as the wins it counts and the state of its run. A save with a win and
        // an open run would let the player win the same run again.
        saves.OnSaved += data =>
        {
            var record = data.RunProgressionData;
            string state = record.IsCompleted ? "closed" : record.IsEndless ? $"endless on floor {record.CurrentFloor}" : "open";
            seen.Add($"{data.AllTimeProgressionData.TotalWins} wins, {state}");
        };
        // From the moment the run is over, the game is saved after every frame, to catch any state
        // in between.
        run.AfterFrame = () =>
        {
            if (ScriptedRun.IsOver) saves.SaveGame(false);
        };
        // The wait goes on until the fertilizer has been banked as well, since the steps of the
        // ending are spread over several frames.
        Assert.True(run.PlayUntil(
            () => UICanvasManager.Instance.GetUI<UIGameProgress>(UIKey.GameProgress) != null && ScriptedRun.Record.BankedFertilizer > 0,
            seconds: 40));

        GameCore.GameplaySceneManager!.LoadEndless();
        // The endless run must be saved without a chamber state, or the finished boss chamber
        // would be taken up again.
        Assert.Equal(RunProgression.ChamberState.None, saves.GetCurrentGameData().RunProgressionData.CurrentChamberState);
        // Distinct keeps the first of each state in order of appearance, so the list shows every
        // state that was saved, and an unexpected one fails the test.
        Assert.Equal(["0 wins, open", "1 wins, closed", $"1 wins, endless on floor {GameCore.MaxFloor + 1}"], seen.Distinct());
    }

    static BossCharacter MeetBoss(ScriptedRun run)
    {
        Assert.True(run.PlayUntil(() => run.World.Find<BossCharacter>() != null, seconds: 60));
        // The condition never holds, so this simply plays six seconds more to let the boss's
        // entrance pass. Its result is false by design and is not checked.
        run.PlayUntil(() => false, seconds: 6);
        return run.World.Find<BossCharacter>()!;
    }

    static void Kill(BossCharacter boss)
    {
        // Ten times the current health, past the armour, kills in one blow.
        boss.TakeDamage(new DamageInfo(GameCore.Player, boss.CurrentHp * 10, isIgnoreArmor: true));
        Assert.True(boss.isDie);
    }
}
