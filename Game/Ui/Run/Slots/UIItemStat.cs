using Kelvara.Core;
using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>A row with a stat's name and value, green for a benefit and red for a drawback.</summary>
public class UIItemStat : Element
{
    /// <summary>How the value chooses the colour.</summary>
    public enum DisplayType { Auto = 0, InverseAuto = 1, Positive = 2, Neutral = 3, Negative = 4 }

    const float ValueColumn = 66;
    const string WithSign = "+0.00;-0.00;0.00", WholeWithSign = "+0;-0;0";

    protected readonly Text _statNameText = Value(Style.Body), _statValueText = Value(Style.Number);
    readonly Picture stripe = new Picture(Art.Row) { Color = Style.Ink.Fade(0), Floats = true }.Stretch();
    readonly Text change = Value(Style.Small).Hidden();
    CharacterStatType _statType;
    float _normalValue, _unstableValue, _clampedFinalValue, _currentFinalValue;
    bool _isShowClampedValue, _isShowDecimal;
    Tween? _tweenUpdateStat;

    public UIItemStat()
    {
        Layout = new LineLayout(Axis.Horizontal, spacing: 16) { Padding = new(8, 0, 10, 0) };
        this.Size(0, 32);
        Add(stripe, _statNameText.Grow(), change, _statValueText);
    }

    /// <summary>If true, the signed value stands in a column before the name,
    /// as in lists of effects. Otherwise it stands at the right edge.</summary>
    public bool UseSingleTextFormat
    {
        get;
        init
        {
            field = value;
            if (!value) return;
            _statValueText.Aligned(TextAlign.Right).Width(ValueColumn);
            _statValueText.Object.SiblingIndex = _statNameText.Object.SiblingIndex;
        }
    }

    /// <summary>Moves the before-and-after values to a second line below the name, for narrow cards.</summary>
    public UIItemStat OnTwoLines()
    {
        Layout = new LineLayout(Axis.Horizontal, spacing: 10) { Padding = new(8, 0, 10, 22) };
        change.Floats = true;
        change.Pin(BottomLeft, 40);
        return this.Height(54);
    }

    /// <summary>Shades the row. Long lists set it on every second row.</summary>
    public bool IsStriped { set => stripe.Color = Style.Ink.Fade(value ? 0.45f : 0); }

    public CharacterStatType StatType => _statType;
    public float NormalValue => _normalValue;
    public float UnstableValue => _unstableValue;
    public float ClampedFinalValue => _clampedFinalValue;
    public float FinalValue => _normalValue + _unstableValue;

    /// <summary>Returns how a stat is coloured. Enemy amount is neutral, and higher enemy speed or health is a drawback.</summary>
    public static DisplayType DisplayTypeOf(CharacterStatType type) => type switch
    {
        CharacterStatType.ENEMY_AMOUNT => DisplayType.Neutral,
        CharacterStatType.ENEMY_SPEED or CharacterStatType.ENEMY_HEALTH => DisplayType.InverseAuto,
        _ => DisplayType.Auto,
    };

    public void SetData(CharacterStatType statType, float normalValue, StatModifierType modifierType,
        bool showClampedValue, bool isShowDecimal, DisplayType displayType) =>
        SetData(statType, normalValue, 0, modifierType, showClampedValue, isShowDecimal, displayType);

    public void SetData(CharacterStatType statType, float normalValue, float unstableValue,
        StatModifierType modifierType, bool showClampedValue, bool isShowDecimal, DisplayType displayType)
    {
        _statType = statType;
        _normalValue = normalValue;
        _unstableValue = unstableValue;
        _isShowClampedValue = showClampedValue;
        _isShowDecimal = isShowDecimal;
        change.Visible = false;
        StatBound? bound = GameCore.PlayerData.TryGetStatBoundByType(statType, out var known) ? known : null;
        SetDisplayText(FinalValue, modifierType, bound);
        SetTextColor(FinalValue, displayType);
    }

