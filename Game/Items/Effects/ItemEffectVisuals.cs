using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Items;

/// <summary>Plays the particle effects of item effects.</summary>
static class ItemEffectVisuals
{
    /// <summary>Plays a particle effect that follows the player, reusing <paramref name="last"/> if possible. Returns null without an effect or
    /// outside a run.</summary>
    public static SceneObject? PlayAround(PlayerCharacter player, string? effect, SceneObject? last, float height = 0, float size = 1)
    {
        if (effect == null || GameCore.GameplaySceneManager is not { } scene) return null;
        var visual = last.Alive() ?? Tools.UseObjectPooling(scene.effectPool, EffectTemplates.Lasting(effect))!;
        if (visual.Get<SnapTarget>() is not { } follower) follower = visual.Add(new SnapTarget { isHideIfTargetDisable = true });
        follower.SetUp(player.Object, new(0, height, 0));
        visual.LocalScale = new(size);
        visual.Active = true;
        visual.Get<ParticleEffect>()?.Play();
        return visual;
    }

    /// <summary>Stops emitting and lets the existing particles fade.</summary>
    public static void Stop(SceneObject? visual) => visual.Alive()?.Get<ParticleEffect>()?.Stop();

    public static void Burst(string? effect, Vector3 position)
    {
        if (effect != null) Tools.ShowPooled(EffectTemplates.RunPool ?? [], EffectTemplates.Burst(effect), position);
    }
}
