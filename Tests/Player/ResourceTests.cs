using Kelvara.Core;
using Kelvara.Items;
using Kelvara.Player;

namespace Kelvara.Tests.Player;

public class ResourceTests : PlayerFight
{
    [Theory]
    [InlineData(-50, 20, 0)]
    [InlineData(0, 20, 2)]      // one in 9 s
    [InlineData(1, 10.5f, 2)]
    [InlineData(10, 5.5f, 5)]
    [InlineData(100, 1.2f, 20)]
    public void Regeneration_follows_its_stat(float stat, float seconds, float healed)
    {
        int events = 0;
        Player.CurrentHp = 10;
        Set(CharacterStatType.HP_REGENERATION, stat);
        ActionManager.OnHealing += Count;
        Run(seconds);
        ActionManager.OnHealing -= Count;
        Assert.Equal(10 + healed, Player.CurrentHp);
        Assert.Equal(healed > 0, events > 0);

        void Count(float amount) => events++;
    }

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(240)]
    public void Regeneration_heals_the_same_at_any_frame_rate(int framesPerSecond)
    {
        Player.CurrentHp = 10;
        Set(CharacterStatType.HP_REGENERATION, 100);
        World.Run(4.05, frame: 1f / framesPerSecond);
        Assert.Equal(10 + 72, Player.CurrentHp);
    }

    [Fact]
    public void A_revival_tells_the_health_bar_that_it_is_full()
    {
        (float, float) shown = (Player.CurrentHp = 12, 0);
        ActionManager.OnHpChange += Show;
        ActionManager.OnPlayReviveEffect?.Invoke();
        ActionManager.OnHpChange -= Show;
        Assert.Equal((100, 100), shown);

        void Show(float hp, float maxHp) => shown = (hp, maxHp);
    }

    [Theory]
    [InlineData(72, 64)]
    [InlineData(30, 30)]
    public void On_ragnarok_hp_carries_over_to_the_next_fight_up_to_a_maximum_that_was_cursed_meanwhile(float before, float after)
    {
        Core.DifficultyLevel = DifficultyLevel.Ragnarok;
        Core.CurrentFloor = 3;
        PlayerData.AddStatModifier(new(CharacterStatType.MAX_HP, StatModifierType.FLAT, -28), calWithMod: false);
        Core.RunProgressionData!.PlayerHealth = before;
        PlayerData.AddItem(GameDataCenter.ItemConfigDatabase.GetById("T5003")!);
        Prepare();
        Assert.Equal(after, Player.CurrentHp);
    }

    [Theory]
    [InlineData(29.9f, 29.9f)]
    [InlineData(30, 29.55f)]
    [InlineData(100, 97.84f)]
    [InlineData(400, 380)]
    public void A_large_shield_melts_when_nobody_hits_it(float shield, float after)
    {
        Run(3.05);
        Player.IncreaseShield(shield);
        Run(0.25);
        Assert.Equal(after, Player.GetShield(), tolerance: 0.02f);
    }

    [Theory]
    [InlineData(100, 30, 100)]
    [InlineData(-100, 30, 40)]
    [InlineData(0, float.NaN, 40)]
    [InlineData(0, float.PositiveInfinity, 40)]
    [InlineData(0, -5, 40)]
    public void Healing_is_amplified(float amplification, float heal, float hp)
    {
        Player.CurrentHp = 40;
        Set(CharacterStatType.HEAL_AMPLIFICATION, amplification);
        Player.HealCurrentHp(heal);
        Assert.Equal(hp, Player.CurrentHp);
    }

    [Fact]
    public void HP_follow_their_maximum()
    {
        Player.AddFlatStatValue(CharacterStatType.MAX_HP, 50);
        Assert.Equal(150, Player.CurrentHp);
        Player.RemoveFlatStatValue(CharacterStatType.MAX_HP, 70);
        Assert.Equal(80, Player.CurrentHp);
    }

    [Fact]
    public void Stats_change_only_in_a_fight_and_only_for_it()
    {
        Player.AddFlatStatValue(CharacterStatType.ARMOR, 5);
        Chamber.IsOver = true;
        Assert.Equal(0, Player.AddFlatStatValue(CharacterStatType.ARMOR, 5));
        Assert.Equal(5, Player.GetStatValue(CharacterStatType.ARMOR));
        Chamber.IsOver = false;
        Prepare();
        Assert.Equal(0, Player.GetStatValue(CharacterStatType.ARMOR));
    }

    [Fact]
    public void What_comes_into_reach_is_noticed_within_a_quarter_second()
    {
        var coin = new SceneObject("Coin", Layers.Coin) { LocalPosition = new(10, 0, 0) };
        coin.Add(new Collider(Shape.Sphere(0.3f)) { IsTrigger = true });
        var pickup = coin.Add(new Pickup());
        World.Add(coin);
        Run(0.5);
        Assert.Null(pickup.Taker);
        coin.Position = new(3.9f, 0, 0);
        Run(0.27);
        Assert.Same(Player, pickup.Taker);
    }

    sealed class Pickup : BaseItemInteraction
    {
        public PlayerCharacter? Taker { get; private set; }
        public override void OnInteraction(PlayerCharacter player) => Taker = player;
    }
}
