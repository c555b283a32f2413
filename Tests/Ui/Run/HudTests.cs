using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Engine.Ui;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Player;
using Kelvara.Ui;

namespace Kelvara.Tests.Ui;

/// <summary>Tests the HUD and the run's header with the events that a run sends them.</summary>
public class HudTests : IDisposable
{
    readonly TestUi ui = new(config: GameDataCenter.GameConfig);
    readonly PlayerCharacter player;
    readonly HudTestRun run;

    public HudTests()
    {
        var core = CoreGameManager.Instance;
        core.CurrentGameMode = GameMode.Casual;
        core.CurrentGameState = GameState.Playing;
        core.CurrentFloor = 3;
        core.MaxFloor = 12;
        core.PlayerData.Initialize(GameDataCenter.CharacterConfigDatabase.GetAll()[0]);
        player = ui.World.Add(PlayerTemplate.Build()).Require<PlayerCharacter>();
        player.Object.Active = true;
        var place = ui.World.Add(new SceneObject("Run"));
        place.Add(new GodTrailsManager());
        place.Add(new ObjectiveManager
        {
            chance = 100,
            objectiveConfig = GameDataCenter.Assets.All<ObjectiveConfigSO>().First(),
            rewardConfig = GameDataCenter.Assets.All<ObjectiveRewardConfigSO>().First(),
            testObjectiveID = "OBJ002",
            testRewardID = GameDataCenter.Assets.All<ObjectiveRewardConfigSO>().First().RandomReward().Id,
        });
        run = place.Add(new HudTestRun());
        core.CurrentSceneManager = place.Add(new SceneManagerGameplay { Player = player, CurrentController = run });
        GodTrailsManager.Init();
        ui.Screens.Activate();
        Hud = ui.Get<UIGameplay>(UIKey.Gameplay);
        player.Run(player.Initialize(core.PlayerData));
        ui.Run(0.2f);
        Hud.Show();
        ui.Run(0.5f);
    }

    UIGameplay Hud { get; }
    UIGameplayInfo Header => ui.Screens.GetUI<UIGameplayInfo>(UIKey.GameplayInfo)!;
    List<string> Texts(Element of) =>
        [.. of.Object.GetInChildren<Text>().Where(static t => t.Object.ActiveInHierarchy && t.Value.Length > 0).Select(static t => t.Value)];

    public void Dispose() => ui.Dispose();

    sealed class HudTestRun : GameController
    {
        public MapType Kind { get; set; } = MapType.Normal;
        public override MapType MapType => Kind;
        public override bool IsInGameplay => true;
        protected override void OnFrame() { }
        protected override void OnDisable() { }
    }

    // ---- values ----
    sealed class Number : BaseUIFloatValue;

    [Theory]
    [InlineData(5, 0, 3, 3, 1)]
    [InlineData(-2, 0, 100, 0, 0)]
    [InlineData(0, 2, 1, 2, 1)]         // a minimum above the maximum
    [InlineData(5, 2, 1, 1, 1)]
    [InlineData(5, 0, -4, 0, 0)]        // no room at all
    [InlineData(25, 0, 100, 25, 0.25f)]
    public void Numbers_stay_within_their_bounds_and_say_so(float value, float min, float max, float expected, float share)
    {
        var number = new Number { Value = 7 };
        var told = new List<float>();
        number.OnMinValueChanged += (_, now) => told.Add(now);
        number.OnMaxValueChanged += (_, now) => told.Add(now);
        number.OnValueChanged += (_, now) => told.Add(now);
        Assert.Equal(0, number.GetClampValue01());
        number.InitValue(value, min, max);
        Assert.Equal(6, told.Count);
        number.Value = value;
        Assert.Equal((expected, share, expected), (number.Value, number.GetClampValue01(), told[^1]));
    }

