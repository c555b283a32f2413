using Kelvara.Core;
using Kelvara.Items;
using Kelvara.Tests.Enemies;

namespace Kelvara.Tests.Items;

public class PickupTests : Arena
{
    [Theory]
    [InlineData(10, new float[] { 3, 3, 3 }, new float[] { 6, 6, 3 }, 0)]
    [InlineData(2, new float[] { 3 }, new float[] { 5 }, 0)]
    [InlineData(0.6f, new float[] { 3 }, new float[] { 3 }, 0)]
    public void The_bank_of_the_last_chamber_doubles_the_first_coins(float bank, float[] coins, float[] paid, int left)
    {
        PlayerData.IncreaseStoreCoinFloor(bank);
        List<float> got = [];
        Action<float> note = got.Add;
        ActionManager.OnCollectedNorseCoin += note;
        foreach (float value in coins)
        {
            var coin = Coin(new(1, 0, 0), value);
            coin.OnInteraction(Player);
            coin.OnInteraction(Player);    // pays once
            Run(0.2);
        }

        ActionManager.OnCollectedNorseCoin -= note;
        Assert.Equal(paid, got);
        Assert.Equal((paid.Sum(), left), (PlayerData.CurrentNorseCoin, PlayerData.CurrentStoreCoin));
    }

    [Fact]
    public void Coins_near_each_other_become_one()
    {
        Coin(new(20, 0, 0), 4);
        Coin(new(22, 0, 0), 3);
        Coin(new(22, 0, 9), 1);    // too far
        Items.SpawnExp(new(21, 0, 0));
        Run(3);
        Assert.Equal([1, 7], Pickups<CoinInteraction>().Select(c => c.value).Order());
        Assert.Single(Pickups<ExpInteraction>());
        Assert.True(Pickups<CoinInteraction>().First(c => c.value == 7).levelObject[1].Active);
    }

    [Fact]
    public void The_sweep_brings_everything_in_and_fills_the_next_bank()
    {
        foreach (int i in Enumerable.Range(0, 6)) Coin(new(25, 0, i * 8 - 24), 2);
        Items.SpawnItem(new(-20, 0, 0));
        Run(1.1);
        ((SceneManagerGameplay)Core.CurrentSceneManager!).GameplayStage = GameplayStage.END_GAME;
        var sweep = Items.Run(Items.CoroutineCollectItems(Player, ItemSpawner.InteractionObject.All, delay: 0.5f));
        Run(1.2);
        Assert.Equal(7, Pickups<BaseItemInteraction>().Length);
        Run(1);
        Assert.False(sweep.IsRunning);
        Assert.Empty(Pickups<BaseItemInteraction>());
        Assert.Equal((12, 0f, 1), (PlayerData.CurrentStoreCoin, PlayerData.CurrentNorseCoin, PlayerData.CurrentTreasureBox));
    }

    [Fact]
    public void A_sweep_without_a_delay_ends_only_when_its_last_pickup_has_paid()
    {
        for (int i = 0; i < 12; i++) Items.SpawnItem(new(15, 0, i));
        var sweep = Items.Run(Items.CoroutineCollectItems(Player, ItemSpawner.InteractionObject.All, delay: 0));
        for (int frame = 0; frame < 600 && sweep.IsRunning; frame++) World.Step(1 / 60f);
        Assert.Equal((false, 12), (sweep.IsRunning, PlayerData.CurrentTreasureBox));
    }

    [Fact]
    public void Boxes_wait_for_their_smoke_and_herbs_for_a_wound()
    {
        Items.SpawnItem(new(3, 0, 0));
        Items.SpawnConsumable(new(3, 0, 0));
        var box = Pickups<BoxItemInteraction>()[0];
        var herb = Pickups<HealingHerbInteraction>()[0];
        box.OnInteraction(Player);
        herb.OnInteraction(Player);
        Run(0.3);
        Assert.True(box.Object.Active && herb.Object.Active);

        Run(0.8);
        Player.CurrentHp -= 10;
        box.OnInteraction(Player);
        herb.OnInteraction(Player);
        Run(0.3);
        Assert.False(box.Object.Active || herb.Object.Active);
        Assert.Equal((1, 1), (Items.ItemDropCount, Items.ConsumableDropCount));
    }

    [Fact]
    public void Attracted_kinds_come_at_once()
    {
        Items.AddInstantAttract(ItemSpawner.InteractionObject.Coin | ItemSpawner.InteractionObject.BoxItem);
        Items.SpawnCoin(new(25, 0, 0), coinCount: 5);
        Items.SpawnItem(new(25, 0, 0));
        Run(0.2);
        Assert.Empty(Pickups<CoinInteraction>());
        Assert.Single(Pickups<BoxItemInteraction>());
        Assert.InRange(PlayerData.CurrentNorseCoin, 5, 15);
    }

    CoinInteraction Coin(Vector3 at, float value)
    {
        var before = Pickups<CoinInteraction>();
        Items.SpawnCoin(at);
        var coin = Pickups<CoinInteraction>().Except(before).Single();
        coin.value = value;
        return coin;
    }
}
