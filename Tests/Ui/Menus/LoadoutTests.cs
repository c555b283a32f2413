using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Ui;
using static Kelvara.Ui.UICharacterSelectionV2;

namespace Kelvara.Tests.Ui;

public sealed class LoadoutTests
{
    static UICharacterSelectionV2 Screen => ((SceneManagerCharSelection)GameCore.CurrentSceneManager!).UI;
    static UIDifficultySelection Difficulty => UICanvasManager.Instance.GetUI<UIDifficultySelection>(UIKey.DifficultySelection)!;

    /// <summary>Starts the game at the loadout's list of characters, as if opened from the main menu.</summary>
    static TestGame Start(string? like = null, Action<TestGame>? before = null)
    {
        var game = new TestGame(like);
        game.Arrive("MainMenu");
        game.Tap("enter", "enter");
        before?.Invoke(game);
        game.DoubleClick(game.Find("menu.newGame"));
        game.Arrive("CharacterSelection");
        return game;
    }

    static void ToDifficulty(TestGame game)
    {
        Bounded.Until(() => !Screen.IsShowing, () => game.Tap("c"));
        game.Until(() => Difficulty is { IsShowing: true } screen && screen.Buttons[0].Button.Interactable);
    }

    static (float, float, int, float, int) Counts() =>
        (GameCore.PlayerData.CurrentNorseCoin,
            GameCore.PlayerData.GetStatByType(CharacterStatType.MAX_HP, isClamped: false),
            GameCore.PlayerData.ItemEffects.Count,
            GameCore.PlayerData.GetStatByType(CharacterStatType.PHYSICAL_DAMAGE, isClamped: false),
            GameCore.PlayerData.ResultGameData.EnemyKilledData.GetTotalKilledData());

    [Theory]
    [InlineData("c", "space")]
    [InlineData("space", "space")]
    [InlineData("select", "buttonSouth")]
    [InlineData("buttonSouth", "buttonSouth")]
    public void A_run_is_chosen_and_started_by_keys_or_pad_alone(string onwards, string submit)
    {
        using var game = Start();
        var device = submit == "space" ? game.Keys : game.Pad;
        Assert.Equal(SelectionStep.ChooseCharacter, Screen.CurrentStep);
        for (int step = 0; step < 3; step++)
        {
            device.Tap(onwards);
            game.Run(0.5);
        }

        game.Until(() => Difficulty is { IsShowing: true } screen && game.Selected == screen.Buttons[0].Button && screen.Buttons[0].Button.Interactable);
        game.Tap("a");
        Assert.Same(Difficulty.Buttons[0].Button, game.Selected);    // Back lies below it, not to its left.
        device.Tap(submit);
        game.Run(0.5);
        using var again = new TestGame(game.Folder);
        again.Arrive("MainMenu");
        var saved = GameCore.RunProgressionData!;
        Assert.Equal(
            (false, DifficultyLevel.Normal, 0, "PC001"),
            (saved.IsCompleted, saved.DifficultyLevel, saved.CurrentFloor, saved.PlayerData!.CharacterId));
    }

    [Fact]
    public void Going_back_and_forth_doubles_nothing()
    {
        using var game = Start(before: static _ => GameCore.PermaStatData.StatList.AddRange([new("PMS001", 5), new("PMS002", 3), new("PMS005", 2)]));
        ToDifficulty(game);
        var once = Counts();
        for (int i = 0; i < 2; i++)
        {
            game.Tap("escape");
            game.Until(() => Screen.IsShowing);
            Assert.Equal(SelectionStep.ChooseGodTrail, Screen.CurrentStep);
            ToDifficulty(game);
        }

        Assert.Equal(once, Counts());
        game.World.Run(0.1);
        var enemy = new SceneObject("Enemy").Add(new Kelvara.Enemies.EnemyCharacter { enemyId = "TEST" });
        game.World.Add(enemy.Object);
        ActionManager.OnKillEnemy?.Invoke(default, enemy);
        Assert.Equal(once.Item5 + 1, Counts().Item5);
    }

    [Fact]
    public void Back_leads_step_by_step_to_the_menu_and_a_double_click_loads_it_once()
    {
        using var game = Start();
        game.Tap("c", "c");
        Assert.Equal(SelectionStep.ChooseGodTrail, Screen.CurrentStep);
        game.Tap("escape");
        Assert.Equal(SelectionStep.ChooseWeapon, Screen.CurrentStep);
        game.Tap("escape");
        Assert.Equal(SelectionStep.ChooseCharacter, Screen.CurrentStep);
        int loads = 0;
        game.World.Scenes.OnActiveChanged += _ => loads++;
        game.DoubleClick(game.Find("menu.back"));
        game.Arrive("MainMenu");
        game.Run(1);
        Assert.Equal(1, loads);
    }

