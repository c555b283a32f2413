using System.Text.RegularExpressions;
using Kelvara.Core;
using Kelvara.DebugTools;
using Kelvara.Engine.Ui;
using Kelvara.Items;
using Kelvara.Online;
using Kelvara.Ui;
using static Kelvara.Engine.Ui.Pin;

namespace Kelvara.Tests.Ui;

/// <summary>One look at every screen, each with something in it.</summary>
public class EveryScreenTests
{
    [Theory]
    [InlineData(1920, 1080, false)]
    [InlineData(1920, 1200, false)]
    [InlineData(2560, 1080, false)]
    [InlineData(1024, 768, false)]
    [InlineData(1280, 720, true)]
    public void Every_screen_can_be_read_and_walked_through_in_any_window(int width, int height, bool allLanguages)
    {
        using var reader = new Proofreader(allLanguages);
        var detours = new List<string>();
        foreach (var preview in ScreenPreview.All)
        {
            using var ui = StartLateRun(width, height);
            Open(ui, preview);
            detours.AddRange(ScreenWalker.FindFaults(ui.Canvas, preview.Title));
            reader.ReadInEachLanguage(ui.World, ui.Canvas, $"{preview.Title}");
        }
        reader.AssertNoFaults();
        Faults.AssertNone(detours);
    }

    [Fact]
    public void Every_card_can_be_read_in_every_language()
    {
        using var reader = new Proofreader(allLanguages: true);
        using var ui = StartLateRun(1280, 720);
        var fateCard = ui.Show(new UIFateItem().Size(UIFateItem.CardWidth, UIFateItem.CardHeight));
        var shopCard = ui.Show(new UISaleItem().Size(UIShop.CardWidth, UIShop.CardHeight));
        var smithCard = ui.Show(new UISaleItem(isTall: true).Size(UIBlacksmith.CardWidth, UIBlacksmith.CardHeight));
        var fates = GameDataCenter.GodsTrailsConfigDatabase.GetAll().SelectMany(god => god.FateDetails).ToList();
        var items = GameDataCenter.ItemConfigDatabase.GetAll().Where(item => !item.IsStatBooster).ToList();
        var augments = GameDataCenter.WeaponAugmentConfigDatabase.GetAll();
        foreach (var language in reader.Languages)
        {
            Proofreader.Switch(ui.World, language);
            ShowOnly(fateCard);
            foreach (var fate in fates.Select(fate => fate.DeepClone()))
            {
                for (fate.Level = 0; fate.Level < fate.LocalizedDescription.Count; fate.Level++)
                {
                    fateCard.SetDisplayData(fate);
                    reader.Read(ui.Canvas, $"fate card {fate.Id}");
                }
            }
            ReadOffers(shopCard, "shop card", [.. items, .. augments]);
            ReadOffers(smithCard, "smith's card", augments);
        }
        reader.AssertNoFaults();

        void ReadOffers(UISaleItem card, string name, IEnumerable<BaseItemConfigSO> offers)
        {
            ShowOnly(card);
            foreach (var offer in offers)
            {
                // The card covers an augment of another weapon.
                var abilities = CoreGameManager.Instance.AbilityManager;
                if (offer is WeaponAugmentSO augment && !augment.BelongsTo(abilities.CurrentWeaponData!.ItemID))
                    abilities.AddWeapon(GameDataCenter.WeaponConfigDatabase.GetAll().Single(weapon => augment.BelongsTo(weapon.ItemID)));
                card.SetDisplayData(offer);
                reader.Read(ui.Canvas, $"{name} {offer.ItemID}");
            }
        }

        void ShowOnly(UIBehaviourCanvasGroup card)
        {
            foreach (var other in (UIBehaviourCanvasGroup[])[fateCard, shopCard, smithCard]) if (other != card) other.Hide();
            card.Show();
            ui.World.Run(1, frame: 0.1f);
        }
    }

