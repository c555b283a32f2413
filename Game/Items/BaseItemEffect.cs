using Kelvara.Core;
using Kelvara.Player;

namespace Kelvara.Items;

/// <summary>What an item does beside its stats. A definition holds templates; the player runs copies,
/// which are switched on and off at each border of a chamber.</summary>
public abstract class BaseItemEffect
{
    /// <summary>Chambers in which the effect is off.</summary>
    public IReadOnlyList<MapType> NotActiveMaps { get; init; } = [];

    protected bool isActive;
    protected PlayerCharacter? currentPlayer;

    public BaseItemEffect Clone() => (BaseItemEffect)MemberwiseClone();

    /// <summary>Hears of the player's initialisations from now on, switched on or off.</summary>
    public void Initialize()
    {
        ActionManager.OnPlayerStartInitialize += OnPlayerStartInitialize;
        ActionManager.OnPlayerFinishInitialize += OnPlayerFinishInitialize;
    }

    /// <summary>Ends the copy: it hears nothing any more.</summary>
    public void ResetEffect()
    {
        DeactivateEffect();
        ActionManager.OnPlayerStartInitialize -= OnPlayerStartInitialize;
        ActionManager.OnPlayerFinishInitialize -= OnPlayerFinishInitialize;
    }

    /// <summary>Switches the copy on or off as its condition and the chamber say.</summary>
    public virtual void CheckConditionAndToggleEffect()
    {
        bool isOn = Condition() && IsAvailableInCurrentMap();
        if (isOn) ActivateEffect();
        else DeactivateEffect();
        isActive = isOn;
    }

    public abstract bool Condition();
    protected abstract void ActivateEffect();

    /// <summary>Also called on a copy that was never on.</summary>
    protected abstract void DeactivateEffect();

    protected virtual void OnPlayerFinishInitialize(PlayerCharacter player) { }
    protected virtual void OnPlayerStartInitialize(PlayerCharacter player) => currentPlayer = player;

    public bool IsAvailableInCurrentMap() => true;
}

/// <summary>Hooks up once when switched on, however often it is asked.</summary>
public abstract class ItemEffectOneTimeActive : BaseItemEffect
{
    public override void CheckConditionAndToggleEffect()
    {
        if (!Condition() || !IsAvailableInCurrentMap())
        {
            DeactivateEffect();
            isActive = false;
        }
        else if (!isActive)
        {
            ActivateEffect();
            isActive = true;
        }
    }
}
