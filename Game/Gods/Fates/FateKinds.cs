using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;

namespace Kelvara.Gods;

/// <summary>The base of fates that add bonus damage to every n-th weapon attack (by default every tenth).</summary>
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

/// <summary>The base of fates that trigger once per chamber, when HP falls below a fraction of max HP.</summary>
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

/// <summary>The base of fates that react to picked-up items, with separate methods for healing herbs and other items.</summary>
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

    /// <summary>Returns the item's modifiers of this fate's stat, multiplied by the fate's value.</summary>
    public virtual List<StatModifier>? ModifierItem(ItemConfigSO item) => !hasModify ? [] :
        [.. item.StatModifiers.Where(m => m.statType == activeType).Select(m => new StatModifier(activeType, StatModifierType.FLAT, m.value * value))];

    public virtual void Consumable(ItemConfigSO item) { }
    public virtual void NoneConsumable(ItemConfigSO? item) { }
    public void IncreaseStatInItem(ItemConfigSO item) { }
}

/// <summary>The base of fates whose bonus depends on armour. It is updated when
/// the fate is chosen, when armour changes, and after each chamber.</summary>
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

    /// <summary>Also applies the bonus of a fate that was chosen inside a chamber, on the reward screens before an endless fight.</summary>
    public override void OnInitCharacter()
    {
        base.OnInitCharacter();
        StatChange(CharacterStatType.ARMOR, isMainStat: false);
    }

    public void FloorEnd() => StatChange(CharacterStatType.ARMOR, isMainStat: true);

    public void StatChange(CharacterStatType statType, bool isMainStat)
    {
        if (statType != CharacterStatType.ARMOR || !IsActiveStatLayer(isMainStat)) return;
        ApplyArmorBonus(isMainStat ? PlayerData.GetFinalStatByType(CharacterStatType.ARMOR, isClamped: true) : Stat(CharacterStatType.ARMOR), isMainStat);
    }

    protected abstract void ApplyArmorBonus(float armor, bool isMainStat);
}

/// <summary>The base of fates that increase all later gains of a stat by 10 % (upgraded: 25 %).</summary>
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
        PlayerData.AddModificationStat(new(type, StatModifierType.FLAT, 15));    // Adds to the first 10 %.
    }
}

/// <summary>The base of fates that grant <c>by</c> points of one stat (after
/// the upgrade: <c>upgraded</c>) per <c>every</c> points of another.</summary>
public class StatEnhancerByOtherTypeAbility(CharacterStatType countingType, int every, CharacterStatType enhanceType, int by, int upgraded)
    : FateAbility, IStatChangeable, IFloorEndable
{
    // The bonus that was last granted on each layer.
    protected Dictionary<CharacterStatType, int> statMainCacheDefault = [], statCharacterCacheDefault = [];
    protected int multiplyEnhance = by, everyVal = every, modifierEveryVal;
    protected readonly CharacterStatType enhanceType = enhanceType, countingType = countingType;

    /// <summary>The stat that is counted, and how much of it the first bonus needs.</summary>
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

    /// <summary>Changes only the given layer, because each layer calculates its bonus from its own stats.</summary>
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
        if (!IsActiveStatLayer(isMainStat)) return;
        float counted = isMainStat ? PlayerData.GetStatByType(countingType, isClamped: false) : player?.GetStatValue(countingType) ?? 0;
        Enhance(enhanceType, Maths.WholePart((counted + modifierEveryVal) / everyVal) * multiplyEnhance, isMainStat);
    }

    /// <summary>Adjusts this fate's bonus of a stat to the given total.</summary>
    protected void Enhance(CharacterStatType type, int value, bool isMainStat) =>
        AddStat(type, CalculateValue(type, value, isMainStat), isMainStat, isStable: false);

    /// <summary>Records a new bonus total and returns its difference to the previous one.</summary>
    public virtual int CalculateValue(CharacterStatType statType, int val, bool isMain)
    {
        var given = isMain ? statMainCacheDefault : statCharacterCacheDefault;
        val = Math.Max(val, 0);
        int change = val - given.GetValueOrDefault(statType);
        given[statType] = val;
        return change;
    }
}

/// <summary>The base of fates whose stat bonus stacks during a chamber and is removed at its end.</summary>
public abstract class StatOfInChamberAbility(CharacterStatType statType, float value, float upgraded) : FateAbility, IFloorEndable, IAfterRevivable
{
    protected float value = value;    // The bonus per stack.

    public int stackCount { get; protected set; }

    /// <summary>Raises the bonus per stack. Existing stacks keep the old value until the next stack is added.</summary>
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

    /// <summary>Applies the bonus of the current stacks to the character, which loses it on a revival.</summary>
    public virtual void Revival() => SetStat(statType, value * stackCount, isMain: false, isStable: false);

    public virtual void FloorEnded() { }

    /// <summary>Adds stacks during a fight. Herbs and steps after its end are ignored, or the next fight would begin with them.</summary>
    public void ActiveAbility(int amount)
    {
        if (amount <= 0 || !manager.IsInFloor) return;
        stackCount += amount;
        Revival();
    }
}

/// <summary>The base of fates that trigger repeatedly while the player stands still.</summary>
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

/// <summary>The base of fates that trigger on every n-th kill. The count is reset at the start of each chamber.</summary>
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

    /// <summary>Returns the run stats earned by kills, or null. They must be saved, because replaying the choices does not restore them.</summary>
    protected Dictionary<CharacterStatType, float>? CopyOfGains() => statMainCache.Count > 0 ? new(statMainCache) : null;
}
