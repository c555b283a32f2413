using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

public interface IValueAble<T> { T Value { get; set; } }
public interface IMinValueAble<T> { T MinValue { get; set; } }
public interface IMaxValueAble<T> { T MaxValue { get; set; } }

/// <summary>Holds a value that visuals draw, and raises an event when it changes. Setting the value raises nothing until it is initialised.</summary>
public abstract class BaseUIValue<T> : Element, IValueAble<T>
{
    protected bool _isInit;
    protected T _value = default!;

    /// <summary>Raised when the value is set. The second argument is the current value.</summary>
    public event Action<T, T>? OnValueChanged;

    public bool IsInit => _isInit;

    public virtual T Value
    {
        get => _value;
        set
        {
            _value = value;
            if (_isInit) OnValueChange(value, value);
        }
    }

    public virtual void InitValue(T value)
    {
        _isInit = true;
        _value = value;
        OnValueChange(Value, Value);
    }

    /// <summary>Raises the change event, so that all visuals redraw.</summary>
    public void ForceValueUpdate() => OnValueChanged?.Invoke(Value, Value);

    protected virtual void OnValueChange(T previousValue, T currentValue) => OnValueChanged?.Invoke(previousValue, currentValue);
}

/// <summary>A value between two bounds.</summary>
public abstract class BaseUIMinMaxValue<T> : BaseUIValue<T>, IMinValueAble<T>, IMaxValueAble<T>
{
    protected T _minValue = default!, _maxValue = default!;

    public event Action<T, T>? OnMinValueChanged;
    public event Action<T, T>? OnMaxValueChanged;

    public virtual T MinValue
    {
        get => _minValue;
        set
        {
            _minValue = value;
            if (_isInit) OnMinValueChange(value, value);
        }
    }

    public virtual T MaxValue
    {
        get => _maxValue;
        set
        {
            _maxValue = value;
            if (_isInit) OnMaxValueChange(value, value);
        }
    }

    public virtual void InitValue(T value, T minValue, T maxValue)
    {
        _isInit = true;
        MinValue = minValue;
        MaxValue = maxValue;
        Value = value;
        OnValueChange(Value, Value);
        OnMinValueChange(MinValue, MinValue);
        OnMaxValueChange(MaxValue, MaxValue);
    }

    protected virtual void OnMinValueChange(T previousValue, T currentValue) => OnMinValueChanged?.Invoke(previousValue, currentValue);
    protected virtual void OnMaxValueChange(T previousValue, T currentValue) => OnMaxValueChanged?.Invoke(previousValue, currentValue);
}

/// <summary>A number that is clamped to its bounds. All events, also those of the bounds, pass the current value as their second argument.</summary>
public abstract class BaseUIFloatValue : BaseUIMinMaxValue<float>
{
    /// <summary>Returns the value as a fraction of the maximum, or 0 if there is no maximum.</summary>
    public float GetClampValue01() => !_isInit || Value == 0 || MaxValue == 0 ? 0 : Math.Clamp(Value / MaxValue, 0, 1);

    protected override void OnValueChange(float previousValue, float currentValue) => base.OnValueChange(previousValue, Bound());
    protected override void OnMinValueChange(float previousValue, float currentValue) => base.OnMinValueChange(previousValue, Bound());

    protected override void OnMaxValueChange(float previousValue, float currentValue)
    {
        if (_maxValue < 0) _maxValue = 0;
        base.OnMaxValueChange(previousValue, Bound());
    }

    float Bound() => _value = _value < _minValue ? _minValue : _value > _maxValue ? _maxValue : _value;
}
