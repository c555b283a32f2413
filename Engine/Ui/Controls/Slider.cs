namespace Kelvara.Engine.Ui;

/// <summary>A slider that picks a number by dragging, clicking, or pressing left and right.</summary>
public class Slider : Selectable, IDrag, IMove
{
    readonly Picture fill, knob;

    /// <param name="fill">A picture that covers the whole slider and fills from the left.</param>
    public Slider(Picture fill, Picture knob, Action<float>? changed = null)
    {
        this.fill = fill;
        this.knob = knob;
        fill.FillMode = FillMode.Right;
        Add(fill, knob);
        OnValueChanged += changed;
        Set(Value);
    }

    public event Action<float>? OnValueChanged;
    public float Value { get; private set; }
    public float Min { get; init; }
    public float Max { get; init; } = 1;
    /// <summary>The change per key press. Values chosen by the player snap to these steps.</summary>
    public float StepSize { get; init; } = 0.05f;

    /// <summary>Sets the value without notifying listeners.</summary>
    public void Set(float value)
    {
        Value = Math.Clamp(value, Min, Max);
        float share = Max > Min ? (Value - Min) / (Max - Min) : 0;
        fill.Fill = share;
        knob.Pin(new(share, 0.5f));
        knob.Pivot = Centre;
    }

    /// <summary>Sets the value and notifies listeners if it changed.</summary>
    public void Change(float value)
    {
        float before = Value;
        Set(value);
        if (Value != before) OnValueChanged?.Invoke(Value);
    }

    public override void OnPointerDown(UiEvent e)
    {
        base.OnPointerDown(e);
        MoveTo(e.At);
    }
    public void OnBeginDrag(UiEvent e) => MoveTo(e.At);
    public void OnDrag(UiEvent e) => MoveTo(e.At);
    public void OnEndDrag(UiEvent e) { }

    public bool OnMove(Vector2 way)
    {
        if (way.X == 0) return false;
        ChangeByPlayer(Value + way.X * StepSize);
        return true;
    }

    void MoveTo(Vector2 at)
    {
        var (low, high) = Bounds;
        if (high.X > low.X) ChangeByPlayer(Min + (at.X - low.X) / (high.X - low.X) * (Max - Min));
    }

    void ChangeByPlayer(float value)
    {
        if (IsInteractable()) Change(StepSize > 0 ? Min + MathF.Round((value - Min) / StepSize) * StepSize : value);
    }
}
