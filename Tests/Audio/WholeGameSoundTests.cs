using Kelvara.Audio;
using Kelvara.Core;
using Kelvara.Gods;

namespace Kelvara.Tests.Audio;

/// <summary>Checks the sounds of the real scenes and screens with a recorder.</summary>
public sealed class WholeGameSoundTests
{
    [Fact]
    public void The_menu_answers_and_its_music_changes_with_the_scene()
    {
        using var game = new TestGame();
        var recorder = new SoundRecorder(game.World);
        game.Arrive("MainMenu");
        Assert.Equal("UI_MAIN_MENU", recorder.Music);

        game.Tap("enter", "enter");    // past the questions to a new player
        recorder.Heard.Clear();
        Open(game, "menu.options");
        Assert.Contains("UI_CLICK", recorder.Names);
        recorder.Heard.Clear();
        game.Tap("escape");
        Assert.Contains("UI_CLICK_SHORT_BACK_CLOSE", recorder.Names);

        recorder.Heard.Clear();
        Open(game, "menu.newGame");
        game.Arrive("CharacterSelection");
        game.Run(1);
        Assert.Contains("UI_START_GAME", recorder.Names);
        Assert.Equal("UI_CHARACTER_SELECTION", recorder.Music);
        Assert.Single(game.World.Sound.Playing, sound => sound.Event!.Bus == SoundBus.Music);
        Assert.DoesNotContain("UI_SELECT", recorder.Names);    // nobody has chosen anything yet
    }

    [Fact]
    public void Each_key_in_the_loadout_is_answered()
    {
        using var game = new TestGame();
        game.Arrive("MainMenu");
        game.Tap("enter", "enter");
        CoreGameManager.Instance.UnlockedContentData.CharacterIds.Add("PC002");
        Open(game, "menu.newGame");
        game.Arrive("CharacterSelection");
        var recorder = new SoundRecorder(game.World);
        (string Key, string Cue)[] steps =
        [
            ("d", "UI_SLIDE"),
            ("space", "UI_SELECT_CHARACTER"),
            ("c", "UI_SELECT_TRANSITION, UI_SLIDE, UI_CLICK"),
            ("d", "UI_SLIDE"),
            ("space", "UI_BUTTON_DENY"),
        ];
        foreach (var (key, cue) in steps)
        {
            recorder.Heard.Clear();
            game.Tap(key);
            Assert.Equal(cue, recorder.Names);
        }
    }

    [Fact]
    public void The_dance_has_its_music_once_and_leaves_it_behind()
    {
        using var game = new TestGame(scene: "CharacterSelection");
        game.Arrive("CharacterSelection");
        game.Run(1);
        for (int i = 0; i < 2; i++) ActionManager.OnPlayerSpectralWardenDanceStart?.Invoke();
        game.Run(2);
        var dance = Assert.Single(game.World.Sound.Playing, IsDance);
        var loadoutMusic = Assert.Single(game.World.Sound.Playing, sound => sound.Event!.Name == "MUSIC_MAIN");
        Assert.Equal((1, 0.2f), (dance.Volume, loadoutMusic.Volume));
        Assert.Equal(SoundManager.UserMusicVolume, SoundManager.GetMusicVolume());
        SceneLoader.Instance.LoadScene("MainMenu");
        game.Arrive("MainMenu");
        game.Run(2);
        Assert.DoesNotContain(game.World.Sound.Playing, IsDance);
        Assert.Equal(SoundManager.UserMusicVolume, SoundManager.GetMusicVolume(), 0.01f);

        static bool IsDance(SoundInstance sound) => sound.Event!.Name == "SPECTRAL_WARDEN_DANCE_MUSIC";
    }

