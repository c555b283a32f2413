/*
 * Plays real runs with a fixed seed and checks what the game's global state holds afterwards.
 * Enter starts a run and returns once a fight is on, Hurry does the same but cuts fights short,
 * and PlayUntil lets the run play until a condition holds or its time limit passes. Tests then
 * force an event, such as a death or an expiring timer, and read the outcome through GameCore or
 * the saved record. Resuming tests dispose the first run and then continue from the same folder.
 */
using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Persistence;
using Kelvara.Presentation;
using Kelvara.Ui;

namespace Kelvara.Tests.Core;

/// <summary>Tests one chamber of a real run: its timer, the ways it can end, and what follows the player's death.</summary>
public sealed class ChamberTests : IDisposable
{
    /// <summary>
    /// A new name for each test instance keeps saves apart; a resumed run finds its record here.
    /// </summary>
    readonly string folder = Path.Combine(Path.GetTempPath(), $"kelvara-chamber-{Guid.NewGuid():N}");
    ScriptedRun? run;

    static GameController Fight => GameCore.CurrentGameController!;
    /// <summary>
    /// hasInstance is asked first because the condition is also polled while no game manager
    /// exists. The pattern is simply false when a scene manager or controller is null.
    /// </summary>
    static bool IsFighting =>
        CoreGameManager.hasInstance && GameCore is { GameplaySceneManager.GameplayStage: GameplayStage.START_GAME, CurrentGameController.IsInGameplay: true };

