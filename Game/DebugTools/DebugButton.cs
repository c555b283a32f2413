using Kelvara.Engine.Ui;
using Kelvara.Ui;

namespace Kelvara.DebugTools;

/// <summary>A plain button for developers. Only the mouse presses it, and its caption is not translated.</summary>
public sealed class DebugButton : Button
{
    static readonly ButtonLook look = new(
        Normal: new(Style.OpenTab),
        Highlighted: new(Style.ChosenRow),
        Pressed: new(Style.Ink),
        Selected: new(Style.OpenTab),
        Disabled: new(Style.Dimmed));

    readonly Text label;

    public DebugButton(string caption, Action click) : base(click)
    {
        Sprite = Art.White;
        Look = look;
        Navigation = UiNavigation.None;
        label = Value(Style.Number, caption).Aligned(TextAlign.Centre);
        this.Size(190, 40);
        Add(new Picture(Art.White) { Color = Style.Ink.Fade(0.55f) }.Stretch(2, 2, 2, 2), label.Stretch(6, 0, 6, 0));
    }

    public string Caption { get => label.Value; set => label.Value = value; }

    public float FontSize
    {
        get => label.Style.Size;
        set
        {
            if (value != FontSize) label.Style = label.Style with { Size = value };
        }
    }
}
