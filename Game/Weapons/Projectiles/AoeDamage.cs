using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;

namespace Kelvara.Weapons;

/// <summary>A short area that hits every enemy who is in it or comes into it while it is open.</summary>
public sealed class AoeDamage : Component
{
    Vector3 baseSize;
    Collider? col;
    DamageInfo dmgInfo;

    public float size { get; private set; }

    /// <summary>Seconds until its object goes.</summary>
    public float lifetime { get; init; } = 1;
    public float detectDuration { get; init; } = 0.3f;
    public BaseStatusEffectSO? statusEffectSO { get; init; }

    /// <summary>What goes at the end, when that is not its own object.</summary>
    public SceneObject? objToHide { get; init; }

    /// <summary>An area of radius 1, which its user widens. The effect grows with it.</summary>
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
        col.Enabled = false;    // off and on: who stands in it is hit anew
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

/// <summary>What a strike asks to make its hits harder.</summary>
public interface IDamageModifier { DamageInfo ModifyDamage(DamageInfo dmgInfo); }

/// <summary>Adds amounts and a share of one of the player's stats to each hit.</summary>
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

    /// <summary>The modifier's value as a percentage of the player's stat, whatever its type.</summary>
    public static float ShareOf(StatModifier modifier) =>
        modifier.value == 0 ? 0 : (GameCore.Player?.GetFinalStatValue(modifier.statType) ?? 0) * modifier.value / 100;
}
