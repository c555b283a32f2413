using Kelvara.Core;
using Kelvara.Items;
using Kelvara.Player;
using Kelvara.Presentation;
using Kelvara.Ui;

namespace Kelvara.Weapons;

/// <summary>Runs the player's weapon for one chamber: calculates its stats, times its attacks and picks their targets. The attack itself is
/// implemented by the <see cref="BaseWeapon"/>.</summary>
public class Ability : Component
{
    readonly List<float> damageFlatFromAugments = [], damageAmpOneTime = [];
    readonly List<StatModifier> damageModifiers = [], characterDamageModifier = [];
    readonly List<StatShow> currentActive = [];
    readonly List<SceneObject> searches = [];
    ObjectTemplate? rangePrefab;
    IAttackWithoutTarget? attackWithoutTarget;
    UIBehaviourCanvasGroup? runMap;
    float damage, baseCooldown, baseAttackSpeed, timeSinceLastAttack;
    bool isPlayMap, isListening;

    /// <summary>Raised with the target when the weapon attacks one.</summary>
    public static event Action<SceneObject>? OnWeaponAttack;

    public WeaponConfigSO? weaponSO { get; private set; }
    public SceneObject? weapon { get; private set; }
    public PlayerCharacter? player { get; private set; }
    public RangeChecker? rangeScript { get; private set; }
    public WeaponStat currentWeaponStat { get; private set; } = null!;    // set by Init
    public WeaponSocket? weaponSocket { get; set; }

    /// <summary>Whether the weapon is allowed to attack. The chamber switches it on and off.</summary>
    public bool isAttacking { get; set; }

    /// <summary>True once the run's augments have been attached to the weapon.</summary>
    public bool initAugmentDone { get; set; }

    public bool IsPlayerDoneInitialize { get; private set; }

    public float BaseDamage { get; set; }
    public float Range { get; set; }
    public float weaponCooldown { get; private set; }
    public float attackSpeed { get; private set; }
    public float critChance { get; private set; }
    public float critDamage { get; private set; }
    public float ignoreDef { get; private set; }
    public float knockback { get; private set; }
    public float bounce { get; private set; }
    public float lifeSteal { get; private set; }

    /// <summary>How much each damage modifier added to the most recently calculated damage.</summary>
    public IReadOnlyList<StatShow> CurrentActive => currentActive;

    /// <summary>True while a fight is running and the weapon is allowed to attack.</summary>
    public bool IsAttacking => isAttacking && GameCore.GameplaySceneManager is { GameplayStage: GameplayStage.START_GAME } && IsFightingMap;

    static bool IsFightingMap => GameCore.CurrentChamberController?.MapType is not (MapType.Prophet or MapType.Blacksmith);

    // ---- set-up and end ----

    public virtual void Init(SceneObject container, WeaponConfigSO weapon)
    {
        weaponSO = weapon;
        player = GameCore.Player;
        Listen();
        currentWeaponStat = new(weapon);
        damageModifiers.AddRange(weapon.DamageModifiers);
        BaseDamage = weapon.BaseDamage;
        isPlayMap = IsFightingMap;
        rangePrefab = weapon.Template?.RangeCheck;
        weaponSocket ??= player?.Object.Get<WeaponSocket>();
        weaponSocket?.Init(weapon.Template?.ShowModel);

        this.weapon = weapon.Template?.AttackModel.Create() ?? new(weapon.Id);
        container.Add(this.weapon);
        attackWithoutTarget = this.weapon.Get<IAttackWithoutTarget>();
        if (this.weapon.Get<IHasAbility>() is { } behaviour) behaviour.StartAbility(this);
        else Log.Error("Weapon Ability Missing");
    }

    public void InitAugmentWeapon(WeaponAugmentSO augment) => weapon.Alive()?.Get<IHasAbility>()?.ActivateAugment(augment);

    /// <summary>Destroys the weapon, its augments, its range checkers and this component's object.</summary>
    public void ClearAllData()
    {
        StopListening();
        weapon.Alive()?.Get<IHasAbility>()?.ClearGameobject();
        foreach (var search in searches) search.Destroy();
        Object.Destroy();
    }

    public void DestroyForLoadingScene() => weaponSocket.Alive()?.DestroyCurrentWeapon();

    protected override void OnDestroy() => StopListening();

    void Listen()
    {
        if (isListening) return;
        isListening = true;
        ActionManager.OnPlayerStartInitialize += PlayerStartInitialize;
        ActionManager.OnPlayerFinishInitialize += PlayerDoneInitialize;
        if (UICanvasManager.hasInstance) UICanvasManager.Instance.EnsureUI<UIBehaviourCanvasGroup>(UIKey.ChamberSelection, ListenToRunMap);
    }

    void ListenToRunMap(UIBehaviourCanvasGroup? screen)
    {
        if (screen == null || !isListening) return;
        runMap = screen;
        runMap.OnShow += ClearAllData;
    }

    void StopListening()
    {
        if (!isListening) return;
        isListening = false;
        ActionManager.OnPlayerStartInitialize -= PlayerStartInitialize;
        ActionManager.OnPlayerFinishInitialize -= PlayerDoneInitialize;
        if (runMap != null) runMap.OnShow -= ClearAllData;
    }

    void PlayerStartInitialize(PlayerCharacter player)
    {
        ClearAllData();
        IsPlayerDoneInitialize = false;
    }

