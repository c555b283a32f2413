using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Player;
using Kelvara.Ui;

namespace Kelvara.DevTools;

/// <summary>Shows the player's HP, shield, dash charges and active status effects.</summary>
sealed class CombatRoomHud : Element
{
    readonly PlayerCharacter player;
    readonly Text health = Value(Style.Clock), dash = Value(Style.Strong), states = Value(Style.Strong);

    public CombatRoomHud(PlayerCharacter player)
    {
        this.player = player;
        this.Stretch();
        Add(Lines(6, states, dash, health).Pin(BottomLeft, 30, 26));
    }

    protected override void OnFrame()
    {
        if (!player.IsAlive() || player.PlayerConfig == null) return;
        health.Value = $"{SpriteAssetKeys.GameInfo_MaxHp} {player.CurrentHp:0} / {player.GetFinalStatClampedValue(CharacterStatType.MAX_HP):0}  "
            + $"{SpriteAssetKeys.GameInfo_Shield} {player.GetShield():0}";
        dash.Value = $"Dash {player.PlayerController.DashCharge:0}/{player.PlayerController.DashMaxCharge:0}";
        states.Value = string.Join("  ", player.StatusEffects.Select(e => e.StatusName));
    }
}
