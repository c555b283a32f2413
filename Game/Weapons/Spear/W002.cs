using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>The ash spear weapon. Spears appear over the player and stab enemies in range in turn, and each augment adds another kind of spear. The
/// weapon's damage is split between the spears, but each gets the full bonus from fates and levels.</summary>
public sealed class W002 : BaseWeapon
{
    public const string EVENT_CHAINLIHGTNING = "event_chanlightning", EVENT_BLOOD = "event_blood";

    readonly List<Slot> slots = [];
    readonly List<W002A> basePools = [];
    float attackDelayCounter;

    /// <summary>The spear templates. Index 0 is the weapon's own spear, and the other indices are augment numbers.</summary>
    public required IReadOnlyList<ObjectTemplate> augmentPrefabs { get; init; }

    public float stabOffset { get; init; }
    public float stabDistance { get; private set; }
    public float stabSpeed { get; init; } = 60;
    public float stabEndLifetime { get; init; } = 0.1f;
    public float stabPrepareTime { get; init; } = 0.1f;

    public int SlotCount => slots.Count;

    /// <summary>One kind of spear with its own cooldown, range checker and pool.</summary>
    sealed class Slot(List<W002A> pool, ObjectTemplate template, RangeChecker? search)
    {
        public readonly List<W002A> weaponPool = pool;
        public readonly ObjectTemplate template = template;
        public readonly RangeChecker? rangeChecker = search;
        public readonly Timer weaponCooldown = new(0);
    }

    // ---- set-up ----

    public override void StartAbility(Ability ability)
    {
        base.StartAbility(ability);
        Init();
    }

    public void Init()
    {
        BaseInit();
        Run(DelayInit());
    }

    IEnumerator<Wait> DelayInit()
    {
        while (!ability.IsPlayerDoneInitialize) yield return Wait.Frame;
        AddNewWeapon(basePools, augmentPrefabs[0]);
        attackDelayCounter = 0;
    }

    // ---- slots ----

    public void AddNewWeapon(List<W002A> pools, ObjectTemplate template)
    {
        var slot = new Slot(pools, template, ability.NewRangeChecker());
        slots.Add(slot);
        SpawnWeaponToPools(slot);
    }

    /// <summary>Removes the slot that owns this pool, unless it is the only slot.</summary>
    public void RemoveLastWeapon(List<W002A> pools)
    {
        if (slots.Count < 2 || slots.Find(slot => slot.weaponPool == pools) is not { } last) return;
        foreach (var spear in pools) spear.Object.Destroy();
        pools.Clear();
        last.rangeChecker.Alive()?.Object.Destroy();
        slots.Remove(last);
    }

    W002A SpawnWeaponToPools(Slot slot)
    {
        var o = slot.template.Create();
        o.Active = false;
        Object.Add(o);
        var spear = o.Require<W002A>();
        slot.weaponPool.Add(spear);
        return spear;
    }

    // ---- strikes ----

    /// <summary>Only stores the attack's data. The slots' own cooldowns decide when a spear attacks.</summary>
    public override void Attack(AttackInfo atkInfo) => attackInfo = atkInfo;

    protected override void OnFrame()
    {
        if (!ability.IsAlive() || !ability.IsAttacking || !ability.IsPlayerDoneInitialize || slots.Count == 0) return;
        float spacing = ability.weaponCooldown / slots.Count;
        attackDelayCounter += Time.Delta;
        if (attackDelayCounter > spacing + Time.Delta) attackDelayCounter = spacing;
        foreach (var slot in slots)
        {
            slot.weaponCooldown.UpdateTimer(Time.Delta);
            if (slot.weaponCooldown.TimeValue > 0 || attackDelayCounter < spacing) continue;
            if (FindTarget(slot.rangeChecker) is not { ActiveInHierarchy: true } target) continue;
            Strike(slot, target);
            // The cooldown ends one frame early, so that the spacing alone sets the attack rate at any frame rate.
            slot.weaponCooldown.StartTimer(ability.weaponCooldown - Time.Delta);
            attackDelayCounter -= spacing;
        }
    }

    SceneObject? FindTarget(RangeChecker? search) => search.Alive()?.GetNearestBossOrMiniBoss() ?? search.Alive()?.GetRandomInRange(ability.Range);

    void Strike(Slot slot, SceneObject target)
    {
        var spear = slot.weaponPool.Find(static spear => !spear.Object.Active) ?? SpawnWeaponToPools(slot);
        spear.Init(slot.rangeChecker!.GetBasePosition());
        CalculateWeaponStat(spear, target);
        var strike = attackInfo;
        strike.dmgInfo.damage = strike.dmgInfo.damage / slots.Count + CalculateFateDamage() + baseDamagePerLevel * GameCore.PlayerData.CurrentLevel;
        spear.Attack(strike);
        base.Attack(strike);
    }

    void CalculateWeaponStat(W002A spear, SceneObject target)
    {
        stabDistance = ability.Range;
        attackInfo = ability.GetAttackInfoStat(target);
        spear.UpdateWeaponStat(new(stabOffset, stabDistance, stabSpeed, stabEndLifetime, stabPrepareTime), attackInfo);
    }
}