    public void Dispose()
    {
        run?.Dispose();
        if (Directory.Exists(folder)) Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// The default blessing leaves the player with five revivals. With 0 there are none, so a death
    /// leads straight to the revive offer or the end of the run.
    /// </summary>
    ScriptedRun Enter(float blessing = 5000)
    {
        run = ScriptedRun.New(folder, seed: 6, new(Blessing: blessing));
        Assert.True(run.PlayUntil(() => IsFighting, 60));
        return run;
    }

    /// <summary>A run whose fights are over after a second.</summary>
    ScriptedRun Hurry()
    {
        var run = Enter();
        run.AfterFrame = () =>
        {
            // Only a longer time is cut. Setting it on each frame would hold the clock at 1 and
            // the fight would not end.
            if (IsFighting && Fight.MapType != MapType.Endless && Fight.GetTime() > 1) Fight.SetTime(1);
        };
        return run;
    }

    [Fact]
    public void A_brazier_warms_who_stands_beside_it()
    {
        var run = Enter();
        var player = GameCore.Player!.Object;
        // The nearest light that is not marked important is taken as the brazier.
        var brazier = run.World.FindAll<CharacterLight>().Where(l => !l.importance).MinBy(l => Vector3.Distance(l.Object.Position, player.Position))!;
        player.Position = Maths.Flat(brazier.Object.Position) + new Vector3(0, 0, -1.5f);
        run.World.Run(0.5);
        var model = GameCore.Player.Appearance.modelObject!;
        // The player stands 1.5 to the negative z side, so light from the brazier travels towards
        // negative z. Its colour is strong in red and weak in blue, while the main lamp keeps
        // shining from above.
        Assert.True(model.SecondLamp is { Level: > 1.5f, Direction.Z: < 0, Color: { X: > 0.9f, Z: < 0.5f } });
        Assert.True(model.MainLamp is { Level: > 0.3f, Direction.Y: < 0 });
    }

    [Fact]
    public void Revivals_bring_the_player_back_where_they_fell_until_none_is_left()
    {
        var run = Enter();
        int left = Maths.WholePart(GameCore.PlayerData.GetFinalStatByType(CharacterStatType.REVIVALS, isClamped: true));
        Assert.Equal(5, left);
        for (; left > 0; left--)
        {
            var at = GameCore.Player!.Object.Position;
            float time = Fight.GetTime();
            GameCore.Player.Die();
            run.World.Run(1.5);
            // The fight clock stands still while the player is down, so a revival costs no fight
            // time.
            Assert.Equal(time, Fight.GetTime());
            Assert.False(GameCore.Player.Object.Active);
            run.World.Run(2);
            Assert.Equal(at.X, GameCore.Player.Object.Position.X, 0.5f);
            Assert.False(GameCore.Player.IsDead());
            Assert.Equal(left - 1, GameCore.PlayerData.GetFinalStatByType(CharacterStatType.REVIVALS, isClamped: true));
            // The next death has to wait until the fight is running again.
            Assert.True(run.PlayUntil(() => IsFighting, 5));
        }

        // No revival is left, so this death ends the run, and its cause must reach the report as a
        // trap.
        GameCore.Player!.Die(DamageCauseType.ROCK);
        IChamberController.ChamberEndData? report = null;
        // The report is only passed along with the event, so it is caught here. The event is
        // static, hence the handler is removed again after the end.
        ActionManager.OnEndChamberWithData += Keep;
        Assert.True(run.PlayUntil(() => ScriptedRun.IsOver, 20));
        ActionManager.OnEndChamberWithData -= Keep;
        Assert.True(report is { IsFailed: true, IsDeathByTrap: true, CanGoNextSequence: false });
        Assert.Equal(5, GameCore.PlayerData.ResultGameData.PlayerRevivalCount);
        Assert.True(ScriptedRun.Record.IsCompleted);

        void Keep(IChamberController.ChamberEndData data) => report = data;
    }

    [Fact]
    public void Each_bought_revival_costs_twice_the_one_before()
    {
        var run = Enter(blessing: 0);
        GameCore.PlayerData.SetAbilityToUseReviveOffer(true);
        // The prices 500, 1000 and 2000 leave 1500 of the 5000 added, which does not cover the
        // fourth price of 4000.
        GameCore.CurrencyData.AddFertilizer(new(5000));
        float balance = GameCore.CurrencyData.fertilizer.Value;
        foreach (int price in new[] { 500, 1000, 2000 })
        {
            GameCore.Player!.Die();
            // A time scale of 0 is the sign that the offer is open and the game is waiting for a
            // choice.
            Assert.True(run.PlayUntil(() => run.World.Time.Scale == 0, 20));
            int time = Fight.GetTime();
            run.World.Run(1);
            run.Tap("space");
            run.World.Run(1);
            // The assertion also lowers the expected balance, so each round starts from what the
            // last one left.
            Assert.Equal(balance -= price, GameCore.CurrencyData.fertilizer.Value);
            Assert.True(run.PlayUntil(() => !GameCore.Player!.IsDead(), 10));
            Assert.Equal(time, Fight.GetTime());
            Assert.False(GameCore.PlayerData.ResultGameData.PlayerDead);
            run.World.Run(0.2);
        }

        GameCore.Player!.Die();
        Assert.True(run.PlayUntil(() => run.World.Time.Scale == 0, 20));
        run.World.Run(1);
        run.Tap("space");    // 4000 is too much: the first choice is to decline
        Assert.True(run.PlayUntil(() => ScriptedRun.IsOver, 20));
        Assert.Equal(500 + 1000 + 2000, GameCore.CurrencyData.TransientSpentFertilizer);
    }

    [Fact]
    public void A_bought_revival_takes_none_of_the_players_own_also_when_the_run_is_resumed()
    {
        var run = Enter(blessing: 0);
        GameCore.PlayerData.SetAbilityToUseReviveOffer(true);
        GameCore.CurrencyData.AddFertilizer(new(5000));
        float before = Revivals();
        GameCore.Player!.Die();
        Assert.True(run.PlayUntil(() => run.World.Time.Scale == 0, 20));
        run.World.Run(1);
        run.Tap("space");
        // Both are needed: the offer has closed and time runs, and the player is alive again.
        Assert.True(run.PlayUntil(() => run.World.Time.Scale > 0 && !GameCore.Player!.IsDead(), 10));
        run.World.Run(2);
        Fight.SetTime(1);
        // The run may only be dropped once the finished chamber is in the record, as that is what
        // gets resumed.
        Assert.True(run.PlayUntil(() => ScriptedRun.Record.IsCompletedChamber, 60));
        Assert.Equal(before, Revivals());
        run.Dispose();

        // The field is replaced as well, so that Dispose closes the resumed run and not the old
        // one.
        this.run = run = ScriptedRun.Continue(folder, seed: 5);
        Assert.True(run.PlayUntil(
            () => CoreGameManager.hasInstance && GameCore.GameplaySceneManager is { GameplayStage: GameplayStage.SELECT_CHAMBER }
                && GameCore.CurrentGameState == GameState.Playing,
            60));
        // The record remembers that one revival was used, but loading must not subtract it from
        // the stat, since it was paid for.
        Assert.Equal(1, GameCore.PlayerData.ResultGameData.PlayerRevivalCount);
        Assert.Equal(before, Revivals());

        // Reads the unclamped stat, so that a value below zero would not be hidden.
        static float Revivals() => GameCore.PlayerData.GetStatByType(CharacterStatType.REVIVALS, isClamped: false);
    }

    [Fact]
    public void The_character_of_a_resumed_run_has_all_that_it_has_gained()
    {
        using (var first = Enter(blessing: 60))
        {
            Fight.SetTime(1);
            Assert.True(first.PlayUntil(() => ScriptedRun.Record.IsCompletedChamber, 60));
        }

        run = ScriptedRun.Continue(folder, seed: 5);
        Assert.True(run.PlayUntil(
            () => CoreGameManager.hasInstance && GameCore.GameplaySceneManager is { GameplayStage: GameplayStage.SELECT_CHAMBER }
                && GameCore.CurrentGameState == GameState.Playing,
            60));
        // Compares two holders of the same stat: the restored player data and the character built
        // from it in the scene. They differ if the character is set up before the gains are back.
        Assert.Equal(
            GameCore.PlayerData.GetFinalStatByType(CharacterStatType.MAX_HP, isClamped: false),
            GameCore.GameplaySceneManager!.Player!.GetFinalStatValue(CharacterStatType.MAX_HP));
    }

    [Fact]
    public void Who_leaves_in_the_slow_motion_of_a_death_finds_time_running_again()
    {
        var run = Enter(blessing: 0);
        GameCore.Player!.Die();
        run.World.Run(1);
        // Confirms that the slow motion is on at the moment of leaving; otherwise the final check
        // would prove nothing.
        Assert.Equal(0.3f, run.World.Time.Scale);
        SceneLoader.Instance.LoadScene("MainMenu");
        Assert.True(run.PlayUntil(() => GameCore.CurrentSceneManager is SceneManagerMainMenu && !SceneLoader.Instance.IsLoading, 60));
        Assert.Equal(1, run.World.Time.Scale);
    }

    [Fact]
    public void A_fight_ends_once_whoever_asks()
    {
        var run = Enter(blessing: 0);
        int ends = 0;
        ActionManager.OnEndGameController += Count;
        GameCore.Player!.Die();
        run.World.Run(0.5);
        int time = Fight.GetTime();
        // The death has already begun to end the fight. Two more requests follow, one reporting
        // success and one failure, and neither may raise the event again or change the outcome.
        Fight.HandleEndGame(default);
        Fight.HandleEndGame(new() { IsFailed = true });
        Assert.True(run.PlayUntil(() => ScriptedRun.IsOver, 20));
        ActionManager.OnEndGameController -= Count;
        Assert.Equal(1, ends);
        Assert.Equal(GameplayStage.END_RUN, GameCore.GameplaySceneManager!.GameplayStage);
        // More than 30 seconds were left, so the timer cannot have ended the fight within the 20
        // seconds waited.
        Assert.True(time > 30);

        void Count() => ends++;
    }

    [Fact]
    public void A_victory_ends_curses_and_dangers()
    {
        var run = Enter();
        var player = GameCore.Player!;
        var curse = GameDataCenter.Assets.Get<BaseStatusEffectSO>("imprison");
        // The curse would last 30 seconds and the danger 5, but only 0.1 passes before the
        // victory, so neither can have run out by itself.
        player.ApplyStatusEffect(curse, duration: 30);
        var danger = ((BaseCharacter?)null).DoSphereDamage(duration: 5, damage: 1, player.Object.Position, radius: 3);
        run.World.Run(0.1);
        Fight.HandleEndGame(default);
        Assert.False(player.IsStatusEffectActive(curse));
        Assert.True(danger.IsDone);
        var from = player.Object.Position;
        // Moving shows that the curse has let go of the player in effect and not just in the list
        // of active ones.
        run.Keys.Press("w");
        run.World.Run(0.5);
        Assert.NotEqual(from, player.Object.Position);
    }

    [Fact]
    public void Surviving_the_first_floor_pays_a_fifth_of_the_coins()
    {
        var run = Enter();
        GameCore.PlayerData.SetCoin(100);
        Fight.SetTime(1);
        float before = 0;
        // Coins can still change during the fight, so the amount on its last frame is kept. From
        // 100 coins the result would be 120.
        run.AfterFrame = () => { if (IsFighting) before = GameCore.PlayerData.CurrentNorseCoin; };
        Assert.True(run.PlayUntil(() => ScriptedRun.Record.CurrentChamberState.HasFlag(RunProgression.ChamberState.Main), 20));
        Assert.Equal(before * 1.2f, GameCore.PlayerData.CurrentNorseCoin, 0.01f);
    }

    [Fact]
    public void A_won_run_goes_on_without_end_until_death()
    {
        var run = Hurry();
        Assert.True(run.PlayUntil(() => ScriptedRun.IsOver, 2000));
        Assert.Equal(GameCore.MaxFloor, GameCore.CurrentFloor);
        run.World.Run(1);
        // The won run is reopened: the floor goes one past the last, and the record no longer
        // counts as completed.
        GameCore.GameplaySceneManager!.LoadEndless();
        Assert.True(run.PlayUntil(() => IsFighting && Fight.MapType == MapType.Endless, 60));
        Assert.Equal(GameCore.MaxFloor + 1, GameCore.CurrentFloor);
        Assert.False(ScriptedRun.Record.IsCompleted);
        float start = Fight.GetEndlessGameTime();
        // The endless clock counts up, unlike that of a normal fight, and must show the third wave
        // just after 31 seconds.
        run.PlayUntil(() => Fight.GetEndlessGameTime() > 31, 60);
        Assert.True(start < 5);
        Assert.Equal(3, Fight.GetEndlessWave());

        Fight.HandleEndGame(new() { IsFailed = true });
        Assert.True(run.PlayUntil(() => ScriptedRun.IsOver, 20));
        // The result must carry the time reached in the endless chamber, with some seconds allowed
        // for the ending.
        Assert.InRange(GameCore.PlayerData.ResultGameData.EndlessTime, 31, 40);
    }

    [Fact]
    public void Every_boss_returns_in_the_endless_chamber_and_surtr_rises_from_the_bodies()
    {
        var run = Hurry();
        Assert.True(run.PlayUntil(() => ScriptedRun.IsOver, 2000));
        run.World.Run(1);
        GameCore.GameplaySceneManager!.LoadEndless();
        Assert.True(run.PlayUntil(() => IsFighting && Fight.MapType == MapType.Endless, 60));

        // Bosses live long enough to attack; all others die at once, which keeps the test quick.
        var arrivals = new Dictionary<EnemyCharacter, double>();
        bool hasRisen = false;
        run.AfterFrame = () =>
        {
            double now = run.World.Time.Now;
            foreach (var enemy in Fight.EnemySpawner!.GetEnemyCharacterObjectsActive())
            {
                // TryAdd keeps the first sighting, so the 15 seconds run from a boss's arrival. It
                // also ensures that the lookup on the next line finds an entry.
                if (enemy is BossCharacter) arrivals.TryAdd(enemy, now);
                if (enemy is not BossCharacter || now > arrivals[enemy] + 15) enemy.TakeDamage(new DamageInfo(GameCore.Player, 1e8f));
            }

            // Has to be seen while exactly two bosses have arrived, that is, before the third one
            // appears.
            hasRisen |= arrivals.Count == 2 && run.World.Find<VFX_BossReSpawn>() is { Object.ActiveInHierarchy: true };
        };
        Assert.True(run.PlayUntil(() => arrivals.Keys.Any(boss => boss is SurtrCharacter { isDie: true }), 400));
        // Allows five more seconds for the fight to end wrongly; the check below expects it to be
        // still going on.
        run.PlayUntil(() => !IsFighting, seconds: 5);

        Assert.Equal(3, arrivals.Keys.DistinctBy(boss => boss.GetType()).Count());
        Assert.True(hasRisen);
        Assert.True(IsFighting);
        Faults.AssertNone(run.Errors);
    }

    [Fact]
    public void A_challenge_is_only_dealt_where_it_can_be_met()
    {
        var run = Enter(blessing: 0);
        // With this chance each draw is expected to yield a challenge; a null would fail the test
        // in Deal.
        run.World.Find<ObjectiveManager>()!.chance = 100;
        // Challenges are drawn at random, so 300 draws stand in for the full set that can be
        // dealt.
        HashSet<Type> Deal() => [.. Enumerable.Range(0, 300).Select(_ => ObjectiveManager.CreateObjective(null)!.Objective.GetType())];

        // The first floor has no spikes, and the player has neither a god's skill nor a revival.
        Type[] impossible = [typeof(OB_ActiveGod), typeof(OB_DontActiveGod), typeof(OB_Die), typeof(OB_TakeTrap)];
        Assert.Empty(Deal().Intersect(impossible));

        // Now the player gains a god and three of its fates, and plays on to a mini boss chamber.
        ScriptedPlayer.Bless(1);
        foreach (var fate in GodTrailsManager.GodActive()!.FateDetails.Take(3)) ActionManager.OnFateSelection?.Invoke(fate.Id);
        run.AfterFrame = () =>
        {
            if (IsFighting && Fight.GetTime() > 1) Fight.SetTime(1);
        };
        Assert.True(run.PlayUntil(() => IsFighting && Fight is { MapType: MapType.MiniBoss }, 1000));
        // The reverse of the first check: all four types must now turn up among the draws.
        Assert.Empty(impossible.Except(Deal()));
    }

    [Theory]
    [InlineData("smithy")]
    [InlineData("map")]
    [InlineData("rewards")]
    public void Only_a_ranked_run_can_be_given_up_between_fights(string where)
    {
        var run = Hurry();
        // Each place has its own way to give up, kept as a delegate so that the controller is
        // looked up when asked and not now.
        Func<bool> giveUp = where switch
        {
            "smithy" => () => GameCore.CurrentChamberController is BlacksmithController smithy && smithy.TryGiveUp(),
            "map" => () => GameCore.GameplaySceneManager!.TryGiveUpFromChamberSelection(),
            _ => () => GameCore.CurrentGameController?.TryGiveUpFromPostState() == true,
        };
        Func<bool> isThere = where switch
        {
            "smithy" => () => GameCore.CurrentChamberController is BlacksmithController { IsInGameplay: true } && !SceneLoader.Instance.IsLoading,
            "map" => () => UICanvasManager.Instance.GetUI<UIChamberSelection>(UIKey.ChamberSelection) is { IsShowing: true },
            _ => () => UICanvasManager.Instance.GetUI<UIShop>(UIKey.Shop) is { IsUIActive: true } && GameCore.CurrentGameController != null,
        };
        // Steers the run towards a smithy, which the first case needs to reach its place at all.
        run.Seeks = MapType.Blacksmith;
        Assert.True(run.PlayUntil(isThere, 600));
        // The same call is made twice in the same place with only the mode changed, so the mode
        // alone decides.
        Assert.False(giveUp());
        GameCore.CurrentGameMode = GameMode.Rank;
        Assert.True(giveUp());
        Assert.True(run.PlayUntil(() => ScriptedRun.IsOver, 20));
        Assert.True(GameCore.PlayerData.ResultGameData.PlayerDead);
        // Giving up counts as a death and as one loss in the lasting statistics.
        Assert.Equal(1, GameCore.AllTimeProgressionData.TotalLosses);
    }

    [Theory]
    [InlineData("character")]
    [InlineData("weapon")]
    [InlineData("player")]
    [InlineData("node")]
    public void A_record_that_cannot_be_rebuilt_is_refused_and_kept(string fault)
    {
        using (var run = Enter())
        {
            var record = ScriptedRun.Record;
            // Each case spoils one part of the live record, which is then saved so that the next
            // run loads it.
            if (fault == "character") record.PlayerData!.CharacterId = "PC999";
            if (fault == "weapon") record.PlayerData!.SelectedLoadoutData.weaponId = "W999";
            if (fault == "player") record.PlayerData = null;
            if (fault == "node") record.SelectedChamber[0].IndexFromLeft = 7;
            GameCore.SaveLoadSystem.SaveGame(true);
        }

        run = ScriptedRun.Continue(folder, seed: 4);
        Assert.True(run.PlayUntil(() => CoreGameManager.hasInstance && GameCore.CurrentSceneManager is SceneManagerMainMenu, 60));
        // The refusal is logged and leads to the main menu. The record must keep its chosen
        // chamber and stay unfinished, not be wiped or closed.
        Assert.Contains(run.Errors, error => error.Contains("cannot be continued"));
        Assert.Single(ScriptedRun.Record.SelectedChamber);
        Assert.False(ScriptedRun.Record.IsCompleted);
    }
}
