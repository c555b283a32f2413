using Kelvara.Engine.Ui;
using Kelvara.Ui;
using static Kelvara.Engine.Ui.Build;

namespace Kelvara.Tests.Ui;

public sealed class ListTests : IDisposable
{
    readonly TestUi ui = new();

    public void Dispose() => ui.Dispose();

    (ScrollView View, UIScrollingNavigateController Controller, Button[] Items) Fill(int items, int perRow = 1)
    {
        var buttons = Make(items, () => new Button().Size(100, 100));
        foreach (var b in buttons) b.Object.Add(new UIScrollRectItem());
        var view = ui.Show(new ScrollView(Grid(perRow, 100, 100, 20, buttons)).Size(400, 500));
        var controller = view.Object.Add(new UIScrollingNavigateController(view) { ItemHeight = 100, ContentBorder = new(20, 20), ItemAmountPerRow = perRow });
        controller.InitializeContent(includeInactive: true);
        controller.SetActiveController(true);
        return (view, controller, buttons);
    }

    [Fact]
    public void The_selection_takes_the_view_along_by_whole_rows()
    {
        var (view, controller, items) = Fill(10);
        Assert.Equal((0, 3, 1f), controller.Window);
        ui.Tap("w");      // keys are in use
        ui.Canvas.Events.Select(items[5]);
        ui.Run(0.1f);
        Assert.Equal((2, 5), (controller.Window.Top, controller.Window.Bottom));
        Assert.Equal(1 - 2 * 120f / 700, view.Position, 0.001f);
        ui.Canvas.Events.Select(items[9]);
        ui.Run(0.1f);
        Assert.Equal(0, view.Position);
        ui.Canvas.Events.Select(items[0]);
        ui.Run(0.1f);
        Assert.Equal(1, view.Position);
    }

    [Fact]
    public void With_the_mouse_the_view_stays_where_it_is()
    {
        var (view, controller, items) = Fill(30, perRow: 3);
        ui.Point(Vector2.One);
        ui.Canvas.Events.Select(items[20]);
        ui.Run(0.1f);
        Assert.Equal((6, 1f), (controller.Window.Bottom, view.Position));
    }

    [Fact]
    public void A_dragged_list_stays_under_the_finger_and_glides_on_only_after_a_swing()
    {
        var (_, _, items) = Fill(30);
        var screen = ui.World.Input.Add(new(DeviceLayout.Touchscreen));
        var finger = Finger.All[0];
        float start = items[3].CanvasCentre.Y;
        var at = items[3].CanvasCentre;
        finger.Touch(screen, at);
        ui.Step();
        Drag(steps: 10);
        Assert.Equal(start + 200, items[3].CanvasCentre.Y, 0.1f);
        ui.Run(0.5f);
        finger.Lift(screen);
        ui.Run(0.5f);
        Assert.Equal(start + 200, items[3].CanvasCentre.Y, 0.1f);

        at = items[5].CanvasCentre;
        finger.Touch(screen, at);
        ui.Step();
        Drag(steps: 5);
        finger.Lift(screen);
        ui.Run(0.5f);
        Assert.True(items[3].CanvasCentre.Y > start + 350);

        void Drag(int steps)
        {
            for (int i = 0; i < steps; i++)
            {
                finger.Touch(screen, at += new Vector2(0, 20));
                ui.Step();
            }
        }
    }

    [Theory]
    [InlineData(0, 500)]
    [InlineData(3, 0)]
    public void Empty_lists_and_views_without_height_do_no_harm(int items, float height)
    {
        var (view, controller, buttons) = Fill(items);
        view.Height(height);
        controller.InitializeContent(includeInactive: false);
        controller.SetActiveController(true);
        if (items > 0) ui.Canvas.Events.Select(buttons[^1]);
        ui.Run(0.1f);
        Assert.True(float.IsFinite(view.Position));
    }

    [Fact]
    public void A_dropdown_is_chosen_from_by_keys_and_escape_closes_only_its_list()
    {
        int chosen = -1;
        var dropdown = new UIDropdown(300, i => chosen = i);
        dropdown.SetOptions(["one", "two", "three"]);
        var screen = ui.Show(new DropdownScreen(dropdown));
        screen.Show();
        ui.Run(0.5f);
        ui.Tap("s", "space", "s", "s", "enter");
        Assert.Equal((2, 2, false), (chosen, dropdown.Value, dropdown.IsOpen));
        ui.Tap("space");
        Assert.True(dropdown.IsOpen);
        ui.Tap("escape");
        Assert.Equal((false, true, 2), (dropdown.IsOpen, screen.IsShowing, chosen));
        ui.Tap("escape");
        Assert.False(screen.IsShowing);
    }

    [Fact]
    public void The_scrollbar_of_a_dropdown_only_scrolls_its_list()
    {
        var dropdown = ui.Show(new UIDropdown(300));
        dropdown.SetOptions([.. Enumerable.Range(1, 20).Select(static i => $"{i}")]);
        ui.Click(dropdown);
        ui.Run(0.5f);
        var view = dropdown.Object.GetInChildren<ScrollView>().Single();
        var bar = dropdown.Object.GetInChildren<Scrollbar>().Single();
        ui.Point(new Vector2(bar.CanvasCentre.X, bar.Bounds.Min.Y + 5));
        ui.Mouse.Press("leftButton");
        ui.Run(0.1f);
        ui.Mouse.Release("leftButton");
        ui.Run(0.1f);
        Assert.Equal((true, 0), (dropdown.IsOpen, view.Position));
        Assert.NotEqual(UiState.Pressed, dropdown.State);
    }

