using Kelvara.Core;
using Kelvara.Items;
using Kelvara.Weapons;

namespace Kelvara.Tests.Weapons;

public class AbilityTests : WeaponFight
{
    static WeaponConfigSO Make(
        WeaponType type = WeaponType.Melee, float speed = 2, float range = 10, float damage = 10, params StatModifier[] damageModifiers)
    {
        return Hammer with
        {
            WeaponType = type,
            BaseDamage = damage,
            StatModifiers =
            [
                new(CharacterStatType.BASE_ATTACK_SPEED, StatModifierType.FLAT, speed),
                new(CharacterStatType.BASE_ATTACK_RANGE, StatModifierType.FLAT, range),
            ],
            DamageModifiers = damageModifiers,
            Template = Hammer.Template,
        };
    }

    [Theory]
    [InlineData(50, 0.5 / 1.5)]
    [InlineData(0, 0.5)]
    [InlineData(-50, 0.75)]
    public void Attack_speed_sets_the_cooldown(float attackSpeed, double cooldown)
    {
        Wield(Make());
        Set(CharacterStatType.ATTACK_SPEED, attackSpeed);
        Driver.GetAttackInfoStat(null);
        Assert.Equal(cooldown, Driver.weaponCooldown, 4);
    }

    [Theory]
    [InlineData(WeaponType.Range, 14)]
    [InlineData(WeaponType.Melee, 12)]
    public void Melee_weapons_gain_half_the_range(WeaponType type, float range)
    {
        Wield(Make(type));
        Set(CharacterStatType.ATTACK_RANGE, 40);
        Driver.GetAttackInfoStat(null);
        Assert.Equal(range, Driver.Range, 4);
    }

    [Theory]
    [InlineData(20, 25)]
    [InlineData(-20, 15)]    // neither a negative stat nor a negative amount weakens the weapon
    public void Damage_adds_augments_and_shares_of_stats(float physicalDamage, float damage)
    {
        Wield(Make(damageModifiers: [new(CharacterStatType.PHYSICAL_DAMAGE, StatModifierType.PERCENT, 50),
            new(CharacterStatType.ARMOR, StatModifierType.FLAT, -3)]));
        Set(CharacterStatType.PHYSICAL_DAMAGE, physicalDamage);
        Driver.AddAugmentFlatDamage(5);
        Driver.AddOneTimeDamageAmp(7);
        Assert.Equal((damage + 7, damage), (Driver.GetAttackInfoStat(null).dmgInfo.damage, Driver.GetAttackInfoStat(null).dmgInfo.damage));
        Driver.AddAugmentFlatDamage(-500);
        Assert.Equal(1, Driver.GetAttackInfoStat(null).dmgInfo.damage);
    }

    [Fact]
    public void The_first_target_is_attacked_at_once_and_only_while_the_chamber_is_fought()
    {
        int attacks = 0;
        Ability.OnWeaponAttack += Count;
        Wield(Make(speed: 0.1f));
        Run(11);
        Assert.Equal(0, attacks);
        Core.GameplaySceneManager!.GameplayStage = GameplayStage.END_GAME;
        Spawn(Kelvara.Enemies.EnemyType.NORMAL, new(0, 0, 5));
        Run(0.5);
        Assert.Equal(0, attacks);
        Core.GameplaySceneManager.GameplayStage = GameplayStage.START_GAME;
        Run(0.5);
        Ability.OnWeaponAttack -= Count;
        Assert.Equal(1, attacks);

        void Count(SceneObject target) => attacks++;
    }
}
