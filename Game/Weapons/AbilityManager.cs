using Kelvara.Core;
using Kelvara.DebugTools;
using Kelvara.Items;
using Kelvara.Persistence;
using Kelvara.Player;

namespace Kelvara.Weapons;

/// <summary>Adds and removes the run's weapon and augments. Each time the player is
/// initialised, it rebuilds the weapon and attaches all augments again.</summary>
public sealed class AbilityManager : Component
{
    public const int MAX_AUGMENT = 7;
    const int WeaponIdLength = 4;

    readonly List<WeaponConfigSO> activeWeapon = [];
    readonly List<WeaponAugmentSO> activeAugment = [];
    readonly List<StatModifier> growthStats = [], characterStats = [];
    SceneObject? worldWeaponContainer, showAttackRange;

    /// <summary>The component that runs the weapon in the current chamber, or null between chambers.</summary>
    public Ability? CurrentAbility { get => field.Alive(); private set; }

    /// <summary>The config of the equipped weapon, or null if there is none.</summary>
    public WeaponConfigSO? CurrentWeaponData => activeWeapon.Count > 0 ? activeWeapon[0] : null;

    public IReadOnlyList<WeaponConfigSO> ActiveAbility => activeWeapon;
    public IReadOnlyList<WeaponAugmentSO> ActiveAugment => activeAugment;
    public bool IsHaveAugment => activeAugment.Count > 0;
    public bool IsHaveMaxAugment => activeAugment.Count >= MAX_AUGMENT;

    /// <summary>The augments that the developers' augment menu offers.</summary>
    public WeaponAugmentSO[] CurrentAugmentStorage { get; private set; } = [];
    public WeaponAugmentSO[] CurrentAddedAugmentStorage { get; private set; } = [];

    public ImproveFreeze improveFreeze { get; } = new();

    /// <summary>The chain lightning caster that all weapons share. It lives here so that it outlasts any one weapon.</summary>
    public ChainLightning chainLightning => field ??= Object.Get<ChainLightning>() ?? Object.Add(new ChainLightning());

    /// <summary>The weapon's progress across the chambers of a run, or null if the weapon has none.</summary>
    public IWeaponProgression? weaponProgressionStorage { get; private set; }

    protected override void OnDestroy() => ClearAbility();

    // ---- a chamber ----

    /// <summary>Builds and equips the weapon at the start of a chamber or after a revival.</summary>
    public void Init(PlayerCharacter character, SceneObject abilityContainer)
    {
        if (!worldWeaponContainer.IsAlive()) worldWeaponContainer = World.Add(new SceneObject("WeaponContainer"));
        foreach (var old in worldWeaponContainer.Children.ToArray()) old.Destroy();

        foreach (var weapon in activeWeapon)
        {
            var o = new SceneObject(weapon.ItemName);
            abilityContainer.Add(o);
            var ability = o.Add(new Ability());
            ability.Init(worldWeaponContainer, weapon);
            CurrentAbility = ability;
            character.EquipWeapon(ability);
            PlaceAttackRange(character.Object);
        }

        if (CurrentAbility is not { } current) return;
        foreach (var modifier in characterStats) current.AddCharacterDamageStat(modifier);
        foreach (var augment in activeAugment) current.InitAugmentWeapon(augment);
        current.initAugmentDone = true;
    }

    void PlaceAttackRange(SceneObject player)
    {
        if (!showAttackRange.IsAlive())
        {
            showAttackRange = new("AttackRange");
            showAttackRange.Add(new GroundIndicator(SignShape.Ring) { Radius = 1, Hole = 0.985f, Color = GroundIndicator.Friendly, Alpha = 0.45f });
        }

        showAttackRange.SetParent(player, keepPlace: false);
        showAttackRange.LocalPosition = Vector3.Zero;
        SetAttackRangeIndicator(World.Preferences.GetInt(PreferenceKeys.AttackRangeIndicator, 0) == 1);
    }

    public void SetAttackRangeIndicator(bool on) { if (showAttackRange.Alive() is { } ring) ring.Active = on; }
    public void SetAttackRangeScale(float range) { if (showAttackRange.Alive() is { } ring) ring.LocalScale = new(range); }

    // ---- weapon ----

