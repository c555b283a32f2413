namespace Kelvara.Presentation;

/// <summary>Describes the visual effect of a hit. Without a template it uses the
/// default spark, and without a position it appears at the hit point.</summary>
public sealed class HitVFXInfo(ObjectTemplate? template = null, Vector3 position = default, float lifeTime = -1)
{
    public bool UseVFX { get; set; } = true;
    public ObjectTemplate? VFXObject { get; set; } = template;
    public Vector3 Position { get; set; } = position;

    /// <summary>The lifetime in seconds. A value of 0 or less means one second.</summary>
    public float LifeTime { get; set; } = lifeTime;
}

/// <summary>Plays hit effects, and holds the run's default hit spark.</summary>
public sealed class HitVFX : Component
{
    public static HitVFX? Local { get; private set; }

    public ObjectTemplate baseHitVFX { get; init; } = EffectTemplates.Playing("hit");
    public Vector3 baseOffset { get; init; } = new(0, 1, 0);

    public static void PlayHitVFX(HitVFXInfo? info, Vector3 hitPoint)
    {
        info ??= new();
        if (!info.UseVFX || Local.Alive() is not { } local) return;
        if (info.Position.LengthSquared() < 1e-10f) info.Position = hitPoint + local.baseOffset;
        if (RunEffects.Take(info.VFXObject ?? local.baseHitVFX) is not { } effect) return;
        effect.Position = info.Position;
        var hide = effect.Get<AutoHide>() ?? effect.Add(new AutoHide());
        hide.lifetime = info.LifeTime > 0 ? info.LifeTime : 1;
        effect.Active = true;
    }

    protected override void OnStart() => Local = this;
    protected override void OnDestroy() { if (Local == this) Local = null; }
}
