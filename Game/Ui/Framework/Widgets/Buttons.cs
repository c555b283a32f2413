using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Player;

namespace Kelvara.Ui;

/// <summary>The game's text button: label, an optional price, and the glyph of the action that does the same.</summary>
public sealed class TextButton : MultiTargetButton
{
    readonly Text label, price = Value(Style.Strong);
    readonly Element cost;

    public TextButton(string key, Action? click = null, string? action = null, bool gold = false) : base(click)
    {
        Sprite = gold ? Art.ButtonGold : Art.Button;
        Look = Style.ButtonLook;
        Layout = new LineLayout(Axis.Horizontal, spacing: 12) { Padding = new(30, 0, 30, 6) };
        this.Size(300, 72);
        if (action != null) Add(new KeyHint(action, 44));
        Add(label = Label(key, Style.Button), cost = Row(4, price, Icon("coin", 32)).Hidden());
        Add(SelectionFrame = new Picture(Art.Select) { Floats = true }.Stretch(-7, -7, -7, -3).Hidden());
    }

    public string? Key { get => label.Key; set => label.Key = value; }

    public void ShowPrice(int value, bool affordable)
    {
        cost.Visible = true;
        price.Value = value.ToString("N0", Locales.Selected.Culture);
        price.Color = affordable ? Style.Flame : Style.Bad;
        Interactable = affordable;
    }
}

/// <summary>A button around any content: cards, and buttons with more than a label.</summary>
public sealed class FramedButton : MultiTargetButton
{
    public FramedButton(Sprite frame, Action? click = null) : base(click)
    {
        Sprite = frame;
        Look = Style.ButtonLook;
        Add(SelectionFrame = new Picture(Art.Select) { Floats = true }.Stretch(-7, -7, -7, -5).Hidden());
    }
}

/// <summary>A small square button with an icon.</summary>
public sealed class IconButton : MultiTargetButton
{
    public IconButton(Sprite sign, Action? click = null, float size = 60) : base(click)
    {
        Sprite = Art.ButtonDark;
        Look = Style.ButtonLook;
        this.Size(size, size);
        Add(Sign = Icon(sign, size * 0.63f, Style.Bone).Pin(Centre, 0, 3));
        Add(SelectionFrame = new Picture(Art.Select) { BorderScale = 0.8f }.Stretch(-5, -5, -5, -5).Hidden());
    }

    public Picture Sign { get; }
}

/// <summary>Arranges an element anew whenever the player changes to another device.</summary>
/// <param name="arrange">Gets true for a touch screen.</param>
public sealed class TouchLayout(Action<bool> arrange) : Component
{
    /// <summary>The height of a row that a thumb can hit.</summary>
    public const float RowHeight = 60;

    InputManager? input;

    protected override void OnEnable()
    {
        if (CoreGameManager.hasInstance) input = GameCore.InputManager;
        if (input != null) input.OnDeviceChange += Arrange;
        Arrange(UITextStylist.CurrentDevice);
    }

    protected override void OnDisable()
    {
        if (input != null) input.OnDeviceChange -= Arrange;
    }

    void Arrange(Device device) => arrange(UITextStylist.UsesTouch);
}

/// <summary>The glyph of an action ("Submit", "Reroll") for the device in use. A touch screen has none.</summary>
public sealed class KeyHint : Picture
{
    /// <param name="explanation">A text that explains the glyph, and is hidden with it.</param>
    public KeyHint(string action, float height, Text? explanation = null) => Object.Add(new TouchLayout(isTouched =>
    {
        if (!UICanvasManager.hasInstance) return;
        Sprite = isTouched ? null : UICanvasManager.Instance.TextStylist.GlyphOf(action);
        this.Size(Sprite == null ? 0 : height * Sprite.Width / Sprite.Height, height);
        explanation?.Visible = !isTouched;
    }));
}
