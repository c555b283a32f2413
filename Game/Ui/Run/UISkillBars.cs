using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>A number with its bounds that a widget shows.</summary>
public abstract class BaseUIFloatValue : Element
{
    public float Value { get; set; }
    public float MinValue { get; set; }
    public float MaxValue { get; set; }

    public virtual void InitValue(float value, float minValue, float maxValue) => (Value, MinValue, MaxValue) = (value, minValue, maxValue);
}

/// <summary>The mana for the god's skill.</summary>
public class UIManaBar : BaseUIFloatValue
{
    public void SetMana(float mana) => Value = mana;
    public void SetMaxMana(float mana) => MaxValue = mana;

    /// <summary>Shows that hits give hardly any mana now.</summary>
    public void ManaValueLocked(bool isManaLocked) { }
}

/// <summary>Seconds until the next charge.</summary>
public class UISkillCooldown : BaseUIFloatValue { public void SetCooldown(float duration) => Value = duration; }

/// <summary>Charges that are ready.</summary>
public class UISkillAmount : BaseUIFloatValue { public void SetSkillAmount(float amount) => Value = amount; }

public class UISkillType : BaseUIFloatValue;

/// <summary>The dash.</summary>
public class UISkillBar : Element
{
    public UISkillCooldown UISkillCooldown { get; } = new();
    public UISkillAmount UISkillAmount { get; } = new();
    public UISkillType UISkillType { get; } = new();
}

public class UISkillManager : Element { public UISkillBar mobileSkillBar { get; } = new(); }

public class UISkillManaManager : Element { public void RefreshGodTrails() { } }
