using Kelvara.Core;
using Kelvara.Player;

namespace Kelvara.Items;

/// <summary>The base of the special effects of items. An item's definition holds templates; the player gets copies, which are switched on or off at
/// the start and end of each chamber.</summary>
public abstract class BaseItemEffect
{
    /// <summary>The chamber types in which the effect is off.</summary>
    public IReadOnlyList<MapType> NotActiveMaps { get; init; } = [];

    protected bool isActive;
    protected PlayerCharacter? currentPlayer;

    protected static PlayerData PlayerData => GameCore.PlayerData;
    protected static Rng Random => World.Current.Random;

    /// <summary>Returns a shallow copy. It shares its collections with the template, so create any per-copy collection on first use.</summary>
    public BaseItemEffect Clone() => (BaseItemEffect)MemberwiseClone();

    /// <summary>Subscribes to the player's initialisation events, whether or not the effect is active.</summary>
    public void Initialize()
    {
        ActionManager.OnPlayerStartInitialize += OnPlayerStartInitialize;
        ActionManager.OnPlayerFinishInitialize += OnPlayerFinishInitialize;
    }

    /// <summary>Deactivates the effect and unsubscribes all its listeners.</summary>
    public void ResetEffect()
    {
        DeactivateEffect();
        ActionManager.OnPlayerStartInitialize -= OnPlayerStartInitialize;
        ActionManager.OnPlayerFinishInitialize -= OnPlayerFinishInitialize;
    }

    /// <summary>Activates or deactivates the effect according to its condition and the chamber type.</summary>
    public virtual void CheckConditionAndToggleEffect()
    {
        bool isOn = Condition() && IsAvailableInCurrentMap();
        if (isOn) ActivateEffect();
        else DeactivateEffect();
        isActive = isOn;
    }

    public virtual bool Condition() => true;
    protected abstract void ActivateEffect();

    /// <summary>Undoes the activation. It may be called on an effect that was never activated.</summary>
    protected abstract void DeactivateEffect();

    protected virtual void OnPlayerFinishInitialize(PlayerCharacter player) { }
    protected virtual void OnPlayerStartInitialize(PlayerCharacter player) => currentPlayer = player;

    /// <summary>Returns whether the effect is allowed in the current chamber. It is true outside a chamber.</summary>
    public bool IsAvailableInCurrentMap() =>
        GameCore.CurrentChamberController is not { } chamber || !NotActiveMaps.Contains(chamber.MapType);

    protected static bool IsChamberInGameplay => GameCore.CurrentChamberController is { IsInGameplay: true };

    /// <summary>Returns a flat value as it is, or a percentage value applied to <paramref name="baseValue"/>.</summary>
    protected static float GetAmount(StatModifierType type, float value, float baseValue) => type switch
    {
        StatModifierType.FLAT => value,
        StatModifierType.PERCENT => baseValue * MathF.Abs(value) / 100 * (value > 0 ? 1 : -1),
        _ => 0,
    };

    protected static float GetAmount(StatModifier modifier, float baseValue) => GetAmount(modifier.statModifierType, modifier.value, baseValue);

    protected static bool HasChance(float percent) => Random.Range(0f, 1f) <= percent / 100;
}

/// <summary>The base of effects that are activated only once, however often their condition is checked.</summary>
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

/// <summary>The base of effects that work from the start to the end of each fight.</summary>
public abstract class FightItemEffect : ItemEffectOneTimeActive
{
    protected override void ActivateEffect()
    {
        ActionManager.OnStartGameController += StartFight;
        ActionManager.OnEndGameController += EndFight;
    }

    /// <summary>Also ends the fight, because the player can leave a run in the middle of one.</summary>
    protected override void DeactivateEffect()
    {
        ActionManager.OnStartGameController -= StartFight;
        ActionManager.OnEndGameController -= EndFight;
        EndFight();
    }

    protected abstract void StartFight();

    /// <summary>Called when a fight ends. It may be called without a matching <see cref="StartFight"/>.</summary>
    protected abstract void EndFight();
}

/// <summary>The base of effects that trigger at the start of every chamber, with or without a fight.</summary>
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