    [Fact]
    public void A_double_click_leads_on_or_back_by_one_step()
    {
        using var game = Start();
        game.DoubleClick(game.Find("general.continue"));
        Assert.Equal(SelectionStep.ChooseWeapon, Screen.CurrentStep);
        game.Run(0.5);
        game.DoubleClick(game.Find("menu.back"));
        Assert.Equal(SelectionStep.ChooseCharacter, Screen.CurrentStep);
        game.Run(0.5);
        Assert.True(Screen.IsShowing);
    }

    [Fact]
    public void Upgrades_and_shop_lie_over_the_loadout_and_lead_back_to_it()
    {
        using var game = Start(before: static _ => GameCore.CurrencyData.AddFertilizer(new(100)));
        for (int i = 0; i < 2; i++)
        {
            game.DoubleClick(game.Find("menu.upgrades"));
            game.Run(0.5);
            game.DoubleClick(Screen.UpgradePermaPanel.FertilizerButton);
            game.Until(() => UICanvasManager.Instance.GetUI<UIGameShop>(UIKey.GameShop) is { IsShowing: true });
            game.Tap("c");    // no screen handles the key
            game.Tap("escape");
            Assert.True(Screen.UpgradePermaPanel.IsShowing);
            game.Tap("c");
            Assert.Equal((false, true, SelectionStep.ChooseCharacter), (Screen.UpgradePermaPanel.IsShowing, Screen.IsShowing, Screen.CurrentStep));
        }

        game.Tap("c");
        Assert.Equal(SelectionStep.ChooseWeapon, Screen.CurrentStep);
        game.Run(1);
        game.Click(Screen.FertilizerButton);
        game.Until(() => UICanvasManager.Instance.GetUI<UIGameShop>(UIKey.GameShop) is { IsShowing: true });
        game.Run(1);
        game.Tap("escape");
        game.Until(() => Screen.IsShowing);
        Assert.Equal(SelectionStep.ChooseWeapon, Screen.CurrentStep);
    }

    [Fact]
    public void What_has_a_price_is_unlocked_by_holding_and_paid_once()
    {
        using var game = Start(before: static _ => GameCore.CurrencyData.AddFertilizer(new(1000)));
        int saves = 0;
        GameCore.SaveLoadSystem.OnSaved += _ => saves++;
        var slot = Screen.ElementSelectionPanel.Slots[1];    // for 300
        Assert.True(slot.IsLock);

        game.Hold(slot, 0.6);
        Assert.Equal((true, 1000f, 0), (slot.IsLock, GameCore.CurrencyData.fertilizer.Value, saves));
        game.Hold(slot, 1.5);
        game.Hold(slot, 1.5);
        Assert.Equal((false, 700f, 1), (slot.IsLock, GameCore.CurrencyData.fertilizer.Value, saves));
        Assert.Equal(("PC002", "PC002"), (Screen.ElementSelectionPanel.SelectedCharacter!.Id, game.World.Preferences.GetString(RecentLoadout.CharacterKey)));
        Assert.DoesNotContain(game.World.FindAll<UILoadoutInformationPanel>(), panel => panel.Object.ActiveInHierarchy && panel.IsLockedShown);

        game.Hold(Screen.ElementSelectionPanel.Slots[6], 1.5);    // for 1200
        Assert.Equal((700f, "PC002"), (GameCore.CurrencyData.fertilizer.Value, Screen.ElementSelectionPanel.SelectedCharacter!.Id));
    }

    [Fact]
    public void The_tooltip_of_a_locked_slot_names_a_key_only_while_that_key_unlocks_it()
    {
        using var game = Start();
        KeyHint Key() => game.World.FindAll<UIUnlockInfoPanel>().Single(static panel => panel.IsShown).Object.GetInChildren<KeyHint>().Single();

        game.Point(Screen.ElementSelectionPanel.Slots[1]);
        game.Run(0.5);
        Assert.False(Key().Visible);    // The key would submit the character that is selected.

        game.Tap("d", "d", "a");
        Assert.Same(Screen.ElementSelectionPanel.Slots[1].Area, game.Selected);
        Assert.True(Key().Visible);
    }

    [Fact]
    public void A_remembered_choice_that_is_gone_or_locked_falls_back_to_the_first()
    {
        using var game = Start(before: static game =>
        {
            game.World.Preferences.Set(RecentLoadout.CharacterKey, "PC999");
            game.World.Preferences.Set(RecentLoadout.WeaponKey, "W015");
        });
        Assert.Equal("PC001", Screen.ElementSelectionPanel.SelectedCharacter!.Id);
        game.Tap("c");
        Assert.Equal(("W001", "W015"), (Screen.ElementSelectionPanel.SelectedWeapon!.Id, game.World.Preferences.GetString(RecentLoadout.WeaponKey)));
    }

