using Kelvara.Core;
using Kelvara.Items;

namespace Kelvara.DevTools;

/// <summary>F1 to F7 choose the weapon, in the order of the loadout. 1 to 9, 0 and Minus add its eleven augments,
/// and Backspace removes them all.</summary>
sealed class FightRoomArms(FightRoomController fight) : Component
{
    static readonly string[] weaponKeys = ["f1", "f2", "f3", "f4", "f5", "f6", "f7"];
    static readonly string[] keys = ["1", "2", "3", "4", "5", "6", "7", "8", "9", "0", "minus"];

    protected override void OnFrame()
    {
        var weapons = GameCore.AbilityManager;
        foreach (var device in World.Input.Devices)
        {
            for (int i = 0; i < weaponKeys.Length; i++)
            {
                if (device.IsPressed(weaponKeys[i])) fight.Arm(GameDataCenter.WeaponConfigDatabase.GetAll()[i]);
            }

            for (int i = 0; i < keys.Length; i++)
            {
                if (device.IsPressed(keys[i]) && weapons.CurrentWeaponData is { } weapon) Add(weapon, i + 1);
            }

            if (device.IsPressed("backspace") && weapons.CurrentWeaponData is { } same) fight.Arm(same);
        }
    }

    static void Add(WeaponConfigSO weapon, int number)
    {
        var weapons = GameCore.AbilityManager;
        if (weapons.ActiveAugment.Any(a => a.Number == number)) return;
        if (GameDataCenter.WeaponAugmentConfigDatabase.GetAll().Find(a => a.BelongsTo(weapon.Id) && a.Number == number) is { } augment)
        {
            weapons.AddAugment(augment);
        }
    }
}
