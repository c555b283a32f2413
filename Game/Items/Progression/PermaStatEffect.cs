using Kelvara.Core;

namespace Kelvara.Items;

/// <summary>What one level of a permanent upgrade does during a run.</summary>
public abstract class PermaStatEffect
{
    public float StatValue { get; init; }

    public abstract void Activate();
    public abstract void Deactivate();

    protected static PlayerData PlayerData => GameCore.PlayerData;

    /// <summary>The value as a whole number.</summary>
    protected int Count => Maths.WholePart(StatValue);
}

public sealed class AddStatOnStartPermaEffect : PermaStatEffect
{
    StatModifier statModifier;    // The modifier as it was applied.

    public CharacterStatType CharacterStatType { get; init; }

    public override void Activate() =>
        statModifier = PlayerData.AddStatModifier(new(CharacterStatType, StatModifierType.FLAT, StatValue), calWithMod: true);

    public override void Deactivate() => PlayerData.RemoveStatModifier(statModifier);
}

public sealed class AddCoinOnStartPermaEffect : PermaStatEffect
{
    /// <summary>Gives the coins in a new run only, because a resumed run restores its own.</summary>
    public override void Activate()
    {
        if (GameCore.CurrentGameState == GameState.Playing) PlayerData.IncreaseCoin(StatValue);
    }

    public override void Deactivate() { }
}

public sealed class ActivateReviveOfferPermaEffect : PermaStatEffect
{
    public override void Activate() => PlayerData.SetAbilityToUseReviveOffer(true);
    public override void Deactivate() => PlayerData.SetAbilityToUseReviveOffer(false);
}

/// <summary>Unlocks stat boosters on the first floor. The value is the number of cards.</summary>
public sealed class ActivateStatBoosterPermaEffect : PermaStatEffect
{
    public override void Activate() => PlayerData.SetAbilityToBoostStat(true, Count);
    public override void Deactivate() => PlayerData.SetAbilityToBoostStat(false, Count);
}

/// <summary>Unlocks faster game speeds. The value is the highest speed that the player can choose.</summary>
public sealed class ActivateSpeedMultiplierPermaEffect : PermaStatEffect
{
    public override void Activate() => PlayerData.SetAbilityToUseSpeedMultiplier(true, Count);
    public override void Deactivate() => PlayerData.SetAbilityToUseSpeedMultiplier(false, Count);
}
