using Kelvara.Core;
using Kelvara.DebugTools;
using Kelvara.Engine.Ui;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Ui;

namespace Kelvara.Tests;

/// <summary>Clicks the debug panel and the fertilizer cheat in the real game.</summary>
public sealed class DebugPanelTests
{
    [Fact]
    public void The_commands_of_a_fight_act_on_it()
    {
        using var game = StartFight();
        var player = GameCore.Player!;
        Assert.DoesNotContain("Add Coin", Captions(game));

        Click(game, "Immune");
        Assert.True(player.IsOnImmuneMode);
        Click(game, "Attack");
        Assert.False(player.WieldingWeapons!.IsAttacking);
        Click(game, "Fill Mana");
        Assert.True(player.CurrentMana >= 100);
        Click(game, "Time 999");
        Assert.Equal(999, GameCore.CurrentGameController!.GetTime());
        Click(game, "AutoGod");
        Assert.True(GodTrailsManager.instance!.IsAutoGod);

        foreach (int speed in (int[])[2, 3, 4, 1])
        {
            Click(game, "Speed x");
            Assert.Equal(speed, game.World.Time.Scale);
        }

        Click(game, "Stat 100");
        (string Caption, CharacterStatType Type)[] stats =
        [
            ("HP", CharacterStatType.MAX_HP), ("REGEN", CharacterStatType.HP_REGENERATION), ("AT_SPEED", CharacterStatType.ATTACK_SPEED),
            ("AT_RANGE", CharacterStatType.ATTACK_RANGE), ("PHYSICAL", CharacterStatType.PHYSICAL_DAMAGE),
            ("SPELL", CharacterStatType.SPELL_DAMAGE), ("PICKUP", CharacterStatType.PICKUP_RANGE),
        ];
        foreach (var (caption, type) in stats)
        {
            float before = player.GetFinalStatValue(type);
            Click(game, caption);
            Assert.Equal(before + 100, player.GetFinalStatValue(type), precision: 2);
        }

        Click(game, "Close Stat");
        Assert.DoesNotContain("HP", Captions(game));
        Click(game, "GainEXP");
        Assert.True(GameCore.PlayerData.CurrentLevel > 1);

        GameCore.CurrentFloor = 5;    // no rocks fall on earlier floors
        Click(game, "Rock x10");
        game.Until(() => game.World.FindAll<RockTrap>().Count(rock => rock.Object.Active) >= 5, atMost: 2);
        Click(game, "Rock Spam");
        Click(game, "Stop Rock");
        Click(game, "Rock Spam");
        Click(game, "Time 0");
        game.Until(() => !QuickDebugController.IsStartGameplay() && !Captions(game).Contains("Stop Rock"));
    }

    [Fact]
    public void The_commands_between_fights_give_coins_fates_and_augments()
    {
        using var game = StartFight();
        Click(game, "Time 0");
        game.Until(() => UICanvasManager.Instance.GetUI<UIShop>(UIKey.Shop) is { IsShowing: true }, atMost: 40);

        float coins = GameCore.PlayerData.CurrentNorseCoin;
        Click(game, "Add Coin");
        Assert.Equal(coins + 10000, GameCore.PlayerData.CurrentNorseCoin);
        Click(game, "All Fate");
        Assert.Equal(GodTrailsManager.GodActive()!.FateDetails.Count, FateManager.GetAllFateCount());

        Click(game, "Augment Menu");
        Click(game, "Get Augment");
        var free = GameCore.ItemCollector.GetWeaponAugmentFollowWeaponInPools(GameCore.AbilityManager.CurrentWeaponData!);    // the shop holds one
        string taken = $"{free[5].Number:D2}", other = $"{free[0].Number:D2}";
        Click(game, taken);
        Assert.Equal(free[5].ItemID, Assert.Single(GameCore.AbilityManager.ActiveAugment).ItemID);
        Assert.DoesNotContain(taken, Captions(game));
        Assert.Contains(other, Captions(game));
        Click(game, "Close Augment");
        Assert.DoesNotContain(other, Captions(game));
        Assert.Empty(GameCore.AbilityManager.CurrentAugmentStorage);
    }

