/*
 * Gives the spear weapon its augments: one component adds a slot of spears to W002, and the others
 * act when a spear hits an enemy. SpearTemplate puts those effects on the same scene object as
 * W002A, which raises OnHit before it deals its own damage. An effect whose status or lightning
 * caster is missing does nothing.
 */
using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>Adds another kind of spear, which has its own on-hit effect.</summary>
public sealed class W002_AddSpearAugment : BaseAugmentComponent<W002>
{
    /// <summary>
    /// W002 finds a slot by comparing list references, so adding and removing must pass this same
    /// list.
    /// </summary>
    readonly List<W002A> pool = [];

    /// <summary>The index of the spear in <see cref="W002.augmentPrefabs"/>.</summary>
    public required int augmentIndex { get; init; }

    protected override void Switch(W002 spear, bool on)
    {
        // The slots share the weapon's damage and cooldown: going from one slot to two turns 100
        // damage into 50 a spear, before fate and level bonuses, and halves the spacing between
        // strikes.
        if (on) spear.AddNewWeapon(pool, spear.augmentPrefabs[augmentIndex]);
        else spear.RemoveLastWeapon(pool);
    }
}

/// <summary>Makes enemies bleed.</summary>
public sealed class W002_BloodJavelin : OnHitEffect
{
    public BleedEffectSO? bleedEffect { get; init; }
    public float bleedDuration { get; init; } = 5;

    protected override void Hit(EnemyCharacter enemy)
    {
        if (bleedEffect == null) return;
        enemy.ApplyStatusEffect(bleedEffect, bleedDuration);
        ActionManager.OnAttackAugmentString?.Invoke(W002.EVENT_BLOOD, enemy.Object);
    }
}

/// <summary>Gives each hit a chance to grant the player coins.</summary>
public sealed class W002_GoldenStrike : OnHitEffect
{
    public float procChance { get; init; } = 0.1f;
    public int norseCoinGain { get; init; } = 5;
    public ObjectTemplate? gainCoinEffect { get; init; }

    protected override void Hit(EnemyCharacter enemy)
    {
        // With the default chance of 0.1, a roll of 0.07 goes on and a roll of 0.4 stops here.
        if (World.Random.Value > procChance) return;
        var core = CoreGameManager.Instance;
        core.PlayerData.IncreaseCoin(norseCoinGain);
        if (core.Player is { } player) RunEffects.Show(gainCoinEffect, player.Object.Position);
    }
}

/// <summary>Adds a conquer token to each enemy hit. The tokens explode at full stacks.</summary>
public sealed class W002_SpearOfConqueror : OnHitEffect
{
    public ConquerTokenStatusEffectSO? conquerTokenEffect { get; init; }

    protected override void Hit(EnemyCharacter enemy)
    {
        if (conquerTokenEffect == null) return;
        // Stacks are added to the status instance, so a running token is reused, and an enemy
        // without one gets its own clone that already has its first stack.
        if (enemy.GetStatus<ConquerTokenStatusEffectSO>() is { } running)
        {
            running.AddStack(enemy.Object);
            return;
        }

        var token = (ConquerTokenStatusEffectSO)conquerTokenEffect.CloneFresh();
        token.AddStack(enemy.Object);
        enemy.ApplyStatusEffect(token);
    }
}

/// <summary>Gives each hit a chance to cast chain lightning.</summary>
public sealed class W002_StromCaller : OnHitEffect
{
    ChainLightning? chainLightning;

    public float procChance { get; init; } = 0.2f;
    public float baseDamage { get; init; } = 30;
    /// <summary>The bonus damage per point of spell damage.</summary>
    public float spellDamageRatio { get; init; } = 1.5f;
    public int baseBounces { get; init; } = 4;
    public float bounceSpellDamageRatio { get; init; } = 0.01f;

    protected override void OnCreate()
    {
        base.OnCreate();
        chainLightning = GameCore.AbilityManager.chainLightning;
    }

    protected override void Hit(EnemyCharacter enemy)
    {
        if (World.Random.Value > procChance || chainLightning.Alive() is not { } caster) return;
        // Without a player, only the base damage and bounces count. With 250 spell damage and the
        // defaults, the cast has 30 + 375 = 405 damage and 4 + 2 bounces, because the 2.5 extra
        // bounces lose their fraction.
        float spellDamage = GameCore.Player?.GetFinalStatValue(CharacterStatType.SPELL_DAMAGE) ?? 0;
        caster.CastChainLightning(new(damage: baseDamage + spellDamage * spellDamageRatio, isWeapon: true), enemy.Object.Position,
            baseBounces + Maths.WholePart(spellDamage * bounceSpellDamageRatio));
        ActionManager.OnAttackAugmentString?.Invoke(W002.EVENT_CHAINLIHGTNING, enemy.Object);
    }
}