    [Theory]
    [InlineData(0.3f, 0.5f)]
    [InlineData(0.2f, 0.25f)]
    [InlineData(1.2f, 0)]
    public void A_value_takes_the_look_of_the_next_higher_step(float value, float expected)
    {
        var picture = new Picture { Color = new(0, 0, 0) };
        new UIDoValueColorImageVisual(picture, new(1, new(1, 0, 0)), new(0.5f, new(0.5f, 0, 0)), new(0.25f, new(0.25f, 0, 0))).DoValueMatched(value);
        Assert.Equal(expected, picture.Color.R);
    }

    [Fact]
    public void The_hp_bar_holds_a_trail_after_a_hit_and_makes_room_for_a_shield()
    {
        Picture hp = new(), shield = new(), trail = new();
        var text = Build.Value(Style.Number);
        ui.Show(new Element().With(hp, shield, trail, text)).Object.Add(new UIHpBar(hp, shield, trail, text));
        ActionManager.OnHpChange!(100, 100);
        ui.Run(4);
        Assert.Equal(("100/100", 1, 1), (text.Value, hp.Fill, trail.Fill));

        ActionManager.OnHpChange(59.2f, 100);
        ui.Run(0.18f);
        Assert.Equal("60/100", text.Value);
        Assert.True(hp.Fill < 0.7f && trail.Fill > 0.99f, $"{hp.Fill} {trail.Fill}");
        ui.Run(4);
        Assert.Equal(0.6f, trail.Fill, 2);

        player.IncreaseShield(12.4f);
        ActionManager.OnHpChange(95, 100);
        ui.Run(3);
        float all = 95 + MathF.Ceiling(player.GetShield());
        Assert.Equal($"95/100 ({all - 95})", text.Value);
        Assert.Equal((95 / all, 1), (hp.Fill, shield.Fill));
    }

    // ---- parts ----
    [Fact]
    public void Each_boss_has_one_bar_that_the_next_one_inherits()
    {
        var bosses = Hud.BossUIController;
        var guardian = GameDataCenter.Assets.Get<EnemyCharacterConfigSO>("MUSP_MINIBOSS_001");
        var surtr = GameDataCenter.Assets.Get<EnemyCharacterConfigSO>("MUSP_BOSS_001");
        bosses.InitEnemyHealthBar(guardian, 100, "1");
        bosses.InitEnemyHealthBar(surtr, 900, "1");
        bosses.UpdateHP("1", 40);
        bosses.UpdateHP("nobody", 1);
        ui.Run(0.1f);
        var bar = Assert.Single(bosses.Object.GetInChildren<UIBossHealthBar>());
        Assert.Equal((40, guardian.CharacterName), (bar.Value, Texts(bosses)[0]));

        bosses.HideHpWithCharacter("1");
        bosses.InitEnemyHealthBar(surtr, 900, "2");
        ui.Run(0.1f);
        Assert.Same(bar, Assert.Single(bosses.Object.GetInChildren<UIBossHealthBar>()));
        Assert.Equal((900, surtr.CharacterName), (bar.Value, Texts(bosses)[0]));
        bosses.HideAllHealthBar();
        Assert.Empty(Texts(bosses));
    }

    [Fact]
    public void Status_icons_are_renewed_doubled_and_popped()
    {
        var strip = Hud.UIPlayerStatus;
        int Shown() => strip.Object.GetInChildren<UIIconStatus>().Count(static i => i.Visible && !i.IsComplete);

        for (int i = 0; i < 4; i++)
        {
            strip.ApplyUIStatus("buff", "g_star", 1, overwrite: true);
            ui.Run(0.6f);
        }

        Assert.Equal(1, Shown());
        strip.ApplyUIStatus("buff", "g_star", 3, overwrite: true);
        ui.Run(2);
        Assert.Equal(1, Shown());
        strip.ApplyUIStatus("buff", "g_star", 5, overwrite: false);
        Assert.Equal(2, Shown());
        Assert.True(strip.PopUIStatus("buff"));
        ui.Run(0.1f);
        strip.ApplyUIStatus("new", "g_star", 3, overwrite: true);      // while the other one still pops
        ui.Run(2.8f);
        Assert.Equal(2, Shown());
        strip.InActiveUIStatus();
        ui.Run(0.5f);
        Assert.Equal((0, false), (Shown(), strip.ResetUIStatus("new")));
    }

