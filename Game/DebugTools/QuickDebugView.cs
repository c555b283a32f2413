/*
 * Draws what QuickDebugController holds. In each late frame it collects the commands whose
 * condition is true and lays them over a pool of buttons that grows on demand, so button i stands
 * for the command at index i of shown. The damage label and the readout follow the controller's
 * flags in the same pass.
 */
using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Ui;

namespace Kelvara.DebugTools;

/// <summary>Draws the buttons and labels of the debug panel. Buttons are sized in shares of the window and the damage label in pixels.</summary>
sealed class QuickDebugView : Element
{
    const int Columns = 8;
    const float ButtonWidth = 0.1f, ButtonHeight = 0.05f;
    const float LeftIndent = 0.6f, RightIndent = 1.4f;    // in buttons; the difference leaves room for the clock
    const float DamageTop = 50, DamageWidth = 500, DamageHeight = 150, DamageFontSize = 40;

    readonly QuickDebugController panel;
    readonly List<QuickDebugController.CustomCommand> shown = [];
    readonly List<DebugButton> buttons = [];
    readonly Text damage = Value(Style.Strong with { Color = Color.Hex(0xff0000) }).Wrapped().Aligned(TextAlign.Centre);
    readonly UIDebug readout = new();

    public QuickDebugView(QuickDebugController panel)
    {
        this.panel = panel;
        this.Stretch();
        Add(damage, readout.Pin(Left, 16, 0));
    }

    protected override void OnLateFrame()
    {
        readout.Visible = panel.isOpen;
        ShowDamage();
        ShowButtons();
    }

    void ShowDamage()
    {
        damage.Visible = panel.isShowDamage && CoreGameManager.hasInstance;
        if (!damage.Visible) return;
        // The size of one pixel in canvas units. With 2 pixels per unit it is 0.5, so the font of
        // 40 pixels becomes 20 units and looks the same at any canvas scale.
        float pixel = 1 / Canvas!.PixelsPerUnit;
        damage.Style = damage.Style with { Size = DamageFontSize * pixel };
        damage.Value = $"Player Take Damage:\n{GameCore.PlayerData.ResultGameData.PlayerTakeDamage}";
        damage.Size(DamageWidth * pixel, DamageHeight * pixel).Pin(Top, 0, DamageTop * pixel);
    }

    void ShowButtons()
    {
        shown.Clear();
        if (panel.isOpen) shown.AddRange(panel.commandButton.Where(static command => command.condition()));
        while (buttons.Count < shown.Count) AddButton(buttons.Count);

        float pixelsPerUnit = Canvas!.PixelsPerUnit;
        // Half the height of a button, rounded down to whole pixels and converted back to units. A
        // window 900 pixels high gives 22.5, hence 22.
        float fontSize = MathF.Floor(Canvas.Size.Y * pixelsPerUnit * ButtonHeight * 0.5f) / pixelsPerUnit;
        for (int i = 0; i < buttons.Count; i++)
        {
            // Surplus buttons are hidden and kept for later frames.
            buttons[i].Visible = i < shown.Count;
            if (i >= shown.Count) continue;
            buttons[i].Caption = shown[i].name;
            buttons[i].FontSize = fontSize;
        }
    }

    void AddButton(int index)
    {
        int column = index % Columns;
        int row = index / Columns;
        // Column 3 spans 0.36 to 0.46 of the width and column 4 starts at 0.54, which leaves the
        // gap in the middle.
        float left = ButtonWidth * (column + (column < Columns / 2 ? LeftIndent : RightIndent));
        // Anchors count from the bottom, so row 0 has its top at 1 and row 1 at 0.95.
        float top = 1 - ButtonHeight * row;
        // Captures the position and not a command, because the same button shows different
        // commands over time.
        var button = new DebugButton("", () => RunCommand(index)).Stretch();
        button.AnchorMin = new(left, top - ButtonHeight);
        button.AnchorMax = new(left + ButtonWidth, top);
        buttons.Add(button);
        Add(button);
    }

    void RunCommand(int index)
    {
        // The condition is tested again, as it may have changed since the button was drawn.
        if (index < shown.Count && shown[index].condition()) shown[index].action();
    }
}