    [Fact]
    public void Pointing_at_a_slot_a_stat_or_a_chamber_shows_a_panel_that_can_be_read()
    {
        using var reader = new Proofreader(allLanguages: true);
        foreach (var key in (UIKey[])[UIKey.Shop, UIKey.ChamberSelection])
        {
            using var ui = StartLateRun(1280, 720);
            Open(ui, ScreenPreview.All.First(preview => preview.Key == key));
            var shown = ui.Canvas.Object.GetInChildren<Element>(includeInactive: false);
            Element[] targets = key == UIKey.Shop
                ? [.. shown.OfType<UISlotButton>().Where(slot => slot is not UISlotButtonGodsTrail).Take(10), .. shown.OfType<UIItemStatButton>()]
                : [.. shown.OfType<UIChamberNodeButton>().Where(node => node.Node.Floor - CoreGameManager.Instance.CurrentFloor is 1 or 2)];
            Assert.NotEmpty(targets);
            foreach (var language in reader.Languages)
            {
                Proofreader.Switch(ui.World, language);
                foreach (var target in targets)
                {
                    ui.Point(target);
                    ui.World.Run(0.8, frame: 0.1f);
                    var panel = Assert.Single(Panels());
                    reader.Read(ui.Canvas, $"{key}, panel", within: panel);
                    var card = panel.Object.GetInChildren<Picture>().First();
                    Assert.InRange(card.CanvasCentre.Y + card.Size.Y / 2, 0, ui.Canvas.Size.Y - 78);    // The header would cover it.
                    if (target is not UIChamberNodeButton && language == reader.Languages[0])
                    {
                        ui.Click(target);
                        ui.World.Run(0.8, frame: 0.1f);
                        Assert.Single(Panels());
                    }
                    ui.Point(new Vector2(5, 5));
                    Assert.Empty(Panels());
                }
            }

            IEnumerable<UIAnchoredInfoPanel> Panels() =>
                ui.Canvas.Object.GetInChildren<UIAnchoredInfoPanel>(includeInactive: false).Where(panel => panel.Alpha > 0.9f);
        }
        reader.AssertNoFaults();
    }

    [Fact]
    public void A_new_language_in_the_middle_of_a_run_changes_every_text()
    {
        using var madeUp = new PseudoLanguage(growth: 0);
        var left = new List<string>();
        foreach (var preview in ScreenPreview.All)
        {
            using var ui = StartLateRun(1280, 720);
            Open(ui, preview);
            Proofreader.Switch(ui.World, madeUp.Locale);
            left.AddRange(ui.Canvas.Object.GetInChildren<Text>(includeInactive: false).Where(IsEnglish).Select(text => $"{preview.Title}: {text.Value}"));
            Locales.Select(Locales.Available[0]);
        }
        Faults.AssertNone(left);

        // Tags, numbers, Roman numerals and the names and ids of players are the same in every language.
        // The buttons for developers are not translated.
        static bool IsEnglish(Text text) => text.Parent is not DebugButton &&
            IsSeen(text) && !text.Style.IsPlain && !PseudoLanguage.IsIn(text.Value)
                && Regex.IsMatch(Regex.Replace(text.Value, "<[^>]*>|[0-9a-f-]{30,}", ""), "[A-Za-z][aeiou]|[AEIOUaeiou][a-z]");

        static bool IsSeen(Element? element) => element == null || (element is { Alpha: > 0, Rendered: true } && IsSeen(element.Parent));
    }

