using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Ui;

namespace Kelvara.Tests.Ui;

/// <summary>The screens between two fights, in a run that has come far: seventh floor, 412 coins, a hammer with four augments.</summary>
public class RewardScreenTests
{
    static PlayerData Player => GameCore.PlayerData;

    static TestUi Start(int width = 1920, int height = 1080)
    {
        var ui = new TestUi(ScreenTable.Registry, width, height, GameDataCenter.GameConfig);
        ui.World.Add(GrowthRoomScene.BuildGods());
        ui.World.Add(GrowthRoomScene.BuildRun());
        GrowthRoomScene.FillRun();
        GameCore.SaveLoadSystem.CreateNewSave();
        return ui;
    }

    static T Open<T>(TestUi ui, UIKey key) where T : UIBehaviourInputAction
    {
        var screen = ui.Get<T>(key);
        screen.Show();
        ui.Run(0.8f);
        return screen;
    }

    /// <summary>Copies left in the pools, -1 for an item without limit.</summary>
    static int Left(string id) => GameCore.ItemCollector.GetItemInPools().Count(item => item.ItemID == id);

    // ---- fates ----

    [Fact]
    public void A_fate_card_tells_what_its_god_adds_and_whether_it_counts_for_the_skill()
    {
        using var ui = Start();
        var own = GodTrailsManager.GodActive()!;
        var other = GameDataCenter.GodsTrailsConfigDatabase.GetAll().First(god => god != own);
        foreach (var god in new[] { own, other })
        {
            float share = god == own ? 1 : 0.5f;
            var bonus = god.BonusStat[0];
            var card = ui.Show(new UIFateItem().Size(UIFateItem.CardWidth, UIFateItem.CardHeight));
            card.SetDisplayData(god.FateDetails.First(static fate => !fate.Repeatable));
            card.Show();
            ui.Step();
            var texts = card.Object.GetInChildren<Text>().Where(static t => t.Object.ActiveInHierarchy).ToList();
            Assert.Contains(texts, t => t.Value.StartsWith($"+{bonus.value * share} ", StringComparison.Ordinal));
            Assert.Equal(god == own, texts.Exists(static t => t.Key == "general.yourGod"));
        }
    }

    // ---- shop and smith ----

    [Fact]
    public void A_purchase_pays_once_and_what_cannot_be_paid_stays()
    {
        using var ui = Start();
        var shop = Open<UIShop>(ui, UIKey.Shop);
        var results = new List<bool>();
        shop.OnPurchaseItem += result => results.Add(result.IsSuccess);
        var card = shop.UISaleItems[1];
        var item = (ItemConfigSO)card.ItemData!;
        int price = card.Price;
        int owned = Player.TryGetItemSlotFromInventory(item, out var before) ? before.Amount : 0;

        ui.Click(card.Button);
        ui.Click(card.Button);
        Assert.Equal(412 - price, Player.CurrentNorseCoin);
        Assert.True(Player.TryGetItemSlotFromInventory(item, out var slot) && slot.Amount == owned + 1);

        Player.SetCoin(shop.UISaleItems[2].Price - 1);
        ui.Click(shop.UISaleItems[2].Button);
        Assert.Equal(shop.UISaleItems[2].Price - 1, Player.CurrentNorseCoin);
        Assert.NotNull(shop.UISaleItems[2].ItemData);
        Assert.Equal([true, false], results);
    }

    [Fact]
    public void The_last_card_sold_brings_new_ones_that_a_double_click_does_not_take()
    {
        using var ui = Start();
        Player.IncreaseCoin(100_000);
        var shop = Open<UIShop>(ui, UIKey.Shop);
        foreach (var card in shop.UISaleItems)
        {
            ui.Click(card.Button);
            float coins = Player.CurrentNorseCoin;
            ui.Mouse.Tap("leftButton");
            ui.Step();
            Assert.Equal(coins, Player.CurrentNorseCoin);
        }

        Assert.All(shop.UISaleItems, card => Assert.True(card is { IsShowing: true, ItemData: not null }));
    }

    static string[] Texts(Element card) => [.. card.Object.GetInChildren<Text>(includeInactive: false).Select(text => text.Value)];