    /// <summary>Sets the run's weapon. Any previous weapon is removed together with its augments.</summary>
    public void AddWeapon(WeaponConfigSO weapon)
    {
        GameCore.ItemCollector.RequestWeaponInPoolsByItemId(weapon.ItemID);
        if (CurrentAbility != null || activeWeapon.Count > 0) RemoveWeapon();
        activeWeapon.Add(weapon);
        weaponProgressionStorage = weapon.Template?.NewProgression?.Invoke();
        foreach (var modifier in weapon.StatModifiers) ActionManager.OnWeaponStatChange?.Invoke(modifier.statType);

        growthStats.AddRange(weapon.PlayerStatModifiersPerlv);
        GameCore.PlayerData.OnLevelUp += AddStatPerLevel;
        foreach (var modifier in growthStats) GameCore.PlayerData.AddStatModifier(modifier, calWithMod: true);
    }

    void AddStatPerLevel(int level)
    {
        foreach (var modifier in growthStats)
        {
            GameCore.PlayerData.AddStatModifier(modifier, calWithMod: true);
            GameCore.Player?.AddStatValue(modifier, calWithMod: true);
        }
    }

    void RemoveWeapon()
    {
        foreach (var augment in activeAugment) TakeBack(augment);
        foreach (var weapon in activeWeapon) TakeBack(weapon);
        if (CurrentAbility is { } current) GameCore.Player?.UnequipWeapon(current);
        CurrentAbility = null;    // It lasts until the run map opens, but its stats must not count for the new weapon.
        ActionManager.OnRemoveWeapon?.Invoke([.. activeWeapon], [.. activeAugment]);
        ClearAbility();
    }

    static void TakeBack(BaseItemConfigSO item)
    {
        GameCore.ItemCollector.ReturnPoolsByItemId(item.ItemID);
        foreach (var modifier in item.StatModifiers) GameCore.PlayerData.RemoveStatModifier(modifier);
    }

    /// <summary>Removes the weapon and all augments. The character's own damage modifiers are kept for the next weapon.</summary>
    public void ClearAbility()
    {
        activeAugment.Clear();
        activeWeapon.Clear();
        growthStats.Clear();
        improveFreeze.Reset();
        weaponProgressionStorage?.Dispose();
        weaponProgressionStorage = null;
        CurrentAugmentStorage = CurrentAddedAugmentStorage = [];
        if (CoreGameManager.hasInstance) GameCore.PlayerData.OnLevelUp -= AddStatPerLevel;
    }

    /// <summary>Resets everything and returns the items to their pools. Called before a new run and before a saved run is rebuilt.</summary>
    public void ClearData()
    {
        foreach (var augment in activeAugment) GameCore.ItemCollector.ReturnPoolsByItemId(augment.ItemID);
        foreach (var weapon in activeWeapon) GameCore.ItemCollector.ReturnPoolsByItemId(weapon.ItemID);
        characterStats.Clear();
        ClearAbility();
    }

    // ---- augments ----

    /// <summary>Adds an augment. Returns false and changes nothing if all slots are full or it belongs to another weapon.</summary>
    public bool AddAugment(WeaponAugmentSO augment)
    {
        if (IsHaveMaxAugment) return false;
        string weaponId = augment.ItemID[..Math.Min(WeaponIdLength, augment.ItemID.Length)];
        if (CurrentWeaponData?.ItemID != weaponId)
        {
            Log.Error($"Augment ID Error : ID not valid\n weapon ID : {weaponId} || activeAbility ID : {CurrentWeaponData?.ItemID}");
            return false;
        }

        activeAugment.Add(augment);
        CurrentAbility?.InitAugmentWeapon(augment);    // ORDER: the listeners below read the weapon's new stat totals.
        foreach (var modifier in augment.StatModifiers) ActionManager.OnWeaponStatChange?.Invoke(modifier.statType);
        if (GameCore.CurrentGameState == GameState.Playing)
            GameCore.RunProgressionData?.AddInGameAction(GameCore.CurrentFloor, new(InGameAction.AddAugment, augment.ItemID));
        CurrentAddedAugmentStorage = [.. CurrentAddedAugmentStorage, augment];
        return true;
    }

    // ---- stats ----

