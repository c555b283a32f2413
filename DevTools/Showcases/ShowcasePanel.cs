using Kelvara.DebugTools;
using Kelvara.Engine.Ui;
using Kelvara.Ui;

namespace Kelvara.DevTools;

/// <summary>The buttons, sliders and notes of a developer scene. A click on its title folds or unfolds it.</summary>
sealed class ShowcasePanel : Picture
{
    const int Columns = 2;
    const float CellWidth = 250, CellHeight = 38, Space = 4;
    const float FullWidth = Columns * CellWidth + (Columns - 1) * Space;

    readonly Element body = List(Space).Width(FullWidth);

    public ShowcasePanel(string title, bool isFolded = false) : base(Art.White)
    {
        Color = Style.Ink.Fade(0.88f);
        IsTarget = true;
        Layout = new LineLayout(Axis.Vertical, spacing: Space) { Stretch = true, Padding = new(10, 10, 10, 10) };
        body.Visible = !isFolded;
        Add(new DebugButton(title, () => body.Visible = !body.Visible).Width(CellWidth), body);
    }

    /// <summary>Puts the panel on a canvas of its own, above the scene's screens.</summary>
    public void AddTo(Scene scene, Vector2 corner, float x = 24, float y = 24) => scene.Add(DebugCanvas.Build(this.Pin(corner, x, y)).Object);

    public void AddHeading(string heading) => body.Add(Value(Style.Caption, heading));

    public Text AddNote(string note)
    {
        var text = Value(Style.Detail, note).Wrapped(FullWidth);
        body.Add(text);
        return text;
    }

    /// <summary>Adds a note that is written anew in each frame.</summary>
    public void AddReadout(Func<string> read)
    {
        var text = AddNote("");
        text.Object.Add(new Readout(text, read));
    }

    /// <summary>Adds a button for each method, with the method's name as its caption.</summary>
    public void AddButtons(params Action[] methods) => AddButtons([.. methods.Select(static method => (method.Method.Name, method))]);

    public void AddButtons(params (string Caption, Action Click)[] buttons) =>
        body.Add(Grid(Columns, CellWidth, CellHeight, Space, [.. buttons.Select(static button => new DebugButton(button.Caption, button.Click))]));

    public Slider AddSlider(string caption, float value, float max = 1)
    {
        var slider = Widgets.Slider(CellWidth - 20, max: max, step: max / 20);
        slider.Set(value);
        AddRow(caption, slider);
        return slider;
    }

    public Toggle AddToggle(string caption)
    {
        var toggle = new TickBox();
        AddRow(caption, toggle);
        return toggle;
    }

    void AddRow(string caption, Element control) => body.Add(Row(Space, Value(Style.Detail, caption), Gap(), control, Gap(10)));

    sealed class Readout(Text text, Func<string> read) : Component
    {
        protected override void OnFrame() => text.Value = read();
    }
}
