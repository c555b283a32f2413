using Kelvara.Engine.Ui;
using Kelvara.Ui;

namespace Kelvara.DebugTools;

/// <summary>Keeps a developer's controls above all screens. They work during a pause, and a click on them does not reach the screen below.</summary>
public sealed class DebugCanvas : Component
{
    readonly UiCanvas canvas;
    EventSystem? covered;
    Predicate<Element>? earlierRule;

    DebugCanvas(UiCanvas canvas) => this.canvas = canvas;

    /// <summary>Builds a canvas with this content. Add its object to the scene after the game's own canvas.</summary>
    public static UiCanvas Build(Element content)
    {
        var canvas = new UiCanvas(1920, 1080);
        canvas.Add(content);
        canvas.Object.Add(new DebugCanvas(canvas));
        return canvas;
    }

    protected override void OnStart()
    {
        if (!UICanvasManager.hasInstance) return;
        covered = UICanvasManager.Instance.Canvas.Events;
        earlierRule = covered.TakesPointer;
        covered.TakesPointer = element => !CoversPointer && earlierRule?.Invoke(element) != false;
    }

    bool CoversPointer => this.IsAlive() && Object.ActiveInHierarchy && canvas.Hit(covered!.Input.Pointer) != null;
}