    [Fact]
    public void A_card_compares_with_the_stat_as_it_is_now_after_a_purchase_and_at_the_next_visit()
    {
        using var ui = Start();
        Player.IncreaseCoin(1000);
        var shop = Open<UIShop>(ui, UIKey.Shop);
        var item = GameDataCenter.ItemConfigDatabase.GetAll()
            .First(item => item is { IsStatBooster: false, StatModifiers: [{ statType: CharacterStatType.PHYSICAL_DAMAGE }] });
        var bought = shop.UISaleItems[0];
        var kept = shop.UISaleItems[1];
        bought.SetDisplayData(item);
        kept.SetDisplayData(item);
        kept.SetLock(true);

        ui.Click(bought.Button);
        AssertShowsStat();
        Assert.Contains(Locales.Get("general.sold"), Texts(shop));

        ui.Tap("c");
        ui.Run(1);
        Player.AddItem(item);
        Open<UIShop>(ui, UIKey.Shop);
        AssertShowsStat();
        Assert.DoesNotContain(Locales.Get("general.sold"), Texts(shop));

        void AssertShowsStat()
        {
            float now = Player.GetStatByType(CharacterStatType.PHYSICAL_DAMAGE, isClamped: false);
            Assert.Contains(Texts(kept), text => text.StartsWith($"{now:0.#} <sprite", StringComparison.Ordinal));
        }
    }

    [Fact]
    public void A_card_locked_at_the_smith_keeps_its_price_when_another_is_bought()
    {
        using var ui = Start();
        Player.IncreaseCoin(1000);
        var cards = Open<UIBlacksmith>(ui, UIKey.Blacksmith).UISaleItems;
        int price = cards[0].Price;
        cards[0].SetLock(true);
        ui.Click(cards[1].Button);
        Assert.Null(cards[1].ItemData);
        Assert.Equal(price, cards[0].Price);
    }

    [Fact]
    public void A_locked_fate_comes_back_in_the_language_that_was_chosen_meanwhile()
    {
        using var madeUp = new PseudoLanguage(growth: 0);
        using var ui = Start();
        Player.CurrentLevelUp = 1;
        var screen = Open<UILevelUpFate>(ui, UIKey.LevelUpFate);
        var card = screen.FateItems[0];
        card.SetLock(true);
        screen.Hide();
        ui.Run(1);
        Proofreader.Switch(ui.World, madeUp.Locale);
        Open<UILevelUpFate>(ui, UIKey.LevelUpFate);
        Assert.Contains(card.FateDetail!.LocalizedName, Texts(card));
    }

    [Fact]
    public void An_augment_of_another_weapon_names_it_and_is_not_sold()
    {
        using var ui = Start();
        var card = Open<UIShop>(ui, UIKey.Shop).UISaleItems[0];
        Player.IncreaseCoin(10_000);
        float coins = Player.CurrentNorseCoin;
        card.SetDisplayData(GameDataCenter.Assets.All<WeaponAugmentSO>().First(static augment => augment.ItemID.StartsWith("W002", StringComparison.Ordinal)));
        Assert.Contains(
            card.Object.GetInChildren<UISlot>(),
            static slot => slot.Object.ActiveInHierarchy && slot.GetSlotData() is WeaponConfigSO { ItemID: "W002" });
        ui.Click(card.Button);
        Assert.Equal(coins, Player.CurrentNorseCoin);
        Assert.NotNull(card.ItemData);
        Assert.Contains(Locales.Get("general.otherWeapon"), Texts(ui.Screens.UIPopupMessage));
    }

