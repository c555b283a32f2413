using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Tests.Player;

namespace Kelvara.Tests.Combat;

public class CombatTextTests : PlayerFight
{
    readonly EnemyCharacter enemy;

    public CombatTextTests()
    {
        var camera = new SceneObject("Camera") { LocalPosition = new(0, 0, -20) };
        camera.Add(new GameCamera());
        World.Add(camera);
        World.Preferences.Set("TEXT_DAMAGE_KEY", 1);
        World.Add(new SceneObject("Texts")).Add(new TextPopUpManager());
        enemy = Spawn(EnemyType.NORMAL, Vector3.Zero);
    }

    IEnumerable<string> Shown => World.FindAll<DamageTextPopUP>().Where(t => t.isRunning).Select(t => t.damageText.Text).Order();

    [Fact]
    public void Hits_of_one_kind_add_up_within_their_time()
    {
        foreach (int damage in new[] { 10, 12, 8 })
        {
            Hit(damage);
            Run(0.5);
        }

        Hit(50, isCritical: true);
        Assert.Equal(["30", "<sprite name=crit>50"], Shown);
        Run(0.9);
        Assert.Empty(Shown);
        Hit(7);
        Assert.Equal(["7"], Shown);
    }

    [Theory]
    [InlineData(5, 1)]
    [InlineData(15, 0)]
    public void Numbers_show_near_the_middle_of_the_view(float degrees, int count)
    {
        var at = new Vector3(0, 0, -20) + Maths.Forward(degrees) * 20;
        TextPopUpManager.EnterEnemyDamage(at, 5, new DamageInfo(), enemy);
        Assert.Equal(count, Shown.Count());
    }

    [Fact]
    public void Icons_that_come_too_fast_are_dropped()
    {
        TextPopUpManager.StartPopUpUIAnimation(Vector3.Zero, "Evade");
        Run(0.1);
        TextPopUpManager.StartPopUpUIAnimation(Vector3.Zero, "block");
        Assert.Equal(["evade"], World.FindAll<DamageUIPopUP>().Select(i => i.choiceImage.Sprite.Name));
        Run(0.6);
        Assert.Empty(World.FindAll<DamageUIPopUP>());
    }

    [Fact]
    public void Texts_over_the_player_have_a_line_each_and_end_with_the_player()
    {
        foreach (string text in new[] { "x2 coins", "x2 experience", "x2 coins" }) Player.PlayerPopText(text, Color.White, fontSize: 0.7f);
        Assert.Equal(["x2 coins", "x2 experience"], Shown);
        var heights = World.FindAll<DamageTextPopUP>().Where(t => t.isRunning).Select(t => t.damageText.Offset.Y).Order().ToList();
        Assert.True(heights[1] - heights[0] > 50, $"The texts stand at {heights[0]} and {heights[1]}.");
        Run(0.9);
        Player.isDie = true;
        Player.PlayerPopText("x2 coins", Color.White, fontSize: 0.7f);
        Assert.Empty(Shown);
    }

    void Hit(int damage, bool isCritical = false) =>
        TextPopUpManager.EnterEnemyDamage(Vector3.Zero, damage, new DamageInfo(isCriticalHit: isCritical), enemy);
}
