using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Online;
using Kelvara.Ui;

namespace Kelvara.Tests.Ui;

public sealed class MainMenuTests
{
    static UICanvasManager Screens => UICanvasManager.Instance;
    static UIOptionMenu Options => Screens.GetUI<UIOptionMenu>(UIKey.OptionMenu)!;

    static TestGame StartAtMenu(string? like = null)
    {
        var game = new TestGame(like);
        game.Arrive("MainMenu");
        return game;
    }

    /// <summary>Starts the game with the first-start questions already answered.</summary>
    static TestGame StartAsKnownPlayer()
    {
        var game = StartAtMenu();
        game.Tap("enter", "enter");
        return game;
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_new_player_answers_by_keys_or_pad_alone_and_only_once(bool withPad)
    {
        using var game = StartAtMenu();
        var general = CoreGameManager.Instance.GeneralData;
        game.Until(() => game.Selected is TextButton { Key: "general.continue" });
        Submit(game);
        Assert.Equal((true, false), (general.IsDefaultLanguageSelected, general.IsConsentFormSubmitted));
        if (withPad) game.Push(-1, 0); else game.Tap("a");
        Submit(game);
        Assert.Equal((true, false), (general.IsConsentFormSubmitted, general.IsConsentAllowed));
        Assert.Same(game.Find("menu.newGame"), game.Selected);

        using var again = StartAtMenu(game.Folder);
        Submit(again);      // shows where the keys begin
        Submit(again);
        again.Arrive("CharacterSelection");

        void Submit(TestGame where)
        {
            if (withPad) where.PressPad("buttonSouth"); else where.Tap("enter");
        }
    }

    [Fact]
    public void The_keys_of_one_slow_frame_count_in_the_order_in_which_they_came()
    {
        using var game = StartAtMenu();
        game.Tap("enter");
        game.Keys.Tap("leftArrow");    // from "Allow" to "No, thanks"
        game.Keys.Tap("enter");
        game.World.Step(0.2f);
        game.Run(0.5);
        var general = CoreGameManager.Instance.GeneralData;
        Assert.Equal((true, false), (general.IsConsentFormSubmitted, general.IsConsentAllowed));
    }

    [Fact]
    public void A_double_click_starts_one_run()
    {
        using var game = StartAsKnownPlayer();
        int loads = 0;
        game.World.Scenes.Register("CharacterSelection", _ => loads++);
        game.DoubleClick(game.Find("menu.newGame"));
        game.Arrive("CharacterSelection");
        game.Run(3);
        Assert.Equal(1, loads);
    }

    [Fact]
    public void The_menu_greets_the_player_by_a_new_name()
    {
        using var game = StartAsKnownPlayer();
        game.Until(GameServiceManager.Instance.IsGameServerValid);
        GameCore.SaveLoadSystem.GetCurrentGameData().PlayerName = "Sigrun";
        game.Click(game.Find("menu.newGame"));
        game.Arrive("CharacterSelection");
        game.Tap("escape");
        game.Arrive("MainMenu");
        Assert.Contains(game.World.FindAll<Text>(), static text => text.Value == "Welcome, Sigrun");
    }

    [Fact]
    public void A_run_that_the_cloud_brings_after_the_click_is_not_cleared_by_the_loadout()
    {
        using var game = StartAsKnownPlayer();
        game.Click(game.Find("menu.newGame"));
        GameCore.SaveLoadSystem.LoadGameFromJson("""{ "RunProgressionData": { "IsCompleted": false } }""");
        game.Arrive("CharacterSelection");
        game.Tap("escape");
        game.Arrive("MainMenu");
        Assert.False(GameCore.RunProgressionData!.IsCompleted);
    }

    [Fact]
    public void Keys_lead_on_from_a_clicked_news_card()
    {
        using var game = StartAsKnownPlayer();
        game.Hold(game.Find("menu.news_run_title"), seconds: 0.1);
        game.Tap("s");
        Assert.Same(game.Find("menu.newGame"), game.Selected);
    }

    [Fact]
    public void Escape_closes_the_language_list_of_the_first_question_and_nothing_else()
    {
        using var game = StartAtMenu();
        var list = game.World.Find<UIDropdown>()!;
        list.Open();
        game.Tap("escape");
        Assert.Equal((false, false), (list.IsOpen, Options.IsShowing));
    }

    [Fact]
    public void A_gift_code_can_be_typed_at_once_and_one_escape_leaves_its_page()
    {
        using var game = StartAsKnownPlayer();
        ServiceSettings.Current = new() { ApiUrl = "https://api.example" };    // gift codes need a server
        game.Tap("w", "enter");
        game.Run(0.5);
        ((Button)game.Find("menu.giftCode")).OnSubmit();
        game.Run(0.5);
        Screens.Canvas.Events.Input.Typed = "wasd";
        game.Tap("downArrow");
        Assert.Equal("wasd", game.World.Find<InputField>()!.Value);
        Assert.False(game.World.Input.IsTyping);

        Screens.Canvas.Events.Select(game.World.Find<InputField>());
        game.Tap("escape");
        Assert.True(Options.MenuOptions.IsShowing);
    }

    [Fact]
    public void The_loadout_takes_no_input_under_the_loading_screen()
    {
        using var game = StartAsKnownPlayer();
        game.Keys.Tap("enter");
        game.Until(() => game.World.Find<UICharacterSelectionV2>() is { IsShowing: true });
        var loadout = game.World.Find<UICharacterSelectionV2>()!;
        var step = loadout.CurrentStep;
        Assert.True(SceneLoader.Instance.IsLoading);
        game.Keys.Tap("c");
        game.Arrive(LoadoutScene.Name);
        Assert.Equal(step, loadout.CurrentStep);

        game.Tap("c");
        Assert.NotEqual(step, loadout.CurrentStep);
    }

    [Fact]
    public void An_unfinished_run_is_offered_first_and_not_lost_by_a_double_press()
    {
        using var game = StartAsKnownPlayer();
        game.World.Scenes.Register("CharacterSelection", static _ => { });
        CoreGameManager.Instance.RunProgressionData!.IsCompleted = false;
        CoreGameManager.Instance.SaveLoadSystem.SaveGame(true);
        SceneLoader.Instance.LoadScene("Ranking");
        game.Arrive("Ranking");
        SceneLoader.Instance.LoadScene("MainMenu");
        game.Arrive("MainMenu");
        Assert.Same(game.Find("menu.continue"), game.Selected);
        game.Tap("w");
        Assert.Same(game.Find("menu.options"), game.Selected);    // up wraps around to the last button

        game.Tap("s", "s");
        game.Keys.Tap("enter");
        game.Run(0.25);
        game.Tap("enter");
        Assert.Equal("MainMenu", game.Scene);
        Assert.False(SceneLoader.Instance.IsLoading);
        game.DoubleClick(game.Find("general.cancel"));
        game.Run(1);
        game.DoubleClick(game.Find("menu.newGame"));
        game.Run(1);
        Assert.Equal("MainMenu", game.Scene);
        game.DoubleClick(game.Find("general.cancel"));
        game.Run(1);
        game.DoubleClick(game.Find("menu.newGame"));
        game.Run(1);
        game.DoubleClick(game.Find("general.confirm"));
        game.Arrive("CharacterSelection");
    }

    [Fact]
    public void Settings_survive_a_kill_and_hold_before_any_menu_opens()
    {
        using var game = StartAsKnownPlayer();
        Options.Show();
        game.Run(0.5);
        game.Tap("enter", "d", "d");      // the page of sounds, its first slider
        Assert.Equal(0.6f, game.World.Sound.GetVolume(SoundBus.Master), 0.001f);
        game.Tap("escape", "s", "enter");
        game.World.FindAll<Dropdown>().First(d => d.Options.Contains("60")).Change(0);
        game.Run(0.5);

        using var again = StartAtMenu(game.Folder);
        Assert.Equal(0.6f, again.World.Sound.GetVolume(SoundBus.Master), 0.001f);
        Assert.Equal(0.7f, again.World.Sound.GetVolume(SoundBus.Music), 0.001f);
        Assert.Equal(30, again.World.Machine.TargetFrameRate);
    }

    [Fact]
    public void The_reset_is_heard_from_each_switch_and_twice_from_that_of_the_damage_numbers()
    {
        using var game = StartAsKnownPlayer();
        Options.Show();
        game.Run(0.5);
        game.Click(game.Find("menu.settings"));
        int shakes = 0, numbers = 0;
        Options.uiSettings.OnScreenShakeToggle += _ => shakes++;
        Options.uiSettings.OnTextDamageToggle += _ => numbers++;    // vertical sync raises it, too
        game.Hold(game.Find("menu.holdToReset"), 1.2);
        Assert.Equal((1, 2), (shakes, numbers));
    }

    [Fact]
    public void A_resolution_that_is_gone_falls_back_to_the_monitors()
    {
        using var game = StartAtMenu();
        game.World.Preferences.Set(UIMenuSettings.ResolutionStringKey, "5120x2160");
        game.World.Preferences.Set(UIMenuSettings.VsyncKey, 2);
        game.World.Preferences.Set(UIMenuSettings.FrameRateKey, 99);
        Options.uiSettings.LoadSave();
        Assert.Equal(game.World.Machine.Monitor, game.World.Machine.Resolution);
        Assert.Equal((false, 60), (game.World.Machine.Vsync, game.World.Machine.TargetFrameRate));
    }

    /// <summary>A monitor whose aspect ratio is narrower than all other resolutions in the list.</summary>
    sealed class OldMonitor : Machine
    {
        public override Resolution Monitor => new(1280, 1024);
    }

    [Fact]
    public void A_narrow_monitor_keeps_its_own_size()
    {
        using var game = StartAtMenu();
        game.World.Machine = new OldMonitor { UserFolder = game.Folder };
        game.World.Preferences.Delete(UIMenuSettings.ResolutionStringKey);
        var settings = new UIMenuSettings();
        UICanvasManager.Instance.Canvas.Add(settings);
        settings.LoadSave();
        Assert.Equal(game.World.Machine.Monitor, game.World.Machine.Resolution);
    }

    sealed class WindowsOnly : Machine
    {
        public override bool SetResolution(Resolution resolution, FullScreenMode mode) =>
            mode == FullScreenMode.Windowed && base.SetResolution(resolution, mode);
    }

    [Fact]
    public void A_display_mode_that_is_refused_is_not_stored()
    {
        using var game = StartAtMenu();
        game.World.Machine = new WindowsOnly { UserFolder = game.Folder };
        Options.uiSettings.LoadSave();

        game.World.Machine = new Machine { UserFolder = game.Folder };
        Options.uiSettings.LoadSave();
        Assert.Equal(FullScreenMode.Windowed, game.World.Machine.FullScreenMode);
    }

    [Fact]
    public void An_option_that_was_never_stored_begins_with_its_default()
    {
        string[] added = [PreferenceKeys.AutoAim, UIMenuSettings.RenderScaleKey, UIMenuAudio.WEAPON_OUTLINE_KEY, UIMenuAudio.MUSIC_VOLUME_KEY];
        using var game = StartAtMenu();
        var stored = game.World.Preferences;
        string[] before = [.. added.Select(key => stored.GetString(key))];
        foreach (string key in added) stored.Delete(key);
        var (settings, audio) = (new UIMenuSettings(), new UIMenuAudio());
        Screens.Canvas.Add(settings, audio);
        settings.LoadSave();
        audio.LoadAudioSettingsFromSave();
        settings.Object.Destroy();    // which stores the values
        audio.Object.Destroy();
        game.Run(0.1);
        Assert.Equal(before, added.Select(key => stored.GetString(key)));
    }

    [Fact]
    public void The_stored_choice_switches_the_outline_of_weapons()
    {
        using var game = StartAtMenu();
        var drawables = game.World.Single<Drawables>();
        Assert.True(drawables.OutlinesWeapons);
        game.World.Preferences.Set(UIMenuAudio.WEAPON_OUTLINE_KEY, 0);
        Options.uiAudio.LoadAudioSettingsFromSave();
        Assert.False(drawables.OutlinesWeapons);
    }

    [Fact]
    public void The_options_lead_out_of_the_game_after_a_question()
    {
        using var game = StartAsKnownPlayer();
        game.Tap("upArrow", "enter");    // wraps around to the options
        game.Run(0.5);
        game.Tap("downArrow", "downArrow", "downArrow", "downArrow", "downArrow", "enter");
        Assert.Same(game.Find("general.confirm"), game.Selected);
        game.Tap("leftArrow", "enter");
        Assert.False(game.World.HasQuit);
        game.Tap("enter", "enter");
        Assert.True(game.World.HasQuit);
    }

    [Fact]
    public void Keys_lead_to_the_neighbour_in_a_page_of_wide_and_narrow_controls()
    {
        using var game = StartAsKnownPlayer();
        Options.Show();
        game.Run(0.5);
        game.Tap("s", "enter");
        game.Tap("s", "s", "s");
        Assert.IsType<TickBox>(game.Selected);
        game.Tap("s");
        Assert.Contains("60", Assert.IsType<UIDropdown>(game.Selected).Options);
        game.Tap("s");
        var left = game.Selected!;
        game.Tap("d");
        Assert.NotSame(left, game.Selected);
        Assert.Equal(left.CanvasCentre.Y, game.Selected!.CanvasCentre.Y, 5f);
    }

    [Fact]
    public void Back_leads_out_one_level_at_a_time_and_the_menu_comes_back()
    {
        using var game = StartAsKnownPlayer();
        for (int i = 0; i < 2; i++)
        {
            game.DoubleClick(game.Find("menu.options"));
            game.Run(1);
            game.Tap("s", "enter");
            game.Tap("escape");
            Assert.True(Options.IsShowing);
            game.Tap("escape");
            game.Run(1);
            Assert.False(Options.IsShowing);
            Assert.True(game.Find("menu.options").Object.GetInParents<UIMainMenu>()!.IsShowing);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_pasted_gift_code_stays_to_be_corrected_until_it_is_accepted(bool isAccepted)
    {
        using var ui = new TestUi();
        var server = new ScriptedHttp(ui.World);
        ui.World.Http = server;
        ServiceSettings.Current = new() { ApiUrl = "https://api.example", RequestSigningKey = "key" };
        ui.World.Add(WebServices.Build());
        ui.World.Machine.Clipboard = "CHILI";
        var options = ui.Get<UIOptionMenu>(UIKey.OptionMenu);
        options.Show();
        ui.Run(0.5f);
        Press("menu.giftCode");
        ui.Run(0.5f);
        Assert.True(options.MenuRedeem.IsShowing);
        Assert.Empty(ui.Unreachable(options.MenuRedeem, withPad: true));

        Press("menu.redeem");            // nothing to send yet
        Assert.False(Says("general.msg_failedToRedeem"));
        Press("general.paste");
        Press("general.clear");
        Press("general.paste");
        Press("menu.redeem");
        server.Answer(isAccepted ? """{ "status": "success", "data": { "rewardType": "Fertilizer", "amount": 5 } }""" : """{ "status": "error" }""");
        ui.Run(0.5f);
        Assert.Equal((isAccepted, !isAccepted), (Says("general.msg_succeesRedeem"), Says("general.msg_failedToRedeem")));
        Assert.Equal((isAccepted, !isAccepted), (Says("general.paste"), Says("general.clear")));
        Assert.Equal(!isAccepted, ui.Selected == options.MenuRedeem.First);

        if (isAccepted) Press("general.paste");
        Press("menu.redeem");
        Assert.False(Says("general.msg_succeesRedeem") || Says("general.msg_failedToRedeem"));    // the next code has no answer yet
        ui.Tap("escape");
        ui.Run(0.5f);
        Assert.True(options.MenuOptions.IsShowing);

        bool Says(string key) => Find(key) != null;
        Text? Find(string key) => ui.World.FindAll<Text>().FirstOrDefault(t => t.Key == key && t.Object.ActiveInHierarchy);
        void Press(string key) => ui.Click(Find(key)!.Object.GetInParents<Selectable>()!);
    }

    [Fact]
    public void The_black_room_pays_once_after_its_text_is_read()
    {
        using var game = new TestGame(scene: "BlackRoom");
        game.Until(() => game.World.FindAll<UIBlackRoom>().Any(static screen => screen.IsShowing));
        for (int i = 0; i < 3; i++) game.Keys.Tap("enter");    // too early: there is no text yet
        game.Arrive("BlackRoom");
        var currency = CoreGameManager.Instance.CurrencyData;
        game.Tap("enter");
        Assert.Equal(("BlackRoom", 0), (game.Scene, currency.fertilizer.Value));
        game.Keys.Tap("enter");
        game.Run(0.05);
        game.Keys.Tap("enter");
        game.Arrive("MainMenu");
        Assert.Equal(500, currency.fertilizer.Value);
    }

    [Theory]
    [InlineData("https://example.org/", true)]
    [InlineData("http://example.org/", true)]
    [InlineData("", false)]
    [InlineData("example.org", false)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("javascript:alert(1)", false)]
    [InlineData("C:\\Windows\\notepad.exe", false)]
    public void Only_web_pages_open(string link, bool opens) => Assert.Equal(opens, new Machine().OpenLink(link));

    [Theory]
    [InlineData("1.4.0-beta", "1.4.0")]
    [InlineData("1.4", "1.4")]
    [InlineData("1", null)]
    [InlineData("beta", null)]
    [InlineData(null, null)]
    public void A_version_is_read_up_to_its_suffix(string? text, string? version) =>
        Assert.Equal(version, RemoteConfigService.TryParseVersion(text, out var parsed) ? parsed.ToString() : null);
}