    [Fact]
    public void A_weapon_is_asked_about_and_nothing_else_happens_meanwhile()
    {
        using var ui = Start();
        Player.IncreaseCoin(1000);
        var shop = Open<UIShop>(ui, UIKey.Shop);
        var offer = GameCore.ItemCollector.RequestWeaponInPoolsByItemId("W002")!;
        shop.TrySetDataToSaleItem(shop.UISaleItems[0], offer);
        ui.Run(0.3f);
        float coins = Player.CurrentNorseCoin;

        ui.Click(shop.UISaleItems[0].Button);
        ui.Run(0.5f);
        var chosen = ui.Selected;
        ui.Tap("r", "c", "q", "f");                              // reroll, continue, lock, show the other stats
        Assert.Same(chosen, ui.Selected);
        ui.Click(shop.UISaleItems[1].Button);
        Assert.True(shop.IsShowing && !shop.UISaleItems[0].IsLock);
        Assert.Equal((coins, "W001"), (Player.CurrentNorseCoin, GameCore.AbilityManager.CurrentWeaponData!.ItemID));

        ui.Tap("escape");                                        // says no, and does not open the pause menu
        ui.Run(0.3f);
        Assert.False(shop.Object.GetInChildren<UIConfirmBuying>().Single().IsShowing);
        Assert.False(GameCore.PauseManager.IsPaused);
        Assert.Equal((coins, "W001"), (Player.CurrentNorseCoin, GameCore.AbilityManager.CurrentWeaponData!.ItemID));

        int price = shop.UISaleItems[0].Price;
        ui.Canvas.Events.Select(shop.UISaleItems[0].Button);
        ui.Tap("space", "space");                                // a double press only asks
        ui.Run(0.5f);
        Assert.Equal("W001", GameCore.AbilityManager.CurrentWeaponData.ItemID);
        ui.Tap("space", "space");
        ui.Run(0.3f);
        Assert.Equal((coins - price, "W002"), (Player.CurrentNorseCoin, GameCore.AbilityManager.CurrentWeaponData!.ItemID));
    }

    [Fact]
    public void A_locked_card_keeps_offer_and_price_through_rerolls_floors_and_a_saved_run()
    {
        using var ui = Start();
        Player.IncreaseCoin(10_000);
        var shop = Open<UIShop>(ui, UIKey.Shop);
        var card = shop.UISaleItems[3];
        ui.Canvas.Events.Select(card.Button);
        ui.Tap("q");
        Assert.True(card.IsLock);
        string id = card.ItemData!.ItemID;
        int price = card.Price;
        int left = Left(id);
        ui.Tap("r");
        ui.Run(0.3f);
        Assert.Equal((id, price, left), (card.ItemData!.ItemID, card.Price, Left(id)));

        ui.Tap("c");
        ui.Run(1);
        Assert.False(shop.IsShowing);
        var saved = GameCore.RunProgressionData!.DeepClone().LockedShopSaleItems;
        Assert.Equal([3], saved.Keys);

        shop.ClearData();                                        // another start of the program
        GameCore.ItemCollector.InitializePools();
        GameCore.CurrentFloor = 9;
        saved[17] = new() { ItemId = "T1001" };                  // a damaged record costs only its own entry
        saved[0] = new() { ItemId = "X", Price = -5, IsLock = true };
        GameCore.RunProgressionData.LockedShopSaleItems = saved;
        shop.LoadLockedState();
        shop.Show();
        ui.Run(0.5f);
        Assert.Equal((id, price, true), (card.ItemData!.ItemID, card.Price, card.IsLock));
        Assert.False(shop.UISaleItems[0].IsLock);
    }

    [Theory]
    [InlineData(45, 30, 32)]      // 31.5, half to even
    [InlineData(30, 25, 22)]      // 22.5
    [InlineData(32, 20, 26)]
    [InlineData(40, 0, 40)]
    [InlineData(40, 23.7f, 31)]
    public void A_discount_comes_off_the_price_that_was_locked(int locked, float discount, int expected)
    {
        using var ui = Start();
        var card = ui.Show(new UISaleItem());
        card.SetDisplayData(GameCore.ItemCollector.RequestItemInPoolsByItemId("T1007")!);
        card.ForceUpdatePrice(locked);
        card.SetLock(true);
        card.ApplyDiscount(discount);
        Assert.Equal(expected, card.Price);
    }

    [Theory]
    [InlineData(1, 54.4f)]
    [InlineData(2, 34.5f)]
    [InlineData(3, 19.7f)]
    [InlineData(4, 9.6f)]
    [InlineData(5, 3.5f)]
    [InlineData(6, 0.6f)]
    public void Augments_get_rarer_in_the_shop(int owned, float percent) =>
        Assert.Equal(percent, MathF.Round(UIShop.GetAugmentChance(owned, floor: 7) * 100, 1));