    [Fact]
    public void A_challenge_counts_only_after_its_banner_and_is_judged_at_the_end()
    {
        int? listeners = ActionManager.OnPlayerDashComplete?.GetInvocationList().Length;
        bool? result = null;
        Hud.ChallengeManager.OnChallengeResult += isCompleted => result = isCompleted;
        Assert.True(Hud.ActivateChallenge());
        Dash(2);
        Assert.Contains(Texts(Hud.ChallengeManager), static t => t.EndsWith("(0\u00A0/\u00A06)", StringComparison.Ordinal));
        ui.Run(3);
        Dash(7);
        Assert.Contains(Texts(Hud.ChallengeManager), static t => t.EndsWith("(6\u00A0/\u00A06)", StringComparison.Ordinal));
        Hud.ShowChallengeResult();
        Assert.True(result);

        Hud.Hide();
        ui.Run(0.5f);
        Hud.Show();
        Assert.Empty(Texts(Hud.ChallengeManager));
        Assert.True(Hud.ActivateChallenge());
        Hud.Hide();    // the banner must not start the removed challenge
        ui.Run(4);
        Assert.Equal(listeners, ActionManager.OnPlayerDashComplete?.GetInvocationList().Length);
    }

    void Dash(int times)
    {
        for (int i = 0; i < times; i++) ActionManager.OnPlayerDashComplete?.Invoke(player.PlayerController);
    }

    // ---- the screen ----
    [Theory]
    [InlineData(5400, "1:30:00")]
    [InlineData(3599.9f, "59:59")]
    [InlineData(0, "00:00")]
    public void The_clock_shows_hours_only_when_there_are_any(float seconds, string expected)
    {
        Hud.UpdateTimer(seconds);
        Assert.Contains(expected, Texts(Hud));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(10)]
    public void Every_dash_charge_is_drawn(int charges)
    {
        var amount = Hud.UISkillManager.SkillBar.UISkillAmount;
        amount.InitValue(charges, 0, charges);
        ui.Step();
        Assert.Equal(charges, amount.Object.GetInChildren<Picture>(includeInactive: false).Select(crystal => crystal.CanvasCentre).Distinct().Count());
    }

    [Fact]
    public void The_automatic_skill_button_comes_with_the_skill()
    {
        Hud.UISkillManaManager.RefreshGodTrails();
        Assert.False(IsOffered());
        Hud.UISkillManaManager.SkillBar.Unlock(true);
        Assert.True(IsOffered());

        bool IsOffered() => Hud.Object.GetInChildren<IconButton>(includeInactive: false).Any(button => button.Sign.Sprite == Sprite.Get("g_auto"));
    }

    [Fact]
    public void Automatic_god_and_speed_end_with_the_fight_but_the_wish_stays()
    {
        CoreGameManager.Instance.RunProgressionData!.IsEndless = true;
        CoreGameManager.Instance.PlayerData.SetAbilityToUseSpeedMultiplier(true, 3);
        Reopen();
        CoreGameManager.Instance.InputManager.EnableGameplayActions(isSetByPlayerController: true);
        ui.Tap("q");
        ui.Tap("q");
        ui.Tap("r");
        Assert.Equal((3, true), (TimeController.instance!.GetMultiplyTime(), GodTrailsManager.instance!.IsAutoGod));
        ui.Tap("q");
        Assert.Equal(1, TimeController.instance.GetMultiplyTime());
        ui.Tap("q");
        Hud.Hide();
        Assert.Equal((1, false), (TimeController.instance.GetMultiplyTime(), GodTrailsManager.instance.IsAutoGod));
        ui.Run(0.5f);
        Hud.Show();
        Assert.True(GodTrailsManager.instance.IsAutoGod);
    }