    void PlayerDoneInitialize(PlayerCharacter player)
    {
        if (GameCore.AbilityManager.CurrentAbility == this) GameCore.AbilityManager.weaponProgressionStorage?.PlayerReady();
        IsPlayerDoneInitialize = true;
    }

    // ---- attacks ----

    protected override void OnFrame()
    {
        if (weaponSO == null || !IsAttacking || !IsPlayerDoneInitialize || !isPlayMap) return;
        timeSinceLastAttack += Time.Delta;
        if (timeSinceLastAttack < weaponCooldown) return;
        if (attackWithoutTarget != null)
        {
            RestartCooldown();
            CalculateCurrentWeapon();
            attackWithoutTarget.Attack(GetDamageInfo());
            return;
        }

        if (rangeScript.Alive()?.GetNearest(Range) is not { } target) return;
        RestartCooldown();
        CalculateCurrentWeapon();
        OnWeaponAttack?.Invoke(target);
        weapon.Alive()?.Get<IAttackable>()?.Attack(GetAttackInfoStat(target));
    }

    /// <summary>Restarts the cooldown and carries over the frame's overshoot, so that a low frame rate loses no attacks. Time spent waiting for a
    /// target is not carried over.</summary>
    void RestartCooldown()
    {
        float late = timeSinceLastAttack - weaponCooldown;
        timeSinceLastAttack = late < Time.Delta && late < weaponCooldown ? late : 0;
    }

    public void SetWeaponAttack(bool on) => isAttacking = on;

    public AttackInfo GetAttackInfoStat(SceneObject? target)
    {
        CalculateCurrentWeapon();
        player = player.Alive() ?? GameCore.Player;
        return new(target, weapon, player, GetDamageInfo());
    }

    public RangeChecker? NewRangeChecker()
    {
        if (player.Alive() is not { IsLive: true } owner || rangePrefab == null) return rangeScript = null;
        var search = rangePrefab.Create();
        owner.Object.Add(search);
        searches.Add(search);
        return rangeScript = search.Require<RangeChecker>();
    }

    public RangeChecker? GetCurrentActiveRangeChecker() => rangeScript;

    // ---- stats and damage ----

    public float GetWeaponBaseCooldown() => weaponCooldown;
    public float GetWeaponBaseRange() => Range;
    public List<CharacterStat> GetShowWeaponStatValue() => currentWeaponStat.WeaponStats;

    public void UpdateDamageModifier(StatModifier modifier) => damageModifiers.Add(modifier);
    public void RemoveDamageModifier(StatModifier modifier) => damageModifiers.Remove(modifier);
    public void AddAugmentFlatDamage(float amount) => damageFlatFromAugments.Add(amount);
    public void RemoveAugmentFlatDamage(float amount) => damageFlatFromAugments.Remove(amount);
    public void AddOneTimeDamageAmp(float amount) => damageAmpOneTime.Add(amount);
    public void AddCharacterDamageStat(StatModifier modifier) => characterDamageModifier.Add(modifier);

    void CalculateCurrentWeapon()
    {
        if (player.Alive() is not { } owner) return;
        baseAttackSpeed = currentWeaponStat.BaseAttackSpeed;
        baseCooldown = 1 / baseAttackSpeed;
        attackSpeed = owner.GetFinalStatValue(CharacterStatType.ATTACK_SPEED);
        weaponCooldown = attackSpeed >= 0 ? baseCooldown / (1 + attackSpeed / 100) : baseCooldown * (1 - attackSpeed / 100);
        critChance = owner.GetFinalStatValue(CharacterStatType.CRIT_CHANCE);
        critDamage = owner.GetFinalStatValue(CharacterStatType.CRIT_DAMAGE);
        ignoreDef = owner.GetFinalStatValue(CharacterStatType.IGNORE_ARMOR);
        float reach = owner.GetFinalStatClampedValue(CharacterStatType.ATTACK_RANGE) / (weaponSO!.WeaponType == WeaponType.Range ? 100 : 200);
        Range = currentWeaponStat.BaseRange * (1 + reach);
        GameCore.AbilityManager.SetAttackRangeScale(Range);
        knockback = owner.GetFinalStatValue(CharacterStatType.KNOCKBACK_FORCE);
        bounce = owner.GetFinalStatValue(CharacterStatType.BOUNCE);
        lifeSteal = owner.GetFinalStatValue(CharacterStatType.LIFE_STEAL);
    }

    DamageInfo GetDamageInfo() =>
        new(player, CalculateDamage(), knockback, lifeSteal, ignoreDef, critChance: critChance, critDamage: critDamage, isWeapon: true);

    float CalculateDamage()
    {
        damage = BaseDamage;
        foreach (float flat in damageFlatFromAugments) damage += flat;
        currentActive.Clear();
        foreach (var modifier in damageModifiers) Add(modifier);
        foreach (var modifier in characterDamageModifier) Add(modifier);
        foreach (float amount in damageAmpOneTime) damage += amount;
        damageAmpOneTime.Clear();
        if (damage < 0) damage = 1;
        return damage;
    }

    /// <summary>Adds a percentage of a player stat, or a flat amount, to the damage. Negative stats and amounts are ignored.</summary>
    void Add(StatModifier modifier)
    {
        bool isShare = modifier.statModifierType == StatModifierType.PERCENT;
        float source = isShare ? player.Alive()?.GetFinalStatValue(modifier.statType) ?? 0 : modifier.value;
        if (source < 0) return;
        float amount = isShare ? source * modifier.value / 100 : source;
        damage += amount;
        currentActive.Add(new(modifier.statType, amount));
    }
}