    [Theory]
    [InlineData(0, 5, 5)]
    [InlineData(25, 39, 41.5f)]
    [InlineData(650, 5, 70)]
    [InlineData(-380, 20, 1)]
    public void Luck_softens_the_smith(float luck, int roll, float expected) => Assert.Equal(expected, UIBlacksmith.GetDiscount(luck, roll));

    [Fact]
    public void A_smith_without_augments_lets_the_player_go()
    {
        using var ui = Start();
        var smith = Open<UIBlacksmith>(ui, UIKey.Blacksmith);    // it had offers at the previous visit
        smith.Hide();
        ui.Run(0.8f);
        smith.IsNotShowAugment = true;
        bool isLeft = false;
        smith.OnClickedContinue += () => isLeft = true;
        smith.Show();
        ui.Run(0.5f);
        Assert.DoesNotContain(smith.UISaleItems, card => card.IsShowing);
        ui.Tap("buttonSouth", "buttonSouth");
        Assert.True(isLeft);
    }

    [Fact]
    public void Rerolls_cost_a_token_first_then_coins_and_a_double_press_pays_once()
    {
        using var ui = Start();
        Player.SetReroll(1);
        Open<UIShop>(ui, UIKey.Shop);
        ui.Tap("r", "r");
        Assert.Equal((0, 412), (Player.CurrentReroll, Player.CurrentNorseCoin));
        ui.Run(0.5f);
        ui.Tap("r");
        int price = GameCore.GameConfig.GetPriceReroll(1, GameCore.CurrentFloor);
        Assert.Equal(412 - price, Player.CurrentNorseCoin);

        Assert.Equal([0, 5, 200, 200], ((int[])[-1, 1, 20, 99]).Select(UIRerollButton.GetFertilizerRerollPrice));
    }

    [Fact]
    public void A_click_after_a_reroll_by_key_buys_though_the_mouse_has_not_moved()
    {
        using var ui = Start();
        Player.IncreaseCoin(1000);
        var shop = Open<UIShop>(ui, UIKey.Shop);
        ui.Point(shop.UISaleItems[1].Button);
        ui.Run(0.5f);
        ui.Tap("r");
        ui.Run(0.5f);
        Assert.False(ui.Canvas.Events.Input.UsesPointer);

        ui.Mouse.Press("leftButton");
        ui.Run(0.1f);
        ui.Mouse.Release("leftButton");
        ui.Run(0.1f);
        Assert.False(shop.UISaleItems[1].IsShowing);
    }

    [Fact]
    public void Arrow_keys_lead_from_card_to_card_in_the_shop()
    {
        using var ui = Start();
        var cards = Open<UIShop>(ui, UIKey.Shop).UISaleItems.Select(card => card.Button).ToList();
        for (int i = 0; i < cards.Count; i++)
        {
            Assert.Same(cards[i ^ 1], cards[i].Next(new(i % 2 == 0 ? 1 : -1, 0)));
            Assert.Same(cards[i ^ 2], cards[i].Next(new(0, i < 2 ? -1 : 1)));
        }
    }

    [Fact]
    public void Each_visit_to_the_shop_begins_at_the_first_card()
    {
        using var ui = Start();
        ui.Tap("w");    // keys from now on
        var shop = Open<UIShop>(ui, UIKey.Shop);
        ui.Canvas.Events.Select(shop.StatPanel!.Object.GetInChildren<UIItemStatButton>().First().Area);
        shop.Hide();
        ui.Run(1);
        Open<UIShop>(ui, UIKey.Shop);
        Assert.Same(shop.First, ui.Selected);
    }

    [Theory]
    [InlineData(UIKey.LevelUpFate)]
    [InlineData(UIKey.Shop)]
    [InlineData(UIKey.StatBooster)]
    public void The_last_keys_of_a_fight_neither_move_nor_choose_nor_pay(UIKey key)
    {
        using var ui = Start();
        GameCore.ItemCollector.InitializePools();
        Player.CurrentLevelUp = 1;
        Player.SetReroll(0);
        Player.SetAbilityToBoostStat(true, 3);
        var screen = ui.Get<UIBehaviourInputAction>(key);
        ui.Tap("w");    // keys from now on
        screen.Show();
        ui.Run(0.35f);
        ui.Tap("d", "space", "r");
        ui.Run(1);
        Assert.Equal((true, screen.First), (screen.IsShowing, ui.Selected));
        Assert.Equal((1, 412), (Player.CurrentLevelUp, Player.CurrentNorseCoin));
    }

