/*
 * Interrupts a run in the whole game and checks that input, time and state survive it. The
 * constructor waits until the first chamber has started, so each test begins there. GoToMap ends
 * that chamber and passes the shop to reach the map, which is where the tests of keys and pointer
 * work. Input goes in as real key and mouse events and takes effect as the world steps, so the
 * order of presses, releases and runs is part of each test.
 */
using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Ui;

namespace Kelvara.Tests.Core;

/// <summary>A run that is paused, left or loses the window's focus, in the whole game with real keys.</summary>
public sealed class InterruptedRunTests : IDisposable
{
    readonly TestGame game = new(scene: "QuickRun");

    public InterruptedRunTests() =>
        game.Until(() => CoreGameManager.hasInstance && GameCore.GameplaySceneManager?.GameplayStage == GameplayStage.START_GAME);

    static UIChamberSelection Map => Screen<UIChamberSelection>(UIKey.ChamberSelection)!;
    /// <summary>
    /// The map starts on floor 1, in container 0, so the chambers that can be entered next are in
    /// container 1.
    /// </summary>
    static UIChamberNodeButton NextChamber => Map.NodeContainers[1].NodeButtons.First(button => button.Interactable);

    public void Dispose() => game.Dispose();

    [Fact]
    public void The_map_takes_no_input_between_the_pause_menu_and_its_options()
    {
        GoToMap();
        var chamber = NextChamber;
        game.Tap("w", "escape", "s");
        // Enter chooses the options, and Hammer follows without a pause, so that its presses fall
        // into the frames between the two screens.
        game.Keys.Tap("enter");
        Hammer(chamber);
        game.Run(1);
        Assert.True(Screen<UIOptionMenu>(UIKey.OptionMenu)!.IsShowing);

        // The way back from the options to the pause menu has the same gap and gets the same
        // treatment.
        game.Keys.Tap("escape");
        Hammer(chamber);
        game.Run(1);
        Assert.Equal(1, GameCore.CurrentFloor);

        // With the pause closed, the map has to take input again and Enter leads to floor 2. This
        // shows that the blocked input above was not simply lost for good.
        game.Tap("escape", "enter", "enter");
        Assert.Equal((2, false), (GameCore.CurrentFloor, GameCore.PauseManager.IsPaused));
    }

    [Fact]
    public void Dragging_and_hovering_enter_no_chamber_but_a_slow_click_does()
    {
        GoToMap();
        var chamber = NextChamber;
        var at = chamber.Canvas!.ToPixels(chamber.CanvasCentre);
        PointAt(at);
        // The panel shows that the pointer really is over the chamber, so the drag below starts on
        // it.
        Assert.NotNull(game.World.Find<UIChamberInfoPanel>());

        game.Mouse.Press("leftButton");
        game.Run(0.05);
        // Moving 40 pixels with the button down makes this a drag, and its release must not count
        // as a click.
        PointAt(at - new Vector2(0, 40));
        game.Mouse.Release("leftButton");
        game.Run(2);
        Assert.Equal(1, GameCore.CurrentFloor);

        game.Hold(chamber, seconds: 0.5);
        Assert.Equal(2, GameCore.CurrentFloor);
    }

