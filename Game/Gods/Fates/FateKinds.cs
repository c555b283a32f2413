using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;

namespace Kelvara.Gods;

/// <summary>Strengthens every so many-th attack of the weapon.</summary>
public abstract class AttackHitAddDamageAbility : FateAbility, Fate.IAttackable
{
    protected int hit, targetHit = 10;

    public virtual StatModifier[]? Attack()
    {
        if (++hit < targetHit) return null;
        hit = 0;
        return CalculateStat();
    }

    public abstract StatModifier[] CalculateStat();

    protected static StatModifier[] Bonus(float damage) => [new(CharacterStatType.BONUS_DAMAGE, StatModifierType.FLAT, damage)];
}

/// <summary>Acts once in each chamber, when HP fall below a share of the maximum.</summary>
public abstract class HpChangeActiveAbility : FateAbility, IHpChangeable, IFloorStartable
{
    protected float hpTarget = 0.3f;
    protected bool isActive;

    public virtual void HpChange(float current, float maxHp)
    {
        if (isActive || !(current < hpTarget * maxHp)) return;
        OnHpChangedOnce();
        isActive = true;
    }

    public virtual void FloorStart() => isActive = false;
    public abstract void OnHpChangedOnce();
}

/// <summary>Answers to items that the player takes, healing herbs apart from all others.</summary>
public abstract class ItemSelectAbility : FateAbility, ISelectItemable
{
    protected float value;
    protected CharacterStatType activeType;
    protected bool hasModify = true;

    public virtual void SelectItem(ItemConfigSO? item)
    {
        if (item?.ItemID == HEALING_HERB_ITEM_ID) Consumable(item);
        else NoneConsumable(item);
    }

    /// <summary>The item's own changes of the stat, scaled.</summary>
    public virtual List<StatModifier>? ModifierItem(ItemConfigSO item) => !hasModify ? [] :
        [.. item.StatModifiers.Where(m => m.statType == activeType).Select(m => new StatModifier(activeType, StatModifierType.FLAT, m.value * value))];

    public virtual void Consumable(ItemConfigSO item) { }
    public virtual void NoneConsumable(ItemConfigSO? item) { }
    public void IncreaseStatInItem(ItemConfigSO item) { }
}

/// <summary>Gives what the player's armour deserves: at once, with each change of it, and after each chamber.</summary>
public abstract class ArmorAbility : FateAbility, IStatChangeable, IFloorEndable
{
    public override void AbilityStart()
    {
        base.AbilityStart();
        StatChange(CharacterStatType.ARMOR, isMainStat: true);
    }

    public override void Upgrade()
    {
        base.Upgrade();
        StatChange(CharacterStatType.ARMOR, isMainStat: true);
    }

    public void FloorEnd() => StatChange(CharacterStatType.ARMOR, isMainStat: true);

    public void StatChange(CharacterStatType statType, bool isMainStat)
    {
        if (statType != CharacterStatType.ARMOR || !IsCounted(isMainStat)) return;
        Judge(isMainStat ? PlayerData.GetFinalStatByType(CharacterStatType.ARMOR, isClamped: true) : Stat(CharacterStatType.ARMOR), isMainStat);
    }

    protected abstract void Judge(float armor, bool isMainStat);
}

/// <summary>Scales all later gains of a stat: 10 % more, upgraded 25 %.</summary>
public abstract class StatGainAbility(CharacterStatType type) : FateAbility
{
    public override void AbilityStart()
    {
        base.AbilityStart();
        PlayerData.AddModificationStat(new(type, StatModifierType.FLAT, 10));
    }

    public override void Upgrade()
    {
        base.Upgrade();
        PlayerData.AddModificationStat(new(type, StatModifierType.FLAT, 15));    // joins the 10
    }
}

