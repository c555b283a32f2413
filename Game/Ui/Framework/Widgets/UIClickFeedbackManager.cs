using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Player;

namespace Kelvara.Ui;

/// <summary>Listens to every click, shows sparks there and reports the elements under the pointer.</summary>
public sealed class UIClickFeedbackManager : Component
{
    public enum ClickState { Pressed = 0, Released = 1 }

    InputManager? _inputManager;

    /// <summary>Sparks where the player clicks.</summary>
    public UiParticles ClickParticleSystem { get; } = new("glow", count: 9)
    {
        Color = Style.Flame,
        EndColor = Style.Danger.Fade(0),
        ParticleSize = new(22, 22),
        Seconds = 0.35f,
        Speed = 220,
    };

    /// <summary>Raised on press and release with all targets under the pointer, topmost first. The list is new for each click.</summary>
    public event Action<ClickState, IReadOnlyList<Element>>? OnPerformClick;

    public void RegisterEvents()
    {
        if (_inputManager == null && CoreGameManager.hasInstance) _inputManager = GameCore.InputManager;
        if (_inputManager == null) return;
        UnregisterEvent();
        _inputManager.OnClickAction += ReportClick;
        _inputManager.OnClickActionUI += ReportClick;
    }

    public void UnregisterEvent()
    {
        if (_inputManager == null) return;
        _inputManager.OnClickAction -= ReportClick;
        _inputManager.OnClickActionUI -= ReportClick;
    }

    void ReportClick(InputContext context)
    {
        if (!context.IsPerformed) return;
        var canvas = UICanvasManager.Instance.Canvas;
        // The canvas updates its pointer position only after the actions are raised, so the position is read from the device.
        var at = context.Device is { IsPointer: true } device ? canvas.FromPixels(device.Get("position")) : canvas.Events.Input.Pointer;
        if (context.IsPressed)
        {
            ClickParticleSystem.Pin(BottomLeft, at.X, at.Y);
            ClickParticleSystem.Play();
        }

        var hits = new List<Element>();
        canvas.HitAll(at, hits);
        OnPerformClick?.Invoke(context.IsPressed ? ClickState.Pressed : ClickState.Released, hits);
    }
}
