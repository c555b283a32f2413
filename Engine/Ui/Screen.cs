namespace Kelvara.Engine.Ui;

/// <summary>Fills the canvas and takes the focus while it is shown. Back closes the one on top.</summary>
public abstract class Screen : Element
{
    protected const float FadeSeconds = 0.2f;

    protected Screen()
    {
        this.Stretch();
        (Visible, Alpha) = (false, 0);
    }

    public bool IsShown { get; private set; }
    /// <summary>Where keys and pad begin.</summary>
    public Selectable? First { get; protected set; }
    internal Element? Remembered;
    /// <summary>A HUD takes no focus: the keys belong to the game.</summary>
    protected virtual bool TakesFocus => true;

    public event Action? OnHidden;

    public void Show()
    {
        if (IsShown) return;
        (IsShown, Visible, BlocksPointer) = (true, true, true);
        Refresh();
        if (TakesFocus) Canvas!.Events.Push(this);
        this.FadeTo(1, FadeSeconds).Unscaled();
        OnShow();
    }

    public void Hide()
    {
        if (!IsShown) return;
        (IsShown, BlocksPointer) = (false, false);     // a second click while it fades must find nothing
        Canvas!.Events.Pop(this);
        this.FadeTo(0, FadeSeconds).Unscaled().Then(() => { Visible = false; OnHidden?.Invoke(); });
    }

    /// <summary>Draws everything from the state of the game, so that it cannot disagree with it.</summary>
    public virtual void Refresh() { }
    protected virtual void OnShow() { }
    /// <summary>When the selected control was just switched off: on to the nearest that works, siblings first.</summary>
    protected void MoveSelectionOn()
    {
        var events = Canvas!.Events;
        if (events.Selected is Selectable { State: UiState.Disabled } s)
            events.Select(events.Best(s.Parent!, s.CanvasCentre, default, s) ?? events.Best(this, s.CanvasCentre, default, s));
    }

    /// <summary>The back key. One press reaches one screen.</summary>
    public virtual void Cancel() => Hide();
}
