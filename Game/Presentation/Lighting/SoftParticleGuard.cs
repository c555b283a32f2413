namespace Kelvara.Presentation;

/// <summary>Gives particles hard edges on graphics processors of the Mali family, which fail at soft ones.</summary>
public static class SoftParticleGuard
{
    /// <summary>Call it once when the game starts.</summary>
    public static void Init()
    {
        if (!GPUGuard.IsMaliGpu) return;
        World.Current.Machine.SoftParticles = false;
        Log.Info($"[SoftParticleGuard] Active on risky GPU: {World.Current.Machine.GraphicsName}");
    }
}
