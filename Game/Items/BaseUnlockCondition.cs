namespace Kelvara.Items;

/// <summary>What must be true before locked content opens, and what opening it costs.</summary>
public abstract class BaseUnlockCondition
{
    /// <summary>The requirement as a locked slot shows it.</summary>
    public abstract string GetUnlockConditionText();

    public abstract bool IsCanUnlock();

    /// <summary>Pays the price. Its caller records the unlock and saves.</summary>
    public virtual void Unlock() { }
}
