using Kelvara.Core;
using Kelvara.Presentation;

namespace Kelvara.Combat;

/// <summary>What the player and every enemy have in common: HP and mana, stats, armour, status effects and death.</summary>
public abstract class BaseCharacter : Component, IDamageable, IEffectable
{
    protected string characterName = "";
    protected float currentHp, currentMana;
    protected BaseStatusVFX? baseStatusVFX;
    protected readonly List<BaseStatusEffectSO> statusEffects = [];
    protected readonly Dictionary<CharacterStatType, CharacterStat> localStatDic = [];
    readonly List<CharacterStat> ownStats = [];    // PERF: a pooled enemy uses them again in each life
    public bool isDie;
    protected int effectiveDamage;    // The damage of the last hit, after armour and other reductions.
    protected CharacterShaderController? characterShader;

    /// <summary>Raised when the character dies, with the character and the cause of death.</summary>
    public Action<BaseCharacter, DamageCauseType>? OnDie;
    public Action<CharacterStatType, float>? OnSetStat;

    public string CharacterName => characterName;
    public float CurrentHp { get => currentHp; set => currentHp = value; }
    public float CurrentMana { get => currentMana; set => currentMana = value; }
    public BaseStatusVFX? BaseStatusVFX { get => baseStatusVFX; set => baseStatusVFX = value; }
    public IReadOnlyDictionary<CharacterStatType, CharacterStat> LocalStatDic => localStatDic;
    public IReadOnlyList<BaseStatusEffectSO> StatusEffects => statusEffects;
    public int EffectiveDamage { get => effectiveDamage; internal set => effectiveDamage = value; }

    /// <summary>The height above the character's feet at which counters, texts and effects appear.</summary>
    public float characterHeight { get; set; } = 2;
    public bool IsIgnoredTargetByPlayer { get; set; }
    public bool IsIgnoredAddToSpawner { get; set; }

    public Vector3 HeadPosition => Object.Position + Vector3.UnitY * characterHeight;

    /// <summary>Resets the character to the given stats, full HP, no mana and no
    /// status effects. If a stat is listed twice, the first counts.</summary>
    public virtual void Initialize(string name, IReadOnlyList<CharacterStat> characterStats)
    {
        SetUp(name, characterStats);
        currentHp = localStatDic.GetValueOrDefault(CharacterStatType.MAX_HP)?.baseValue ?? 0;
        isDie = false;
    }

    protected void SetUp(string name, IReadOnlyList<CharacterStat> characterStats)
    {
        characterName = name;
        characterShader = Object.Get<CharacterShaderController>() ?? characterShader;
        localStatDic.Clear();
        for (int i = 0; i < characterStats.Count; i++)
        {
            if (i == ownStats.Count) ownStats.Add(new());
            ownStats[i].ResetTo(characterStats[i]);
            localStatDic.TryAdd(ownStats[i].statType, ownStats[i]);
        }

        currentMana = 0;
        effectiveDamage = 0;
        DropStatusEffects();
    }

    public virtual void TakeDamage(DamageInfo damageInfo) { }

    public virtual void Die(DamageCauseType cause = DamageCauseType.DEFAULT)
    {
        ActiveOnDead(cause);
        DropStatusEffects();
        Object.Active = false;
    }

    public virtual void ActiveOnDead(DamageCauseType cause = DamageCauseType.DEFAULT) => OnDie?.Invoke(this, cause);

    public bool IsDead() => isDie;

    // ---- stats ----

    /// <summary>Returns the current value of a stat, or 0 if the character does not have that stat.</summary>
    public virtual float GetFinalStatValue(CharacterStatType type) => StoredStat(type);

    public virtual float GetFinalStatClampedValue(CharacterStatType type) => GetFinalStatValue(type);

    public virtual void SetStatValue(CharacterStatType type, float value)
    {
        if (!localStatDic.TryGetValue(type, out var stat))
        {
            Log.Error($"localStatDic Not Found : {type}");
            return;
        }

        stat.baseValue = value;
        OnSetStat?.Invoke(type, value);
    }

    /// <summary>Adds a modifier to a stat and returns it as it was applied. Pass the result to <see cref="RemoveStatValue"/> to undo it.</summary>
    public virtual StatModifier AddStatValue(StatModifier statModifier, bool calWithMod = true)
    {
        float value = GetFinalStatValue(statModifier.statType);
        SetStatValue(statModifier.statType, value + ChangeOf(statModifier, value));
        return statModifier;
    }

    /// <summary>Subtracts a modifier from a stat. A percentage is taken of the current value, so it does not exactly undo the addition.</summary>
    public virtual void RemoveStatValue(StatModifier statModifier, bool calWithMod = false)
    {
        float value = GetFinalStatValue(statModifier.statType);
        SetStatValue(statModifier.statType, value - ChangeOf(statModifier, value));
    }

