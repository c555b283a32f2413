/*
 * Bursts at the start target, then sends glowing trails one after another to the end target.
 * ActiveExpVFX is the entry point: it activates the object, builds the parts on its first call,
 * restarts the burst and runs SendSouls. That routine places the trails first and launches them
 * afterwards in the same order.
 */
namespace Kelvara.Presentation;

/// <summary>A fallen boss bursts, and its soul flies in twelve trails to where the next one rises.</summary>
public sealed class VFX_BossReSpawn : Component
{
    const int Trails = 12;

    public static readonly ObjectTemplate Template = new(nameof(VFX_BossReSpawn), Build);

    static readonly Wait step = Wait.Seconds(0.1f);

    readonly ParabolicMovement[] trailList = new ParabolicMovement[Trails];
    SceneObject? bossBoomVFX;

    public float startSoulRadis { get; init; } = 5;
    public float parabolicDuration { get; init; } = 2;
    public Vector3 startOffset { get; init; } = new(0, 2, 0);

    static SceneObject Build()
    {
        var o = new SceneObject(nameof(VFX_BossReSpawn));
        o.Add(new VFX_BossReSpawn());
        o.Add(new AutoHide { lifetime = 6 });
        return o;
    }

    public void ActiveExpVFX(SceneObject startTarget, SceneObject endTarget)
    {
        Object.Active = true;
        // MakeParts also fills trailList, so it must run before SendSouls walks that array. Later
        // calls reuse the same parts.
        bossBoomVFX ??= MakeParts();
        // Switched off first, so that the activation below is a real change even if an earlier
        // call left the burst on.
        bossBoomVFX.Active = false;
        bossBoomVFX.Position = startTarget.Position;
        bossBoomVFX.Active = true;
        Run(SendSouls(startTarget.Position, endTarget));
    }

    SceneObject MakeParts()
    {
        for (int i = 0; i < Trails; i++)
        {
            var trail = new SceneObject("Soul") { Active = false, LocalScale = new(Effects.Random.Range(0.5f, 1)) };
            trail.Add(new Trail { Width = 0.5f, Seconds = 0.5f, Color = Color.Hex(0xff7a1a), Glow = 2.4f });
            trail.Add(new PointLight { Color = Color.Hex(0xff7a1a), Radius = 3, Intensity = 2 });
            trailList[i] = trail.Add(new ParabolicMovement());
            Object.Add(trail);
        }

        var burst = new SceneObject("Burst") { Active = false };
        burst.Add(new ParticleEffect("fire_burst"));
        Object.Add(burst);
        return burst;
    }

    IEnumerator<Wait> SendSouls(Vector3 from, SceneObject to)
    {
        Object.Position = from;
        foreach (var trail in trailList)
        {
            var arc = new Vector3(Effects.Random.Range(-10, 10), Effects.Random.Range(0, 10), Effects.Random.Range(-10, 10));
            var offset = Effects.Random.InUnitSphere() * startSoulRadis + startOffset;
            // The factor makes the flight last 0.6 to 2 seconds at the default duration.
            trail.Init(Object, to, arc, offset, Effects.Random.Range(0.3f, 1) * parabolicDuration);
            trail.SetupTransform();
            trail.Object.Active = true;
            yield return step;
        }

        // Placing takes twelve steps, about 1.2 seconds, so the first trail leaves after about 1.3
        // and the last after about 2.4.
        yield return step;
        foreach (var trail in trailList)
        {
            trail.StartMovement();
            yield return step;
        }
    }
}