    [Theory]
    [InlineData(2560, 1080, false)]
    [InlineData(1024, 768, false)]
    [InlineData(1280, 720, true)]
    public void Every_page_before_a_run_can_be_read_and_walked_through_in_any_window(int width, int height, bool allLanguages)
    {
        using var reader = new Proofreader(allLanguages);
        using var game = new TestGame();
        var detours = new List<string>();
        game.Arrive("MainMenu");
        UICanvasManager.Instance.Canvas.Resize(width, height);
        game.Run(0.5);
        Read("language");
        game.Tap("enter");
        Read("consent");
        game.Tap("enter");
        Read("menu");

        ServiceSettings.Current = new() { ApiUrl = "https://api.example" };    // gift codes need a server
        Open("menu.options");
        foreach (string page in (string[])["menu.audio", "menu.settings", "menu.giftCode"])
        {
            Open(page);
            Read(page);
            game.Tap("escape");
        }
        ServiceSettings.Current = new();

        game.Tap("escape");
        game.Run(1);
        Open("menu.codex");
        for (int topic = 0; topic < 16; topic++)
        {
            Read($"codex {topic}");
            game.Tap("s", "enter");
        }

        game.Tap("escape");
        game.Run(1);
        Open("menu.newGame");
        game.Arrive("CharacterSelection");
        Open("menu.upgrades");
        Read("upgrades");
        game.Tap("escape");
        game.Run(1);
        for (int step = 0; step < 3; step++)
        {
            Read($"loadout {step}");
            game.Tap("d");
            Read($"loadout {step}, the next one");
            game.Tap("a", "c");
        }

        game.Run(4);
        Read("difficulty");
        SceneLoader.Instance.LoadScene("Ranking");
        game.Arrive("Ranking");
        Read("ranking");
        reader.AssertNoFaults();
        Faults.AssertNone(detours);

        void Open(string name)
        {
            game.Hold(game.Find(name), seconds: 0.1);
            game.Run(1);
        }

        void Read(string page)
        {
            detours.AddRange(ScreenWalker.FindFaults(UICanvasManager.Instance.Canvas, page));
            reader.ReadInEachLanguage(game.World, UICanvasManager.Instance.Canvas, page);
        }
    }

    [Fact]
    public void No_screen_is_left_out() =>
        Assert.Empty(ScreenTable.Registry.GetAllEntries().Select(e => e.Key).Except(ScreenPreview.All.Select(s => s.Key).OfType<UIKey>()));

    [Fact]
    public void What_cannot_be_read_is_noticed()
    {
        using var reader = new ScreenReader();
        using var ui = new TestUi();
        ui.Show(new Text(Style.Title, "general.nothing"));
        ui.Show(new Text(Style.Title) { Value = "100 <value>" }.Pin(Top, 0, -30));
        Assert.Equal(["unfinished: general.nothing", "unfinished: 100 <value>", "cut off: 100 <value>"], reader.Read(ui.Canvas));
        ui.Show(new Text(Style.Title) { Value = "nothing" });
        Assert.Contains("on each other: general.nothing | nothing", reader.Read(ui.Canvas));
    }

    [Theory]
    [InlineData(400, false, null)]
    [InlineData(190, false, null)]
    [InlineData(60, false, "leaves its frame: [general.augmentCost]")]
    [InlineData(150, true, "leaves its frame: [general.augmentCost]")]
    public void A_text_shrinks_to_fit_its_card_only_while_it_can_be_read(float width, bool isPinned, string? fault)
    {
        using var reader = new ScreenReader();
        using var ui = new TestUi();
        var text = Build.Value(Style.Large, Locales.Get("general.augmentCost"));
        ui.Show(new Picture(Art.Card).Size(width + 40, 100).With(isPinned ? text.Pin(Centre) : Build.Column(0, Build.Row(0, text)).Stretch(20, 0, 20, 0)));
        Assert.Equal(fault == null ? [] : [$"{fault} {text.Value}"], reader.Read(ui.Canvas).Take(1));
        Assert.InRange(text.DrawnSize, 15, Style.Large.Size);
    }

    internal static TestUi StartLateRun(int width, int height)
    {
        var ui = new TestUi(ScreenTable.Registry, width, height, GameDataCenter.GameConfig);
        ui.World.Add(GrowthRoomScene.BuildGods());
        ui.World.Add(GrowthRoomScene.BuildRun());
        CoreGameManager.Instance.SaveLoadSystem.CreateNewSave();
        GrowthRoomScene.FillLateRun();
        return ui;
    }

    internal static void Open(TestUi ui, ScreenPreview preview)
    {
        preview.Open();
        ui.World.Run(ScreenPreview.Seconds, frame: 0.05f);
    }
}