    public virtual float AddFlatStatValue(CharacterStatType type, float value, bool calWithMod = true) =>
        AddStatValue(new(type, StatModifierType.FLAT, value), calWithMod).value;

    public virtual void RemoveFlatStatValue(CharacterStatType type, float value, bool calWithMod = false) =>
        RemoveStatValue(new(type, StatModifierType.FLAT, value), calWithMod);

    /// <summary>Returns the given value raised by one of this character's stats, flat or in percent according to the stat's modifier type.</summary>
    public float CalculateResultValueFromCurrentStat(CharacterStatType type, float value, bool calWithClampedStat = true)
    {
        if (!localStatDic.TryGetValue(type, out var stat)) return value;
        float by = calWithClampedStat ? GetFinalStatClampedValue(type) : stat.baseValue;
        return stat.modifierType switch
        {
            StatModifierType.FLAT => value + by,
            StatModifierType.PERCENT => value + MathF.Abs(value) * by / 100,
            _ => value,
        };
    }

    /// <summary>Returns the damage after armour: 15 armour halves it, 45 quarters it, and negative armour raises it up to twofold.</summary>
    public virtual float CalculateArmorDamageTaken(float incomingDamage, float armor)
    {
        float share = 1 / (MathF.Abs(armor) / 15 + 1);
        return incomingDamage * (armor >= 0 ? share : 2 - share);
    }

    protected float StoredStat(CharacterStatType type) => localStatDic.TryGetValue(type, out var stat) ? stat.baseValue : 0;

    protected static float ChangeOf(StatModifier modifier, float value) => modifier.statModifierType switch
    {
        StatModifierType.FLAT => modifier.value,
        StatModifierType.PERCENT => value * modifier.value / 100,
        _ => 0,
    };

    // ---- status effects ----

    /// <summary>Ticks every active status effect for one frame and removes those that have ended.</summary>
    public virtual void ActiveStatus()
    {
        for (int i = statusEffects.Count - 1; i >= 0; i--)
        {
            if (i >= statusEffects.Count) continue;    // A tick killed the character, which cleared the list.
            var effect = statusEffects[i];
            effect.OnTick(Object);
            if (effect.hasPopped) statusEffects.Remove(effect);
        }
    }

    public virtual void ApplyStatusEffect(BaseStatusEffectSO effect)
    {
        if (effect.Stacks || FindStatus(effect) is not { } running) statusEffects.Add(effect.CloneFresh());
        else if (!effect.HasExists) running.ResetStatus(Object);
    }

    /// <summary>Applies a status effect for the given number of seconds instead of its own duration.</summary>
    public void ApplyStatusEffect(BaseStatusEffectSO effect, float duration)
    {
        var copy = effect.CloneFresh();
        copy.Duration = duration;
        ApplyStatusEffect(copy);
    }

    public virtual void RemoveStatusEffect(BaseStatusEffectSO effect)
    {
        if (FindStatus(effect) is not { } running) return;
        running.OnPop(Object);
        statusEffects.Remove(running);
    }

    public bool IsStatusEffectActive(BaseStatusEffectSO effect) => FindStatus(effect) != null;
    public bool HasStatusEffectActive() => statusEffects.Count > 0;
    public int GetStatusEffectActiveCount() => statusEffects.Count;
    public int GetStatusIndex(BaseStatusEffectSO effect) => statusEffects.FindIndex(e => e.StatusName == effect.StatusName);

    public int GetStatusEffectCount(BaseStatusEffectSO effect)
    {
        int count = 0;
        foreach (var e in statusEffects)
        {
            if (e.StatusName == effect.StatusName) count++;
        }
        return count;
    }

    public T? GetStatus<T>() where T : BaseStatusEffectSO
    {
        foreach (var e in statusEffects)
        {
            if (e is T found) return found;
        }
        return null;
    }

    public int GetStatusEffectCount<T>() where T : BaseStatusEffectSO
    {
        int count = 0;
        foreach (var e in statusEffects)
        {
            if (e is T) count++;
        }
        return count;
    }

    protected BaseStatusEffectSO? FindStatus(BaseStatusEffectSO effect)
    {
        foreach (var e in statusEffects)
        {
            if (e.StatusName == effect.StatusName) return e;
        }
        return null;
    }

    protected override void OnDestroy() => DropStatusEffects();    // Some effects must unsubscribe from events.

    /// <summary>Removes all status effects without undoing what they changed.</summary>
    protected void DropStatusEffects()
    {
        foreach (var effect in statusEffects) effect.OnDropped();
        statusEffects.Clear();
    }
}
