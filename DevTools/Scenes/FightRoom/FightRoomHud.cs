using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Player;
using Kelvara.Ui;

namespace Kelvara.DevTools;

/// <summary>Shows HP, shield, coins, the remaining time and the number of enemies.</summary>
sealed class FightRoomHud : Element
{
    readonly PlayerCharacter player;
    readonly FightRoomController fight;
    readonly Text time = Value(Style.Title), crowd = Value(Style.Strong), health = Value(Style.Clock);
    readonly UICurrencyNorseCoin coins = new();

    public FightRoomHud(PlayerCharacter player, FightRoomController fight)
    {
        this.player = player;
        this.fight = fight;
        this.Stretch();
        Add(Column(0, time, crowd).Pin(Top, 0, 14), health.Pin(BottomLeft, 30, 26), coins.Pin(TopRight, 40, 26));
    }

    protected override void OnFrame()
    {
        if (!player.IsAlive() || player.PlayerConfig == null) return;
        var data = GameCore.PlayerData;
        health.Value = $"{SpriteAssetKeys.GameInfo_MaxHp} {player.CurrentHp:0} / {player.GetFinalStatClampedValue(CharacterStatType.MAX_HP):0}  "
            + $"{SpriteAssetKeys.GameInfo_Shield} {player.GetShield():0}";
        time.Value = $"{MathF.Max(0, MathF.Ceiling(fight.TimeLeft)):0}";
        crowd.Value = $"{fight.EnemySpawner?.CountEnemyActive}";
        coins.UpdateNorseCoinValue(data.CurrentNorseCoin);
    }
}
