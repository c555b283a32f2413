using Kelvara.Player;
using Kelvara.Presentation;

namespace Kelvara.Items;

/// <summary>What the player sees of an item's effect.</summary>
static class ItemEffectVisuals
{
    /// <summary>Plays a lasting effect that goes with the player: the one from the last time, or a new one. Null without an effect or outside a run.</summary>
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

    /// <summary>What flies already may end its way.</summary>
    public static void Stop(SceneObject? visual) => visual.Alive()?.Get<ParticleEffect>()?.Stop();

    public static void Burst(string? effect, Vector3 position)
    {
        if (effect != null) Tools.ShowPooled(EffectTemplates.RunPool ?? [], EffectTemplates.Burst(effect), position);
    }
}
