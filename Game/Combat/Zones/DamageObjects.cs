using Kelvara.Core;
using Kelvara.Presentation;

namespace Kelvara.Combat;

/// <summary>Describes a box of damage and its particle effect, which appear once the ground indicator has filled.</summary>
public record struct DamageObjectAreaInfo
{
    public float indicatorDuration;
    public ObjectTemplate? particle;
    public DamageInfo damageInfo;
    public Quaternion rotation;
    public Vector3 position;
    public Vector3 size;
    public float lifetime;
    public float damageStartDelay;
    public float damageDuration;
    public float particleLifeTime;
    public bool particleOverrideSize;

    public DamageObjectAreaInfo(DamageInfo damageInfo, ObjectTemplate? particle, Vector3 position, Quaternion rotation, Vector3 size, float indicatorDuration,
        float damageStartDelay, float damageDuration, float particleLifeTime, float lifetime, bool particleOverrideSize)
    {
        this.damageInfo = damageInfo;
        this.particle = particle;
        this.position = position;
        this.rotation = rotation;
        this.size = size;
        this.indicatorDuration = indicatorDuration;
        this.damageStartDelay = damageStartDelay;
        this.damageDuration = damageDuration;
        this.particleLifeTime = particleLifeTime;
        this.lifetime = lifetime;
        this.particleOverrideSize = particleOverrideSize;
    }
}

/// <summary>Describes a sphere of damage and its particle effect, which appear once the ground indicator has filled.</summary>
public record struct DamageObjectSphereInfo
{
    public float indicatorDuration;
    public ObjectTemplate? particle;
    public DamageInfo damageInfo;
    public Vector3 position;
    public float radius;
    public float lifetime;
    public float damageStartDelay;
    public float damageDuration;
    public float particleLifeTime;
    public bool particleOverrideSize;

    public DamageObjectSphereInfo(DamageInfo damageInfo, ObjectTemplate? particle, Vector3 position, float radius, float indicatorDuration,
        float damageStartDelay, float damageDuration, float particleLifeTime, float lifetime, bool particleOverrideSize)
    {
        this.damageInfo = damageInfo;
        this.particle = particle;
        this.position = position;
        this.radius = radius;
        this.indicatorDuration = indicatorDuration;
        this.damageStartDelay = damageStartDelay;
        this.damageDuration = damageDuration;
        this.particleLifeTime = particleLifeTime;
        this.lifetime = lifetime;
        this.particleOverrideSize = particleOverrideSize;
    }
}

/// <summary>A pooled particle effect with a damage area.</summary>
public sealed class DamageObject : Component
{
    public required AutoStopParticleAndHide autoStopParticle { get; init; }
    public required AreaDamage areaDamage { get; init; }

    public static SceneObject Build()
    {
        var o = new SceneObject("DamageObject");
        var stop = o.Add(new AutoStopParticleAndHide());
        var area = o.Add(new AreaDamage());
        o.Add(new DamageObject { autoStopParticle = stop, areaDamage = area });
        return o;
    }

    public void StartAreaEffect(DamageObjectAreaInfo info)
    {
        SetUpParticle(info.particle, info.particleOverrideSize ? info.size : null);
        autoStopParticle.SetUpLifeTime(info.lifetime, info.particleLifeTime);
        areaDamage.StartAreaDamage(info.damageInfo, info.position, info.rotation, info.damageStartDelay, info.damageDuration, info.size, null);
    }

    public void StartSphereEffect(DamageObjectSphereInfo info)
    {
        SetUpParticle(info.particle, info.particleOverrideSize ? new Vector3(2 * info.radius) : null);
        autoStopParticle.SetUpLifeTime(info.lifetime, info.particleLifeTime);
        areaDamage.StartSphereDamage(info.damageInfo, info.position, info.damageStartDelay, info.damageDuration, info.radius, null);
    }

    /// <summary>Creates the particle effect on first use. The pooled object keeps it afterwards.</summary>
    void SetUpParticle(ObjectTemplate? template, Vector3? size)
    {
        if (autoStopParticle.particle != null || template == null) return;
        var particle = template.Create();
        if (size is { } scale) particle.LocalScale = scale;
        Object.Add(particle);
        autoStopParticle.SetParticle(particle);
    }
}

/// <summary>Shows ground indicators and spawns the damage objects that follow them.</summary>
public sealed class DamageObjectManager : Component
{
    const float Height = 0.15f;

