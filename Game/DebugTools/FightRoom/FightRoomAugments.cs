/*
 * Lets a tester add augments to the current weapon by key, or grant that weapon again with
 * backspace. OnFrame asks each device for the keys and passes the number on to Add, which looks
 * the augment up. Without a current weapon the keys do nothing.
 */
using Kelvara.Core;
using Kelvara.Items;

namespace Kelvara.DebugTools;

/// <summary>Adds the hammer's augments by key: 1 to 9, 0 for the tenth, minus for the eleventh. Backspace takes all away in the next round.</summary>
sealed class FightRoomAugments : Component
{
    /// <summary>
    /// The position plus one is the augment's number: "0" stands at index 9 and gives 10, "minus"
    /// gives 11.
    /// </summary>
    static readonly string[] keys = ["1", "2", "3", "4", "5", "6", "7", "8", "9", "0", "minus"];

    protected override void OnFrame()
    {
        var weapons = CoreGameManager.Instance.AbilityManager;
        foreach (var device in World.Input.Devices)
        {
            for (int i = 0; i < keys.Length; i++)
            {
                if (device.IsPressed(keys[i]) && weapons.CurrentWeaponData is { } weapon) Add(weapon, i + 1);
            }

            if (device.IsPressed("backspace") && weapons.CurrentWeaponData is { } same) weapons.AddWeapon(same);
        }
    }

    static void Add(WeaponConfigSO weapon, int number)
    {
        var weapons = CoreGameManager.Instance.AbilityManager;
        // An augment that is already active is not added twice.
        if (weapons.ActiveAugment.Any(a => a.Number == number)) return;
        if (GameDataCenter.WeaponAugmentConfigDatabase.GetAll().Find(a => a.BelongsTo(weapon.Id) && a.Number == number) is { } augment) weapons.AddAugment(augment);
    }
}
