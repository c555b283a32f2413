using Kelvara.Core;

namespace Kelvara.Player;

/// <summary>What all passives share: the run's player data, the character of the chamber in play, and what a level gives.
/// A passive lives for one run and hears every chamber and revival in it.</summary>
public abstract class CharacterPassive : ISpecialEffectTrigger
{
    protected PlayerData? _playerData;
    protected PlayerCharacter? _playerCharacter;    // none before the first chamber

    public virtual void Initialize(PlayerData playerData)
    {
        _playerData = playerData;
        ActionManager.OnPlayerFinishInitialize += Follow;
    }

    public virtual void ClearData()
    {
        ActionManager.OnPlayerFinishInitialize -= Follow;
        _playerData = null;
        _playerCharacter = null;
    }

    public virtual void TriggerSpecialEffect(SpecialEffectTriggerEvent playerEvent)
    {
        if (playerEvent == SpecialEffectTriggerEvent.WhenLevelUp) LevelUp();
    }

    protected abstract void LevelUp();

    protected virtual void Follow(PlayerCharacter player) => _playerCharacter = player;

    /// <summary>For the rest of the run, from now on.</summary>
    protected void Grant(float value, params ReadOnlySpan<CharacterStatType> stats)
    {
        foreach (var stat in stats) _playerData?.AddStatModifier(new(stat, StatModifierType.FLAT, value), calWithMod: true);
        foreach (var stat in stats) _playerCharacter.Alive()?.AddFlatStatValue(stat, value, calWithMod: true);
    }
}

/// <summary>Keeps one stat in step with another: so much more of it for every few points, and less again when they go.</summary>
public abstract class ReferenceStatPassive(CharacterStatType refStat, int refPoint, CharacterStatType bonusStat, int bonusPoint) : CharacterPassive
{
    // What was added so far: for the run, and for the character of this chamber.
    float _cacheAddedPlayerDataBonusStat, _cacheAddedPlayerCharacterBonusStat;

    public override void Initialize(PlayerData playerData)
    {
        base.Initialize(playerData);
        ActionManager.OnPlayerDataStatChange += FollowData;
        ActionManager.OnWeaponStatChange += FollowData;    // the data's sum counts the augments
        ActionManager.OnPlayerCharacterStatChange += FollowCharacter;
        _cacheAddedPlayerDataBonusStat = 0;
        _cacheAddedPlayerCharacterBonusStat = 0;
        FollowData(refStat);
    }

    public override void ClearData()
    {
        ActionManager.OnPlayerDataStatChange -= FollowData;
        ActionManager.OnWeaponStatChange -= FollowData;
        ActionManager.OnPlayerCharacterStatChange -= FollowCharacter;
        _cacheAddedPlayerDataBonusStat = 0;
        _cacheAddedPlayerCharacterBonusStat = 0;
        base.ClearData();
    }

    /// <summary>The character has just taken over what the data holds, with the bonus in it.</summary>
    protected override void Follow(PlayerCharacter player)
    {
        base.Follow(player);
        _cacheAddedPlayerCharacterBonusStat = _cacheAddedPlayerDataBonusStat;
    }

    void FollowData(CharacterStatType type)
    {
        if (type != refStat) return;
        _cacheAddedPlayerDataBonusStat = SpecialEffectUtilities.AddPlayerDataBonusStatPerRefStat(_playerData,
            refStat, refPoint, bonusStat, bonusPoint, _cacheAddedPlayerDataBonusStat);
    }

    void FollowCharacter(CharacterStatType type)
    {
        if (type != refStat) return;
        _cacheAddedPlayerCharacterBonusStat = SpecialEffectUtilities.AddPlayerCharacterBonusStatPerRefStat(_playerCharacter,
            refStat, refPoint, bonusStat, bonusPoint, _cacheAddedPlayerCharacterBonusStat);
    }
}

/// <summary>Adds the difference between the bonus that a stat is worth now and what was added before, and answers the new sum.</summary>
public static class SpecialEffectUtilities
{
    public static float AddPlayerDataBonusStatPerRefStat(PlayerData? playerData, CharacterStatType refStat,
        int refPoint, CharacterStatType bonusStat, int bonusPoint, float cacheAddedBonusValue)
    {
        if (playerData == null || refPoint == 0) return cacheAddedBonusValue;
        float bonus = CalculateBonus(playerData.GetStatByType(refStat, isClamped: false), refPoint, bonusPoint);
        playerData.AddUnstableStat(bonusStat, bonus - cacheAddedBonusValue, calWithMod: true);
        return bonus;
    }

    public static float AddPlayerCharacterBonusStatPerRefStat(PlayerCharacter? player, CharacterStatType refStat,
        int refPoint, CharacterStatType bonusStat, int bonusPoint, float cacheAddedBonusValue)
    {
        if (!player.IsAlive() || refPoint == 0) return cacheAddedBonusValue;
        float bonus = CalculateBonus(player!.GetStatValue(refStat), refPoint, bonusPoint);
        player.AddUnstableStatValue(bonusStat, bonus - cacheAddedBonusValue, calWithMod: true);
        return bonus;
    }

    static float CalculateBonus(float reference, int refPoint, int bonusPoint) => bonusPoint * Maths.WholePart(MathF.Max(0, reference) / refPoint);
}
