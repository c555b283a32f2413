using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Gods;
using Kelvara.Presentation;
using Kelvara.Tests.Enemies;
using Kelvara.Tests.Gods;

namespace Kelvara.Tests.Presentation;

/// <summary>What a player must be able to see in a fight.</summary>
public sealed class FightLookTests : GodArena
{
    Drawables Seen => World.Single<Drawables>();

    bool IsShowing(string effect) => Seen.Effects.Exists(e => e.Effect == effect && e.HasParticles && e.Age >= 0);

    [Theory]
    [InlineData(0, 21)]
    [InlineData(0, -18)]
    [InlineData(27, 0)]
    [InlineData(-20, -14)]
    public void A_distant_boss_and_the_player_are_both_clear_of_the_HUD(float x, float z)
    {
        var camera = World.Add(IsometricCameraController.Build()).Require<IsometricCameraController>();
        camera.SetCameraTarget(Player.Object);
        var boss = Spawner.SpawnObject(GameDataCenter.Assets.All<Kelvara.Enemies.ChiliSpiritConfigSO>().First(), new(x, 0, z))!;
        for (int i = 0; i < 180; i++)
        {
            boss.Object.Position = new(x, 0, z);
            World.Step(1 / 60f);
        }

        foreach (var feet in (Vector3[])[boss.Object.Position, Player.Object.Position])
        {
            var at = Seen.Camera!.ToScreen(feet + Vector3.UnitY)!.Value / Seen.ScreenSize;
            Assert.InRange(at.X, 0.05f, 0.95f);
            Assert.InRange(at.Y, 0.13f, 0.9f);
        }

        boss.Object.Active = false;
        Run(3);
        Assert.Equal(0, Vector3.Distance(Player.Object.Position + camera.offset, camera.Object.Position), tolerance: 0.1f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Ice_bursts_when_the_freeze_ends(bool endsEarly)
    {
        var looks = Target().Object.Require<EnemyStatusVFX>();
        looks.PlayEffect(EnemyStatusType.Freeze, 2);
        Run(endsEarly ? 0.5 : 1.9);
        Assert.Equal((true, false), (IsShowing("status_freeze"), IsShowing("status_freeze_end")));
        if (endsEarly) looks.StopDeBuff(EnemyStatusType.Freeze);
        Run(0.2);
        Assert.Equal((false, true), (IsShowing("status_freeze"), IsShowing("status_freeze_end")));
    }

    [Theory]
    [InlineData("MUSP_ENEMY_003", false)]
    [InlineData("MUSP_ENEMY_003E", true)]
    public void Only_an_elite_has_a_bright_outline(string id, bool isBright)
    {
        var enemy = Spawner.SpawnObject(GameDataCenter.Assets.Get<EnemyCharacterConfigSO>(id), new(5, 0, 5))!;
        Assert.Equal(isBright, enemy.Object.GetInChildren<ModelView>().First().OutlineColor is { G: > 0.6f });
    }

    [Fact]
    public void No_two_gods_share_a_shape_and_none_uses_the_sign_of_a_coming_enemy()
    {
        var owners = new Dictionary<EmblemShape, string> { [EmblemShape.Maw] = "enemies" };
        for (var god = GodType.Forseti; god <= GodType.Aegir; god++)
        {
            foreach (var template in (ObjectTemplate[])[GodTemplates.Of(god).SkillVFX!, EffectTemplates.Of(god)!])
            {
                var shaped = EffectData.Find(template.Name)!.Emitters.FindAll(e => e.Kind is ParticleKind.Emblem or ParticleKind.Sigil);
                Assert.NotEmpty(shaped);
                foreach (var emitter in shaped) owners.TryAdd(emitter.Shape, $"{god}");
                Assert.All(shaped, emitter => Assert.Equal($"{god}", owners[emitter.Shape]));
            }
        }
    }

    /// <summary>Where the signs lie is tested in <see cref="SignTests"/>.</summary>
    [Theory]
    [InlineData("MUSP_ENEMY_004", "body_blast")]
    [InlineData("MUSP_ENEMY_006", "specter_smash")]
    [InlineData("MUSP_ENEMY_009", "claw_fire")]
    [InlineData("MUSP_MINIBOSS_001", "spirit_combo")]
    [InlineData("MUSP_MINIBOSS_002", "spider_smash")]
    [InlineData("MUSP_BOSS_001", "surtr_stomp", SurtrStateType.MOVE01_ST01)]
    [InlineData("MUSP_BOSS_001", "surtr_land", SurtrStateType.MOVE12_ST03)]
    [InlineData("MUSP_BOSS_001", "surtr_ring_1", SurtrStateType.MOVE06_ST02)]
    [InlineData("MUSP_BOSS_001", "surtr_ring_2", SurtrStateType.MOVE06_ST02)]
    [InlineData("MUSP_BOSS_001", "surtr_ring_3", SurtrStateType.MOVE06_ST02)]
    public void The_ring_of_a_blow_ends_where_its_danger_sign_did(string enemy, string effect, SurtrStateType move = default)
    {
        World.Add(DoDamageSingleton.Build());
        Give(CharacterStatType.MAX_HP, 1e6f);
        var striker = Spawner.SpawnObject(RealKind(enemy), new(4, 0, 0));
        StartFight();
        if (striker is SurtrCharacter surtr)
        {
            surtr.SetEnableDevTestMode(true);
            surtr.SetSurtrState(move);
        }

        float sign = 0, ring = 0;
        Bounded.Until(() => ring > 0, () =>
        {
            World.Step(1 / 60f);
            var blow = Seen.Effects.Find(e => e.Effect == effect && e.HasParticles && e.Age >= 0);
            var warning = Seen.Indicators.Find(i => i.Color == GroundIndicator.Danger && i.Shape is SignShape.Circle or SignShape.Ring);
            if (blow != null) ring = EndOfRing(effect) * blow.Object.Scale.X;
            else if (warning != null) sign = warning.Radius * warning.Object.Scale.X;
        });
        Assert.InRange(ring, 0.9f * sign, 1.1f * sign);
    }

    [Theory]
    [InlineData("hammer_hit", 2)]
    [InlineData("hammer_stomp", 3)]
    [InlineData("rocket_burst", 3)]
    [InlineData("stun_impact", 3)]
    [InlineData("blood_hit", 3.5f)]
    [InlineData("ice_ward", 9)]
    [InlineData("aegir_boom", 12)]
    [InlineData("poison_whip", 5)]
    [InlineData("god_burst", 1)]
    public void The_ring_of_a_blow_runs_as_far_as_the_blow_hurts(string effect, float reach)
    {
        Assert.InRange(EndOfRing(effect), 0.9f * reach, 1.1f * reach);
    }

    static float EndOfRing(string effect) =>
        EffectData.Find(effect)!.Emitters.Where(e => e.Kind == ParticleKind.Wave).Max(ring => ring.Size.To * ring.Grow);

    [Fact]
    public void A_wave_of_the_endless_run_is_announced_before_it_stands_there()
    {
        Spawner.SpawnEnemyPreset(Wave((Dog, 1)), spawnDelay: 6);
        Run(5);
        Assert.True(IsShowing("enemy_spawn"));
        Assert.Equal(0, Spawner.CountEnemyActive);
    }

    [Fact]
    public void The_death_face_comes_with_the_fall_and_goes_with_the_revival()
    {
        Player.Appearance.ShowModel("pc001");
        var face = Player.Appearance.modelObject!.Object.GetInChildren<ModelView>().Single(view => view.ModelName == "face_dead");
        Player.Appearance.Animator!.Play("Dead");
        Run(0.5);
        Assert.True(face.Visible);
        Player.Appearance.Animator.Play("Idle");
        Run(0.1);
        Assert.False(face.Visible);
    }
}
