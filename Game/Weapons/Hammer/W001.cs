using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>The storm hammer weapon. It throws one hammer at the nearest enemy and, less often, a second one at a random enemy. Each hammer slot has
/// its own cooldown and range checker.</summary>
public sealed class W001 : BaseWeapon
{
    const string EVENT_FRANG = "Event_fang";
    const float SetUpDelay = 0.1f, StaggerSeconds = 0.1f, PassiveFactor = 3.3333333f, FreezeSeconds = 1.5f;
    const int StrikesPerFang = 4, KillsPerShield = 16, Shield = 5, SlotsPerHammer = 2;

    readonly List<W001A> weaponPools = [];    // ORDER: the first entries are the slots' hammers, in slot order.
    readonly List<Timer> weaponCooldown = [];
    readonly List<RangeChecker?> rangeChecker = [];
    readonly Timer staggerTimer = new(0);
    int wandguardKillCount, iceFangsAttackCount;

    public required ObjectTemplate hammerSwipePrefab { get; init; }
    public required ObjectTemplate hammerStompPrefab { get; init; }
    public ObjectTemplate? iceFangsPrefab { get; init; }
    public StunEffectSO? stunEffect { get; init; }
    public BoxDropEffectSO? boxDropEffect { get; init; }
    public FreezeEffectSO? iceFangsFreezeEffect { get; init; }
    public float boxDropRate { get; init; }
    public float stunChance { get; init; } = 0.15f;
    public float circleRadius { get; init; } = 1;

    // The augments set these properties.
    public bool dropHammerMode { get; set; }
    public bool wardguardEnable { get; set; }
    public bool trollhideEnable { get; set; }
    public bool mjolnirEnable { get; set; }
    public bool stunOnhitEnabled { get; set; }
    public bool treasureforgedEnable { get; set; }
    public bool iceFangsEnable { get; set; }
    public ChainLightning? chainLightning { get; set; }
    public float duration { get; set; }

    public IReadOnlyList<W001A> WeaponPools => weaponPools;
    public int SlotCount => weaponCooldown.Count;

    // ---- set-up ----

    public override void StartAbility(Ability ability)
    {
        base.StartAbility(ability);
        Init();
    }

    public void Init()
    {
        BaseInit();
        Run(SetAugment());
    }

    IEnumerator<Wait> SetAugment()
    {
        yield return Wait.Seconds(SetUpDelay);
        while (!ability.IsPlayerDoneInitialize) yield return Wait.Frame;    // The weapon has no cooldown until then.
        AddHammer();
        foreach (var hammer in weaponPools) Prepare(hammer);
        ability.initAugmentDone = true;
    }

    /// <summary>Applies the currently active augments to a hammer.</summary>
    void Prepare(W001A hammer)
    {
        if (mjolnirEnable) hammer.SetChainLighting(chainLightning);
        if (dropHammerMode) hammer.isStompHammer = true;
        if (trollhideEnable) hammer.CopyThisHammer();
        if (treasureforgedEnable)
        {
            hammer.boxDropEffect = boxDropEffect;
            hammer.boxDropRate = boxDropRate;
            hammer.treasureEnable = true;
        }
    }

    // ---- slots ----

    /// <summary>Adds two slots: one that attacks the nearest enemy, and a slower one that attacks a random enemy.</summary>
    public void AddHammer()
    {
        AddSlot(CreateHammer(), new(0));
        var passive = CreateHammer();
        passive.isPassiveHammer = true;
        AddSlot(passive, new(ability.weaponCooldown * 0.5f));
    }

    /// <summary>Adds a copy of each slot. The copies attack random enemies.</summary>
    public void DuplicateHammer()
    {
        for (int i = 0, slots = SlotCount; i < slots; i++)
        {
            var copy = CreateHammer();
            Prepare(copy);
            copy.isCopy = true;
            copy.isPassiveHammer = weaponPools[i].isPassiveHammer;
            AddSlot(copy, new(ability.weaponCooldown * 0.5f));
        }

        UpdatePosition();
    }

    /// <summary>Removes the last two slots, but never the first two.</summary>
    public void RemoveHammer()
    {
        if (SlotCount <= SlotsPerHammer) return;
        for (int i = 0; i < SlotsPerHammer; i++)
        {
            int last = SlotCount - 1;
            weaponPools[last].Object.Destroy();
            weaponPools.RemoveAt(last);
            weaponCooldown.RemoveAt(last);
            rangeChecker[last].Alive()?.Object.Destroy();
            rangeChecker.RemoveAt(last);
        }

        if (Object.ActiveInHierarchy) UpdatePosition();
    }

    void AddSlot(W001A hammer, Timer cooldown)
    {
        weaponPools.Insert(SlotCount, hammer);
        weaponCooldown.Add(cooldown);
        rangeChecker.Add(ability.NewRangeChecker());
    }