    [Fact]
    public void The_grid_has_no_holes_and_the_panel_stays_open_at_the_next_start()
    {
        string folder = Directory.CreateTempSubdirectory("kelvara-panel-").FullName;
        using (var game = new TestGame(scene: "BlackRoom", inFolder: folder))
        {
            game.Arrive("BlackRoom");
            game.Tap("f3");
            Assert.Equal(["Stat 100"], Captions(game));
            Click(game, "Stat 100");
            Click(game, "HP");    // there is no run to act on
            QuickDebugController.AddCustom("HP", static () => true, static () => { });
            QuickDebugController.AddCustom("Ninth", static () => true, static () => { });
            game.Run(0.1);

            Assert.Equal(["Close Stat", "HP", "Ninth"], Captions(game)[6..]);
            var buttons = Buttons(game);
            Assert.True(Vector2.Distance(new(192 * 5.9f, 1080 - 27), buttons[4].CanvasCentre) < 1);
            Assert.True(Vector2.Distance(new(192 * 1.1f, 1080 - 81), buttons[8].CanvasCentre) < 1);
            game.World.Preferences.Flush();
        }

        using var again = new TestGame(like: folder, scene: "BlackRoom");
        Directory.Delete(folder, recursive: true);
        again.Arrive("BlackRoom");
        Assert.NotEmpty(Captions(again));
        again.Tap("f3");
        Assert.Empty(Captions(again));
    }

    [Theory]
    [InlineData(0, 300)]
    [InlineData(5, 0)]
    public void The_fertilizer_cheat_pays_only_within_five_seconds(float secondsWaited, float expected)
    {
        using var game = OpenFertilizerPage(isDevelopmentBuild: true);
        Click(game, "+100");    // taps before the start do not count
        Click(game, "Start cheat");
        for (int i = 0; i < 3; i++) Click(game, "+100");
        game.Run(secondsWaited);
        Click(game, "Finish");

        GameCore.SaveLoadSystem.LoadGame();
        Assert.Equal(expected, GameCore.CurrencyData.fertilizer.Value);
        Assert.Equal(expected, GameCore.AllTimeProgressionData.TotalFertilizerReceived.Value);
    }

    [Fact]
    public void A_published_game_has_no_panel_and_no_cheat()
    {
        using var game = OpenFertilizerPage(isDevelopmentBuild: false);
        game.Tap("f3", "f4");

        Assert.Null(QuickDebugController.instance);
        Assert.False(DebugController.hasInstance);
        Assert.Empty(game.World.FindAll<DebugButton>());
        Assert.Empty(game.World.FindAll<CheatFertilizer>());
        Assert.DoesNotContain(game.World.FindAll<Text>(), text => text.Value.Contains("Player Take Damage"));
        Assert.False(game.World.Preferences.Has("kqc"));
    }

    static TestGame StartFight()
    {
        var game = new TestGame(scene: "QuickRun");
        game.Until(static () => CoreGameManager.hasInstance && QuickDebugController.IsStartGameplay());
        game.Tap("f3");
        return game;
    }

    static TestGame OpenFertilizerPage(bool isDevelopmentBuild)
    {
        var game = new TestGame(scene: GameScenes.MainMenu, isDevelopmentBuild: isDevelopmentBuild);
        game.Arrive(GameScenes.MainMenu);
        UICanvasManager.Instance.EnsureUI<UIGameShop>(UIKey.GameShop, static shop => shop!.Show());
        game.Run(1);
        return game;
    }

    static List<DebugButton> Buttons(TestGame game) => [.. game.World.FindAll<DebugButton>().Where(static button => button.Object.ActiveInHierarchy)];

    static List<string> Captions(TestGame game) => Buttons(game).ConvertAll(static button => button.Caption);

    static void Click(TestGame game, string caption) => game.Click(Assert.Single(Buttons(game), button => button.Caption == caption));
}