    /// <summary>Adds a damage modifier of the player's character, which applies to every weapon from the next chamber on.</summary>
    public void AddCharacterDamageStat(StatModifier modifier) => characterStats.Add(modifier);

    /// <summary>Returns the total that the weapon and its augments add to one of the player's stats.</summary>
    public float GetSumOfWeaponAndAugmentsStatValue(CharacterStatType type)
    {
        // PERF: this is called for every stat in every frame of a fight.
        if (CurrentAbility is { } current) return current.currentWeaponStat.GetStat(type)?.CalculateFinalValue() ?? 0;
        if (activeWeapon.Count == 0) return 0;
        foreach (var stat in GetSumOfWeaponAndAugmentsStatList())
        {
            if (stat.statType == type) return stat.CalculateFinalValue();
        }
        return 0;
    }

    public List<CharacterStat> GetSumOfWeaponAndAugmentsStatList()
    {
        if (CurrentAbility is { } current) return [.. current.currentWeaponStat.WeaponStats];
        var stats = new List<CharacterStat>();
        if (CurrentWeaponData is not { } weapon) return stats;
        foreach (var m in weapon.StatModifiers) stats.Add(new(m.statType, m.statModifierType, m.value));
        foreach (var augment in activeAugment)
        {
            foreach (var modifier in augment.StatModifiers)
            {
                if (stats.Find(s => s.statType == modifier.statType) is { } stat) stat.AddModifierStat(modifier);
                else Log.Error($"Doesn't have character stat to add modifier. Type : {modifier.statType}");
            }
        }

        var earned = new StatModifier(CharacterStatType.SPLIT_SHOT, StatModifierType.FLAT, weaponProgressionStorage?.Earned ?? 0);
        stats.Find(static s => s.statType == CharacterStatType.SPLIT_SHOT)?.AddModifierStat(earned);
        return stats;
    }

    // ---- the augment menu for developers ----

    /// <summary>Adds the augment menu to the debug panel, where it is available between the chambers of a run.</summary>
    public void AddHackFuntion() => QuickDebugController.AddCustom("Augment Menu",
        () => World.Scenes.Active?.Name == RunScene.Name && !QuickDebugController.IsStartGameplay()
            && QuickDebugController.instance is { IsOpenAugment: false },
        () => { if (QuickDebugController.instance is { } panel) panel.IsOpenAugment = true; });

    /// <summary>Fills the menu with every augment of the weapon that the player does not own yet.</summary>
    public void GetAugmentFromDatabase()
    {
        if (CurrentWeaponData is not { } weapon) return;
        var owned = CurrentAddedAugmentStorage.Select(a => a.ItemID).ToHashSet();
        CurrentAugmentStorage = [.. GameCore.ItemCollector.GetWeaponAugmentFollowWeaponInPools(weapon).Where(a => !owned.Contains(a.ItemID))];
        Log.Info("Augment GET" + string.Concat(CurrentAugmentStorage.Select(a => a.ItemID + " : ")));
    }

    /// <summary>Adds the offered augment with this number. In item ids, 10 is written as A and 11 as B.</summary>
    public void ForceAddAugment(int number)
    {
        foreach (var augment in CurrentAugmentStorage)
        {
            if (augment.Number != number) continue;
            AddAugment(augment);
            CurrentAugmentStorage = [.. CurrentAugmentStorage.Where(a => a != augment)];
            return;
        }
    }

    public void ClearAugmentStorage() => CurrentAugmentStorage = [];
}

/// <summary>A weapon's progress, which lasts as long as the player holds the weapon. Disposing it unsubscribes its listeners.</summary>
public interface IWeaponProgression : IDisposable
{
    /// <summary>The number of extra projectiles earned so far.</summary>
    int Earned { get; }

    /// <summary>Called when the player has been initialised, at the start of a chamber or after a revival.</summary>
    void PlayerReady();
}

/// <summary>Tracks whether an augment makes frozen enemies take damage. On a revival the new augment is activated before the old one is destroyed, so
/// only the most recent holder can switch it off.</summary>
public sealed class ImproveFreeze
{
    object? holder;

    public bool isImprove => holder != null;

    public void Improve(object by) => holder = by;
    public void Release(object by) { if (holder == by) holder = null; }
    internal void Reset() => holder = null;
}
