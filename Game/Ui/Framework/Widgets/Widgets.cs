using Kelvara.Audio;
using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Builds the engine's UI controls in this game's style.</summary>
public static class Widgets
{
    /// <summary>Scrolls a content that is taller than the view.</summary>
    public static ScrollView Scroll(Element content, bool centresShort = false) =>
        new(content, new Scrollbar(new Picture(Art.Row) { Color = Style.Gold, BorderScale = 0.5f }, width: 8)) { CentresShort = centresShort };

    public static Slider Slider(float width, Action<float>? changed = null, float min = 0, float max = 1, float step = 0.05f)
    {
        var fill = new Picture("fill") { Color = Style.Gold }.Stretch(5, 5, 5, 6);
        var slider = new GameSlider(fill, Icon("knob", 40), changed) { Min = min, Max = max, StepSize = step };
        slider.Set(min);
        return slider.Size(width, 24);
    }

    public static InputField Input(float width, string hintKey, int maxLength = 32) =>
        new GameInputField(Value(Style.Strong).Plain(), Label(hintKey, Style.Strong with { Color = Style.Stone, Outline = 0 })) { MaxLength = maxLength }
            .Size(width, 56);

    /// <summary>Makes the button act only after it was held for the given time, by pointer, key or gamepad.</summary>
    public static T HoldFor<T>(this T button, float seconds, Action done) where T : Selectable
    {
        var bar = new Picture(Art.Row) { Color = Style.Danger.Fade(0.75f), FillMode = FillMode.Right, Fill = 0, Floats = true }.Stretch(11, 11, 11, 17);
        button.Add(bar);
        bar.Object.SiblingIndex = 0;
        button.Object.Add(new UIButton(bar) { HoldDuration = seconds }).OnButtonSubmit += _ => done();
        return button;
    }

    internal static Picture Frame(float outside = 5, float scale = 0.8f) =>
        new Picture(Art.Select) { BorderScale = scale, Floats = true }.Stretch(-outside, -outside, -outside, -outside).Hidden();
}

/// <summary>A checkbox.</summary>
public sealed class TickBox : Toggle
{
    readonly Picture tick = Icon("g_check", 30, Style.Flame).Hidden();

    public TickBox(Action<bool>? changed = null) : base(changed)
    {
        Sprite = "check_off";
        Look = Style.ButtonLook;
        this.Size(44, 44);
        Object.Add(new UISelectAbleSoundEventListener());
        Add(tick.Pin(Centre), SelectionFrame = Widgets.Frame(scale: 0.6f));
    }

    protected override void ShowOn() => tick.Visible = IsOn;
}

sealed class GameSlider : Slider
{
    public GameSlider(Picture fill, Picture knob, Action<float>? changed) : base(fill, knob, changed)
    {
        Sprite = Art.ThinBar;
        BorderScale = 1;
        Look = Style.ButtonLook with { Highlighted = new(Color.White), Selected = new(Color.White), Pressed = new(Color.White) };
        Object.Add(new UISelectAbleSoundEventListener());
        Add(SelectionFrame = Widgets.Frame(outside: 12));
    }
}

sealed class GameInputField : InputField
{
    public GameInputField(Text text, Text hint) : base(text.Pin(Left, 18), hint.Pin(Left, 18), new Picture(Art.White) { Color = Style.Flame }.Size(3, 34))
    {
        Object.Add(new UISelectAbleSoundEventListener());
        Sprite = Art.Well;
        Clips = true;
        Look = Style.ButtonLook with { Pressed = new(Color.White), Highlighted = new(Color.White), Selected = new(Color.White) };
        Add(SelectionFrame = new Picture(Art.Select) { BorderScale = 0.6f, Floats = true }.Stretch().Hidden());
    }
}

/// <summary>A dropdown in the game's style.</summary>
public sealed class UIDropdown : Dropdown
{
    const int MostRows = 7;

    static float OptionHeight => UITextStylist.UsesTouch ? TouchLayout.RowHeight : 46;

    public UIDropdown(float width, Action<int>? changed = null) : base(Value(Style.Strong).Aligned(TextAlign.Left).Stretch(20, 4, 52, 8), changed)
    {
        Sprite = Art.ButtonDark;
        Look = Style.ButtonLook;
        Object.Add(new UISelectAbleSoundEventListener());
        this.Size(width, 56);
        Add(Icon("g_arrow_down", 28, Style.Gold).Pin(Right, 16, 2), SelectionFrame = Widgets.Frame());
    }

    protected override Element MakeList(Element[] options)
    {
        float width = Size.X;
        var rows = List(0, options).Width(width - 20);
        var view = Widgets.Scroll(rows).Stretch(8, 8, 8, 8);
        return new Picture(Art.Card) { IsTarget = true, BorderScale = 0.6f }.With(view).Size(width, Math.Min(options.Length, MostRows) * OptionHeight + 16);
    }

    protected override Button MakeOption(string text, bool isChosen)
    {
        var label = Value(Style.Body, text);
        if (isChosen) label.Color = Style.Flame;
        var none = new StateLook(Color.White.Fade(0));
        var option = new OptionButton
        {
            Sprite = Art.Row,
            Color = Style.Violet.Fade(0.45f),
            Look = new(none, new(Color.White), new(Color.White), new(Color.White), none),
        };
        return option.Height(OptionHeight).With(label.Stretch(14, 0, 14, 0));
    }

    sealed class OptionButton : MultiTargetButton;
}