    [Fact]
    public void A_ranked_run_starts_from_the_summary_and_leaves_the_saved_run_alone()
    {
        using var game = Start();
        ToDifficulty(game);
        game.Tap("space");
        game.Until(() => game.Scene == "Muspelheim");
        GameCore.CurrentGameMode = GameMode.Rank;
        SceneLoader.Instance.LoadScene("Ranking");
        game.Arrive("Ranking");
        SceneLoader.Instance.LoadScene("CharacterSelection");
        game.Arrive("CharacterSelection");
        Assert.Equal(SelectionStep.ShowSummary, Screen.CurrentStep);
        Assert.Contains("Ready for the fire?", game.World.FindAll<Text>().Select(text => text.Value));
        game.Tap("c");
        game.Until(() => game.Scene == "Muspelheim");
        Assert.Equal((DifficultyLevel.Ranking, false), (GameCore.DifficultyLevel, GameCore.SaveLoadSystem.TempRunProgression!.IsCompleted));
    }

    [Fact]
    public void A_difficulty_opens_after_a_win_and_any_number_of_clicks_start_one_run()
    {
        using var game = Start(before: static _ => GameCore.AllTimeProgressionData.WinDifficultyIds.UnionWith(["DFC000", "DFC001"]));
        var celebrated = new List<DifficultyLevel>();
        Difficulty.OnDifficultyUnlock += celebrated.Add;
        int submitted = 0;
        Difficulty.OnDifficultySelect += _ => submitted++;
        ToDifficulty(game);
        Assert.Equal([DifficultyLevel.Normal, DifficultyLevel.Hard, DifficultyLevel.Hell], celebrated);
        Assert.Same(Difficulty.Buttons[2].Button, game.Selected);

        game.DoubleClick(Difficulty.Buttons[3].Button);    // this difficulty is locked
        Assert.Equal(0, submitted);
        int runs = 0;
        game.World.Scenes.Register("Muspelheim", _ => runs++);
        game.DoubleClick(Difficulty.Buttons[1].Button);
        game.Until(() => game.Scene == "Muspelheim");
        game.Run(3);
        Assert.Equal((1, 1, DifficultyLevel.Hard), (submitted, runs, GameCore.DifficultyLevel));
    }

    [Fact]
    public void All_difficulties_are_visible_after_an_unlock_animation_was_left()
    {
        using var game = Start();
        Bounded.Until(() => !Screen.IsShowing, () => game.Tap("c"));
        game.Until(() => Difficulty is { IsShowing: true });
        game.Tap("escape");
        game.Until(() => Screen.IsShowing);
        ToDifficulty(game);
        Assert.All(Difficulty.Buttons, static button => Assert.Equal(1, button.Alpha));
    }

    [Fact]
    public void The_model_turns_with_the_pointer_and_rests_with_it()
    {
        using var game = Start();
        var stand = game.World.FindAll<ShowroomStand>().Single(s => s.Current == "pc001").Object;
        var middle = new Vector2(960, 540);
        float start = Angle();
        game.Mouse.Set("position", middle);
        game.Run(0.1);
        game.Mouse.Press("leftButton");
        for (int i = 1; i <= 10; i++)
        {
            game.Mouse.Set("position", middle + new Vector2(i * 8, 0));
            game.Mouse.Set("delta", new Vector2(8, 0));
            game.World.Step(1 / 60f);
        }

        float turned = Maths.DeltaAngle(start, Angle());
        Assert.InRange(turned, -140, -30);    // the model's front follows the mouse
        game.Run(0.5);
        Assert.Equal(turned, Maths.DeltaAngle(start, Angle()), 0.01f);

        float Angle() => Maths.Yaw(stand.Forward);
    }

    [Fact]
    public void The_ghost_dances_when_he_is_turned_back_and_forth()
    {
        using var game = Start(before: static _ => GameCore.UnlockedContentData.CharacterIds.Add("PC006"));
        game.DoubleClick(Screen.ElementSelectionPanel.Slots[5]);
        int started = 0, finished = 0;
        ActionManager.OnPlayerSpectralWardenDanceStart += () => started++;
        ActionManager.OnPlayerSpectralWardenDanceFinish += () => finished++;
        Shake();
        Assert.Equal((1, 0, true), (started, finished, GameCore.AllTimeProgressionData.HasDancedAsSpectralWarden));
        game.Run(1);
        Assert.Equal((1, 1f), (finished, Screen.Alpha));

        Shake();
        game.Click(Screen.ElementSelectionPanel.Slots[0]);
        Assert.Equal((2, 2), (started, finished));    // the next character does not get his music

        void Shake()
        {
            for (int i = 0; i < 6; i++)
            {
                string key = i % 2 == 0 ? "q" : "e";
                game.Keys.Press(key);
                game.Run(0.25);
                game.Keys.Release(key);
            }
        }
    }

    [Fact]
    public void One_page_can_take_the_place_of_the_steps()
    {
        using var game = new TestGame(scene: "LoadoutPage");
        game.Arrive("LoadoutPage");
        GameCore.UnlockedContentData.WeaponIds.Add("W002");
        game.Tap("2", "s", "enter");    // the menu, its second button: the list shows weapons
        game.Tap("1", "d", "enter");    // the list, its second slot
        Assert.Equal("W002", RecentLoadout.Weapon.ItemID);
        game.Tap("c");
        Assert.Equal("W002", GameCore.AbilityManager.ActiveAbility.Single().ItemID);
    }
}
