/*
 * Builds a scene that holds a core object with its managers and a canvas whose registry offers the
 * gallery and the confirmation popup. GalleryStart sits on the canvas object, activates the canvas
 * and opens the gallery under the OptionMenu key. UIGallery lays out three columns in its
 * constructor, from small factory methods that bring a widget into one fixed state. Bars and skill
 * buttons get their numbers later, in ExecuteBeforeShow, which is why they are fields.
 */
using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Items;
using Kelvara.Persistence;
using Kelvara.Ui;
using Kelvara.Weapons;

namespace Kelvara.DebugTools;

/// <summary>Shows every widget in all its states, and can be walked through by mouse, keys or pad.</summary>
public static class GalleryScene
{
    public static void Build(Scene scene)
    {
        var core = new SceneObject("Core");
        // The inner Add calls run while the initializer is evaluated, so the parts are on the core
        // object before the manager that refers to them is added.
        core.Add(new CoreGameManager
        {
            GameConfig = GameDataCenter.GameConfig,
            PlayerData = core.Add(new PlayerData()),
            AbilityManager = core.Add(new AbilityManager()),
            ItemCollector = core.Add(new ItemCollector()),
            PauseManager = core.Add(new PauseManager()),
            SaveLoadSystem = core.Add(new SaveLoadSystem { Folder = World.Current.Machine.UserFolder }),
        });
        scene.Add(core);

        // The popup entry is taken from the game's own table, so Ask opens the same popup as the
        // game does. A further screen that the gallery is to open needs its entry here as well.
        var canvas = UICanvasManager.Build(new UIAssetRegistrySO(
            new UIEntry(UIKey.OptionMenu, 10, () => new UIGallery()),
            ScreenTable.Registry.GetReference(UIKey.ConfirmationPopup)!));
        canvas.Object.Add(new GalleryStart());
        scene.Add(canvas.Object);
    }
}

sealed class GalleryStart : Component
{
    protected override void OnStart()
    {
        UICanvasManager.Instance.Activate();
        UICanvasManager.Instance.EnsureUI<UIGallery>(UIKey.OptionMenu, static gallery => gallery?.Show());
    }
}

/// <summary>The sheet of all widgets.</summary>
public sealed class UIGallery : UIBehaviourInputAction
{
    /// <summary>
    /// Same order as Locales.Available, because the dropdown reports an index and the constructor
    /// uses it to look up the locale code. Sorting or filtering one of the two lists alone would
    /// switch to the wrong language.
    /// </summary>
    static readonly string[] languages = [.. Locales.Available.Select(l => l.Name)];

    readonly Bar health = new(420, 38, Style.Teal, withNumbers: true), boss = new(420, 24, Style.Danger, thin: true);
    readonly SkillButton dash = new(120, "g_dash", Style.Teal, "Dash", maxCharges: 3), skill = new(150, "g_bolt", Style.Violet, "UseSkill");

    public UIGallery()
    {
        var dropdown = new UIDropdown(300, static i => LocalizeManager.ChangeLanguage(Locales.Available[i].Code));
        dropdown.SetOptions(languages);
        var slider = Widgets.Slider(300);
        slider.Set(0.6f);
        // Must be set before the rows are built, since Buttons places First in its panel and would
        // otherwise find null.
        First = new TextButton("gallery.ask", Ask, action: "Submit");
        Add(new Backdrop(0.9f),
            Column(0, Label("gallery.title", Style.Title), new Picture("divider", 512, 40)).Pin(Top, 0, 10),
            Row(24, Buttons(slider, dropdown), Things(), Texts()).Pin(Centre, 0, -50));
    }

    Element Buttons(Slider slider, UIDropdown dropdown)
    {
        // One button for each value of UiState, held in that state by Frozen. A new state appears
        // in the grid without a change here.
        var states = Enum.GetValues<UiState>().Select(static s => (Element)Frozen(new TextButton("gallery.button", gold: s == UiState.Highlighted), s).Size(172, 60)).ToArray();
        return new KnotPanel("gallery.controls",
            Grid(3, 176, 66, 8, states),
            Row(16, First!, Priced(true)),
            Row(16, new TextButton("gallery.toast", PopToast, gold: true), Priced(false)),
            Row(20, Ticked(false, true), Ticked(true, true), Ticked(true, false), new UILockToggleButton(), Locked(), new IconButton("g_gear")),
            Row(20, slider, dropdown.Width(250)),
            Row(20, Widgets.Input(300, "gallery.name"), Filled()),
            Row(16, new TextButton("gallery.hold").Size(280, 72).HoldFor(1, PopToast), new TextButton("gallery.buy") { Interactable = false }.Size(280, 72)),
            new Tabs(static _ => { }, "gallery.first", "gallery.second", "gallery.third")).Size(650, 860);
    }

    Element Things()
    {
        // One slot per tier, with NONE as the example of an empty slot.
        var slots = Enum.GetValues<ItemTier>().Select(static t => (Element)Holding(t)).ToArray();
        // Fill looks up a stat icon by row index, so the number of rows must not exceed the number
        // of entries in StatIcon; ElementAt throws beyond the end.
        var rows = Make(14, static () => new StatRow());
        for (int i = 0; i < rows.Length; i++) Fill(rows[i], i);
        return new KnotPanel("gallery.things",
            Row(8, slots),
            Row(12, Status("status_Burn", 0.8f), Status("status_Haste", 0.4f), Status("status_Web", 0.1f), Count("coin", 1240), Count("g_skull", 87)),
            health, boss,
            Row(40, dash, skill).Height(190),
            Widgets.Scroll(List(0, rows).Width(470)).Grow()).Size(560, 860);
    }

