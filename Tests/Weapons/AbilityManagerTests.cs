using System.Text.Json;
using Kelvara.Core;
using Kelvara.Items;
using Kelvara.Persistence;
using Kelvara.Weapons;

namespace Kelvara.Tests.Weapons;

public class AbilityManagerTests : WeaponFight
{
    static StatModifier Flat(CharacterStatType type, float value) => new(type, StatModifierType.FLAT, value);

    [Fact]
    public void A_foreign_or_an_eighth_augment_changes_nothing()
    {
        Wield(Hammer, 1, 2, 3, 4, 5, 6, 7);
        int told = 0, logged = CountLogged();
        ActionManager.OnWeaponStatChange += Count;
        Assert.False(Manager.AddAugment(Augment(8)));
        Manager.AddWeapon(Hammer);
        told = 0;
        using (var log = Log.Record())
        {
            Assert.False(Manager.AddAugment(Augment(1, "W002")));
            Assert.Equal("Augment ID Error : ID not valid\n weapon ID : W002 || activeAbility ID : W001", Assert.Single(log.Errors));
        }

        ActionManager.OnWeaponStatChange -= Count;
        Assert.Equal((0, 0, logged), (told, Manager.ActiveAugment.Count, CountLogged()));

        void Count(CharacterStatType type) => told++;
        int CountLogged() => Core.RunProgressionData!.InGameActions.Values.Sum(actions => actions.Count(a => a.Action == InGameAction.AddAugment));
    }

    [Fact]
    public void Between_chambers_the_definitions_give_the_stats()
    {
        Manager.AddWeapon(Hammer with { StatModifiers = [Flat(CharacterStatType.ATTACK_SPEED, 10), Flat(CharacterStatType.CRIT_CHANCE, 5)] });
        Manager.AddAugment(Augment(1) with
        {
            StatModifiers = [new(CharacterStatType.ATTACK_SPEED, StatModifierType.PERCENT, 50), Flat(CharacterStatType.THORN, 3)]
        });
        using var log = Log.Record();
        Assert.Equal((15, 5, 0), (Sum(CharacterStatType.ATTACK_SPEED), Sum(CharacterStatType.CRIT_CHANCE), Sum(CharacterStatType.THORN)));
        Assert.All(log.Errors, e => Assert.Equal("Doesn't have character stat to add modifier. Type : THORN", e));

        float Sum(CharacterStatType type) => Manager.GetSumOfWeaponAndAugmentsStatValue(type);
    }

    /// <summary>The old weapon is still there for the frame in which the new one is built.</summary>
    [Fact]
    public void Chambers_and_revivals_leave_one_weapon_one_set_of_augments_and_the_same_stats()
    {
        var ownStat = new WeaponAugmentSO { Id = "W001A1", PlayerStatModifiers = [Flat(CharacterStatType.LUCK, 4)], AugmentPrefab = Augment(1).AugmentPrefab };
        Manager.AddWeapon(Hammer);
        Manager.AddAugment(ownStat);
        foreach (int number in new[] { 2, 4, 8, 9, 10, 11 }) Manager.AddAugment(Augment(number));
        NextChamber();
        Run(3);
        var first = Stats();
        for (int i = 0; i < 3; i++)
        {
            Player.Object.Active = i == 0;    // the second and third time it is a revival
            NextChamber();
            Run(3);
            Assert.Equal(first, Stats());
            Assert.Equal(
                (1, 1, 7, 4),
                (World.FindAll<Ability>().Count(), World.FindAll<W001>().Count(), World.FindAll<BaseAugmentComponent>().Count(), Weapon.SlotCount));
            Assert.Equal(
                (1, 4),
                (World.FindAll<FollowAnimation>().Count(f => f.Object.Find("Model")!.Get<Body>() == null), World.FindAll<RangeChecker>().Count()));
        }

        List<float> Stats() => [.. Enum.GetValues<CharacterStatType>().Select(Player.GetFinalStatValue), .. Enum.GetValues<CharacterStatType>().Select(Stat)];
    }