    // ---- found items ----

    [Fact]
    public void Found_items_are_taken_or_sold_one_by_one()
    {
        using var ui = Start();
        var found = ui.Get<UIItemFound>(UIKey.ItemFound);
        Player.SetItemInventory([]);
        GameCore.ItemCollector.InitializePools();
        string[] ids = ["T4024", "T4009", "T5001"];              // the second exists once, the last is cursed
        foreach (string id in ids) found.AddItemFound(id);
        found.AddItemFound("T9999");
        Assert.Equal(ids, found.ItemFounds);
        Assert.Equal(0, Left("T4009"));
        Player.CurrentTreasureBox = 3;
        int price = GameDataCenter.ItemConfigDatabase.GetById("T4009")!.GetFinalPrice(GameCore.CurrentFloor, isCalculateWithDiscount: false);

        ui.Tap("w");                                             // keys from now on
        found.QueueShow();
        ui.Run(0.8f);
        ui.Tap("space", "space");                                // a double press takes one
        Assert.Equal(ids[2..], found.ItemFounds);
        ui.Run(0.5f);
        ui.Tap("a", "space");
        Assert.Equal(412 + price, Player.CurrentNorseCoin);
        ui.Run(0.5f);
        Assert.Single(found.Object.GetInChildren<FramedButton>(), button => !button.Visible);    // curses cannot be sold
        ui.Tap("space");
        ui.Run(1.5f);

        Assert.False(found.IsUIActive || found.IsCanActive());
        Assert.Equal(0, Player.CurrentTreasureBox);
        Assert.Equal(["T4024", "T5001"], Player.GetInventoryItemSlots().Select(slot => slot.ItemData.ItemID).Where(ids.Contains).Order());
        Assert.Equal(1, Left("T4009"));
    }

    // ---- fates ----

    [Fact]
    public void Each_level_buys_a_fate_and_locked_ones_wait()
    {
        using var ui = Start();
        Player.CurrentLevelUp = 3;
        var screen = Open<UILevelUpFate>(ui, UIKey.LevelUpFate);
        var first = screen.FateItems[0];
        var last = screen.FateItems[2];
        last.SetLock(true);
        string locked = last.FateDetail!.Id, chosen = first.FateDetail!.Id;
        string? taken = null;
        ActionManager.OnFateSelected += id => taken = id;

        ui.Click(first.Button);
        ui.Click(first.Button);
        Assert.Equal((chosen, 2), (taken, Player.CurrentLevelUp));
        Assert.Equal(locked, last.FateDetail!.Id);
        Assert.Equal(3, screen.FateItems.Select(card => card.FateDetail!.Id).Distinct().Count());

        for (int i = 0; i < 2; i++)
        {
            ui.Run(0.5f);
            ui.Click(screen.Object.GetInChildren<TextButton>().Single());    // skip
        }

        ui.Run(1);
        Assert.False(screen.IsUIActive || screen.IsCanActive());
        Assert.Equal([2], GameCore.RunProgressionData!.LockedFateItems.Keys);

        screen.ClearData();
        GameCore.RunProgressionData.LockedFateItems[1] = new() { FateDetail = new() { Id = "G99_F01" }, IsLock = true };
        screen.LoadLockedState();
        Assert.Equal((locked, true, false), (last.FateDetail?.Id, last.IsLock, screen.FateItems[1].IsLock));
    }

    [Fact]
    public void Without_any_fate_left_the_player_can_skip()
    {
        using var ui = Start();
        FateTools.Manager!.FateStore.Clear();
        Player.CurrentLevelUp = 1;
        var screen = Open<UILevelUpFate>(ui, UIKey.LevelUpFate);
        ui.Tap("space", "space");
        ui.Run(1);
        Assert.Equal((false, 0), (screen.IsUIActive, Player.CurrentLevelUp));
    }

    // ---- the prophet ----

