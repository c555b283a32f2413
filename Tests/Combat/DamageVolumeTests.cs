using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Presentation;
using Kelvara.Tests.Player;

namespace Kelvara.Tests.Combat;

public class DamageVolumeTests : PlayerFight
{
    [Fact]
    public void An_effect_hurts_each_enemy_once_for_each_start()
    {
        var volume = Volume(new EffectDamage { col = Trigger() });
        var enemy = Spawn(EnemyType.NORMAL, new(2, 0, 0));
        volume.StartDamage(Player, 30, startDelay: 0.2f, duration: 0.5f, size: 3, new BurnEffectSO { StatusName = "Burn" });
        Run(0.15);
        Assert.Empty(enemy.Hits);
        Run(1);
        Assert.Equal([30], enemy.Hits);
        Assert.NotNull(enemy.GetStatus<BurnEffectSO>());
        volume.StartDamage(Player, 40, 0, 0.5f, 3);
        Run(1);
        Assert.Equal([30, 40], enemy.Hits);
    }

    [Theory]
    [InlineData(0.3f, 1)]
    [InlineData(0.6f, 2)]
    public void Some_forget_an_enemy_after_a_while(float away, int hits)
    {
        var volume = Volume(new EffectDamageQueueClear { col = Trigger(), cacheTime = 0.5f });
        var enemy = Spawn(EnemyType.NORMAL, new(2, 0, 0));
        volume.StartDamage(Player, 30, 0, 5, 3);
        Run(0.05);
        enemy.Object.Position = new(20, 0, 0);
        Run(away);
        enemy.Object.Position = new(2, 0, 0);
        Run(0.1);
        Assert.Equal(hits, enemy.Hits.Count);
    }

    [Fact]
    public void A_damage_object_comes_when_its_sign_is_full()
    {
        var manager = World.Add(new SceneObject("Manager")).Add(new DamageObjectManager());
        var web = new ImprisonEffectSO { StatusName = "Web", Duration = 9 };
        Player.Object.Position = new(0, 0, 3);
        manager.StartAreaIndicatorAndDamage(new(new DamageInfo(damage: 5, statusEffectSO: web, statusEffectTime: 2),
            EffectTemplates.Playing("fire_burst"), Vector3.Zero,
            Quaternion.Identity, new(2, 2, 6), indicatorDuration: 1, damageStartDelay: 0.1f, damageDuration: 1,
            particleLifeTime: 1, lifetime: 2, particleOverrideSize: false));
        Run(1);
        Assert.Equal(100, Player.CurrentHp);
        Run(0.5);
        Assert.Equal(95, Player.CurrentHp);
        Assert.Equal((2, 9), (Player.GetStatus<ImprisonEffectSO>()?.Duration, web.Duration));
        Run(2);
        Assert.Null(World.Find<DamageObject>());
    }

    [Fact]
    public void A_knockback_pushes_away_and_stops()
    {
        var barrel = World.Add(new SceneObject("Barrel") { LocalPosition = new(1, 5, 0) });
        var body = barrel.Add(new Body { Mass = 20, UseGravity = false });
        World.Add(new SceneObject("Push")).Add(new KnockbackController()).ApplyKnockback(barrel, new(0, 5, 0));
        Run(0.2);
        Assert.Equal(10, body.Velocity.X, tolerance: 0.1f);
        Run(0.15);
        Assert.Equal(Vector3.Zero, body.Velocity);
    }

    static Collider Trigger() => new(Shape.Sphere(1)) { IsTrigger = true };

    T Volume<T>(T effect) where T : EffectDamage
    {
        var o = new SceneObject("Effect");
        o.Add(effect.col);
        o.Add(effect);
        World.Add(o);
        return effect;
    }
}
