using Kelvara.Core;
using Kelvara.Presentation;

namespace Kelvara.DevTools;

/// <summary>Plays pooled particle effects, to show how they are restarted and given back.</summary>
sealed class EffectPoolingObjectShowcase(ObjectTemplate[] effectTemplates) : Component
{
    const int CopiesAtStart = 5;

    readonly PoolingObject poolingObject = new();

    protected override void OnStart()
    {
        for (int i = 0; i < CopiesAtStart; i++) ReplayEffect();
    }

    /// <summary>Starts one copy of each effect at a random place.</summary>
    public void ReplayEffect()
    {
        foreach (var template in effectTemplates)
        {
            // The pool hands out inactive copies, so activating one restarts it.
            var effect = poolingObject.GetPoolingObject(() => template.Create().Require<ParticleEffect>(), template.Name);
            effect.Object.Position = PoolItem.RandomPointOnGround();
            effect.Object.Active = true;
        }
    }

    public void WipePool() => poolingObject.WipePool();
    public void ReturnPool() => poolingObject.SetObjectsActive(false);
}
