using Kelvara.Presentation;

namespace Kelvara.Combat;

public enum PrimitiveType { Sphere, Cube }

/// <summary>Updates the scene's damage zones and pools their indicators, shapes and particle effects.</summary>
public sealed class DoDamageSingleton : Component
{
    static DoDamageSingleton? instance;

    readonly Dictionary<int, List<SceneObject>> pool = [];
    readonly Queue<SceneObject> _spherePool = [], _cubePool = [];
    readonly List<DoDamageInstance> _damageData = [];

    public static DoDamageSingleton? Instance => instance.Alive();

    public Color VisualMaterial { get; init; } = GroundIndicator.Danger;
    public int PlayerLayer { get; init; } = Layers.Mask(Layers.Player);
    public ObjectTemplate IndicatorAreaTemplate { get; init; } = IndicatorTemplates.Area;
    public ObjectTemplate IndicatorArrowTemplate { get; init; } = IndicatorTemplates.Arrow;
    public ObjectTemplate IndicatorCircleTemplate { get; init; } = IndicatorTemplates.Circle;

    public static SceneObject Build()
    {
        var runner = new SceneObject("DoDamageSingleton");
        runner.Add(new DoDamageSingleton());
        return runner;
    }

    /// <summary>Registers a zone for updates. Each zone calls this from its constructor.</summary>
    public void AddDamageInstance(DoDamageInstance doAreaDamageInstance) => _damageData.Add(doAreaDamageInstance);

    /// <summary>Ends all zones at once and removes their signs.</summary>
    public void CancelAll()
    {
        foreach (var zone in _damageData.ToArray()) zone.Cancel();
    }

    public SceneObject GetPrimitive(PrimitiveType type)
    {
        var idle = type == PrimitiveType.Sphere ? _spherePool : _cubePool;
        if (!idle.TryDequeue(out var shape))
        {
            shape = new SceneObject(type.ToString());
            shape.Add(new ModelView(type == PrimitiveType.Sphere ? "sphere" : "cube") { Tint = VisualMaterial, Fade = 0.6f, Outline = 0, CastsShadow = false });
            Object.Add(shape);
        }

        shape.Active = true;
        return shape;
    }

    public void ReturnPrimitive(ref SceneObject? obj, PrimitiveType type)
    {
        if (obj.IsAlive())
        {
            obj.Active = false;
            (type == PrimitiveType.Sphere ? _spherePool : _cubePool).Enqueue(obj);
        }

        obj = null;
    }

    /// <summary>Returns an inactive copy of the template from the pool.</summary>
    internal SceneObject Take(ObjectTemplate template)
    {
        var copy = Tools.UseObjectPooling(pool, template)!;
        if (copy.Parent != Object) copy.SetParent(Object, keepPlace: false);
        return copy;
    }

    /// <summary>Stops an object's particle effects and returns it to its pool once they have had time to fade.</summary>
    internal static void Release(SceneObject particle)
    {
        if (!particle.Active) return;
        var last = StopEffects(particle);

        // The timer runs on the particle, so it is cancelled if the particle is hidden and reused earlier.
        if (last != null) last.RunAndForget(HideWhenFaded(particle));
        else particle.Active = false;
    }

    /// <summary>Stops all effects on the object and below it, and returns the last of them.</summary>
    static ParticleEffect? StopEffects(SceneObject owner)
    {
        ParticleEffect? last = null;
        for (int i = 0; i < owner.Components.Count; i++)
        {
            if (owner.Components[i] is not ParticleEffect effect) continue;
            effect.Stop();
            last = effect;
        }

        foreach (var child in owner.ChildSpan) last = StopEffects(child) ?? last;
        return last;
    }

    static IEnumerator<Wait> HideWhenFaded(SceneObject particle)
    {
        yield return Wait.Seconds(3);
        particle.Active = false;
    }

    protected override void OnCreate()
    {
        if (Instance != null && Instance != this) Object.Destroy();
        else instance = this;
    }

    protected override void OnFrame()
    {
        for (int i = _damageData.Count - 1; i >= 0; i--)
        {
            var zone = _damageData[i];
            zone.Process();
            if (zone.IsDone) _damageData.Remove(zone);
        }
    }
}
