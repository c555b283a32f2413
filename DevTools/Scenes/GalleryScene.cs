using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Engine.Ui;
using Kelvara.Items;
using Kelvara.Ui;

namespace Kelvara.DevTools;

/// <summary>Shows every widget in all its states, for testing with mouse, keyboard and gamepad.</summary>
public static class GalleryScene
{
    public static void Build(Scene scene)
    {
        scene.Add(CoreGameManager.Build(GameDataCenter.GameConfig, World.Current.Machine.UserFolder).Object);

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

/// <summary>A screen that shows every widget.</summary>
public sealed class UIGallery : UIBehaviourInputAction
{
    static readonly string[] languages = [.. Locales.Available.Select(l => l.Name)];

    readonly UIBossHealthBar boss = new();
    readonly UISkillBar ready = new(), waiting = new();
    readonly UIPlayerStatus status = new();
    readonly Picture burning = new("Icon_Fertilizer", 110);

    public UIGallery()
    {
        var dropdown = new UIDropdown(300, static i => LocalizeManager.ChangeLanguage(Locales.Available[i].Code));
        dropdown.SetOptions(languages);
        var slider = Widgets.Slider(300);
        slider.Set(0.6f);
        First = new TextButton("gallery.ask", Ask, action: "Submit");
        Add(new Backdrop(0.9f),
            new ScreenFrame(
                Column(0, Label("gallery.title", Style.Title), new Picture("divider", 512, 40)).Pin(Top, 0, 10),
                Row(24, Buttons(slider, dropdown), Things(), Texts()).Pin(Centre, 0, -50)));
    }

    Element Buttons(Slider slider, UIDropdown dropdown)
    {
        var states = Enum.GetValues<UiState>()
            .Select(static s => (Element)Frozen(new TextButton("gallery.button", gold: s == UiState.Highlighted), s).Size(172, 60)).ToArray();
        return new KnotPanel("gallery.controls",
            Grid(3, 176, 66, 8, states),
            Row(16, First!, Priced(true)),
            Row(16, new TextButton("gallery.toast", PopToast, gold: true), Priced(false)),
            Row(20, Ticked(false, true), Ticked(true, true), Ticked(true, false), new UILockToggleButton(), Locked(), new IconButton("g_gear")),
            Row(20, slider, dropdown.Width(250)),
            Row(20, Widgets.Input(300, "gallery.name"), Filled()),
            Row(16, new TextButton("gallery.hold").Size(280, 72).HoldFor(1, PopToast), new TextButton("gallery.buy") { Interactable = false }.Size(280, 72)))
                .Size(650, 860);
    }

    Element Things()
    {
        var coins = new UICurrencyNorseCoin();
        coins.UpdateNorseCoinValue(1240);
        return new KnotPanel("gallery.things",
            Row(8, [.. Enum.GetValues<ItemTier>().Select(Holding)]),
            Row(24, status.Height(56), coins),
            boss.Size(470, 70),
            Row(70, ready, waiting).Height(200),
            Widgets.Scroll(List(0, [.. SpriteAssetKeys.StatIcon.Keys.Take(14).Select(StatOf)]).Width(470)).Grow()).Size(560, 860);
    }

    Element Texts() => new KnotPanel("gallery.texts",
        Label("gallery.texts", Style.Title), Label("gallery.heading", Style.Heading), Label("gallery.heading", Style.Name),
        Label("gallery.long", Style.Body).Wrapped(), Label("gallery.signs", Style.Body).Wrapped(),
        Label("gallery.small", Style.Small), Value(Style.Clock, "12:08"), Value(Style.Price, "1,240"),
        Row(10, new KeyHint("Submit", 44), new KeyHint("Cancel", 44), new KeyHint("Reroll", 44),
            Glyph("xbox_ButtonSouth"), Glyph("xbox_LeftTrigger"), Glyph("ps4_ButtonSouth"), Glyph("mouse_LeftButton")),
        Row(20, Moving(), Glowing(), burning)).Size(540, 860);

    /// <summary>Builds a carousel that fades between chamber pictures.</summary>
    static Element Moving()
    {
        var picture = new Picture().Size(200, 130);
        var frame = new Element { Clips = true }.Size(170, 110).With(picture.Pin(Centre));
        frame.Object.Add(new AutoFadeCarousel(picture, "chamber_normal", "chamber_boss", "chamber_prophet") { DisplayTime = 2 });
        return frame;
    }

    /// <summary>Builds an icon whose layers move with the pointer (parallax).</summary>
    static Element Glowing()
    {
        Picture glow = new("glow", 110) { Color = Style.Rune }, sign = new("GameInfo_Fertilizer", 70);
        var group = new Element().Size(110, 110).With(glow.Pin(Centre), sign.Pin(Centre));
        group.Object.Add(new UIImageLoopFadeAnimation(glow, 1.5f, Curve.Lines((0, 0.2f), (0.5f, 1), (1, 0.2f))));
        group.Object.Add(new UIParallaxEffect(new(glow, -12), new(sign, 12)));
        return group;
    }

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        boss.SetData(GameDataCenter.Assets.Get<EnemyCharacterConfigSO>("MUSP_BOSS_001"));
        boss.InitValue(60, 0, 100);
        (burning.Object.Get<UIFireDissolve>() ?? burning.Object.Add(new UIFireDissolve())).Burn(2).Loop(-1, backAndForth: true);
        ready.UISkillAmount.InitValue(2, 0, 3);
        waiting.UISkillAmount.InitValue(0, 0, 1);
        waiting.UISkillCooldown.InitValue(3.4f, 0, 8);
        foreach (var (sign, seconds) in ((string, float)[])[("status_Burn", 60), ("status_Haste", 20), ("status_Web", 5)])
        {
            status.ApplyUIStatus(sign, sign, seconds, overwrite: true);
        }
    }

    static void Ask() => UICanvasManager.Instance.EnsureUI<UIConfirmationPopup>(UIKey.ConfirmationPopup, static popup =>
    {
        popup!.SetMessage("gallery.heading", "gallery.long");
        popup.ShowDontShowAgainToggle(3);
        popup.Show();
    });

    static void PopToast() => UICanvasManager.Instance.UIPopupMessage.Pop(LocalizeManager.Get("gallery.heading"), UIPopupMessage.MessageType.Error);

    /// <summary>Makes a button always look as it does in the given state.</summary>
    static TextButton Frozen(TextButton button, UiState state)
    {
        var look = button.Look[state];
        button.Look = new(look, look, look, look, look);
        button.Navigation = UiNavigation.None;
        if (state == UiState.Selected) button.Add(Widgets.Frame(outside: 7));
        if (state == UiState.Selected) button.Object.Children[^1].Active = true;
        return button;
    }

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

    static Element Holding(ItemTier tier)
    {
        var slot = new UISlotButton(72);
        if (GameDataCenter.ItemConfigDatabase.GetAll().Find(item => item.Tier == tier) is { } item) slot.SetSlotData(item);
        return slot;
    }

    static Element StatOf(CharacterStatType stat, int i)
    {
        var row = new UIItemStat { IsStriped = i % 2 == 0 };
        row.SetData(stat, (i - 5) * 3, StatModifierType.PERCENT, showClampedValue: false, isShowDecimal: true, UIItemStat.DisplayTypeOf(stat));
        return row;
    }

    static Picture Glyph(Sprite sprite) => new(sprite, 44);
}
