using System.Diagnostics;
using System.Runtime.InteropServices;
using static SDL.SDL3;

namespace Kelvara.Desktop;

/// <summary>The main loop: reads the input devices, steps the world and draws it.</summary>
sealed class GameHost : IDisposable
{
    const float ScriptFrame = 1 / 60f, ShortestFrame = 0.001f;
    const int MostUndrawnFrames = 10;

    readonly RunOptions options;
    readonly GameWindow window;
    readonly GlDevice device;
    readonly Presenter presenter;
    readonly Devices devices;
    readonly KeyScript script;
    readonly World world;
    readonly AudioOutput? sound;
    readonly ManualResetEventSlim hasSaved = new();
    bool draws = true;

    public GameHost(RunOptions options, Task content, Action<World> start)
    {
        this.options = options;
        window = new("Kelvara", options.Width, options.Height, isShown: !options.IsOffscreen);
        device = new(window.GetProcAddress);
        WaitFor(StartupPreload.Pictures);
        presenter = new(device);
        presenter.Painter.WaitsForChambers = options.IsOffscreen;
        if (options.IsScripted) Effects.Random = new(options.Seed);    // Makes screenshots reproducible.
        string folder = options.UserFolder ?? (options.IsScripted ? Directory.CreateTempSubdirectory("kelvara-").FullName : DesktopMachine.FindUserFolder());
        world = new(options.Seed)
        {
            Machine = new DesktopMachine(window, device) { UserFolder = folder, KeepsSize = options.IsScripted },
            Preferences = new(Path.Combine(folder, "preferences.json")),
        };
        devices = new(window, world.Input);
        if (!options.IsOffscreen && AudioOutput.Open(world.Sound.Mixer) is { } output)
        {
            sound = output;
            world.Sound.Files = new VorbisFiles();
        }
        script = new(options.Keys, world.Input, window.Height);
        presenter.Resize(world, window.Width, window.Height);
        Locales.Load(Path.Combine(ContentFolder.Path, "texts"));
        WaitFor(content);
        start(world);
        world.OnDraw += Draw;
        if (!options.IsScripted) StartupPreload.PrepareFights();
    }

    public World World => world;

    /// <summary>The pixels of the last frame as RGBA, starting at the bottom left.</summary>
    public byte[] Picture => device.ReadPixels(window.Width, window.Height);

    public void Run()
    {
        // When the user logs out or the console closes, the game saves before it quits, as it does when its window is closed.
        using var end = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Close);
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Close);
        using var hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, Close);
        if (OperatingSystem.IsWindows()) WindowsLogOff.Watch(window, world.Quit);
        if (options.IsScripted) RunScript(); else RunFreely();
        world.Quit();
        hasSaved.Set();
    }

    public void Dispose()
    {
        world.Clear();
        sound?.Dispose();
        devices.Dispose();
        window.Dispose();
        presenter.Stop();
    }

    /// <summary>Waits for files, which takes seconds on a slow disk. A window that takes no events in that time would be reported as hanging.</summary>
    static void WaitFor(Task loading)
    {
        while (!loading.IsCompleted)
        {
            SDL_PumpEvents();
            SDL_Delay(1);
        }

        loading.GetAwaiter().GetResult();
    }

    void Close(PosixSignalContext signal)
    {
        signal.Cancel = window.IsClosing = true;
        if (OperatingSystem.IsWindows()) hasSaved.Wait(TimeSpan.FromSeconds(5));    // Windows ends the program as soon as this returns.
    }

    void RunFreely()
    {
        var watch = Stopwatch.StartNew();
        double last = 0;
        while (!window.IsClosing && !world.HasQuit)
        {
            double now = watch.Elapsed.TotalSeconds;
            Frame((float)(now - last));
            last = now;
            Wait(now, watch);
        }
    }

    void RunScript()
    {
        int shots = 0, undrawn = 0;
        double seconds = 0;
        var watch = Stopwatch.StartNew();
        for (; seconds < options.Seconds && !window.IsClosing && !world.HasQuit; seconds = options.ShowsWindow ? world.Time.Uptime : world.Time.RealNow)
        {
            bool isDue = options.Every > 0 && seconds >= options.Every * (shots + 1);
            double behind = watch.Elapsed.TotalSeconds - world.Time.Uptime;
            float frame = options.ShowsWindow ? (float)Math.Clamp(behind, ShortestFrame, world.Time.MaxDelta) : ScriptFrame;
            // A window on a slow machine leaves out drawing to keep real time.
            bool keepsUp = options.ShowsWindow && (behind <= world.Time.MaxDelta || undrawn == MostUndrawnFrames);
            // Without a window, only screenshot frames are drawn, plus the first frame, which loads everything.
            draws = keepsUp || isDue || seconds == 0 || seconds + frame >= options.Seconds;
            undrawn = draws ? 0 : undrawn + 1;
            script.Play(seconds);
            Frame(frame);
            if (isDue && options.Shot is { } file)
            {
                Screenshot.Save(Path.ChangeExtension(file, null) + $"-{++shots:00}.png", Picture, window.Width, window.Height);
            }
        }
        if (!draws) presenter.Draw(world, window.Width, window.Height);
        var picture = Picture;
        if (options.Shot is { } last) Screenshot.Save(last, picture, window.Width, window.Height);
        if (Screenshot.IsBlack(picture)) Log.Error("[GameHost] The picture is black.");
    }

    void Frame(float seconds)
    {
        string typed = devices.Read();
        if (world.HasQuit) return;    // The user is logging off.
        devices.TakeText(world.Input.IsTyping);
        if (!options.IsScripted)    // A scripted run ignores focus and minimising.
        {
            world.Pause(window.IsMinimized);
            world.Focus(window.IsFocused);
        }

        var drawables = world.Single<Drawables>();
        var size = new Vector2(window.Width, window.Height);
        if (drawables.ScreenSize != size) presenter.Resize(world, window.Width, window.Height);
        foreach (var canvas in drawables.Canvases)
        {
            if (Vector2.Distance(canvas.Size * canvas.PixelsPerUnit, size) > 1) canvas.Resize(window.Width, window.Height);
            canvas.Events.Input.Typed += typed;
            canvas.Events.Input.Composing = devices.Composing;
        }
        world.Step(seconds);
    }

    void Draw()
    {
        Presenter.Step(world);
        if (!draws || window.IsMinimized) return;
        presenter.Draw(world, window.Width, window.Height);
        if (world.Time.Frame < 3) device.Check();
        if (options.IsOffscreen) return;
        window.Present();
        device.EndFrame();
    }

    // Limits the frame rate by sleeping, for when vsync is unavailable or a target frame rate is set.
    void Wait(double frameStart, Stopwatch watch)
    {
        int rate = world.Machine.TargetFrameRate;
        if (window.IsMinimized) rate = 20;
        else if (rate <= 0 && !window.HasVsync) rate = world.Machine.Vsync ? 60 : 0;
        if (rate <= 0) return;
        double left = frameStart + 1.0 / rate - watch.Elapsed.TotalSeconds;
        if (left > 0) SDL_DelayPrecise((ulong)(left * 1e9));
    }
}
