namespace Kelvara.Engine.Ui;

/// <summary>A burst of small pictures on the canvas.</summary>
public sealed class UiParticles(Sprite sprite, int count) : Element
{
    struct Particle
    {
        public Vector2 At, Speed;
        public float Left, Turn;
    }

    readonly Particle[] particles = new Particle[count];

    public Color Color { get; set; } = Color.White;
    public Color EndColor { get; set; } = Color.White.Fade(0);
    public float Seconds { get; set; } = 0.5f;
    /// <summary>The initial outward speed in canvas units per second.</summary>
    public float Speed { get; set; } = 160;
    public float Gravity { get; set; }
    public Vector2 ParticleSize { get; set; } = new(12, 12);
    public Vector2 SizeMultiplier { get; set; } = Vector2.One;
    public bool IsPlaying { get; private set; }

    public void Play()
    {
        IsPlaying = true;
        for (int i = 0; i < particles.Length; i++)
        {
            float angle = (i + Effects.Random.Range(0, 0.8f)) / particles.Length * MathF.Tau;
            var (sin, cos) = MathF.SinCos(angle);
            particles[i] = new()
            {
                Speed = new Vector2(cos, sin) * Speed * Effects.Random.Range(0.4f, 1),
                Left = Effects.Random.Range(0.6f, 1) * Seconds,
                Turn = angle,
            };
        }
    }

    protected override void OnFrame()
    {
        if (!IsPlaying) return;
        IsPlaying = false;
        float dt = Time.RealDelta;
        foreach (ref var p in particles.AsSpan())
        {
            p.Left -= dt;
            p.At += p.Speed * dt;
            p.Speed = p.Speed * MathF.Exp(-4 * dt) - new Vector2(0, Gravity * dt);
            IsPlaying |= p.Left > 0;
        }
    }

    protected override void Paint(Painter p, in Matrix3x2 m, float alpha)
    {
        if (!IsPlaying) return;
        var size = ParticleSize * SizeMultiplier;
        foreach (ref readonly var one in particles.AsSpan())
        {
            if (one.Left <= 0) continue;
            Color color = Vector4.Lerp(EndColor, Color, one.Left / Seconds);
            p.Image(
                sprite,
                Matrix3x2.CreateTranslation(-size / 2) * Matrix3x2.CreateRotation(one.Turn) * Matrix3x2.CreateTranslation(one.At + Size / 2) * m,
                size,
                color.Pack(alpha));
        }
    }
}
