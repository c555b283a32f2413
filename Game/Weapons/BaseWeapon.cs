using Kelvara.Core;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Player;

namespace Kelvara.Weapons;

/// <summary>The base class of every weapon's attack behaviour. <see cref="Ability"/>
/// starts it, triggers its attacks and attaches its augments.</summary>
public abstract class BaseWeapon : Component, IHasAbility, IAttackable
{
    public Ability ability { get; protected set; } = null!;    // set by StartAbility
    public PlayerCharacter character { get; protected set; } = null!;    // set by BaseInit

    /// <summary>The data of the latest attack. It is first filled in when the player has been initialised.</summary>
    public AttackInfo attackInfo;

    /// <summary>The bonus damage per player level, for weapons that use it.</summary>
    public float baseDamagePerLevel { get; set; }

    public Dictionary<WeaponAugmentSO, BaseAugmentComponent> activeAugments { get; } = [];

    public virtual void StartAbility(Ability ability)
    {
        this.ability = ability;
        baseDamagePerLevel = ability.weaponSO?.BaseDamagePerLevel ?? 0;
    }

    /// <summary>Raises the attack event. Each weapon calls this base method at the moment that counts as its attack.</summary>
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
            GameCore.PlayerData.RemoveStatModifier(modifier);    // The augment is attached again in every chamber and must not stack.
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

    /// <summary>Returns the bonus damage that the player's fates add to an attack.</summary>
    public float CalculateFateDamage()
    {
        float sum = 0;
        foreach (var modifier in FateManager.Attack()) sum += modifier.value;
        return sum;
    }

    /// <summary>Returns a point on a circle around the player. The angle is in degrees, relative to the player's rotation.</summary>
    protected Vector3 PointAroundPlayer(float angle, float distance, float height)
    {
        var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
        return character.Object.Position + Vector3.Transform(new(cos * distance, height, sin * distance), character.Object.Rotation);
    }

    /// <summary>A routine that counts down a cooldown and reports its state through the callbacks. The caller must run it.</summary>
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

/// <summary>The base class of every augment. It hooks into its weapon when activated and unhooks when it or the weapon is destroyed.</summary>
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

    /// <summary>Raises a player stat for the rest of the run.</summary>
    protected void AddStatForRun(CharacterStatType type, float value)
    {
        var core = CoreGameManager.Instance;
        var gain = new StatModifier(type, StatModifierType.FLAT, value);
        // Saved, because a resumed run does not replay what earned it.
        core.RunProgressionData?.AddItemSaveStat(type, core.PlayerData.AddStatModifier(gain, calWithMod: true).value);
        Player.AddStatValue(gain, calWithMod: true);
    }

    /// <summary>Deactivates the augment if it is still active.</summary>
    internal void End()
    {
        if (!isActive) return;
        isActive = false;
        Deactivate();
    }
}

/// <summary>The base of augments that switch on a feature of one weapon class. On any other weapon they do nothing.</summary>
public abstract class BaseAugmentComponent<TWeapon> : BaseAugmentComponent where TWeapon : BaseWeapon
{
    public sealed override void Activate() { if (OwningWeapon is TWeapon weapon) Switch(weapon, on: true); }
    public sealed override void Deactivate() { if (OwningWeapon is TWeapon weapon) Switch(weapon, on: false); }

    protected abstract void Switch(TWeapon weapon, bool on);

    /// <summary>Subscribes a handler to an event of <see cref="ActionManager"/>, or unsubscribes it.</summary>
    protected static void Listen<T>(ref T? handlers, T handler, bool on) where T : Delegate =>
        handlers = (T?)(on ? Delegate.Combine(handlers, handler) : Delegate.Remove(handlers, handler));
}