    /// <summary>A value that something starts with. It is no bonus, so it has no plus sign; its colour compares it with the usual value.</summary>
    public void SetStartingValue(CharacterStatType statType, float value, float usual)
    {
        SetData(statType, value, StatModifierType.FLAT, showClampedValue: false, isShowDecimal: true, DisplayTypeOf(statType));
        _statValueText.Value = value.ToString("0.##", Locales.Selected.Culture) + StatUnits.Of(statType, StatModifierType.FLAT);
        SetTextColor(value - usual, DisplayTypeOf(statType));
        if (value == usual) _statNameText.Color = _statValueText.Color = Style.Ash;
    }

    /// <summary>Shows what the player would gain by an offered modifier, and the stat before and after. The stat is cut to a whole number, as in the
    /// stat panel, and the gain is added to that, so that the sum is right.</summary>
    public void SetOffer(StatModifier modifier)
    {
        var player = GameCore.PlayerData;
        modifier = player.ApplyModificationStatTo(modifier);
        float gain = modifier.value;
        var stat = player.GetStat(modifier.statType);
        if (stat != null)
        {
            var after = new CharacterStat(stat);
            after.AddModifierStat(modifier);
            gain = MathF.Round(after.CalculateFinalValue() - stat.CalculateFinalValue(), 2);
            float now = MathF.Truncate(player.GetFinalStatByType(modifier.statType, isClamped: false));
            change.Value = $"{Short(now)} <sprite name=g_arrow_right> {Short(now + gain)}";
        }

        float shown = modifier.statModifierType == StatModifierType.FLAT ? gain : modifier.value;
        SetData(modifier.statType, shown, modifier.statModifierType, showClampedValue: false, isShowDecimal: true, DisplayTypeOf(modifier.statType));
        if (!UseSingleTextFormat && shown > 0) _statValueText.Value = "+" + _statValueText.Value;
        change.Visible = stat != null;
    }

    public void SetDisplayText(float value, StatModifierType modifierType, StatBound? bound)
    {
        var (plain, bounded) = CreateStatValueText(value, modifierType, bound, showPositiveSign: UseSingleTextFormat);
        string shown = _isShowClampedValue && bounded.Length > 0 ? $"{plain} | {bounded}" : plain;
        string name = RowSignOf(_statType) + NameOf(_statType);
        _statNameText.Value = name;
        _statValueText.Value = shown;
    }

    /// <summary>Returns the stat's icon tag, or an empty string if it has none.</summary>
    public static string SignOf(CharacterStatType type) => SpriteAssetKeys.StatIcon.GetValueOrDefault(type, "");

    /// <summary>Returns the icon tag for a list row. A stat without an icon borrows a related one, so that the names line up.</summary>
    static string RowSignOf(CharacterStatType type) => type switch
    {
        _ when SignOf(type) is { Length: > 0 } sign => sign,
        CharacterStatType.BASE_ATTACK_SPEED => SignOf(CharacterStatType.ATTACK_SPEED),
        CharacterStatType.BASE_ATTACK_RANGE => SignOf(CharacterStatType.ATTACK_RANGE),
        CharacterStatType.DASH_DURATION => SignOf(CharacterStatType.DASH_COOLDOWN),
        CharacterStatType.MAX_MANA => SignOf(CharacterStatType.TRAIL_PRAY),
        _ => "",
    };

    public static string NameOf(CharacterStatType type) =>
        GameCore.GameConfig.StatConfigs.TryGetValue(type, out var config) ? LocalizeManager.Get(config.DisplayText) : type.ToString();

    /// <summary>Formats the value and, if the stat's bounds change it, the clamped value.</summary>
    (string Plain, string Bounded) CreateStatValueText(float value, StatModifierType modifierType, StatBound? bound, bool showPositiveSign)
    {
        if (float.IsNaN(value))
        {
            Log.Error("Cannot set item stat data to NaN value");
            return ("", "");
        }

        string unit = StatUnits.Of(_statType, modifierType), bounded = "";
        _clampedFinalValue = bound?.Clamp(value) ?? value;
        if (_clampedFinalValue != value) bounded = Write(_clampedFinalValue) + unit;
        return (Write(value) + unit, bounded);

        string Write(float number)
        {
            var culture = Locales.Selected.Culture;
            bool isFraction = _isShowDecimal && number % 1 != 0;
            float shown = (isFraction ? MathF.Round(number, 2) : MathF.Truncate(number)) + 0f;      // no "-0"
            if (isFraction) return shown.ToString(showPositiveSign ? WithSign : "F2", culture);
            return shown.ToString(showPositiveSign ? WholeWithSign : "0", culture);
        }
    }

