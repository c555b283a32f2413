using System.Runtime.ExceptionServices;
using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Ui;

namespace Kelvara.Tests;

/// <summary>Runs the whole game from its boot scene without a window, with simulated input and a user folder of its own.</summary>
public sealed class TestGame : IDisposable
{
    const float Frame = 1 / 60f;
    const double PauseAfterPress = 0.6;    // longer than a new screen ignores presses

    readonly string folder;
    readonly bool ownsFolder;

    /// <param name="like">Begins with a copy of this folder, as another start of the program would.</param>
    /// <param name="inFolder">Plays in this folder and leaves it there for the next start.</param>
    /// <param name="prepare">Changes the world before the game starts in it.</param>
    public TestGame(string? like = null, string? scene = null, string? inFolder = null, Action<World>? prepare = null, bool isDevelopmentBuild = true)
    {
        ownsFolder = inFolder == null;
        folder = inFolder ?? Directory.CreateTempSubdirectory("kelvara-game-").FullName;
        if (like != null) CopyFolder(like, folder);
        Singletons.Reset();
        ActionManager.Reset();
        World = new(seed: 1)
        {
            OnError = static (_, e) => ExceptionDispatchInfo.Throw(e),
            Machine = new() { UserFolder = folder, IsDevelopmentBuild = isDevelopmentBuild },
            Preferences = new(Path.Combine(folder, "preferences.json")),
        };
        Keys = World.Input.Add(new(DeviceLayout.Keyboard));
        Mouse = World.Input.Add(new(DeviceLayout.Mouse));
        Pad = World.Input.Add(new(DeviceLayout.XInputController));
        prepare?.Invoke(World);
        DevScenes.Start(World, scene);
    }

    public World World { get; }
    public InputDevice Keys { get; }
    public InputDevice Mouse { get; }
    public InputDevice Pad { get; }
    public string Scene => World.Scenes.Active.Name;
    public Element? Selected => UICanvasManager.Instance.Canvas.Events.Selected;

    public void Run(double seconds) => World.Run(seconds, Frame);

    public void Until(Func<bool> condition, double atMost = 20)
    {
        for (double left = atMost; !condition(); left -= Frame)
        {
            if (left < 0) throw new TimeoutException($"It did not come to pass within {atMost} s in the scene '{Scene}'.");
            World.Step(Frame);
        }
    }

    /// <summary>Waits in real time for work on other threads.</summary>
    public void UntilInRealTime(Func<bool> condition) => Assert.True(SpinWait.SpinUntil(() =>
    {
        World.Step(Frame);
        return condition();
    }, TimeSpan.FromSeconds(20)), $"It did not come to pass in the scene '{Scene}'.");

    /// <summary>Runs until the scene has loaded and the loading screen is gone.</summary>
    public void Arrive(string scene)
    {
        Until(() => Scene == scene && !SceneLoader.Instance.IsLoading);
        Run(1.2);    // until the first question takes keys
    }

    public void Tap(params ReadOnlySpan<string> keys)
    {
        foreach (string key in keys)
        {
            Keys.Tap(key);
            Run(PauseAfterPress);
        }
    }

    /// <summary>Pushes the gamepad's stick once and releases it.</summary>
    public void Push(float x, float y)
    {
        Pad.Set("leftStick", new Vector2(x, y));
        Run(0.1);
        Pad.Set("leftStick", Vector2.Zero);
        Run(0.4);
    }

    public void PressPad(string button)
    {
        Pad.Tap(button);
        Run(PauseAfterPress);
    }

    public void Click(Element at)
    {
        Point(at);
        Mouse.Tap("leftButton");
        Run(PauseAfterPress);
    }

    /// <summary>Two clicks as fast as a hand can.</summary>
    public void DoubleClick(Element at)
    {
        Point(at);
        for (int i = 0; i < 2; i++)
        {
            Mouse.Tap("leftButton");
            Run(0.1);
        }
    }

    /// <summary>The mouse presses and stays down for some time.</summary>
    public void Hold(Element at, double seconds)
    {
        Point(at);
        Mouse.Press("leftButton");
        Run(seconds);
        Mouse.Release("leftButton");
        Run(0.1);
    }

    /// <summary>Finds the topmost button or row that shows this text.</summary>
    public Selectable Find(string textId) => World.FindAll<Text>().Last(t => t.Key == textId && t.Object.ActiveInHierarchy).Object.GetInParents<Selectable>()
        ?? throw new InvalidOperationException($"Nothing to press says {textId}.");

    /// <summary>The path of the player's folder.</summary>
    public string Folder => folder;

    public void Dispose()
    {
        World.Clear();
        Singletons.Reset();
        ActionManager.Reset();
        Locales.Select(Locales.Available[0]);
        if (ownsFolder) Directory.Delete(folder, recursive: true);
    }

    public void Point(Element at)
    {
        // After keyboard input, the first movement only shows the cursor.
        for (int i = 2; i >= 0; i--)
        {
            Mouse.Set("position", at.Canvas!.ToPixels(at.CanvasCentre) + new Vector2(i, 0));
            World.Step(Frame);
        }
    }

    static void CopyFolder(string from, string to)
    {
        foreach (string file in Directory.GetFiles(from, "*", SearchOption.AllDirectories))
        {
            string target = Path.Combine(to, Path.GetRelativePath(from, file));
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            File.Copy(file, target);
        }
    }
}