    [Fact]
    public void Quick_hits_keep_the_edge_red_instead_of_flickering()
    {
        var glows = Hud.Object.GetInChildren<UIScreenFrame>().ToList();
        float least = 1;
        for (int hit = 0; hit < 6; hit++)
        {
            Hud.ShowTakeDamageFrame(hasShield: false, isHeavy: false);
            for (int frame = 0; frame < 15; frame++)    // 4 hits a second
            {
                ui.Run(1 / 60f);
                if (hit > 0) least = MathF.Min(least, glows.Max(static glow => glow.Alpha));
            }
        }

        Assert.InRange(least, 0.35f, 1);
        ui.Run(0.5f);
        Assert.All(glows, static glow => Assert.Equal(0, glow.Alpha));
    }

    [Fact]
    public void The_skill_buttons_can_be_clicked_through_all_that_warns()
    {
        var asked = new List<string>();
        ActionManager.OnPerformDashButton += () => asked.Add("dash");
        ActionManager.OnPerformSkillButton += () => asked.Add("skill");
        Hud.ShowLowHpFrame(5);
        Hud.ShowVeryLowHpFrame();
        Hud.ShowTakeDamageFrame(hasShield: false, isHeavy: true);
        Hud.ActivateChallenge();
        ui.Run(0.3f);
        ui.Click(Hud.UISkillManager.SkillBar.Button);
        ui.Click(Hud.UISkillManaManager.SkillBar.Button);
        Assert.Equal(["dash", "skill"], asked);
    }

    [Fact]
    public void The_header_shows_each_kind_of_the_next_chambers_once()
    {
        var map = ui.Get<UIChamberSelection>(UIKey.ChamberSelection);
        map.GenerateNewPathUI(GameDataCenter.GameConfig.GetDifficultyConfig(DifficultyLevel.Normal).GameplayData!.Value.PathData.Value);
        map.SubmitFirstNode();
        for (int round = 0; round < 2; round++)
        {
            Header.SelectGameplayInfoToBeShow(showFloor: true, UICurrencyType.NONE, showChamber: true, showNextChamber: true);
            Header.Show();
            ui.Run(0.2f);
            var shown = Header.Object.GetInChildren<Picture>().Where(static p => p.Object.ActiveInHierarchy
                && p.Sprite?.Name.StartsWith("Icon_chamber", StringComparison.Ordinal) == true).Select(static p => p.Sprite!.Name);
            var kinds = map.CurrentSubmittedNode!.GetOutAdjacentNode()
                .Select(static n => UIChamberSelection.GetChamberIconByMapType(n.MapType, isActive: true)!.Name).Distinct();
            Assert.Equal(kinds, shown);
        }
    }

    [Fact]
    public void The_keys_are_taught_once_in_a_run()
    {
        ui.Mouse.Tap("leftButton");    // The hints are not visible yet, so the click does not mean them.
        ui.Run(5.5f);
        Assert.True(IsTaught());       // The time before they can be seen does not count.
        ui.Run(2);
        Assert.False(IsTaught());
        Reopen();
        Assert.False(IsTaught());
    }

    [Fact]
    public void The_keys_are_taught_after_the_choice_of_an_elixir()
    {
        ui.World.Preferences.Set(PreferenceKeys.TutorialShown, 0);
        GameCore.CurrentFloor = 1;
        GameCore.PlayerData.SetAbilityToBoostStat(true, 3);
        Reopen();
        Assert.False(IsTaught());
        GameCore.PlayerData.SetAbilityToBoostStat(false, 2);
        Reopen();
        Assert.True(IsTaught());
    }

    [Fact]
    public void The_hints_stay_open_under_a_finger_that_walks()
    {
        var screen = ui.World.Input.Add(new(DeviceLayout.Touchscreen));
        Tap(new(200, 300));
        ui.Run(1.5f);
        Tap(new(200, 300));
        Assert.True(IsTaught());
        Tap(new(1900, 700));
        Assert.False(IsTaught());

        void Tap(Vector2 at)
        {
            Finger.All[0].Touch(screen, at);
            ui.Run(0.2f);
            Finger.All[0].Lift(screen);
            ui.Run(0.5f);
        }
    }

    bool IsTaught() => Hud.Object.GetInChildren<UITutorial>().Single().Object.GetInChildren<Text>().Any(static t => t.Object.ActiveInHierarchy);

