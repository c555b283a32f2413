using Kelvara.Engine.Ui;
using Kelvara.Gods;

namespace Kelvara.Ui;

public enum MatchMode { LESSTHAN_OR_EQUAL = 0, GREATER_OR_EQUAL = 1, LESSTHAN = 2, GREATER = 3, EQUAL = 4 }

public interface IValueMatchCondition { bool Condition(float compareValue); }

public sealed record CompareMatchCondition(float value, MatchMode matchMode) : IValueMatchCondition
{
    public bool Condition(float compareValue) => matchMode switch
    {
        MatchMode.LESSTHAN_OR_EQUAL => compareValue <= value,
        MatchMode.GREATER_OR_EQUAL => compareValue >= value,
        MatchMode.LESSTHAN => compareValue < value,
        MatchMode.GREATER => compareValue > value,
        MatchMode.EQUAL => compareValue == value,
        _ => false,
    };
}

/// <summary>True while the god's mana is not locked. If inverted, true while it is locked.</summary>
public sealed record GodTrailManaValueMatchCondition(bool invert = false) : IValueMatchCondition
{
    public bool Condition(float compareValue) => GodTrailsManager.IsManaLocked == invert;
}

/// <summary>The look to apply up to a threshold, or for any value.</summary>
public readonly record struct ValueColor<TMatchType>(float value, TMatchType matchObj, bool anyValue = false);

/// <summary>Applies one of several looks depending on a value. List them from the highest threshold to the lowest.</summary>
public abstract class BaseUIDoValueVisual<TMatchType>(params ValueColor<TMatchType>[] _valueColors)
{
    public void DoValueMatched(float value)
    {
        for (int i = _valueColors.Length - 1; i >= 0; i--)
        {
            if (!_valueColors[i].anyValue && _valueColors[i].value < value) continue;
            OnValueMatched(_valueColors[i].matchObj);
            return;
        }
    }

    protected abstract void OnValueMatched(TMatchType matchObj);
}

public sealed class UIDoValueColorImageVisual(Picture img, params ValueColor<Color>[] colors) : BaseUIDoValueVisual<Color>(colors)
{
    protected override void OnValueMatched(Color matchObj) => img.Color = matchObj;
}

/// <summary>Does one thing while a value meets all conditions, another while it does not.</summary>
public sealed class UIValueMatchVisual(BaseUIFloatValue? value = null) : BaseUIValueVisual(value)
{
    /// <summary>If true, the conditions get the value as a fraction of the maximum.</summary>
    public bool useClampValue01 { get; init; } = true;
    public IReadOnlyList<IValueMatchCondition> valueMatchConditions { get; init; } = [];
    public IReadOnlyList<BaseUIDoValueVisual<Color>> _OnMatchDoValueVisuals { get; init; } = [];
    public IReadOnlyList<BaseUIDoValueVisual<Color>> _OnNotMatchDoValueVisuals { get; init; } = [];

    public Action? OnMaxValue { get; init; }
    public Action<float>? OnMatchValue { get; init; }
    public Action? OnNotMatchValue { get; init; }

    protected override void OnValueChanged(float previousValue, float currentValue)
    {
        if (!ActiveEvent) return;
        if (currentValue == _baseUIFloatValue!.MaxValue) OnMaxValue?.Invoke();
        float compared = useClampValue01 ? _baseUIFloatValue.GetClampValue01() : _baseUIFloatValue.Value;
        bool isMatch = IsMatch(compared);
        if (isMatch) OnMatchValue?.Invoke(compared);
        else OnNotMatchValue?.Invoke();

        var visuals = isMatch ? _OnMatchDoValueVisuals : _OnNotMatchDoValueVisuals;
        for (int i = 0; i < visuals.Count; i++) visuals[i].DoValueMatched(compared);
    }

    bool IsMatch(float compared)
    {
        for (int i = 0; i < valueMatchConditions.Count; i++) if (!valueMatchConditions[i].Condition(compared)) return false;
        return true;
    }
}