    [Fact]
    public void A_pause_holds_the_world_and_lets_the_interface_sound()
    {
        using var game = new TestGame(scene: "QuickRun");
        var recorder = new SoundRecorder(game.World);
        game.Arrive("Muspelheim");
        game.Until(() => CoreGameManager.Instance.CurrentGameController is { IsInGameplay: true });
        game.Run(3);
        Assert.Contains("SFX_PLAYER_BIRTH", recorder.Names);
        Assert.Contains("AMBIENCE_LAVA_AND_FIRE", recorder.Names);
        var music = Assert.Single(game.World.Sound.Playing, sound => sound.Event!.Bus == SoundBus.Music);
        var lava = game.World.Sound.Playing.First(sound => sound.Event!.Bus == SoundBus.Ambience);

        GodTrailsManager.OnGodStatus?.Invoke(new(unlock: true, ready: true));
        game.Run(0.1);
        Assert.Contains("UI_SIGN_GO1, SFX_GODTRIAL_ACTIVE_1", recorder.Names);

        recorder.Heard.Clear();
        CoreGameManager.Instance.PauseManager.Pause();
        game.Run(1);
        Assert.Contains("UI_MENU_PAUSED", recorder.Names);
        Assert.DoesNotContain("SFX", recorder.Names);
        Assert.Equal((PlaybackState.Playing, true), (music.State, lava.IsPaused));

        recorder.Heard.Clear();
        game.Tap("escape");
        Assert.Contains("UI_CLICK_SHORT_BACK_CLOSE, UI_CLICK", recorder.Names);
        Assert.InRange(SoundManager.GetMasterVolume(), 0.01f, SoundManager.UserMasterVolume);
        game.Run(2);
        Assert.Equal((SoundManager.UserMasterVolume, false), (SoundManager.GetMasterVolume(), lava.IsPaused));

        CoreGameManager.Instance.PauseManager.Pause();
        game.Run(1);
        Assert.True(game.World.Sound.IsHeld(SoundBus.Music));
        CoreGameManager.Instance.PauseManager.Resume();    // as a fight does that ends in the same moment
        Assert.False(game.World.Sound.IsHeld(SoundBus.Music));

        foreach (bool isAway in (bool[])[true, false])
        {
            game.World.Focus(!isAway);
            Assert.Equal((isAway, false), (game.World.Sound.IsHeld(SoundBus.Sfx), game.World.Sound.IsHeld(SoundBus.Music)));
        }
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.1f)]
    public void No_fade_goes_above_the_sliders_and_each_ends_at_them(float slider)
    {
        using var game = new TestGame(scene: "QuickRun");
        game.Arrive("Muspelheim");
        game.Until(() => CoreGameManager.Instance.CurrentGameController is { IsInGameplay: true });
        game.Run(1);

        // The sliders move while a pause has frozen a fade of the music and one of the master.
        UseGodSkill();
        Pause();
        game.Tap("escape");
        Pause();
        SoundManager.SetMusicVolume(SoundManager.UserMusicVolume = slider);
        SoundManager.SetMasterVolume(SoundManager.UserMasterVolume = slider);
        Listen(1);
        game.Tap("escape");
        Listen(3.5);
        Assert.Equal((slider, slider), (SoundManager.GetMusicVolume(), SoundManager.GetMasterVolume()));

        // The run is left before the music has begun to come back.
        UseGodSkill();
        Listen(0.1);
        Pause();
        game.DoubleClick(game.Find("general.mainMenu"));
        game.Arrive("MainMenu");
        Listen(3.5);
        Assert.Equal((slider, slider), (SoundManager.GetMusicVolume(), SoundManager.GetMasterVolume()));

        SceneLoader.Instance.LoadScene("CharacterSelection");
        game.Arrive("CharacterSelection");
        ActionManager.OnPlayerSpectralWardenDanceStart?.Invoke();
        Listen(1.5);
        ActionManager.OnPlayerSpectralWardenDanceFinish?.Invoke();
        Listen(1);

        static void UseGodSkill() => GodTrailsManager.OnGodStatus?.Invoke(new(unlock: true, ready: true));

        void Pause()
        {
            CoreGameManager.Instance.PauseManager.Pause();
            game.Run(1);
        }

        void Listen(double seconds)
        {
            for (double time = 0; time < seconds; time += 0.05)
            {
                game.Run(0.05);
                Assert.InRange(SoundManager.GetMusicVolume(), 0, slider);
                Assert.InRange(SoundManager.GetMasterVolume(), 0, slider);
            }
        }
    }

    [Fact]
    public void The_fighting_pit_sounds_without_the_rest_of_the_game()
    {
        using var game = new TestGame(scene: "FightRoom");
        var recorder = new SoundRecorder(game.World);
        game.Run(12);
        Assert.Empty(new[] { "SFX_WEAPON_HAMMER_COMBO1", "SFX_ENEMY_DAMAGE_SMASH" }.Except(recorder.Heard.Select(s => s.Name)));
        Assert.Single(recorder.Heard, s => s.Bus == SoundBus.Music);
    }

    /// <summary>Also plays without any device, as all tests do.</summary>
    [Fact]
    public void A_whole_run_sounds_and_leaves_nothing_playing_behind()
    {
        string folder = Directory.CreateTempSubdirectory("kelvara-sound-").FullName;
        using (var run = ScriptedRun.New(folder, seed: 3, new(Blessing: 5000)))
        {
            var recorder = new SoundRecorder(run.World);
            int most = 0;
            run.AfterFrame = () => most = Math.Max(most, run.World.Sound.Playing.Count);
            Assert.True(run.PlayUntil(() => ScriptedRun.IsOver, 4000));
            run.PlayUntil(() => false, 10);

            var heard = recorder.Heard.Select(s => s.Name).ToHashSet();
            string[] expected = ["SFX_WEAPON_HAMMER_COMBO1", "SFX_ENEMY_DAMAGE_SMASH", "SFX_ENEMY_DEATH",
                "SFX_ITEM_PICKUP_COIN", "SFX_CHARACTER_HERO 2", "SFX_GAMEPLAY_MARK_ENEMY_SPAWNING",
                "UI_GAMEPLAY_ENDWAVE", "SFX_ITEM_SPAWN_BOX", "UI_SKILL_UP", "UI_RECIEVE", "AMBIENCE_LAVA_AND_FIRE"];
            Assert.Empty(expected.Except(heard));
            Assert.InRange(most, 1, 100);
            Assert.DoesNotContain(run.World.Sound.Playing, sound => sound.Event!.Bus == SoundBus.Sfx);
            Assert.InRange(SoundManager.Instance.SoundInstances.Count, 0, 32);
        }

        Directory.Delete(folder, recursive: true);
    }

    static void Open(TestGame game, string textId)
    {
        game.DoubleClick(game.Find(textId));
        game.Run(1);
    }
}