    sealed class DropdownScreen : UIBehaviourInputAction
    {
        public DropdownScreen(UIDropdown dropdown) => Add(First = dropdown);

        protected override void EnableUIAction()
        {
            base.EnableUIAction();
            _input!.OnCancelActionUI += BackActionProcess;
        }
        protected override void DisableUIAction()
        {
            _input!.OnCancelActionUI -= BackActionProcess;
            base.DisableUIAction();
        }
    }

    /// <summary>Opens a screen with the field above a button, and begins to write.</summary>
    FieldScreen Edit(InputField field, Element? below = null)
    {
        var screen = ui.Show(new FieldScreen(field, below ?? new Button().Size(100, 100)));
        screen.Show();
        ui.Run(0.5f);
        ui.Tap("s", "space");
        return screen;
    }

    [Fact]
    public void A_name_is_written_without_pressing_anything_else()
    {
        var field = Widgets.Input(300, "general.confirm", maxLength: 6);
        string written = "";
        field.OnEndEdit += text => written = text;
        var screen = Edit(field);
        Write("Wsigrun", "w", "s");
        Assert.Equal(("Wsigru", field), (field.Value, ui.Selected));
        ui.Tap("backspace", "leftArrow", "backspace", "enter");
        Assert.Equal(("Wsir", false), (written, field.IsEditing));
        ui.Tap("space");
        Write("x");
        ui.Tap("escape");
        Assert.Equal(("Wsir", true), (field.Value, screen.IsShowing));

        // What an input method composes is shown, but counts only when it is finished.
        ui.Tap("space");
        ui.Canvas.Events.Input.Composing = "ni";
        ui.Tap("backspace");
        Assert.Equal("Wsir", field.Value);
        Assert.Contains(field.Object.GetInChildren<Text>(), text => text.Value == "Wsirni");
        ui.Canvas.Events.Input.Composing = "";
        Write("你");
        Assert.Contains(field.Object.GetInChildren<Text>(), text => text.Value == "Wsir你");

        // In a slow frame, the next letter follows the deletion, and Enter ends it all.
        Write("g", "backspace", "enter");
        Assert.Equal("Wsirg", written);

        void Write(string text, params string[] keys)
        {
            foreach (string key in keys) ui.Keys.Tap(key);
            ui.Canvas.Events.Input.Typed = text;
            ui.Step();
        }
    }

    /// <summary>Who types fast presses the next letter before the last one is up. W, A, S and D also lead from control to control.</summary>
    [Fact]
    public void Letters_that_overlap_stay_in_the_name()
    {
        var field = Widgets.Input(300, "general.confirm");
        Edit(field);
        ui.Keys.Press("a");
        ui.Step();
        ui.Keys.Press("s");
        ui.Step();
        ui.Keys.Release("a");
        ui.Run(1);
        ui.Keys.Release("s");
        ui.Step();
        Assert.Equal((field, true), (ui.Selected, field.IsEditing));
    }

    [Fact]
    public void The_arrow_that_leaves_a_field_does_not_turn_the_next_one()
    {
        var field = Widgets.Input(300, "general.confirm");
        var buttons = Make(2, static () => new Button().Size(100, 100));
        Edit(field, below: Row(20, buttons));
        ui.Keys.Press("downArrow");
        ui.Step();
        ui.Keys.Press("rightArrow");
        ui.Step();
        Assert.Same(buttons[1], ui.Selected);
    }

    /// <summary>A capital letter presses a key, a small one lets it go. The selection begins at the upper left of nine buttons.</summary>
    [Theory]
    [InlineData("SDsd", 4)]
    [InlineData("SDds", 4)]
    [InlineData("DSsd", 4)]
    [InlineData("DAad", 0)]
    [InlineData("SDWwds", 1)]
    [InlineData("SDWwd", 1)]
    public void Each_key_counts_once_however_keys_overlap(string keys, int expected)
    {
        var buttons = Make(9, static () => new Button().Size(50, 50));
        var screen = ui.Show(new GridScreen(buttons));
        screen.Show();
        ui.Run(1);
        ui.Canvas.Events.Select(buttons[0]);
        foreach (char key in keys)
        {
            ui.Keys.Set($"{char.ToLowerInvariant(key)}", char.IsUpper(key) ? 1 : 0);
            ui.Step();
        }

        ui.Run(1);
        Assert.Same(buttons[expected], ui.Selected);
    }

    sealed class GridScreen : UIBehaviourInputAction
    {
        public GridScreen(Button[] buttons) => Add(Grid(3, 50, 50, 10, buttons));
    }

    sealed class FieldScreen : UIBehaviourInputAction
    {
        public FieldScreen(InputField field, Element below) => Add(Column(20, First = field, below));

        protected override void EnableUIAction()
        {
            base.EnableUIAction();
            _input!.OnCancelActionUI += BackActionProcess;
        }
        protected override void DisableUIAction()
        {
            _input!.OnCancelActionUI -= BackActionProcess;
            base.DisableUIAction();
        }
    }
}
