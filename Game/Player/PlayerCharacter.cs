using Kelvara.Combat;
using Kelvara.Core;

namespace Kelvara.Player;

/// <summary>The player's character in a chamber.</summary>
public sealed class PlayerCharacter : BaseCharacter
{
    /// <summary>A deadly hit leaves 1 HP.</summary>
    public bool IsPreventDead { get; set; }

    public float GetStatValue(CharacterStatType type) => StoredStat(type);
    public float AddUnstableStatValue(CharacterStatType type, float value, bool calWithMod = true) => AddFlatStatValue(type, value, calWithMod);
    public void HealCurrentHp(float value) => CurrentHp += value;
    public void DecreaseCurrentHp(float value) => CurrentHp -= value;
}