    [Fact]
    public void The_map_stops_scrolling_when_its_key_is_released_in_the_pause()
    {
        GoToMap();
        var view = Map.Object.GetInChildren<ScrollView>().First();
        game.Keys.Press("upArrow");
        game.Run(0.05);
        game.Tap("escape");
        // The release happens while the map is not listening. A map that remembered the key as
        // held would scroll on after the pause.
        game.Keys.Release("upArrow");
        game.Tap("escape");
        game.Run(3);

        // The scroll may have reached an end by now, where no movement would show. From the
        // middle, it would show in either direction.
        view.Position = 0.5f;
        game.Run(1);
        Assert.Equal(0.5f, view.Position, tolerance: 0.01f);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_death_cannot_be_paused(bool isKeyFirst)
    {
        // Both orders are tried: a death during the pause has to lift it, and Escape after a death
        // must not start one.
        if (isKeyFirst) GameCore.PauseManager.Pause();
        GameCore.Player!.Die();
        if (!isKeyFirst) game.Keys.Tap("escape");
        game.Run(0.05);
        Assert.False(GameCore.PauseManager.IsPaused);
    }

    [Fact]
    public void Who_gives_up_neither_walks_nor_comes_back_to_life()
    {
        // A revival is at hand, so only the fact that the player gave up can keep them from coming
        // back.
        GameCore.PlayerData.AddStatModifier(new(CharacterStatType.REVIVALS, StatModifierType.FLAT, 1), calWithMod: false);
        GameCore.PlayerData.ResultGameData.PlayerDead = true;
        GameCore.CurrentGameController!.HandleEndGame(new() { IsFailed = true });
        var place = GameCore.Player!.Object.Position;
        game.Keys.Press("d");
        game.Run(1);
        Assert.Equal(place, GameCore.Player.Object.Position);

        GameCore.Player.Die();
        game.Until(() => GameCore.GameplaySceneManager!.GameplayStage == GameplayStage.END_RUN);
        Assert.Equal(EndResult.Dead, GameCore.PlayerData.ResultGameData.EndGameResult);
    }

    [Fact]
    public void No_fight_begins_for_a_player_who_has_given_up_before_it()
    {
        GoToMap();
        // The "or"s belong to the pattern after "is", so a chamber of any of the three kinds must
        // also be interactable.
        Map.NodeContainers[1].NodeButtons.First(button => button.Interactable && button.Node.MapType is MapType.Normal or MapType.Horde or MapType.Contest)
            .OnSubmit();
        game.Until(() => !SceneLoader.Instance.IsLoading);
        bool hasBegun = false;
        ActionManager.OnStartChamber += () => hasBegun = true;

        // The chamber has loaded but its fight has not begun. The three seconds after the end of
        // the run give a delayed start time to show itself.
        GameCore.CurrentGameController!.HandleEndGame(new() { IsFailed = true });
        game.Until(() => GameCore.GameplaySceneManager!.GameplayStage == GameplayStage.END_RUN);
        game.Run(3);
        Assert.False(hasBegun);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_fight_stands_still_while_the_player_is_away(bool isMinimised)
    {
        SetAway(true);
        double before = game.World.Time.Now;
        game.Run(2);
        // The clock must not move at all, so the values are compared exactly.
        Assert.Equal(before, game.World.Time.Now);

        SetAway(false);
        game.Run(1);
        Assert.Equal(before + 1, game.World.Time.Now, tolerance: 0.05);

        void SetAway(bool on)
        {
            if (isMinimised) game.World.Pause(on);
            else game.World.Focus(!on);
        }
    }

    [Fact]
    public void A_shake_that_was_left_behind_blocks_no_later_one()
    {
        // This shake is still going on when its scene is left, so nothing finishes it. The later
        // one must move the camera all the same.
        Kelvara.Presentation.ShakeController.CameraShake(1.5f, 0.3f);
        LeaveAndContinue();
        game.Until(() => GameCore.GameplaySceneManager?.GameplayStage == GameplayStage.START_GAME);

        Kelvara.Presentation.ShakeController.CameraShake(0.2f, 0.3f);
        game.Run(0.05);
        Assert.NotEqual(Vector3.Zero, game.World.Single<Drawables>().Camera!.Object.LocalPosition);
    }

    [Fact]
    public void A_save_that_cannot_be_written_is_told_once()
    {
        Directory.CreateDirectory(Path.Combine(game.Folder, "saves", "PlayerSave.json.new"));    // nothing can be written there now
        GameCore.PauseManager.Pause();
        Assert.True(IsToldAfterSaving());
        // The first notice has to be gone before the second check, or its text would be found
        // again.
        game.Run(UIPopupMessage.NoticeSeconds);
        Assert.False(IsToldAfterSaving());

        bool IsToldAfterSaving()
        {
            GameCore.SaveLoadSystem.SaveGame(false);
            game.Run(0.1);
            return game.World.FindAll<Text>().Any(text => text.Value == LocalizeManager.Get("general.msg_saveNotWritten"));
        }
    }

    static T? Screen<T>(UIKey key) where T : class => UICanvasManager.Instance.GetUI<T>(key);

    void GoToMap()
    {
        // Leaves one second on the clock of the chamber, which then ends and opens the shop.
        GameCore.CurrentGameController!.SetTime(1);
        game.Until(() => Screen<UIShop>(UIKey.Shop) is { IsShowing: true });
        game.Run(0.5);
        game.Tap("c");
        game.Until(() => Map.IsShowing);
        game.Run(1);
    }

    void LeaveAndContinue()
    {
        // With the language and the consent settled, the main menu has nothing to ask first, and a
        // single Enter continues the run.
        GameCore.GeneralData.IsDefaultLanguageSelected = true;
        GameCore.GeneralData.IsConsentFormSubmitted = true;
        game.Tap("escape");
        ((Button)game.Find("general.mainMenu")).OnSubmit();
        game.Arrive("MainMenu");
        game.Tap("enter");
    }

    /// <summary>Presses Enter and clicks the element in every frame until a screen of the pause has the focus again.</summary>
    void Hammer(Element element)
    {
        var events = element.Canvas!.Events;
        // One step lets the key pressed before this call take effect; until then the old screen
        // may still hold the focus.
        game.World.Step(0.01f);
        // A null scope means that no screen has the focus, which is the gap under test. After 100
        // frames the loop gives up.
        for (int frame = 0; frame < 100 && (events.Scope == null || events.Scope == Map); frame++)
        {
            game.Keys.Tap("enter");
            // The pointer shifts by one pixel in every other frame, so that it counts as moving
            // and keeps its say against the keyboard.
            game.Mouse.Set("position", element.Canvas.ToPixels(element.CanvasCentre) + new Vector2(frame % 2, 0));
            game.Mouse.Tap("leftButton");
            game.World.Step(0.01f);
        }
    }

    /// <summary>Moves the pointer to a position. After keyboard input, the first movement only shows the cursor.</summary>
    void PointAt(Vector2 at)
    {
        // Three movements, from two pixels off to the exact position: the first may be used up by
        // showing the cursor.
        for (int offset = 2; offset >= 0; offset--)
        {
            game.Mouse.Set("position", at + new Vector2(offset, 0));
            game.Run(0.05);
        }
    }
}
