namespace Kelvara.Engine.Drawing;

/// <summary>Simulates all particles of a world. It draws nothing itself: the renderer steps it and reads the result.</summary>
public sealed class ParticleSystem
{
    /// <summary>The playback state of one running effect.</summary>
    internal sealed class Emission
    {
        public EffectData? Data;
        public float[] Owed = [];
        public float Age = -1;
        /// <summary>Incremented on each reset. Particles from an earlier round are removed.</summary>
        public int Round;

        public void Reset()
        {
            Rewind();
            Round++;
        }

        /// <summary>Makes it ready to start again. The particles that it has emitted live on.</summary>
        public void Rewind()
        {
            Age = -1;
            Data = null;
        }

        public void Start(EffectData data)
        {
            Data = data;
            if (Owed.Length < data.Emitters.Count) Owed = new float[data.Emitters.Count]; else Array.Clear(Owed);
        }
    }

    internal struct Particle
    {
        public Vector3 At, Velocity, Tint;
        public float Age, Life, Size, Turn, Seed;
        public EffectData.Emitter From;
        public Emission? Source;
        public SceneObject? Follows;
        public int Round;
    }

    sealed class OneShot { public EffectData Data = null!; public Vector3 At; public float Angle, Scale; public Emission Emission = new(); }

    readonly record struct Place(Vector3 At, float Angle, float Scale, float Spread, float Lifetime, Vector3 Tint);

    /// <summary>The speed, in turns per second, at which the spawn point of a continuous ring emitter circles the ring.</summary>
    const float RingTurnsASecond = 1.618f;

    /// <summary>Enough for a late horde, so that the array does not grow during a fight.</summary>
    const int FirstCapacity = 16384;

    readonly Rng random = new(5);
    readonly List<OneShot> bursts = [];
    readonly Stack<OneShot> spareBursts = [];
    internal Particle[] All = [];
    internal readonly List<(Vector3 At, float Radius, Vector3 Color)> Lights = [];
    internal readonly List<(Vector3[] Points, Vector3 Color, float Age, float Life, float Width)> Bolts = [];

    public int Count { get; private set; }

    internal void Burst(string effect, Vector3 at, Vector3 ahead, float scale)
    {
        // Without a renderer nothing empties this list, so its size is capped.
        if (bursts.Count >= 1000 || EffectData.Find(effect) is not { } data) return;
        var burst = spareBursts.TryPop(out var ended) ? ended : new();
        burst.Data = data;
        burst.At = at;
        burst.Angle = MathF.Atan2(ahead.X, ahead.Z);
        burst.Scale = scale;
        bursts.Add(burst);
    }

    /// <summary>Adds a lightning bolt through the points. The colour is linear.</summary>
    public void Lightning(ReadOnlySpan<Vector3> points, Vector3 color, float seconds = 0.25f, float width = 0.16f)
    {
        if (Bolts.Count < 100) Bolts.Add((points.ToArray(), color, 0, seconds, width));
    }

    public void Step(Drawables world, float seconds)
    {
        Lights.Clear();
        foreach (var e in world.Effects) Emit(e);
        for (int i = bursts.Count - 1; i >= 0; i--)
        {
            var b = bursts[i];
            if (b.Emission.Data == null) b.Emission.Start(b.Data);
            float age = b.Emission.Age < 0 ? 0 : b.Emission.Age + seconds;
            Emit(b.Emission, age, emits: true, new(b.At, b.Angle, b.Scale, 1, 1, Vector3.One), null);
            if (age <= MathF.Max(b.Data.Duration, b.Data.LightSeconds)) continue;
            bursts.RemoveAt(i);
            b.Emission.Rewind();
            spareBursts.Push(b);
        }
        Move(seconds);
        foreach (var t in world.Trails) Extend(t);
        for (int i = Bolts.Count - 1; i >= 0; i--)
        {
            var b = Bolts[i];
            b.Age += seconds;
            if (b.Age > b.Life) Bolts.RemoveAt(i); else Bolts[i] = b;
        }
    }

    static void Extend(Trail t)
    {
        double now = t.Time.Now;
        var at = t.Object.DrawnPosition;
        int old = 0;
        while (old < t.Points.Count && now - t.Points[old].Born > t.Seconds) old++;
        t.Points.RemoveRange(0, old);
        if (t.Emitting && (t.Points.Count == 0 || Vector3.DistanceSquared(t.Points[^1].At, at) > 0.0025f)) t.Points.Add((at, now));
    }

    void Emit(ParticleEffect e)
    {
        if (EffectData.Find(e.Effect) is not { } data) return;
        if (e.IsPlaying && e.Emission.Data != data) e.Emission.Start(data);
        if (e.Emission.Data == null || e.Age < 0) return;
        var forward = e.Object.Forward;
        var tint = new Vector3(e.Tint.R, e.Tint.G, e.Tint.B);
        tint *= tint;    // Approximates the conversion from sRGB to linear.
        Emit(e.Emission, e.Age, e.IsPlaying, new(e.Object.DrawnPosition, MathF.Atan2(forward.X, forward.Z), e.Object.Scale.X, e.Spread, e.Lifetime, tint), e.Object);
    }

