using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;

namespace Kelvara.Weapons;

/// <summary>A short-lived area that damages every enemy that is inside it or enters it while it is active.</summary>
public sealed class AoeDamage : Component
{
    Vector3 baseSize;
    Collider? col;
    DamageInfo dmgInfo;

    public float size { get; private set; }

    /// <summary>The seconds until the object is hidden.</summary>
    public float lifetime { get; init; } = 1;
    public float detectDuration { get; init; } = 0.3f;
    public BaseStatusEffectSO? statusEffectSO { get; init; }

    /// <summary>The object to hide at the end, or null to hide this component's own object.</summary>
    public SceneObject? objToHide { get; init; }

    /// <summary>Builds an area of radius 1. <see cref="Init"/> scales it together with its particle effect.</summary>
    public static SceneObject Build(string effect, float effectScale, BaseStatusEffectSO? status = null, SceneObject? hides = null)
    {
        var o = new SceneObject("Area");
        o.Add(new Collider(Shape.Sphere(1)) { IsTrigger = true, Enabled = false });
        o.Add(new AoeDamage { lifetime = 1.5f, statusEffectSO = status, objToHide = hides });
        var seen = new SceneObject("Effect") { LocalScale = new(effectScale) };
        seen.Add(new ParticleEffect(effect));
        o.Add(seen);
        return o;
    }

    public void Init(float size, DamageInfo record)
    {
        if (col == null)
        {
            baseSize = Object.LocalScale;
            col = Object.Require<Collider>();
        }
        this.size = size;
        dmgInfo = record;
        Object.LocalScale = baseSize * size;
        Object.Active = true;
        col.Enabled = false;    // Toggling the collider makes enemies that are already inside trigger it again.
        col.Enabled = true;
        StopRoutines();
        Run(Close(col));
    }

    IEnumerator<Wait> Close(Collider open)
    {
        yield return Wait.Seconds(detectDuration);
        open.Enabled = false;
        yield return Wait.Seconds(lifetime - detectDuration);
        (objToHide.Alive() ?? Object).Active = false;
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Get<EnemyCharacter>() is { } enemy)
        {
            enemy.TakeDamage(dmgInfo);
            if (statusEffectSO != null) enemy.ApplyStatusEffect(statusEffectSO);
        }
        else
        {
            other.Get<BaseObjectInteraction>()?.ActivateInteraction();
        }
    }
}

/// <summary>Lets a component change the damage of a weapon's hits.</summary>
public interface IDamageModifier { DamageInfo ModifyDamage(DamageInfo dmgInfo); }

/// <summary>Adds flat bonuses and a percentage of a player stat to each hit.</summary>
public sealed class DamageModifier : Component, IDamageModifier
{
    public float baseDamage { get; init; }
    public float knockback { get; init; }
    public float lifeStealChance { get; init; }
    public float ignoreDef { get; init; }
    public StatModifier statModifier { get; init; }

    public DamageInfo ModifyDamage(DamageInfo dmgInfo)
    {
        dmgInfo.AddStat(new(damage: baseDamage + ShareOf(statModifier), knockback: knockback, lifeStealChance: lifeStealChance, ignoreArmor: ignoreDef));
        return dmgInfo;
    }

    /// <summary>Returns the modifier's value as a percentage of the player's stat, even if the modifier is flat.</summary>
    public static float ShareOf(StatModifier modifier) =>
        modifier.value == 0 ? 0 : (GameCore.Player?.GetFinalStatValue(modifier.statType) ?? 0) * modifier.value / 100;
}
