using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

public interface IValueAble<T> { T Value { get; set; } }
public interface IMinValueAble<T> { T MinValue { get; set; } }
public interface IMaxValueAble<T> { T MaxValue { get; set; } }

/// <summary>Holds a value that others draw, and tells them when it changes. Says nothing before it got its first value.</summary>
public abstract class BaseUIValue<T> : Element, IValueAble<T>
{
    protected bool _isInit;
    protected T _value = default!;

    /// <summary>Before, now.</summary>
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

    /// <summary>Lets everything that draws the value draw it again.</summary>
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

/// <summary>A number that stays within its bounds. All its events carry the number as it is now in second place, also those of the bounds.</summary>
public abstract class BaseUIFloatValue : BaseUIMinMaxValue<float>
{
    /// <summary>The share of the maximum; 0 where there is none.</summary>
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
