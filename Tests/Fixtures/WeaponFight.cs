using Kelvara.Core;
using Kelvara.Items;
using Kelvara.Tests.Player;
using Kelvara.Weapons;

namespace Kelvara.Tests.Weapons;

/// <summary>A running fight in which the player can be given a weapon and augments.</summary>
public abstract class WeaponFight : PlayerFight
{
    protected static readonly WeaponConfigSO Hammer = Take("W001", damage: 20, speed: 0.8f, range: 12);

    protected AbilityManager Manager => Core.AbilityManager;
    protected Ability Driver => Manager.CurrentAbility!;
    protected W001 Weapon => Driver.weapon!.Require<W001>();

    /// <summary>Returns a weapon of the game with the test's own numbers, because balancing changes the real ones.</summary>
    protected static WeaponConfigSO Take(string id, float damage, float speed, float range)
    {
        var weapon = GameDataCenter.WeaponConfigDatabase.GetById(id)!;
        return weapon with
        {
            BaseDamage = damage,
            DamageModifiers = weapon.DamageModifiers is [var only] ? [new(only.statType, only.statModifierType, 100)] : weapon.DamageModifiers,
            StatModifiers = [.. weapon.StatModifiers.Select(m => m.statType switch
            {
                CharacterStatType.BASE_ATTACK_SPEED => new StatModifier(m.statType, StatModifierType.FLAT, speed),
                CharacterStatType.BASE_ATTACK_RANGE => new StatModifier(m.statType, StatModifierType.FLAT, range),
                CharacterStatType.SPLIT_SHOT => new StatModifier(m.statType, StatModifierType.FLAT, 0),
                _ => m,
            })],
        };
    }

    protected static WeaponAugmentSO Augment(int number, string weapon = "W001") =>
        GameDataCenter.WeaponAugmentConfigDatabase.GetById($"{weapon}A{number:X}")!;

    /// <summary>Takes a weapon with augments into a new chamber, ready to strike.</summary>
    protected void Wield(WeaponConfigSO weapon, params int[] augments)
    {
        Manager.AddWeapon(weapon);
        foreach (int number in augments) Assert.True(Manager.AddAugment(Augment(number, weapon.Id)));
        NextChamber();
    }

    /// <summary>Sets a stat so that it has this value in total, including the weapon and its augments.</summary>
    protected void SetWhole(CharacterStatType type, float value) => Set(type, value - Manager.GetSumOfWeaponAndAugmentsStatValue(type));

    protected void NextChamber()
    {
        Prepare();
        Driver.isAttacking = true;
    }

    /// <summary>Puts the weapon away, as the run map does when it opens.</summary>
    protected void LeaveChamber()
    {
        Driver.ClearAllData();
        Run(0.1);
        Assert.Null(Manager.CurrentAbility);
    }
}