    [Fact]
    public void One_finger_walks_while_another_presses_buttons()
    {
        int dashes = 0;
        ActionManager.OnPerformDashButton += () => dashes++;
        var input = GameCore.InputManager;
        var screen = ui.World.Input.Add(new(DeviceLayout.Touchscreen));
        Finger thumb = Finger.All[0], other = Finger.All[1];
        Assert.False(Hud.MobileJoystick.Visible);

        thumb.Touch(screen, new(200, 300));
        ui.Run(0.1f);
        Assert.Equal(default, Hud.MobileJoystick.Direction);
        thumb.Touch(screen, new(260, 380));
        ui.Run(0.1f);
        Assert.Equal(new Vector2(0.5f, 2 / 3f), Hud.MobileJoystick.Direction);

        other.Touch(screen, Hud.UISkillManager.SkillBar.Button.CanvasCentre);
        ui.Run(0.1f);
        Assert.Equal(1, dashes);
        other.Lift(screen);
        thumb.Touch(screen, new(200, -900));    // far beyond the rim
        ui.Run(0.1f);
        Assert.Equal((1, -Vector2.UnitY), (dashes, Hud.MobileJoystick.Direction));

        thumb.Lift(screen);
        ui.Run(0.1f);
        Assert.Equal(default, Hud.MobileJoystick.Direction);
        ui.Mouse.Tap("leftButton");
        ui.Run(0.1f);
        Assert.False(Hud.MobileJoystick.Visible);
    }

    [Theory]
    [InlineData("lift")]
    [InlineData("focus")]
    [InlineData("key")]
    [InlineData("screen")]
    public void The_player_stops_when_the_finger_is_gone_or_does_something_else(string end)
    {
        var screen = ui.World.Input.Add(new(DeviceLayout.Touchscreen));
        Finger.All[0].Touch(screen, new(200, 300));
        ui.Run(0.1f);
        Finger.All[0].Touch(screen, new(300, 300));
        ui.Run(0.1f);
        Assert.True(player.PlayerController.IsMoving);
        if (end == "lift") Finger.All[0].Lift(screen);
        else if (end == "focus") screen.ReleaseAll();
        else if (end == "key") ui.Keys.Tap("r");
        else GameCore.InputManager.DisableGameplayActions(isSetByPlayerController: false);
        ui.Run(0.1f);
        Assert.False(player.PlayerController.IsMoving);
    }

    [Fact]
    public void A_resting_hand_blocks_neither_the_stick_nor_the_buttons()
    {
        int dashes = 0;
        ActionManager.OnPerformDashButton += () => dashes++;
        var screen = ui.World.Input.Add(new(DeviceLayout.Touchscreen));
        Finger palm = Finger.All[0], thumb = Finger.All[1], other = Finger.All[2];

        palm.Touch(screen, new(1900, 700));
        ui.Run(0.1f);
        other.Touch(screen, Hud.UISkillManager.SkillBar.Button.CanvasCentre);
        ui.Run(0.1f);
        thumb.Touch(screen, new(200, 300));    // while the other one still holds the button
        ui.Run(0.1f);
        thumb.Touch(screen, new(400, 300));
        other.Lift(screen);
        ui.Run(0.1f);
        Assert.Equal((1, Vector2.UnitX), (dashes, Hud.MobileJoystick.Direction));

        Hud.Hide();
        ui.Run(1);
        Assert.Equal(default, Hud.MobileJoystick.Direction);
        Hud.Show();
        ui.Run(0.5f);
        thumb.Touch(screen, new(400, 500));    // It was never lifted.
        ui.Run(0.1f);
        Assert.Equal(Vector2.UnitY, Hud.MobileJoystick.Direction);

        thumb.Lift(screen);
        ui.Run(0.1f);
        thumb.Touch(screen, new(20, 300));    // beside the edge
        ui.Run(0.1f);
        Assert.Equal(default, Hud.MobileJoystick.Direction);
        thumb.Touch(screen, new(0, 300));
        ui.Run(0.1f);
        Assert.Equal(-Vector2.UnitX, Vector2.Normalize(Hud.MobileJoystick.Direction));
    }