    [Fact]
    public void The_prophet_gives_three_of_nine_once()
    {
        using var ui = Start();
        var prophet = Open<UIProphet>(ui, UIKey.Prophet);
        var offered = new List<string>();
        prophet.OnClickClaimRewardButton += prophet.Hide;
        for (int turn = 0; turn < 3; turn++)
        {
            ui.Tap("space");    // skips the speech
            ui.Run(1.5f);
            offered.AddRange(prophet.SlotProphets.Select(card => card.ProphetReward!).Where(reward => reward.NoDuplicated)
                .Select(reward => reward.GetRewardId()));
            ui.Tap("buttonSouth", "buttonSouth");
            ui.Run(1);
            Assert.Equal(turn + 1, prophet.RewardTable.GetRewards().Count);
        }

        Assert.Equal(offered.Distinct(), offered);
        ui.Tap("space");
        ui.Run(1.5f);
        Assert.True(prophet.IsAllRewardSelected);
        var chosen = prophet.RewardTable.GetRewards().ConvertAll(reward => reward.GetRewardId());
        ui.Tap("space", "space");
        ui.Run(2);
        Assert.False(prophet.IsShowing);
        Assert.Equal(chosen, Player.ResultGameData.SelectProphetRewards);
    }

    // ---- stat boosters ----

    [Fact]
    public void One_elixir_is_kept_and_the_others_go_back()
    {
        using var ui = Start();
        GameCore.ItemCollector.InitializePools();
        GameCore.CurrencyData.AddFertilizer(new(7));
        Player.SetAbilityToBoostStat(true, 3);
        var booster = Open<UIStatBooster>(ui, UIKey.StatBooster);
        ui.Run(0.5f);
        ui.Tap("r");
        ui.Run(1);
        ui.Tap("r");
        ui.Run(1);
        ui.Tap("r");                                             // 0, then 5; the third costs 10
        Assert.Equal(2, GameCore.CurrencyData.fertilizer.Value);

        Player.SetItemInventory([]);
        var cards = booster.Cards.Select(card => card.CurrentItemData!).ToList();
        ui.Click(booster.Cards[1].Button!);
        ui.Click(booster.Cards[2].Button!);
        Assert.Equal(cards[1], Player.StatBoosterItem);
        ui.Run(1);
        Assert.False(booster.IsShowing);
        int stock = GameDataCenter.ItemConfigDatabase.GetAll().Count(item => item.IsStatBooster);
        Assert.InRange(GameCore.ItemCollector.GetItemInPools().Count(item => item.IsStatBooster), stock - 1, stock);
    }

    [Fact]
    public void No_reroll_is_sold_after_the_elixir_is_chosen()
    {
        using var ui = Start();
        GameCore.ItemCollector.InitializePools();
        GameCore.CurrencyData.AddFertilizer(new(7));
        Player.SetAbilityToBoostStat(true, 3);
        var booster = Open<UIStatBooster>(ui, UIKey.StatBooster);
        ui.Run(0.5f);
        ui.Tap("r");    // the first one is free
        for (int i = 0; i < 50 && booster.Cards[0].CurrentItemData != null; i++)
        {
            booster.Cards[0].Button!.OnSubmit();    // it counts as soon as this card has turned, while the last one is still turning
            ui.Run(0.02f);
        }

        for (int i = 0; i < 30 && booster.IsShowing; i++) ui.Tap("r");
        Assert.Equal((false, 7), (booster.IsShowing, GameCore.CurrencyData.fertilizer.Value));
    }

    [Fact]
    public void Without_an_elixir_the_run_begins_all_the_same()
    {
        using var ui = Start();
        Player.SetAbilityToBoostStat(true, 0);
        Assert.False(Open<UIStatBooster>(ui, UIKey.StatBooster).IsShowing);
    }

    // ---- all of them ----

    [Theory]
    [InlineData(UIKey.ItemFound, false)]
    [InlineData(UIKey.LevelUpFate, true)]
    [InlineData(UIKey.Shop, false)]
    [InlineData(UIKey.Blacksmith, true)]
    public void Keys_and_pad_reach_everything(UIKey key, bool withPad)
    {
        using var ui = Start(1024, 768);
        Player.CurrentLevelUp = 1;
        ui.Get<UIItemFound>(UIKey.ItemFound).AddItemFound("T1007");
        Assert.Empty(ui.Unreachable(Open<UIBehaviourInputAction>(ui, key), withPad));
    }
}
