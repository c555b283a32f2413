using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Player;

namespace Kelvara.Gods;

/// <summary>The status effects that fates inflict, by the names of their definitions.</summary>
public enum FateEffectType { Stun = 0, Slow = 1, Bleed = 2, Poison = 3, Burn = 4, Fear = 5 }

/// <summary>Holds the fates that the player has chosen in this run.</summary>
public sealed class FateManager : Component
{
    /// <summary>The main fates chosen in this run, by god.</summary>
    public static Dictionary<GodType, List<FateAbility>> GetFateActive { get; } = [];

    public static void Initialize() { }
    public static void ResetFateData() { }
    public static Dictionary<string, Dictionary<CharacterStatType, float>> GetAllStatForSave() => [];
    public static void SetAllStatFromSave(Dictionary<string, Dictionary<CharacterStatType, float>> stats) { }
    public static void SetCharacter(PlayerCharacter player) { }
    public static void InitPlayerStat(PlayerCharacter player) { }

    /// <summary>What all fates together add to a stat.</summary>
    public static float GetStat(CharacterStatType statType) => 0;

    /// <summary>A hit of an enemy on the player, changed by fates.</summary>
    public static float TakeDamage(EnemyCharacter enemy, float damage) => damage;

    /// <summary>A hit of the player on an enemy, changed by fates.</summary>
    public static float EnemyTakeDamage(EnemyCharacter enemy, float damage) => damage;

    /// <summary>The damage of a dash, changed by fates.</summary>
    public static float DashDoDamage(float damage) => damage;

    /// <summary>What the fates add to every hit of a weapon.</summary>
    public static List<StatModifier> Attack() => [];

    /// <summary>A private copy, to be changed and applied; null when there is none of that name.</summary>
    public static BaseStatusEffectSO? GetEffectSOInstance(FateEffectType effectName)
    {
        string name = effectName.ToString();
        foreach (var effect in GameDataCenter.Assets.All<BaseStatusEffectSO>())
        {
            if (effect.StatusName == name) return effect.CloneFresh();
        }

        Log.Error($"Fate status effect is missing: {name}");
        return null;
    }
}