    static readonly ObjectTemplate damageObject = new("DamageObject", DamageObject.Build);

    readonly Dictionary<int, List<SceneObject>> damageObjectPool = [];

    public ObjectTemplate indicatorArrow { get; init; } = IndicatorTemplates.Arrow;
    public ObjectTemplate indicatorArea { get; init; } = IndicatorTemplates.Area;
    public ObjectTemplate indicatorCircle { get; init; } = IndicatorTemplates.Circle;
    public ObjectTemplate particle { get; init; } = EffectTemplates.Playing("fire_cloud");

    public void StartAreaIndicator(Vector3 position, Quaternion rotation, Vector3 size, float duration) =>
        StartLineIndicator(indicatorArea, position, rotation, size, duration);

    public void StartArrowIndicator(Vector3 position, Quaternion rotation, Vector3 size, float duration) =>
        StartLineIndicator(indicatorArrow, position, rotation, size, duration);

    public void StartSphereIndicator(Vector3 position, float radius, float duration)
    {
        var circle = Tools.UseObjectPooling(damageObjectPool, indicatorCircle)!.Require<IndicatorCircle>();
        circle.Object.Position = position with { Y = Height };
        circle.Radius = radius;
        Run(Fill(circle.Object, fill => circle.FillProgress = fill, duration));
    }

    public void StartAreaDamage(DamageObjectAreaInfo info) => Run(Place(info));
    public void StartSphereDamage(DamageObjectSphereInfo info) => Run(Place(info));

    public void StartAreaIndicatorAndDamage(DamageObjectAreaInfo info)
    {
        StartAreaIndicator(info.position, info.rotation, info.size, info.indicatorDuration);
        StartAreaDamage(info);
    }

    public void StartSphereIndicatorAndDamage(DamageObjectSphereInfo info)
    {
        StartSphereIndicator(info.position, info.radius, info.indicatorDuration);
        StartSphereDamage(info);
    }

    /// <summary>Plays a sample indicator and damage area with an empty hit, for testing.</summary>
    public void TestSystem() => StartAreaIndicatorAndDamage(new(new DamageInfo(), particle, Object.Position, Object.Rotation, new(2, 1, 10),
        indicatorDuration: 2, damageStartDelay: 0.1f, damageDuration: 7.2f, particleLifeTime: 7, lifetime: 8, particleOverrideSize: false));

    void StartLineIndicator(ObjectTemplate template, Vector3 position, Quaternion rotation, Vector3 size, float duration)
    {
        var line = Tools.UseObjectPooling(damageObjectPool, template)!.Require<LineIndicator>();
        line.Object.Position = position with { Y = Height };
        line.Object.Rotation = rotation;
        line.Width = size.X;
        line.Length = size.Z;
        Run(Fill(line.Object, fill => line.FillProgress = fill, duration));
    }

    IEnumerator<Wait> Fill(SceneObject indicator, Action<float> setFill, float duration)
    {
        setFill(0);
        indicator.Active = true;
        for (float elapsed = 0; elapsed < duration;)
        {
            yield return Wait.Frame;
            elapsed += Time.Delta;
            setFill(elapsed / duration);
        }

        yield return Wait.Seconds(1);
        indicator.Active = false;
    }

    IEnumerator<Wait> Place(DamageObjectAreaInfo info)
    {
        yield return Wait.Seconds(info.indicatorDuration);
        Take(info.particle, info.position, info.rotation, info.lifetime, info.particleLifeTime).StartAreaEffect(info);
    }

    IEnumerator<Wait> Place(DamageObjectSphereInfo info)
    {
        yield return Wait.Seconds(info.indicatorDuration);
        Take(info.particle, info.position, Quaternion.Identity, info.lifetime, info.particleLifeTime).StartSphereEffect(info);
    }

    /// <summary>Takes a damage object from the pool of this particle template and activates it.</summary>
    DamageObject Take(ObjectTemplate? particle, Vector3 position, Quaternion rotation, float lifetime, float particleLifeTime)
    {
        var o = Tools.UseObjectPooling(damageObjectPool, damageObject, particle?.InstanceId ?? 0)!;
        o.Position = position;
        o.Rotation = rotation;
        o.Require<AutoStopParticleAndHide>().SetUpLifeTime(lifetime, particleLifeTime);
        o.Active = true;
        return o.Require<DamageObject>();
    }
}
