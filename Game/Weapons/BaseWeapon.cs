using Kelvara.Core;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Player;

namespace Kelvara.Weapons;

/// <summary>The base of every weapon's own way to attack. The driver starts it, feeds it attacks and attaches augments.</summary>
public abstract class BaseWeapon : Component, IHasAbility, IAttackable
{
    public Ability ability { get; protected set; } = null!;    // set by StartAbility
    public PlayerCharacter character { get; protected set; } = null!;    // set by BaseInit

    /// <summary>The latest attack; the first one is built when the player is ready.</summary>
    public AttackInfo attackInfo;

    /// <summary>What each level of the player adds, for weapons that use it.</summary>
    public float baseDamagePerLevel { get; set; }

    public Dictionary<WeaponAugmentSO, BaseAugmentComponent> activeAugments { get; } = [];

    public virtual void StartAbility(Ability ability)
    {
        this.ability = ability;
        baseDamagePerLevel = ability.weaponSO?.BaseDamagePerLevel ?? 0;
    }

    /// <summary>Each weapon calls this at the point that counts as its attack.</summary>
    public virtual void Attack(AttackInfo atkInfo) => ActionManager.OnAttack?.Invoke(this);

    public virtual void BaseInit()
    {
        character = GameCore.Player!;
        Run(AwaitPlayer());
    }

    IEnumerator<Wait> AwaitPlayer()
    {
        while (!ability.IsPlayerDoneInitialize) yield return Wait.Frame;
        attackInfo = ability.GetAttackInfoStat(null);
    }

    // ---- augments ----

    public void ActivateAugment(WeaponAugmentSO augment)
    {
        if (activeAugments.ContainsKey(augment) || augment.AugmentPrefab is not { } template) return;
        var o = template.Create();
        Object.Add(o);
        if (o.Get<BaseAugmentComponent>() is not { } component)
        {
            Log.Error($"Augment prefab for {augment.Id} is missing a BaseAugmentComponent script.");
            o.Destroy();
            return;
        }

        component.Initialize(this);
        component.Activate();
        activeAugments.Add(augment, component);
        ability.currentWeaponStat.UpdateAugmentStat(augment);
        foreach (var modifier in augment.DamageModifiers) ability.UpdateDamageModifier(modifier);
        foreach (var modifier in augment.PlayerStatModifiers)
        {
            GameCore.PlayerData.RemoveStatModifier(modifier);    // attached anew in each chamber, but owned once
            GameCore.PlayerData.AddStatModifier(modifier, calWithMod: true);
        }

        ability.AddAugmentFlatDamage(augment.BaseDamage);
    }

    public void DeactivateAugment(WeaponAugmentSO augment)
    {
        if (!activeAugments.Remove(augment, out var component)) return;
        if (component.IsAlive())
        {
            component.End();
            component.Object.Destroy();
        }

        ability.currentWeaponStat.RemoveAugmentStat(augment);
        foreach (var modifier in augment.DamageModifiers) ability.RemoveDamageModifier(modifier);
        foreach (var modifier in augment.PlayerStatModifiers) GameCore.PlayerData.RemoveStatModifier(modifier);
        ability.RemoveAugmentFlatDamage(augment.BaseDamage);
    }

    public void ClearGameobject() => Object.Destroy();

    // ---- for weapons ----

    /// <summary>What the player's fates add to each hit.</summary>
    public float CalculateFateDamage()
    {
        float sum = 0;
        foreach (var modifier in FateManager.Attack()) sum += modifier.value;
        return sum;
    }

    /// <summary>It turns with the player. The angle is in degrees.</summary>
    protected Vector3 PointAroundPlayer(float angle, float distance, float height)
    {
        var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
        return character.Object.Position + Vector3.Transform(new(cos * distance, height, sin * distance), character.Object.Rotation);
    }

    /// <summary>A cooldown, to be run by its owner.</summary>
    public IEnumerator<Wait> SetCooldown(Action<bool> setCooldown, Action<float> updateTime, float timer)
    {
        setCooldown(true);
        while (timer > 0)
        {
            updateTime(timer);
            yield return Wait.Frame;
            timer -= Time.Delta;
        }

        updateTime(0);
        setCooldown(false);
    }
}

/// <summary>The base of every augment: hooks itself into its weapon, and out of it when either goes.</summary>
public abstract class BaseAugmentComponent : Component
{
    bool isActive;

    public BaseWeapon OwningWeapon { get; private set; } = null!;    // set by Initialize, like the two below
    public PlayerCharacter Player { get; private set; } = null!;
    public Ability Ability { get; private set; } = null!;

    public virtual void Initialize(BaseWeapon weapon)
    {
        OwningWeapon = weapon;
        Ability = weapon.ability;
        Player = weapon.character;
        isActive = true;
    }

    public abstract void Activate();
    public abstract void Deactivate();

    protected override void OnDestroy() => End();

    /// <summary>A gain that stays when the chamber is over.</summary>
    protected void AddStatForRun(CharacterStatType type, float value)
    {
        var core = CoreGameManager.Instance;
        var gain = new StatModifier(type, StatModifierType.FLAT, value);
        core.RunProgressionData?.AddItemSaveStat(type, core.PlayerData.AddStatModifier(gain, calWithMod: true).value);    // what earned it is not replayed
        Player.AddStatValue(gain, calWithMod: true);
    }

    /// <summary>Takes it out of its weapon, once.</summary>
    internal void End()
    {
        if (!isActive) return;
        isActive = false;
        Deactivate();
    }
}

/// <summary>An augment that switches something on its own kind of weapon; under any other it does nothing.</summary>
public abstract class BaseAugmentComponent<TWeapon> : BaseAugmentComponent where TWeapon : BaseWeapon
{
    public sealed override void Activate() { if (OwningWeapon is TWeapon weapon) Switch(weapon, on: true); }
    public sealed override void Deactivate() { if (OwningWeapon is TWeapon weapon) Switch(weapon, on: false); }

    protected abstract void Switch(TWeapon weapon, bool on);

    /// <summary>Adds a handler to an event of <see cref="ActionManager"/>, or takes it off again.</summary>
    protected static void Listen<T>(ref T? handlers, T handler, bool on) where T : Delegate =>
        handlers = (T?)(on ? Delegate.Combine(handlers, handler) : Delegate.Remove(handlers, handler));
}
