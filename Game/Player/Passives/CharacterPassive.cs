using Kelvara.Core;

namespace Kelvara.Player;

/// <summary>The base of character passives. It tracks the player data and the current player character, and grants a bonus on each level-up. A
/// passive lives for one whole run.</summary>
public abstract class CharacterPassive : ISpecialEffectTrigger
{
    protected PlayerData? _playerData;
    protected PlayerCharacter? _playerCharacter;    // Null before the first chamber.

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

    /// <summary>Adds a flat bonus to these stats for the rest of the run, including the current chamber.</summary>
    protected void Grant(float value, params ReadOnlySpan<CharacterStatType> stats)
    {
        foreach (var stat in stats) _playerData?.AddStatModifier(new(stat, StatModifierType.FLAT, value), calWithMod: true);
        foreach (var stat in stats) _playerCharacter.Alive()?.AddFlatStatValue(stat, value, calWithMod: true);
    }
}

/// <summary>A passive that grants bonusPoint of one stat for every refPoint of
/// another, and updates the bonus whenever that other stat changes.</summary>
public abstract class ReferenceStatPassive(CharacterStatType refStat, int refPoint, CharacterStatType bonusStat, int bonusPoint) : CharacterPassive
{
    // The bonus added so far to the player data and to the current character.
    float _cacheAddedPlayerDataBonusStat, _cacheAddedPlayerCharacterBonusStat;

    public override void Initialize(PlayerData playerData)
    {
        base.Initialize(playerData);
        ActionManager.OnPlayerDataStatChange += FollowData;
        ActionManager.OnWeaponStatChange += FollowData;    // The data's stats include weapon and augments.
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

    /// <summary>Tracks a newly initialised character, which has already copied the bonus from the player data.</summary>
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

/// <summary>Updates a bonus that depends on another stat. Each method adds the difference from the previous bonus and returns the new one.</summary>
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