/// <summary>Lets one stat follow another in steps: so much for every so many points.</summary>
public class StatEnhancerByOtherTypeAbility(CharacterStatType countingType, int every, CharacterStatType enhanceType, int by, int upgraded)
    : FateAbility, IStatChangeable, IFloorEndable
{
    // What was last given, by layer.
    protected Dictionary<CharacterStatType, int> statMainCacheDefault = [], statCharacterCacheDefault = [];
    protected int multiplyEnhance = by, everyVal = every, modifierEveryVal;
    protected readonly CharacterStatType enhanceType = enhanceType, countingType = countingType;

    /// <summary>The stat that it counts, and how much of it the first step takes.</summary>
    public (CharacterStatType Stat, int Amount) FirstStep => (countingType, everyVal);

    public override void AbilityStart()
    {
        base.AbilityStart();
        Change(isMainStat: true);
    }

    public override void OnInitCharacter()
    {
        base.OnInitCharacter();
        statCharacterCacheDefault = new(statMainCacheDefault);
        Change(isMainStat: false);
    }

    /// <summary>To the one layer only: each follows its own count.</summary>
    public override void UpdateStatToPlayer(CharacterStatType type, float val, bool isMain, bool isStable)
    {
        float added = isMain ? manager.AddMainStat(type, val, isStable, isMod: true) : manager.AddCharacterStat(type, val, isStable, isMod: true);
        CacheStat(type, added, isMain, isStable);
    }

    public override void Upgrade()
    {
        base.Upgrade();
        multiplyEnhance = upgraded;
        RemoveStat(enhanceType, isStable: false, isMain: true);
        statMainCacheDefault.Clear();
        statCharacterCacheDefault.Clear();
        Change(isMainStat: true);
    }

    public virtual void StatChange(CharacterStatType statType, bool isMainStat)
    {
        if (statType == countingType) Change(isMainStat);
    }

    public virtual void FloorEnd()
    {
        Change(isMainStat: true);
        FloorEnded();
    }

    public virtual void FloorEnded() { }

    public virtual void Change(bool isMainStat)
    {
        if (!IsCounted(isMainStat)) return;
        float counted = isMainStat ? PlayerData.GetStatByType(countingType, isClamped: false) : player?.GetStatValue(countingType) ?? 0;
        Enhance(enhanceType, Maths.WholePart((counted + modifierEveryVal) / everyVal) * multiplyEnhance, isMainStat);
    }

    /// <summary>Brings a stat to what it should be.</summary>
    protected void Enhance(CharacterStatType type, int value, bool isMainStat) =>
        AddStat(type, CalculateValue(type, value, isMainStat), isMainStat, isStable: false);

    /// <summary>The difference to what was last given.</summary>
    public virtual int CalculateValue(CharacterStatType statType, int val, bool isMain)
    {
        var given = isMain ? statMainCacheDefault : statCharacterCacheDefault;
        val = Math.Max(val, 0);
        int change = val - given.GetValueOrDefault(statType);
        given[statType] = val;
        return change;
    }
}

/// <summary>A stack that grows in a chamber and ends with it.</summary>
public abstract class StatOfInChamberAbility(CharacterStatType statType, float value, float upgraded) : FateAbility, IFloorEndable, IAfterRevivable
{
    protected float value = value;    // for each of the stack

    public int stackCount { get; protected set; }

    /// <summary>What was given keeps its value until the stack grows again.</summary>
    public override void Upgrade()
    {
        base.Upgrade();
        value = upgraded;
    }

    public virtual void FloorEnd()
    {
        FloorEnded();
        stackCount = 0;
        RemoveStat(statType, isStable: false, isMain: true);
    }

    /// <summary>The revived character gets the stack back.</summary>
    public virtual void Revival() => SetStat(statType, value * stackCount, isMain: false, isStable: false);

    public virtual void FloorEnded() { }

    public void ActiveAbility(int amount)
    {
        if (amount <= 0) return;
        stackCount += amount;
        Revival();
    }
}

/// <summary>Acts again and again while the player stands still.</summary>
public abstract class StandStillAbility(float everyTime) : FateAbility, IMoveDistanceable, IUpdateable, IFloorStartable
{
    const float _moveThreshold = 0.5f;

    protected readonly float _everyTime = everyTime;
    protected bool _isMoving;

    public virtual void MoveDistance(float v)
    {
        _isMoving = v > _moveThreshold;
        if (_isMoving) timeStamp = manager.time + _everyTime;
    }

    public virtual void RunUpdate()
    {
        if (_isMoving || !(manager.time > timeStamp)) return;
        timeStamp = manager.time + _everyTime;
        OnStandStillTrigger();
    }

    public virtual void FloorStart() => timeStamp = manager.time + _everyTime;
    public abstract void OnStandStillTrigger();

    public void ResetStandStillState()
    {
        _isMoving = false;
        timeStamp = manager.time + _everyTime;
    }
}

/// <summary>Acts at every so many-th kill of a chamber. What is left of the count ends with the chamber.</summary>
public abstract class KillCountAbility(int killTarget) : FateAbility, IKilledable, IFloorStartable
{
    protected int killCount, killTarget = killTarget;

    public virtual void FloorStart() => killCount = 0;

    public virtual void Killed(DamageInfo damageInfo, EnemyCharacter enemyCharacter)
    {
        if (++killCount < killTarget) return;
        killCount = 0;
        OnKillTarget();
    }

    public abstract void OnKillTarget();

    /// <summary>What the kills gave for the run: no replay of choices brings it back.</summary>
    protected Dictionary<CharacterStatType, float>? CopyOfGains() => statMainCache.Count > 0 ? new(statMainCache) : null;
}
