using System.Diagnostics;
using System.Runtime.CompilerServices;
using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Online;
using Kelvara.Persistence;
using Kelvara.Ui;

namespace Kelvara.Tests;

/// <summary>What a player does in and around the ranking screen of a whole game.</summary>
public static class RankedGame
{
    public static GameData Save => CoreGameManager.Instance.SaveLoadSystem.GetCurrentGameData();

    /// <summary>A new player who has won on Normal and now opens the ranking screen for the first time.</summary>
    public static TestGame StartNew(TestServer? server)
    {
        var game = new TestGame(scene: "Ranking");
        if (server != null) File.Copy(server.SettingsFile, Path.Combine(game.Folder, ServiceSettings.FileName));
        game.ArriveAtBoard();
        Save.AllTimeProgressionData.WinDifficultyIds.Add(DifficultyConfig.GenerateId(DifficultyLevel.Normal));
        return game;
    }

    /// <summary>Starts the game from a folder that <see cref="Close"/> left, at the ranking screen.</summary>
    public static TestGame StartFrom(string folder)
    {
        var game = new TestGame(like: folder, scene: "Ranking");
        game.ArriveAtBoard();
        return game;
    }

    /// <summary>Runs in a second process: a game that stays connected until the test kills it.</summary>
    public static void StayOnline(string folder)
    {
        using var game = new TestGame(like: folder);
        game.WaitFor(static () => false);
    }

    extension(TestGame game)
    {
        public UIRanking Board => game.World.Find<UIRanking>()!;

        /// <summary>Keeps the player's folder as it is at this moment, as if the game had been killed.</summary>
        public void Close(string keptIn)
        {
            foreach (string file in Directory.GetFiles(game.Folder, "*", SearchOption.AllDirectories))
            {
                SafeFile.Write(Path.Combine(keptIn, Path.GetRelativePath(game.Folder, file)), File.ReadAllBytes(file));
            }
        }

        /// <summary>Plays on while the network takes its real time.</summary>
        public void WaitFor(Func<bool> condition, [CallerArgumentExpression(nameof(condition))] string text = "")
        {
            for (var waited = Stopwatch.StartNew(); !condition(); Task.Delay(5).Wait())
            {
                if (waited.Elapsed.TotalSeconds > 60) throw new TimeoutException($"'{text}' did not come true.");
                game.World.Step(1 / 60f);
            }
        }

        public void ArriveAtBoard()
        {
            game.Arrive("Ranking");
            game.WaitFor(static () => !LeaderboardFetcher.Instance.isLoading);
        }

        public void Click(Element at)
        {
            game.Hold(at, seconds: 0.05);
            game.Run(0.5);
        }

        public void Press(string textId) => game.Click(game.Find(textId));

        /// <summary>Fills in the open name form with mouse and keyboard.</summary>
        public void EnterName(string name, string? flag = null)
        {
            var form = game.Board.PlayerNameInput;
            if (flag != null)
            {
                game.Press("ranked.chooseFlag");
                var slot = game.World.FindAll<UISlotButton>().Single(button => button.GetSlotData()?.SlotDisplayImage?.EndsWith("_" + flag) == true);
                slot.Object.GetInParents<ScrollView>()!.Reveal(slot);
                game.Click(slot);
                game.Tap("c");
            }

            var field = (InputField)form.First!;
            game.Click(field);
            field.Value = "";
            form.Canvas!.Events.Input.Typed = name;
            game.Run(0.1);
            game.Tap("enter", "enter");
        }

        /// <summary>From the ranking screen through the loadout into a fight, up to so many kills.</summary>
        void BeginRankedRun(int kills)
        {
            game.Press("general.continue");
            game.Arrive("CharacterSelection");
            game.Tap("c");
            game.Until(() => game.Scene != "CharacterSelection");

            var player = new ScriptedPlayer(game.Keys);
            Bounded.Until(() => GameCore.PlayerData.ResultGameData.EnemyKilledData.GetTotalKilledData() >= kills, () =>
            {
                player.Act();
                game.World.Step(1 / 30f);
            });
            player.Rest();
        }

        /// <summary>Wins a ranked run on its first floor and then survives so many seconds in the endless chamber.</summary>
        public void WinRankedRunAndGoOn(float seconds, Action beforeDeath)
        {
            game.BeginRankedRun(kills: 2);
            GameCore.MaxFloor = GameCore.CurrentFloor;
            GameCore.CurrentGameController!.HandleEndGame(new());
            UIGameResult? result = null;
            Bounded.Until(() => (result = game.World.Find<UIGameResult>()) is { IsShowing: true }, () => game.Tap("space"));
            game.Run(2);    // the result fades in, and then ignores input for a second
            game.Press("general.goOnEndless");
            game.Until(() => GameCore.CurrentGameController is { MapType: MapType.Endless, IsInGameplay: true } fight && fight.GetEndlessGameTime() > seconds);
            beforeDeath();
            GameCore.Player!.Die();
            Bounded.Until(() => result is { IsShowing: true }, () => game.Tap("space"));
        }

        /// <summary>Gives a ranked run up after some kills. Returns the kills.</summary>
        public int PlayRankedRun(int atLeastKills, Action? whilePaused = null)
        {
            var core = CoreGameManager.Instance;
            game.BeginRankedRun(atLeastKills);
            game.Tap("escape");
            whilePaused?.Invoke();
            game.Press("general.giveUp");
            game.Press("general.confirm");
            game.Until(() => RankingSender.Instance.LoadRankingSession()?.matchId == core.RunProgressionData!.Id);
            return core.PlayerData.ResultGameData.EnemyKilledData.GetTotalKilledData();
        }

        /// <summary>The names and scores that the open ranking screen lists under kills.</summary>
        public List<(string Name, string Score)> KillRows()
        {
            game.Click(game.Board.Categories.Tabs[(int)RankType.Kill]);
            return [.. game.Board.LeaderBoard.ShownRows.Select(row => (row.PlayerName, row.ScoreText))];
        }
    }
}
