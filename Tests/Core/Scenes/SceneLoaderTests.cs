/*
 * Checks when the scene loader waits, gives up or ignores a call, using a game that starts in the
 * main menu. SlowScene keeps the loader's two callbacks so that a test decides when progress is
 * reported and loading ends; QuietRun finishes at once and stands for a run. Tests advance game
 * time with Run and Until, and Arrive checks the scene reached.
 */
using Kelvara.Core;

namespace Kelvara.Tests.Core;

public sealed class SceneLoaderTests : IDisposable
{
    readonly TestGame game = new();

    public SceneLoaderTests()
    {
        game.World.Scenes.Register("Slow", static scene => scene.Add(new SceneObject("Slow") { new SlowScene() }));
        game.World.Scenes.Register("Run", static scene => scene.Add(new SceneObject("Run") { new QuietRun() }));
        game.Arrive("MainMenu");
    }

    public void Dispose() => game.Dispose();

    static SceneLoader Loader => SceneLoader.Instance;

    SlowScene EnterSlowScene()
    {
        Loader.LoadScene("Slow");
        // Waits until the scene's init routine has stored the callbacks, because Say and End would
        // fail on null before that.
        game.Until(() => game.World.Find<SlowScene>() is { HasBegun: true });
        return game.World.Find<SlowScene>()!;
    }

    [Theory]
    [InlineData(9, "Slow")]
    [InlineData(10.1, "BlackRoom")]
    public void A_scene_is_given_up_when_it_says_nothing_for_ten_seconds(double silence, string arrived)
    {
        var slow = EnterSlowScene();
        // Four silences of 9 seconds make 36 in all, yet pass because Say restarts the count after
        // each. A first silence of 10.1 is too long, so the scene changes and the loop ends.
        for (int i = 0; i < 4 && game.Scene == "Slow"; i++)
        {
            game.Run(silence);
            if (slow.IsAlive()) slow.Say();
        }

        if (slow.IsAlive()) slow.End();
        game.Arrive(arrived);
    }

    [Fact]
    public void Time_in_the_background_is_no_silence()
    {
        var slow = EnterSlowScene();
        game.Run(6);
        game.World.Pause(true);
        game.Run(30);
        game.World.Pause(false);
        // 6 and 3 seconds in the foreground make 9, below the limit; with the 30 in between it
        // would be 39.
        game.Run(3);
        slow.End();
        game.Arrive("Slow");
    }

    [Fact]
    public void Leaving_a_paused_run_lets_time_run_again()
    {
        Loader.LoadScene("Run");
        game.Arrive("Run");
        var core = CoreGameManager.Instance;
        core.PauseManager.Pause();
        game.Run(0.2);
        Assert.Equal((0, true), (game.World.Time.Scale, core.PauseManager.IsPaused));
        Loader.LoadScene("MainMenu");
        game.Arrive("MainMenu");
        Assert.Equal((1, false), (game.World.Time.Scale, core.PauseManager.IsPaused));
    }

    [Fact]
    public void A_scene_that_was_left_while_it_loaded_ends_no_other_load()
    {
        var left = EnterSlowScene();
        Loader.LoadScene("Run");
        game.Until(() => game.Scene == "Run");
        Loader.LoadScene("Slow");
        game.Until(() => game.World.Find<SlowScene>() is { HasBegun: true });
        // Calls the callback of the abandoned scene while a second one of the same name is
        // loading. The loader must tell them apart and go on waiting.
        left.End();
        game.Run(3);
        Assert.True(Loader.IsLoading);
        game.World.Find<SlowScene>()!.End();
        game.Arrive("Slow");
    }

    [Fact]
    public void A_chamber_asked_for_outside_a_run_disturbs_nothing()
    {
        Loader.LoadScene("Run");
        // Asked for while the run itself is still loading; that load must finish as if nothing had
        // happened.
        Loader.LoadGameplayAdditiveScene("Slow", MapType.Normal, true, true, 0, 1);
        game.Arrive("Run");
    }

    /// <summary>A scene that reports progress and finishes loading when the test tells it to.</summary>
    sealed class SlowScene : SceneManagerBase
    {
        Action<float, string>? say;
        Action? finish;

        public bool HasBegun => say != null;

        public void Say() => say!(0.5f, "still here");
        public void End() => finish!();

        protected override IEnumerator<Wait> SceneInitRoutine()
        {
            // The callbacks are stored and not called, so the routine ends here but the load stays
            // open until End.
            say = _loadingCallback;
            finish = _onInitialDone;
            yield break;
        }
    }

    /// <summary>A run without chambers.</summary>
    sealed class QuietRun : SceneManagerGameplay
    {
        protected override IEnumerator<Wait> SceneInitRoutine()
        {
            _onInitialDone?.Invoke();
            yield break;
        }

        protected override IEnumerator<Wait> OnSceneStart() { yield break; }
    }
}
