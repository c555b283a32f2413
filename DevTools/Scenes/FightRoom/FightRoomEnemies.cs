using Kelvara.Core;
using Kelvara.Enemies;

namespace Kelvara.DevTools;

/// <summary>The keys E R T Y U I O P F G H J K L Period and Slash replace the waves with one kind of enemy, in the order
/// of the ids; the last waits for a new kind. Press Q first for the kind's elder form. Tab switches the player's attacks off and on.</summary>
sealed class FightRoomEnemies(FightRoomController fight) : Component
{
    static readonly string[] keys = ["e", "r", "t", "y", "u", "i", "o", "p", "f", "g", "h", "j", "k", "l", "period", "slash"];

    bool isElder, isUnarmed;

    protected override void OnFrame()
    {
        foreach (var device in World.Input.Devices)
        {
            if (device.IsPressed("q")) isElder = true;
            for (int i = 0; i < keys.Length; i++) if (device.IsPressed(keys[i])) Call(i + 1);
            if (!device.IsPressed("tab")) continue;
            isUnarmed = !isUnarmed;
            GameCore.Player?.WieldingWeapons?.SetWeaponAttack(!isUnarmed);
        }
    }

    void Call(int number)
    {
        string id = $"MUSP_ENEMY_{number:000}";
        if (isElder && GameDataCenter.Assets.Find<EnemyCharacterConfigSO>(id + "E") is { } elder) fight.Invite(elder, 1);
        else if (GameDataCenter.Assets.Find<EnemyCharacterConfigSO>(id) is { } kind) fight.Invite(kind, 3);
        isElder = false;
    }
}