    /// <summary>Spreads the range checkers on a circle around the player, so that the slots find different nearest enemies.</summary>
    public void UpdatePosition()
    {
        if (GameCore.Player is not { Object.ActiveInHierarchy: true } player) return;
        var places = CalculatePositions(rangeChecker.Count, player.Object.Position, circleRadius);
        for (int i = 0; i < places.Length; i++) rangeChecker[i].Alive()?.UpdateBasePosition(places[i]);
    }

    public static Vector3[] CalculatePositions(int numberOfWeapons, Vector3 center, float radius)
    {
        var places = new Vector3[numberOfWeapons];
        for (int i = 0; i < numberOfWeapons; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau / numberOfWeapons * i);
            places[i] = center + new Vector3(cos, 0, sin) * radius;
        }

        return places;
    }

    // ---- hammers ----

    W001A CreateHammer()
    {
        var o = (dropHammerMode ? hammerStompPrefab : hammerSwipePrefab).Create();
        o.Active = false;
        Object.Add(o);
        return o.Require<W001A>();
    }

    /// <summary>Adds a spare hammer to the pool, for when all others are in flight.</summary>
    public W001A CreateHammerToPool()
    {
        var hammer = CreateHammer();
        weaponPools.Add(hammer);
        Prepare(hammer);
        return hammer;
    }

    public W001A GetWeaponFromPool()
    {
        foreach (var hammer in weaponPools)
        {
            if (!hammer.Object.ActiveInHierarchy) return hammer;
        }
        return CreateHammerToPool();
    }

    // ---- strikes ----

    /// <summary>Only stores the attack's damage. The slots' own cooldowns decide when a hammer is thrown.</summary>
    public override void Attack(AttackInfo atkInfo) => attackInfo = atkInfo;

    protected override void OnFrame()
    {
        if (!ability.IsAlive() || !ability.IsAttacking) return;
        staggerTimer.UpdateTimer(Time.Delta);
        for (int i = 0; i < SlotCount; i++)
        {
            var timer = weaponCooldown[i];
            timer.UpdateTimer(Time.Delta);
            bool isPassive = weaponPools[i].isPassiveHammer;
            if (IsWaiting(timer) || (isPassive && IsWaiting(staggerTimer))) continue;
            if (FindTarget(i) is not { ActiveInHierarchy: true } target) continue;
            float late = timer.Overrun;
            Strike(target);
            if (!isPassive) staggerTimer.StartTimer(StaggerSeconds);
            timer.StartTimer(ability.weaponCooldown * (isPassive ? PassiveFactor : 1) - late);
        }
    }

    // A timer that was started with no time left counts as finished.
    static bool IsWaiting(Timer timer) => timer is { IsRunning: true, TimeValue: > 0 };

    SceneObject? FindTarget(int slot)
    {
        bool isRandom = weaponPools[slot].isPassiveHammer || weaponPools[slot].isCopy;
        var search = rangeChecker[slot].Alive();
        return isRandom ? search?.GetRandomInRange(ability.Range) : search?.GetNearest(ability.Range);
    }

    void Strike(SceneObject target)
    {
        var hammer = GetWeaponFromPool();
        hammer.Object.Active = true;
        if (stunOnhitEnabled) SetStunChance(hammer);
        attackInfo.target = target;
        var strike = attackInfo;
        strike.dmgInfo.damage += CalculateFateDamage() + baseDamagePerLevel * GameCore.PlayerData.CurrentLevel;
        hammer.Attack(strike);
        ActionManager.OnAttack?.Invoke(this);
        if (!iceFangsEnable || ++iceFangsAttackCount < StrikesPerFang) return;
        iceFangsAttackCount = 0;
        FireIceFangs(hammer.Object.Position, Maths.Flat(target.Position - character.Object.Position));
    }

    // ---- augments ----

    /// <summary>Rolls the chance that this throw stuns the enemies it hits.</summary>
    public void SetStunChance(W001A hammer) { if (World.Random.Value < stunChance) hammer.OnHit += ApplyStun; }

    public void ApplyStun(EnemyCharacter enemy) { if (stunEffect != null) enemy.ApplyStatusEffect(stunEffect, duration); }

    public void FireIceFangs(Vector3 spawnPoint, Vector3 direction)
    {
        if (RunEffects.Take(iceFangsPrefab) is not { } o) return;
        var freeze = (FreezeEffectSO?)iceFangsFreezeEffect?.CloneFresh();
        if (freeze != null) freeze.Duration = FreezeSeconds;
        o.Position = spawnPoint;
        var fang = o.Require<W001_IceFangsProjectile>();
        fang.Initialize(Maths.Normalize(direction), character.GetFinalStatValue(CharacterStatType.SPELL_DAMAGE) * 1.5f + 50, freeze);
        fang.StartMove();
        ActionManager.OnAttackAugmentString?.Invoke(EVENT_FRANG, o);
    }

    /// <summary>Counts a kill and grants a shield on every 16th.</summary>
    public void OnGetKill(DamageInfo damageInfo, EnemyCharacter enemy)
    {
        if (!wardguardEnable || ++wandguardKillCount < KillsPerShield) return;
        wandguardKillCount = 0;
        character.IncreaseShield(Shield);
    }
}