    static string Short(float value) => (value + 0f).ToString("0.##", Locales.Selected.Culture);

    void SetTextColor(float value, DisplayType displayType)
    {
        string key = displayType switch
        {
            DisplayType.Positive => "POSITIVE",
            DisplayType.Neutral => "NEUTRAL",
            DisplayType.Negative => "NEGATIVE",
            _ when value == 0 => "DEFAULT",
            DisplayType.InverseAuto => value < 0 ? "POSITIVE" : "NEGATIVE",
            _ => value < 0 ? "NEGATIVE" : "POSITIVE",
        };
        _statNameText.Color = _statValueText.Color = GameCore.GameConfig.GetColorOfDescriptionColor(key);
    }

    /// <summary>Plays a punch animation if the value has changed. Call it after an update.</summary>
    public void PlayAnimationOnValueChange()
    {
        if (FinalValue == _currentFinalValue) return;
        _currentFinalValue = FinalValue;
        _tweenUpdateStat?.Rewind();
        _tweenUpdateStat = _statValueText.Punch(0.5f, 0.25f, 1).Unscaled();
    }
}

/// <summary>A stat row that can be selected to show its tooltip.</summary>
public class UIItemStatButton : UIItemStat, ISelect, IDeselect, IPointerEnter, IPointerExit, IPointerClick, ISubmit
{
    readonly Element _infoLeftPanelRect = new Element { Floats = true }.Size(1, 1).Pin(Left, -14);
    readonly Element _infoRightPanelRect = new Element { Floats = true }.Size(1, 1).Pin(Right, -14);
    readonly Picture selection = new Picture(Art.Select) { BorderScale = 0.5f, Floats = true }.Stretch(-4, -3, -4, -3).Hidden();
    Color _tintDarkColor = Style.Dimmed;
    bool _isMouseEnter;

    public UIItemStatButton()
    {
        Area = new(this, inset: 0);
        Add(selection, _infoLeftPanelRect, _infoRightPanelRect, Area);
    }

    public event Action<UIItemStatButton>? OnStatPointerEnter;
    public event Action<UIItemStatButton>? OnStatPointerExit;
    public event Action<UIItemStatButton>? OnStatSelect;
    public event Action<UIItemStatButton>? OnStatDeselect;

    /// <summary>The control that keyboard and gamepad navigation selects.</summary>
    public SelectionArea Area { get; }
    public bool IsMouseEnter => _isMouseEnter;

    public virtual void OnSelect()
    {
        selection.Visible = true;
        OnStatSelect?.Invoke(this);
    }

    public virtual void OnDeselect()
    {
        selection.Visible = false;
        OnStatDeselect?.Invoke(this);
    }

    public virtual void OnPointerEnter(UiEvent e)
    {
        _isMouseEnter = false;
        OnStatPointerEnter?.Invoke(this);
    }

    public virtual void OnPointerExit(UiEvent e)
    {
        _isMouseEnter = false;
        OnStatPointerExit?.Invoke(this);
    }

    public virtual void OnPointerClick(UiEvent e) => OnSubmit();

    public virtual void OnSubmit()
    {
        Canvas?.Events.Select(Area);
        OnStatSelect?.Invoke(this);
    }

    /// <summary>Dims the row while another one is selected.</summary>
    public void ApplyTintDarkColor() => Tint(_tintDarkColor);
    public void RevertToOriginalColor() => Tint(Color.White);

    void Tint(Color color)
    {
        StartColorTween(_statNameText, color);
        StartColorTween(_statValueText, color);
    }

    void StartColorTween(Graphic? graphic, Color color)
    {
        if (graphic == null) Log.Error("No target graphic is assigned.");
        else graphic.TintTo(color, 0.1f).Unscaled();
    }

    public Element GetInfoPanelRectTransform() => UISlot.IsOnLeftHalf(this) ? _infoRightPanelRect : _infoLeftPanelRect;
}
