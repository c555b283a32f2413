using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Items;
using Kelvara.Persistence;
using Kelvara.Ui;

namespace Kelvara.Tests.Ui;

/// <summary>Tests the permanent upgrades and the free daily fertilizer.</summary>
public sealed class UpgradeScreenTests
{
    const float Plenty = 100_000;

    static float Balance => GameCore.CurrencyData.fertilizer.Value;

    static (TestUi, UIUpgradePermaStat) Open(float fertilizer, params PermaStaItemInfo[] bought)
    {
        var ui = new TestUi();
        GameCore.CurrencyData.fertilizer = new(fertilizer);
        GameCore.PermaStatData.StatList.AddRange(bought);
        var screen = ui.Show(new UIUpgradePermaStat());
        screen.Stretch().StartHidden();
        screen.Show();
        ui.Run(0.5f);
        return (ui, screen);
    }

    static UIPermaStatItem Tile(TestUi ui, string id) => ui.World.FindAll<UIPermaStatItem>().Single(tile => tile.Visible && tile.Data!.Id == id);

    [Fact]
    public void The_last_level_of_a_tier_opens_the_next_one()
    {
        var (ui, screen) = Open(Plenty, new("PMS001", 5), new("PMS002", 5), new("PMS003", 5), new("PMS004", 4), new("PMS004", 2), new("PMS999", 1));
        using var end = ui;
        Assert.False(Tile(ui, "PMS005").IsBuyable);
        float price = Tile(ui, "PMS004").Cost.Value;
        Assert.Equal(price, screen.MinUpgradeCost.Value);    // all others are locked or bought out

        ui.Click(Tile(ui, "PMS004").Button);
        ui.Click(Tile(ui, "PMS004").Button);    // nothing is left to buy
        Assert.Equal(Plenty - price, Balance);
        Assert.Equal((5, true, false), (Tile(ui, "PMS004").CurrentLevel, Tile(ui, "PMS005").IsBuyable, Tile(ui, "PMS008").IsBuyable));
        ui.Tap("escape");
        Assert.False(screen.IsShowing);
    }

    [Fact]
    public void Holding_the_reset_gives_everything_back()
    {
        var (ui, _) = Open(Plenty);
        using var end = ui;
        float spent = 0;
        foreach (string id in new[] { "PMS001", "PMS001", "PMS001", "PMS003" })
        {
            spent += Tile(ui, id).Cost.Value;
            ui.Click(Tile(ui, id).Button);
        }

        Assert.Equal(Plenty - spent, Balance);

        ui.Keys.Press("r");
        ui.Run(0.5f);
        ui.Keys.Release("r");
        ui.Step();
        Assert.Equal(3, Tile(ui, "PMS001").CurrentLevel);
        ui.Keys.Press("r");
        ui.Run(1.2f);
        Assert.Equal((Plenty, 0, 0), (Balance, Tile(ui, "PMS001").CurrentLevel, GameCore.PermaStatData.StatList.Count));
    }

    [Fact]
    public void Too_little_fertilizer_changes_nothing()
    {
        float tooLittle = GameDataCenter.PermaStatItemDatabase.GetById("PMS001")!.GetUpgradeCost(0, isStable: false) - 1;
        var (ui, _) = Open(tooLittle);
        using var end = ui;
        ui.Click(Tile(ui, "PMS001").Button);
        Assert.Equal((tooLittle, 0), (Balance, GameCore.PermaStatData.StatList.Count));
    }

    [Theory]
    [InlineData(null, true, "00:00:00")]
    [InlineData(0.0, false, "20:00:00")]
    [InlineData(19.5, false, "00:30:00")]
    [InlineData(20.0, true, "00:00:00")]
    [InlineData(-5.0, false, "1.01:00:00")]    // the clock was set back
    public void The_free_pack_comes_every_20_hours(double? hoursAgo, bool isDue, string left)
    {
        using var ui = new TestUi();
        var daily = new SceneObject("Daily").Add(new DailyRewardManager());
        ui.World.Add(daily.Object);
        var now = new DateTimeOffset(2026, 1, 10, 12, 0, 0, TimeSpan.Zero);
        ui.World.Time.Calendar = new Calendar { Now = now };
        if (hoursAgo is { } hours) GameCore.GeneralData.LastDailyFertilizerClaimTime = now.UtcDateTime.AddHours(-hours);

        Assert.Equal((isDue, TimeSpan.Parse(left)), (daily.IsDailyFertilizerAvailable(), daily.GetTimeUntilNextClaim()));
        Assert.Equal(isDue, daily.ClaimDailyFertilizer());
        Assert.False(daily.ClaimDailyFertilizer());
        Assert.Equal((isDue ? 200 : 0, isDue ? 200 : 0), (Balance, GameCore.CurrencyData.TotalReceivedInGame));
    }

    [Fact]
    public void The_codex_shows_the_topic_that_was_clicked()
    {
        using var ui = new TestUi();
        var codex = ui.Get<UIKelvaraCodex>(UIKey.KelvaraCodex);
        for (int i = 0; i < 2; i++)
        {
            codex.Show();
            ui.Run(0.5f);
            var topics = ui.World.FindAll<UICodexTopic>().Where(topic => topic.Object.ActiveInHierarchy).ToList();
            Assert.Equal(GameDataCenter.Assets.All<CodexContentSO>().Count(), topics.Count);
            Assert.Equal(topics[0].GetData().Name, codex.Title);
            ui.Tap("s", "s");
            Assert.Equal(topics[0].GetData().Name, codex.Title);    // only a press opens a topic
            ui.Click(topics[3]);
            Assert.Equal(topics[3].GetData().Name, codex.Title);
            ui.Tap("escape");
            ui.Run(0.5f);
        }
    }

    [Theory]
    [InlineData("downArrow")]
    [InlineData("s")]
    [InlineData("leftStick")]
    public void Each_topic_of_the_codex_can_be_read_to_its_end_and_left_for_the_next(string control)
    {
        using var ui = new TestUi();
        ui.Get<UIKelvaraCodex>(UIKey.KelvaraCodex).Show();
        ui.Run(0.5f);
        ui.Tap("s");
        var text = ui.World.FindAll<ScrollView>().Single(static view => view.Content is Text);
        int topics = GameDataCenter.Assets.All<CodexContentSO>().Count(), scrolled = 0;
        for (int read = 1; read < topics; read++)
        {
            var topic = ui.Selected;
            ui.Tap("enter");
            ui.Run(0.2f);
            text.Content.Height(2000);
            ui.Run(0.1f);
            Bounded.Until(() => ui.Selected != topic, Press, atMost: 50);
            if (text.Position < 0.1f) scrolled++;
        }
        Assert.Equal(control == "downArrow" ? topics - 1 : 0, scrolled);    // the other controls leave the text alone

        void Press()
        {
            var device = control == "leftStick" ? ui.Pad : ui.Keys;
            device.Set(control, control == "leftStick" ? new Vector2(0, -1) : new Vector2(1, 0));
            ui.Run(0.1f);
            device.Release(control);
            ui.Run(0.2f);
        }
    }
}