    void Emit(Emission emission, float age, bool emits, in Place place, SceneObject? owner)
    {
        var data = emission.Data!;
        float before = emission.Age;
        emission.Age = age;
        for (int k = 0; emits && k < data.Emitters.Count; k++)
        {
            var m = data.Emitters[k];
            if (age < m.Delay) continue;
            ref float owed = ref emission.Owed[k];
            if (m.For <= 0)
            {
                if (owed > 0) continue;
                owed = 1;
                int count = (int)MathF.Round(m.Count.Pick(random));
                for (int n = 0; n < count; n++) Spawn(emission, m, place, owner, ringAngle: MathF.Tau * n / count);
            }
            else if (age < m.Delay + m.For)
            {
                owed += m.Count.Pick(random) * MathF.Min(0.1f, age - MathF.Max(before, m.Delay));    // For continuous emitters, Count is per second.
                if (before < 0 && m.Follows) owed = MathF.Max(owed, 1);
                for (; owed >= 1; owed--) Spawn(emission, m, place, owner, ringAngle: age * RingTurnsASecond * MathF.Tau);
            }
        }
        if (age < data.LightSeconds && emits)
        {
            float k = data.LightSeconds > 1e6f ? 1 : 1 - age / data.LightSeconds;
            Lights.Add((place.At + Vector3.UnitY, data.LightRadius * place.Scale, data.Light * place.Tint * MathF.Min(1, k * 1.5f)));
        }
    }

    void Spawn(Emission source, EffectData.Emitter m, in Place place, SceneObject? owner, float ringAngle)
    {
        if (Count == All.Length) Array.Resize(ref All, Math.Max(FirstCapacity, Count * 2));
        float a = place.Angle + random.Range(-0.5f, 0.5f) * m.Arc * MathF.PI / 180, b = random.Range(0, MathF.Tau);
        if (m.Ring > 0) a = ringAngle;
        float spread = MathF.Sqrt(random.Range(0f, 1f)) * m.Spread * place.Scale * place.Spread;
        Vector3 outward = new(MathF.Sin(a), 0, MathF.Cos(a)), ahead = new(MathF.Sin(place.Angle), 0, MathF.Cos(place.Angle));
        var offset = new Vector3(MathF.Sin(b) * spread, m.High.Pick(random) * place.Scale, MathF.Cos(b) * spread);
        offset += outward * (m.Ring * place.Scale);
        bool follows = m.Follows && owner != null;
        All[Count++] = new()
        {
            At = follows ? offset : place.At + offset,
            Velocity = (outward * m.Speed.Pick(random) + ahead * m.Ahead.Pick(random) + Vector3.UnitY * m.Up.Pick(random)) * place.Scale,
            Life = m.Life.Pick(random) * place.Lifetime,
            Size = m.Size.Pick(random) * place.Scale,
            Turn = m.Kind switch
            {
                ParticleKind.Emblem => 0,
                ParticleKind.Sigil => m.Ring > 0 ? a : 0,
                >= ParticleKind.Rune => place.Angle,
                _ => random.Range(0f, m.Kind == ParticleKind.Star ? 1 : MathF.Tau),
            },
            Seed = m.Kind is ParticleKind.Emblem or ParticleKind.Sigil ? (int)m.Shape : random.Range(0f, 1f),
            Tint = place.Tint,
            From = m,
            Source = source,
            Round = source.Round,
            Follows = follows ? owner : null,
        };
    }

    static void Orbit(ref Particle particle, float angle)
    {
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle);
        particle.At = Vector3.Transform(particle.At, turn);
        particle.Velocity = Vector3.Transform(particle.Velocity, turn);
        if (particle.From.Kind == ParticleKind.Sigil) particle.Turn += angle;
    }

    void Move(float seconds)
    {
        for (int i = 0; i < Count; i++)
        {
            ref var p = ref All[i];
            p.Age += seconds;
            if (p.Age >= p.Life || p.Source!.Round != p.Round)
            {
                p = All[--Count];
                All[Count] = default;
                i--;
                continue;
            }
            var m = p.From;
            p.Velocity.Y -= m.Gravity * seconds;
            if (m.Drag > 0) p.Velocity *= MathF.Exp(-m.Drag * seconds);
            p.At += p.Velocity * seconds;
            p.Turn += m.Spin * seconds;
            if (m.Orbit != 0 && p.Follows != null) Orbit(ref p, m.Orbit * seconds);
            if (p.At.Y < 0.05f && m.Gravity > 0)
            {
                p.At.Y = 0.05f;
                p.Velocity = new(p.Velocity.X * 0.5f, -p.Velocity.Y * 0.35f, p.Velocity.Z * 0.5f);
            }
        }
    }
}
