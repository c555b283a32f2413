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

    protected static PlayerData PlayerData => GameCore.PlayerData;
    protected static Rng Random => World.Current.Random;

    /// <summary>A copy that shares lists with its template; what a copy must have for itself it makes when it first needs it.</summary>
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

    public virtual bool Condition() => true;
    protected abstract void ActivateEffect();

    /// <summary>Also called on a copy that was never on.</summary>
    protected abstract void DeactivateEffect();

    protected virtual void OnPlayerFinishInitialize(PlayerCharacter player) { }
    protected virtual void OnPlayerStartInitialize(PlayerCharacter player) => currentPlayer = player;

    /// <summary>Outside the run scene every effect counts as allowed.</summary>
    public bool IsAvailableInCurrentMap() =>
        GameCore.CurrentChamberController is not { } chamber || !NotActiveMaps.Contains(chamber.MapType);

    protected static bool IsChamberInGameplay => GameCore.CurrentChamberController is { IsInGameplay: true };

    /// <summary>What a change is worth against a base: an amount, or a share of it.</summary>
    protected static float GetAmount(StatModifierType type, float value, float baseValue) => type switch
    {
        StatModifierType.FLAT => value,
        StatModifierType.PERCENT => baseValue * MathF.Abs(value) / 100 * (value > 0 ? 1 : -1),
        _ => 0,
    };

    protected static float GetAmount(StatModifier modifier, float baseValue) => GetAmount(modifier.statModifierType, modifier.value, baseValue);

    protected static bool HasChance(float percent) => Random.Range(0f, 1f) <= percent / 100;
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

/// <summary>Works from the start to the end of each fight.</summary>
public abstract class FightItemEffect : ItemEffectOneTimeActive
{
    protected override void ActivateEffect()
    {
        ActionManager.OnStartGameController += StartFight;
        ActionManager.OnEndGameController += EndFight;
    }

    /// <summary>A run can be left in the middle of a fight.</summary>
    protected override void DeactivateEffect()
    {
        ActionManager.OnStartGameController -= StartFight;
        ActionManager.OnEndGameController -= EndFight;
        EndFight();
    }

    protected abstract void StartFight();

    /// <summary>Also called without a start.</summary>
    protected abstract void EndFight();
}

/// <summary>Acts at the start of every chamber, whatever its kind.</summary>
public abstract class ChamberStartItemEffect : ItemEffectOneTimeActive
{
    public override bool Condition() => IsChamberInGameplay;

    protected override void ActivateEffect()
    {
        if (GameCore.CurrentChamberController is GameController) ActionManager.OnStartGameController += StartChamber;
        else ActionManager.OnStartChamber += StartChamber;
    }

    protected override void DeactivateEffect()
    {
        ActionManager.OnStartGameController -= StartChamber;
        ActionManager.OnStartChamber -= StartChamber;
    }

    protected abstract void StartChamber();
}
