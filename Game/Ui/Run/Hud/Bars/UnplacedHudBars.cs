namespace Kelvara.Ui;

/// <summary>A health bar that rounds up, so that a living player shows at least 1 HP. Not placed in any scene.</summary>
public class UIPlayerHealthBar : BaseUIHealthBar
{
    public override void SetHealth(float health) => base.SetHealth(MathF.Ceiling(health));
    public override void SetMaxHealth(float maxHealth) => base.SetMaxHealth(MathF.Ceiling(maxHealth));
}

/// <summary>A bar that shows the shield in whole points. Not placed in any scene.</summary>
public class UIPlayerShieldBar : BaseUIFloatValue
{
    public void SetShield(float value) => Value = MathF.Floor(value);
    public void SetMaxShield(float value) => MaxValue = MathF.Floor(value);
}

/// <summary>Holds the name of a level. Not placed in any scene.</summary>
public class UILevelName : UIBehaviourCanvasGroup
{
    string _levelName = "";

    public event Action<string, string>? OnLevelNameChanged;

    public virtual string LevelName
    {
        get => _levelName;
        set
        {
            if (value == _levelName) return;
            _levelName = value;
            OnLevelNameChange(value, value);
        }
    }

    protected virtual void OnLevelNameChange(string fromLevelName, string toLevelName) => OnLevelNameChanged?.Invoke(fromLevelName, toLevelName);
}