    /// <summary>What the character adds and what the old weapon gave the player stay.</summary>
    [Fact]
    public void A_new_weapon_replaces_the_old_one_with_its_augments()
    {
        Core.ItemCollector.InitializePools();
        int offered = Core.ItemCollector.GetWeaponAugmentFollowWeaponInPools(Hammer).Count;
        Manager.AddCharacterDamageStat(Flat(CharacterStatType.PHYSICAL_DAMAGE, 9));
        Wield(Hammer, 1, 2, 3);
        (int Weapons, int Augments) removed = default;
        ActionManager.OnRemoveWeapon += Note;
        Manager.AddWeapon(Hammer with { BaseDamage = 50 });
        ActionManager.OnRemoveWeapon -= Note;
        NextChamber();
        Assert.Equal(((1, 3), false, 50 + 9 + 2), (removed, Manager.IsHaveAugment, Driver.GetAttackInfoStat(null).dmgInfo.damage));
        Assert.Equal(offered, Core.ItemCollector.GetWeaponAugmentFollowWeaponInPools(Hammer).Count);

        void Note(WeaponConfigSO[] weapons, WeaponAugmentSO[] augments) => removed = (weapons.Length, augments.Length);
    }

    /// <summary>The shop after a fight opens while the old weapon still exists.</summary>
    [Fact]
    public void A_new_weapon_brings_its_own_stats_at_once()
    {
        Core.ItemCollector.InitializePools();
        Wield(Hammer with { StatModifiers = [Flat(CharacterStatType.ARMOR, 2)] });
        float seen = 0;
        ActionManager.OnWeaponStatChange += Note;
        Manager.AddWeapon(Hammer with { StatModifiers = [Flat(CharacterStatType.ARMOR, 7)] });
        ActionManager.OnWeaponStatChange -= Note;
        Assert.Equal(7, seen);

        void Note(CharacterStatType type) => seen = Stat(type);    // as passives and items do
    }

    [Fact]
    public void Each_level_adds_the_weapons_growth_to_run_and_chamber()
    {
        Wield(Hammer);
        float run = Stat(CharacterStatType.PHYSICAL_DAMAGE), now = Player.GetFinalStatValue(CharacterStatType.PHYSICAL_DAMAGE);
        PlayerData.TriggerLevelUpEvent();
        Assert.Equal((run + 1, now + 1), (Stat(CharacterStatType.PHYSICAL_DAMAGE), Player.GetFinalStatValue(CharacterStatType.PHYSICAL_DAMAGE)));
    }

    [Fact]
    public void A_detached_augment_takes_its_figures_back()
    {
        Wield(Hammer);
        var augment = Augment(1) with
        {
            DamageModifiers = [Flat(CharacterStatType.ARMOR, 30)],
            PlayerStatModifiers = [Flat(CharacterStatType.LUCK, 4)],
            AugmentPrefab = Augment(1).AugmentPrefab,
        };
        var before = Figures();
        Weapon.ActivateAugment(augment);
        Weapon.ActivateAugment(augment);
        Assert.Equal((before.Damage + 35, before.Knockback + 2, 4, true), Figures());
        Weapon.DeactivateAugment(augment);
        Assert.Equal(before, Figures());

        (float Damage, float Knockback, float Luck, bool IsStomp) Figures()
        {
            var hit = Driver.GetAttackInfoStat(null).dmgInfo;
            return (hit.damage, hit.knockback, Stat(CharacterStatType.LUCK), Weapon.dropHammerMode);
        }
    }

    [Fact]
    public void Content_whose_base_stat_is_a_percentage_is_refused()
    {
        const string weapon = """{ "statModifiers": [{ "statType": "ARMOR", "statModifierType": "PERCENT", "value": 5 }] }""";
        var fault = Assert.Throws<JsonException>(() => System.Text.Json.JsonSerializer.Deserialize<WeaponConfigSO>(weapon, Assets.Options));
        Assert.Equal("$.statModifiers", fault.Path);    // the loader names the place
    }

    [Fact]
    public void Every_augment_of_a_built_weapon_has_its_component()
    {
        foreach (var augment in GameDataCenter.WeaponAugmentConfigDatabase.GetAll())
        {
            if (WeaponTemplates.Find(augment.Id[..4]) != null) Assert.NotNull(augment.AugmentPrefab?.Create().Get<BaseAugmentComponent>());
        }
    }
}
