using Kelvara.Core;

namespace Kelvara.Presentation;

/// <summary>The visuals of the spirits that the staff lobs at enemies. They deal no damage themselves.</summary>
public sealed class W011A6SkillVFX : Component
{
    const int Most = 10;
    static readonly Vector3 muzzle = new(0, 3.2f, 0), arc = new(0, 6, 0);

    readonly List<SceneObject> bullet = [];

    /// <summary>The spirit's template. It must have a <see cref="ParabolicMovement"/>.</summary>
    public required ObjectTemplate bulletObj { get; init; }

    /// <summary>The name of the effect that plays on impact.</summary>
    public required string explosion { get; init; }

    protected override void OnCreate()
    {
        for (int i = 0; i < Most; i++)
        {
            var copy = bulletObj.Create();
            copy.Active = false;
            Object.Add(copy);
            bullet.Add(copy);
        }
    }

    /// <summary>Launches a spirit. Does nothing if all ten are already in flight.</summary>
    public void ActiveBullet(SceneObject start, SceneObject target, float time)
    {
        if (Tools.GetPooledObjectSelf(bullet) is not { } spirit) return;
        spirit.Active = true;
        var flight = spirit.Require<ParabolicMovement>();
        flight.Init(start, target, arc, muzzle, time);
        flight.SetupTransform();
        flight.StartMovement();
        After(time, () => Burst(spirit));
    }

    void Burst(SceneObject spirit)
    {
        World.Single<Drawables>().Burst(explosion, spirit.Position);
        spirit.Active = false;
    }
}

/// <summary>The visuals of the ward runes: stones that circle on the edge of the weapon's area, and a pulse for each attack.</summary>
public sealed class W15SkillVFX : Component
{
    const float DegreesPerSecond = 70, StoneHeight = 0.9f, StoneScale = 1.5f, FlareScale = 0.45f, FlareSeconds = 0.3f, Widening = 4;

    float radius, seenRadius, turn, flare;

    /// <summary>The ring at the area's edge. At scale 1 its radius is 1.</summary>
    public required SceneObject main { get; init; }
    public required IReadOnlyList<SceneObject> stones { get; init; }
    public required ParticleEffect A0 { get; init; }
    public required ParticleEffect A4 { get; init; }
    public required ParticleEffect A5 { get; init; }
    public required ParticleEffect A6 { get; init; }
    public required ParticleEffect A7 { get; init; }

    public void SetSize(float radius)
    {
        this.radius = radius;
        A0.Object.LocalScale = A4.Object.LocalScale = new(radius);
    }

    public void PlayW015A0() => Play(A0, "A00Aug");
    public void PlayW015A4() => Play(A4, "A04Aug");
    public void PlayW015A5() => Play(A5, "A05Aug");
    public void PlayW015A6() => Play(A6, "A06Aug");
    public void PlayW015A7() => Play(A7, "A07Aug");

    void Play(ParticleEffect particle, string cue)
    {
        flare = 1;
        particle.Restart();
        ActionManager.OnAttackAugmentString?.Invoke(cue, particle.Object);
    }

    protected override void OnFrame()
    {
        seenRadius = Maths.MoveTowards(seenRadius, radius, MathF.Max(1, radius) * Widening * Time.Delta);
        main.LocalScale = new(seenRadius);
        turn += DegreesPerSecond * Time.Delta;
        flare = MathF.Max(0, flare - Time.Delta / FlareSeconds);
        for (int i = 0; i < stones.Count; i++)
        {
            float angle = turn + 360f / stones.Count * i;
            stones[i].LocalPosition = Maths.Forward(angle) * seenRadius + Vector3.UnitY * StoneHeight;
            stones[i].LocalRotation = Maths.Turn(angle);
            stones[i].LocalScale = new(StoneScale + FlareScale * flare);
        }
    }
}
