/*
 * Shows the state of the fight room on screen. The constructor places the elements, and OnFrame
 * reads player, controller and player data anew each time.
 */
using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Player;
using Kelvara.Ui;

namespace Kelvara.DebugTools;

/// <summary>HP, coins, level, the time that is left and how many enemies are about.</summary>
sealed class FightRoomHud : Element
{
    readonly PlayerCharacter player;
    readonly FightRoomController fight;
    readonly Bar health = new(420, 36, Style.Teal, withNumbers: true);
    readonly Text time = Value(Style.Title), crowd = Value(Style.Strong);
    readonly Counter coins = new("coin");

    public FightRoomHud(PlayerCharacter player, FightRoomController fight)
    {
        (this.player, this.fight) = (player, fight);
        this.Stretch();
        Add(Column(0, time, crowd).Pin(Top, 0, 14), health.Pin(BottomLeft, 30, 26), coins.Pin(TopRight, 40, 26));
    }

    protected override void OnFrame()
    {
        // Without a living player object or its configuration nothing is read, and the last values
        // stay on screen.
        if (!player.IsAlive() || player.PlayerConfig == null) return;
        var data = CoreGameManager.Instance.PlayerData;
        health.Show(player.CurrentHp, player.GetFinalStatClampedValue(CharacterStatType.MAX_HP), player.GetShield());
        // Rounded up, so 0.2 s still shows 1; time below zero shows 0.
        time.Value = $"{MathF.Max(0, MathF.Ceiling(fight.TimeLeft)):0}";
        // Stays empty while there is no spawner.
        crowd.Value = $"{fight.EnemySpawner?.CountEnemyActive}";
        coins.Show(Maths.Round(data.CurrentNorseCoin));
    }
}
