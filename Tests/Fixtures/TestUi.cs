/*
 * Builds the core manager and one canvas in a world whose time moves on only when a test steps or
 * runs it, so input helpers follow each input with frames in which the screens can react. A test
 * gets a screen from the registry or puts its own element on the canvas, steers it through the
 * simulated devices and then looks at the selection or the screen's state. The singletons and
 * actions are shared by the whole process: the constructor and Dispose both reset them, so a
 * second instance would pull them from under one still in use.
 */
using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Ui;

namespace Kelvara.Tests.Ui;

/// <summary>The game's screens in a world of their own, with simulated mouse, keyboard and gamepad. There is no window and no drawing.</summary>
public sealed class TestUi : IDisposable
{
    /// <summary>
    /// Only a name at first. The constructor does not create the folder, so Dispose checks for it
    /// before deleting.
    /// </summary>
    readonly string saveFolder = Path.Combine(Path.GetTempPath(), $"kelvara-ui-{Guid.NewGuid():N}");

    public TestUi(UIAssetRegistrySO? registry = null, int width = 1920, int height = 1080, GameConfigSO? config = null)
    {
        Singletons.Reset();
        ActionManager.Reset();
        // Throws an error from the world on with its stack trace, so that it fails the test.
        World = new(seed: 1) { OnError = static (_, e) => System.Runtime.ExceptionServices.ExceptionDispatchInfo.Throw(e) };
        Keys = World.Input.Add(new(DeviceLayout.Keyboard));
        Mouse = World.Input.Add(new(DeviceLayout.Mouse));
        Pad = World.Input.Add(new(DeviceLayout.XInputController));

        config ??= new() { PriceMultiplierConfig = new() { FloorPriceRerollConfigs = [new(1, 10)] } };
        World.Add(CoreGameManager.Build(config, saveFolder).Object);
        Canvas = UICanvasManager.Build(registry ?? ScreenTable.Registry);
        Canvas.Resize(width, height);
        World.Add(Canvas.Object);
        Step();
    }

    public World World { get; }
    public UiCanvas Canvas { get; }
    public InputDevice Keys { get; }
    public InputDevice Mouse { get; }
    public InputDevice Pad { get; }
    public UICanvasManager Screens => UICanvasManager.Instance;
    public Element? Selected => Canvas.Events.Selected;

    /// <summary>Builds a screen of the registry and hands it over, hidden.</summary>
    public T Get<T>(UIKey key) where T : class
    {
        // Filled in by the callback, which may come during the frames below. A screen that has not
        // come after 0.1 s counts as missing.
        T? found = null;
        Screens.EnsureUI<T>(key, ui => found = ui);
        Run(0.1f);
        return found ?? throw new InvalidOperationException($"No screen {key}.");
    }

    /// <summary>Puts something on the canvas, in the middle, and lays it out.</summary>
    public T Show<T>(T element) where T : Element
    {
        Canvas.Add(element);
        Step();
        return element;
    }

    public void Step() => World.Step(1 / 60f);
    public void Run(float seconds) => World.Run(seconds);

    // ---- keys and pad: names as in the bindings ----
    public void Tap(string control)
    {
        (control.StartsWith("button", StringComparison.Ordinal) || control is "start" or "select" ? Pad : Keys).Tap(control);
        Step();
        Step();
    }

    /// <summary>
    /// Each control gets its two frames before the next, so a later one meets what an earlier one
    /// opened. Tap("buttonSouth", "enter") goes to the gamepad, then to the keyboard.
    /// </summary>
    public void Tap(params ReadOnlySpan<string> controls)
    {
        foreach (string control in controls) Tap(control);
    }

    /// <summary>Returns the controls of a screen that keyboard or gamepad navigation cannot reach.</summary>
    public List<string> Unreachable(UIBehaviourCanvasGroup screen, bool withPad)
    {
        // Searches breadth-first from the screen's first control, which must exist, by really
        // steering from each control found.
        var seen = new HashSet<Selectable>();
        var waiting = new Queue<Selectable>([screen.First!]);
        while (waiting.TryDequeue(out var from))
        {
            // A control can be queued from several neighbours before its turn, so repeats are
            // dropped here.
            if (!seen.Add(from)) continue;
            foreach (var way in (Vector2[])[Vector2.UnitX, -Vector2.UnitX, Vector2.UnitY, -Vector2.UnitY])
            {
                // Selects anew for each direction, because the last one may have moved the
                // selection.
                Canvas.Events.Select(from);
                Steer(way, withPad);
                if (Selected is Selectable next && !seen.Contains(next)) waiting.Enqueue(next);
            }
        }

        var all = screen.Object.GetInChildren<Selectable>()
            .Where(s => s.Object.ActiveInHierarchy && s.IsInteractable() && s.Navigation.Mode != NavigationMode.None);
        return [.. all.Except(seen).Select(s => $"{s.Parent?.Object.Name}/{s.Object.Name}")];
    }

    void Steer(Vector2 way, bool withPad)
    {
        string key = way.X > 0 ? "d" : way.X < 0 ? "a" : way.Y > 0 ? "w" : "s";
        if (withPad) Pad.Set("leftStick", way);
        else Keys.Press(key);
        Step();
        // Lets go and runs another frame, so that the next call begins from rest and not with a
        // direction still held.
        if (withPad) Pad.Set("leftStick", Vector2.Zero);
        else Keys.Release(key);
        Step();
    }

    // ---- mouse ----
    public void Point(Element at) => Point(at.CanvasCentre);

    public void Point(Vector2 at)
    {
        // After keyboard input, the first movement only shows the cursor.
        for (int i = 2; i >= 0; i--)
        {
            // Offsets of 2, 1 and 0 pixels make the mouse move in each frame and end exactly on
            // the point.
            Mouse.Set("position", Canvas.ToPixels(at) + new Vector2(i, 0));
            Step();
        }
    }

    public void Click(Element at)
    {
        Point(at);
        Mouse.Tap("leftButton");
        Step();
    }

    /// <summary>Returns the bytes that the canvas allocates in 300 idle frames, without those of the rest of the world.</summary>
    public long AllocatedWhileStill()
    {
        var painter = new CountingPainter();
        long shown = Measure();
        // Without a single quad drawn, the difference below would say nothing about drawing.
        Assert.True(painter.Quads > 0);
        Canvas.Visible = false;
        long hidden = Measure();
        Canvas.Visible = true;
        return shown - hidden;

        long Measure()
        {
            // Warms up first, so that one-time allocations stay out of the count.
            for (int i = 0; i < 300; i++) Frame();
            long before = GC.GetAllocatedBytesForCurrentThread();
            for (int i = 0; i < 300; i++) Frame();
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }

        void Frame()
        {
            Step();
            Canvas.Draw(painter);
        }
    }

    public void Dispose()
    {
        World.Clear();
        Singletons.Reset();
        ActionManager.Reset();
        if (Directory.Exists(saveFolder)) Directory.Delete(saveFolder, recursive: true);
    }

    /// <summary>
    /// Allocates nothing itself, which would distort the measurement. PushClip returns true so that
    /// clipped content is drawn too.
    /// </summary>
    sealed class CountingPainter : Painter
    {
        public int Quads { get; private set; }

        public override void Quad(Sprite sprite, in Corner a, in Corner b, in Corner c, in Corner d, uint color) => Quads++;
        public override void Text(string text, in TextStyle style, in Matrix3x2 m, Vector2 size, TextAlign align, bool wrap, Color tint, float alpha) { }
        public override bool PushClip(in Matrix3x2 m, Vector2 size) => true;
        public override void PopClip() { }
    }
}
