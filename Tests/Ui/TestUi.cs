using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Ui;

namespace Kelvara.Tests.Ui;

/// <summary>A canvas in a world of its own, with the player's hands. No window, no drawing.</summary>
public sealed class TestUi : IDisposable
{
    public TestUi(UIAssetRegistrySO? registry = null, int width = 1920, int height = 1080)
    {
        Singletons.Reset();
        Locales.Load(Path.Combine(ContentFolder.Path, "texts"));
        World = new(seed: 1);
        Canvas = UICanvasManager.Build(width, height, null, registry ?? ScreenTable.Registry);
        World.Add(Canvas.Object);
        Step();
    }

    public World World { get; }
    public UiCanvas Canvas { get; }
    public UICanvasManager Screens => UICanvasManager.Instance;
    public UiInput Hands => Canvas.Events.Input;
    public Element? Selected => Canvas.Events.Selected;

    /// <summary>Builds a screen of the registry and hands it over, hidden.</summary>
    public T Get<T>(UIKey key) where T : class
    {
        T? found = null;
        Screens.EnsureUI<T>(key, ui => found = ui);
        Run(0.1f);
        return found ?? throw new InvalidOperationException($"No screen {key}.");
    }

    public void Step() => World.Step(1 / 60f);
    public void Run(float seconds) { for (float t = 0; t < seconds; t += 1 / 60f) Step(); }

    // ---- keys and pad ----
    public void Move(float x, float y)
    {
        Hands.UsesPointer = false;
        Hands.Navigate(new(x, y));
        Step();
        Hands.Navigate(default);
        Step();
    }

    public void Submit()
    {
        Hands.UsesPointer = false;
        Hands.Submit();
        Step();
    }

    // ---- mouse ----
    public void Point(Element at) => Point(at.CanvasCentre);

    public void Point(Vector2 at)
    {
        Hands.UsesPointer = true;
        Hands.Pointer = at;
        Step();
    }

    public void Click(Element at)
    {
        Point(at);
        Hands.Press();
        Hands.Release();
        Step();
    }

    public void Dispose()
    {
        World.Clear();
        Singletons.Reset();
    }
}
