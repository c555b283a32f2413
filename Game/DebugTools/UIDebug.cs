/*
 * Stacks two lines of text and refreshes them in each frame from the core manager, with a switch
 * for each line.
 */
using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Ui;

namespace Kelvara.DebugTools;

/// <summary>Shows the damage that the player took in this run and the id of the save.</summary>
public sealed class UIDebug : Element
{
    readonly Text damageText = Value(Style.Number), playerUuidText = Value(Style.Number);

    public UIDebug()
    {
        Layout = new LineLayout(Axis.Vertical, spacing: 0) { Align = 0 };
        Add(damageText, playerUuidText);
    }

    public bool showDamageText { get; set; } = true;
    public bool showPlayerUuid { get; set; } = true;

    protected override void OnFrame()
    {
        // Without a core there is no player data or save to read, so both lines say "null" and the
        // method stops before it touches them.
        if (!CoreGameManager.hasInstance)
        {
            damageText.Value = "null";
            playerUuidText.Value = "null";
            return;
        }

        var core = CoreGameManager.Instance;
        damageText.Visible = showDamageText;
        playerUuidText.Visible = showPlayerUuid;
        // A hidden line is not updated, so the save data is looked up just while its line is
        // shown.
        if (showDamageText) damageText.Value = $"DAMAGE RECEIVE : {core.PlayerData.ResultGameData.PlayerTakeDamage}";
        if (showPlayerUuid) playerUuidText.Value = $"PLAYER UUID : {core.SaveLoadSystem.GetCurrentGameData().PlayerUid}";
    }
}