    static Element Texts() => new KnotPanel("gallery.texts",
        Label("gallery.texts", Style.Title), Label("gallery.heading", Style.Heading), Label("gallery.heading", Style.Name),
        Label("gallery.long", Style.Body).Wrapped(), Label("gallery.signs", Style.Body).Wrapped(),
        Label("gallery.small", Style.Small), Value(Style.Clock, "12:08"), Value(Style.Price, "1,240"),
        Row(10, new KeyHint("Submit", 44), new KeyHint("Cancel", 44), new KeyHint("Reroll", 44), Glyph("xbox_ButtonSouth"), Glyph("xbox_LeftTrigger"), Glyph("ps4_ButtonSouth"), Glyph("mouse_LeftButton"))).Size(540, 860);

    /// <summary>
    /// Sets sample values that show partly filled widgets: health at 140 of 200 with a shield of
    /// 30, the boss at 60 of 100, and dash with 2 of its 3 charges ready.
    /// </summary>
    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        health.Show(140, 200, shield: 30);
        boss.Show(60, 100);
        dash.Show(0, 1, ready: 2);
        skill.Show(3.4f, 8);
    }

    /// <summary>
    /// Message and toggle are set before Show, so the popup appears with its content in place.
    /// </summary>
    static void Ask() => UICanvasManager.Instance.EnsureUI<UIConfirmationPopup>(UIKey.ConfirmationPopup, static popup =>
    {
        popup!.SetMessage("gallery.heading", "gallery.long");
        popup.ShowDontShowAgainToggle(3);
        popup.Show();
    });

    static void PopToast() => UICanvasManager.Instance.UIPopupMessage.Pop(LocalizeManager.Get("gallery.heading"), UIPopupMessage.MessageType.Error);

    /// <summary>Keeps the look of one state, whatever happens to it.</summary>
    static TextButton Frozen(TextButton button, UiState state)
    {
        // The look is read before the table is replaced. Giving the same look to all five places
        // means that hovering or pressing no longer changes the button.
        var look = button.Look[state];
        button.Look = new(look, look, look, look, look);
        // Takes the sample out of key and pad navigation, so that the focus moves between the
        // working widgets.
        button.Navigation = UiNavigation.None;
        if (state == UiState.Selected) button.Add(Widgets.Frame(outside: 7));
        // Relies on the frame being the child added last, in the line before. Adding something
        // else in between would activate the wrong child.
        if (state == UiState.Selected) button.Object.Children[^1].Active = true;
        return button;
    }

    /// <summary>
    /// Both variants cost 120 and differ in whether the price counts as affordable. No click
    /// handler is passed, so pressing one buys nothing.
    /// </summary>
    static TextButton Priced(bool affordable)
    {
        var button = new TextButton("gallery.buy", action: "Reroll");
        button.ShowPrice(120, affordable);
        return button.Size(280, 72);
    }

    static TickBox Ticked(bool on, bool works)
    {
        var box = new TickBox { Interactable = works };
        box.Set(on);
        return box;
    }

    static UILockToggleButton Locked()
    {
        var toggle = new UILockToggleButton();
        toggle.SetLockValue(true);
        return toggle;
    }

    static InputField Filled()
    {
        var field = Widgets.Input(250, "gallery.name");
        field.Value = "Sigrún";
        return field;
    }

    static Slot Holding(ItemTier tier)
    {
        var slot = new Slot(72);
        // The icon name contains the tier's numeric value: a tier with the value 3 gives
        // "Icon_T3001". NONE is skipped and leaves the slot as constructed.
        if (tier != ItemTier.NONE) slot.Show($"Icon_T{(int)tier}001", tier);
        return slot;
    }

    static StatusIcon Status(Sprite sign, float left)
    {
        var icon = new StatusIcon();
        icon.Show(sign, Color.White, left);
        return icon;
    }

    static Counter Count(Sprite sign, int value)
    {
        var counter = new Counter(sign);
        counter.Show(value);
        return counter;
    }

    /// <summary>
    /// Gives the row sample data that depends on its index, so that negative, zero and positive
    /// values all occur. Row 0 shows (0 - 5) * 3 = "-15%", row 5 shows "0%" and row 13 shows
    /// "+24%".
    /// </summary>
    static void Fill(StatRow row, int i)
    {
        var (stat, icon) = SpriteAssetKeys.StatIcon.ElementAt(i);
        // The icon is stored as a text tag, and the range cuts off its start and the closing
        // bracket: "<sprite name=abc>" becomes "abc".
        row.Show(icon["<sprite name=".Length..^1], $"gallery.{(i % 2 == 0 ? "first" : "second")}", $"{(i - 5) * 3:+0;-0;0}%", i - 5);
        row.Object.Name = stat.ToString();
    }

    static Picture Glyph(Sprite sprite) => new(sprite, 44);
}