    [Fact]
    public void The_stick_follows_the_thumb_beside_a_palm()
    {
        var screen = ui.World.Input.Add(new(DeviceLayout.Touchscreen));
        Finger palm = Finger.All[0], thumb = Finger.All[1], side = Finger.All[2];
        palm.Touch(screen, new(60, 60));
        ui.Run(0.1f);
        thumb.Touch(screen, new(300, 300));
        ui.Run(0.1f);
        thumb.Touch(screen, new(300, 500));
        ui.Run(0.1f);
        side.Touch(screen, new(60, 200));    // Nothing takes the stick from a thumb that steers.
        ui.Run(0.1f);
        Assert.Equal(Vector2.UnitY, Hud.MobileJoystick.Direction);
    }

    [Fact]
    public void The_stick_may_take_a_finger_that_drags_a_list_when_its_screen_closes()
    {
        int dashes = 0;
        ActionManager.OnPerformDashButton += () => dashes++;
        var screen = ui.World.Input.Add(new(DeviceLayout.Touchscreen));
        Finger thumb = Finger.All[0], other = Finger.All[1];
        var list = ui.Show(new ScrollView(new Picture { IsTarget = true }.Size(600, 3000)).Size(600, 600).Pin(default));
        for (int y = 200; y < 400; y += 20)
        {
            thumb.Touch(screen, new(300, y));
            ui.Step();
        }

        list.Visible = false;
        ui.Run(0.1f);
        thumb.Touch(screen, new(500, 380));
        ui.Run(0.1f);
        Assert.Equal(Vector2.UnitX, Hud.MobileJoystick.Direction);
        other.Touch(screen, Hud.UISkillManager.SkillBar.Button.CanvasCentre);
        ui.Run(0.1f);
        other.Lift(screen);
        ui.Run(0.1f);
        Assert.Equal(1, dashes);
    }

    [Fact]
    public void The_header_names_the_place_and_counts_what_it_is_asked_for()
    {
        var core = CoreGameManager.Instance;
        core.DifficultyLevel = DifficultyLevel.Hell;
        run.Kind = MapType.MiniBoss;
        core.CurrentFloor = core.MaxFloor;
        Reopen();
        core.PlayerData.IncreaseCoin(412);
        Assert.Contains($"Floor {core.MaxFloor} <color=#CC4E44>(Hell)</color>", Texts(Header));
        Assert.Contains(LocalizeManager.Get("chamber.boss_chamber"), Texts(Header));
        Assert.Contains("412", Texts(Header));

        Header.SelectGameplayInfoToBeShow(showFloor: true, UICurrencyType.LEVELUP, showChamber: false, showNextChamber: false);
        Header.Show();
        core.PlayerData.IncreaseCoin(1);
        Assert.Equal(2, Texts(Header).Count);
    }

    [Fact]
    public void A_fight_costs_no_memory_while_its_numbers_move()
    {
        player.Object.Active = false;
        ui.Run(6);
        float time = 300;
        Step(300);
        long before = GC.GetAllocatedBytesForCurrentThread();
        Step(300);
        long perFrame = (GC.GetAllocatedBytesForCurrentThread() - before) / 300;
        Assert.True(perFrame < 8, $"{perFrame} bytes a frame");
        Assert.InRange(ui.AllocatedWhileStill(), long.MinValue, 1000);      // with drawing

        void Step(int frames)
        {
            for (int i = 0; i < frames; i++)
            {
                Hud.UpdateTimer(time -= 1 / 60f);
                Hud.ShowLowHpFrame(12);
                Hud.UIManaBar.SetMana(40 + i % 2 * 0.2f);
                Hud.UISkillManager.SkillBar.UISkillCooldown.SetCooldown(i % 60 / 60f);
                ui.Step();
            }
        }
    }

    void Reopen()
    {
        Hud.Hide();
        ui.Run(0.5f);
        Hud.Show();
        ui.Run(0.5f);
    }
}
