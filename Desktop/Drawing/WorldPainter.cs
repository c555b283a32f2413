using Kelvara.Core;

namespace Kelvara.Desktop;

/// <summary>Fills the render queue with the visible chambers, models, indicators, lights, trails and particles of a world.</summary>
sealed class WorldPainter
{
    const int Streak = 10, Bolt = 11, TrailPiece = 12, FirstSign = 19, ContactShadow = 30, LavaEdge = 33;

    /// <summary>A model farther from the camera than this many times its scale is drawn with its coarse meshes.</summary>
    const float CoarseDistance = 13;
    const float ColoredOutlineWidth = 1.4f;

    /// <summary>The largest size of a flash, in metres. Effects scale with the range of their attack, but a flash must not hide the fight.</summary>
    const float LargestFlash = 2;

    /// <summary>Flat particles lie this high, just above the floor's stones, even if their effect plays in the air.</summary>
    const float GroundHeight = 0.07f;

    static readonly Vector3 shade = new(0.012f, 0.006f, 0.03f);
    static readonly Vector3 ground = new(0.42f, 0.48f, 0.52f);    // The ground tint keeps it darker than anything standing on it.

    static readonly Vector3 playerRing = Linear(Color.Hex(0x4fe0e8));

    readonly CoarseMeshes coarseMeshes = new();

    /// <summary>Whether to block until chamber meshes and coarse meshes are built. Otherwise they appear a few frames later.</summary>
    public bool WaitsForChambers { get; set; }

    public void Fill(RenderQueue queue, Drawables world, VisibleChambers chambers, in CameraView view, float time)
    {
        queue.Begin();
        // ORDER: the crusts cover the edges of the puddles beside them, and everything else on the ground covers both.
        AddLava(queue, world.Particles, view, LavaEdge);
        AddLava(queue, world.Particles, view, (int)ParticleKind.Lava);
        foreach (var chamber in chambers) Add(queue, chamber, view);
        foreach (var model in world.Models) if (model.Visible && model.Model != null && model.Fade < 1 && model.Dissolve < 1) Add(queue, model, world, view);
        foreach (var sign in world.Indicators) Add(queue, sign, view);
        if (world.Subject.Alive() is { ActiveInHierarchy: true } player) AddRing(queue, player.Position, view);
        foreach (var light in world.Lights) Add(queue, light, view, time);
        foreach (var trail in world.Trails) Add(queue, trail);
        AddParticles(queue, world.Particles, view, time);
    }

    static Vector3 Linear(Color c) => new(MathF.Pow(c.R, 2.2f), MathF.Pow(c.G, 2.2f), MathF.Pow(c.B, 2.2f));

    void Add(RenderQueue queue, ChamberView chamber, in CameraView camera)
    {
        var laid = chamber.Plan.Mesh;
        if ((!laid.IsCompleted && !WaitsForChambers) || laid.Result is not { } mesh) return;
        var place = chamber.Object.Position == default ? Matrix4x4.Identity : Matrix4x4.CreateTranslation(chamber.Object.Position);
        queue.Add(new(mesh.SeaMesh), place, new(Vector3.One, Rim: 0));
        foreach (var b in mesh.Blocks)
        {
            if (!camera.Sees(b.Middle + chamber.Object.Position, b.HalfSize, margin: b.IsWall ? 4 : 0)) continue;
            queue.Add(new(b.Mesh, Shadow: b.IsWall ? b.Mesh : null), place, new(ground, Rim: 0.2f, Fade: b.IsWall ? -1 : 0));
        }
    }

    static void Add(RenderQueue queue, PointLight light, in CameraView camera, float time)
    {
        var at = light.Object.DrawnPosition;
        float radius = light.Radius * light.Object.Scale.X;
        if (light.Intensity <= 0 || !camera.Sees(at, radius)) return;
        float flicker = 1 - light.Flicker + light.Flicker * MathF.Sin(time * 2.07f * MathF.Tau + at.X * 7) * MathF.Sin(time * 1.16f * MathF.Tau + at.Z);
        queue.Light(at, radius, Linear(light.Color) * (light.Intensity * flicker));
    }

    void Add(RenderQueue queue, ModelView view, Drawables world, in CameraView camera)
    {
        var o = view.Object;
        var model = view.Model!;
        float size = MathF.Max(o.Scale.X, MathF.Max(o.Scale.Y, o.Scale.Z)), reach = MathF.Max(model.Radius, model.Height) * size;
        bool isBody = model.Joints.Length > 0;
        // The culling radius includes the height, because the shadow of an off-screen model may still be visible.
        float height = model.Height * size;
        if (reach > 0 && !camera.Sees(o.Position + Vector3.UnitY * height / 2, reach + height / 2)) return;

        bool isFar = Vector3.Distance(o.Position, camera.Eye) > CoarseDistance * size;
        var meshes = isFar ? coarseMeshes.Of(model.Mesh, WaitsForChambers) : new(model.Mesh, model.Mesh, model.Mesh);
        if (!view.CastsShadow) meshes = meshes with { Shadow = null };
        if (view.Outline <= 0 || (view.IsWeapon && !world.OutlinesWeapons)) meshes = meshes with { Outline = null };
        var look = LookOf(view);
        if (!isBody)
        {
            queue.Add(meshes, view.Place, look);
            return;
        }
        var pose = queue.AddPosed(meshes, model.Joints.Length, look);
        if (pose.Length > 0) view.Pose(pose);
        if (!view.CastsShadow || view.IsWeapon || view.Dissolve >= 0.5f || view.Fade >= 0.5f) return;
        queue.Sprite(ContactShadow, o.DrawnPosition with { Y = 0.05f }, MathF.Max(0.55f, model.Radius) * 0.75f * size, shade, 0.75f);
    }

    static Look LookOf(ModelView view) => new()
    {
        Tint = new(view.Tint.R, view.Tint.G, view.Tint.B),
        Flash = Math.Clamp(view.Flash, 0, 1),
        Rim = view.Rim,
        Outline = view.Outline * (view.OutlineColor == null ? 1 : ColoredOutlineWidth),
        // Pure black would select the default outline colour.
        OutlineColor = view.OutlineColor is { } color ? Linear(color) + new Vector3(0.001f) : default,
        Fade = view.RevealsPlayer ? -1 : view.Fade,
        Dissolve = view.Dissolve,
        MainLamp = view.MainLamp,
        SecondLamp = view.SecondLamp,
    };

    static void Add(RenderQueue queue, GroundIndicator sign, in CameraView camera)
    {
        var o = sign.Object;
        Vector3 forward = o.Forward, at = o.DrawnPosition + Vector3.UnitY * 0.06f;
        float heading = MathF.Atan2(forward.X, forward.Z), size = sign.Radius * o.Scale.X, second = 0;
        switch (sign.Shape)
        {
            case SignShape.Ring: second = size * sign.Hole; break;
            case SignShape.Arc: second = sign.Angle * MathF.PI / 360; break;
            case SignShape.Strip or SignShape.Arrow or SignShape.Dash:
                second = sign.Width * o.Scale.X / 2;
                float back = sign.Shape == SignShape.Dash ? second : 0;
                size = (MathF.Max(back, sign.Length * o.Scale.Z) + back) / 2;
                at += new Vector3(MathF.Sin(heading), 0, MathF.Cos(heading)) * (size - back);
                break;
        }
        if (size <= 0 || sign.Alpha <= 0 || !camera.Sees(at, size + second)) return;
        var layer = sign.Color == GroundIndicator.Danger ? SpriteLayer.Danger : SpriteLayer.Ground;
        queue.Sprite(layer, FirstSign + (int)sign.Shape, at, size, Linear(sign.Color), sign.Alpha, new(heading, sign.Fill, second));
    }

    /// <summary>Draws the ring under the player that makes them easy to find in a crowd. It fades out when the camera is close.</summary>
    static void AddRing(RenderQueue queue, Vector3 player, in CameraView camera)
    {
        float alpha = Math.Clamp((Vector3.Distance(player, camera.Eye) - 16) / 8, 0, 0.9f);
        if (alpha <= 0) return;

        // The smoke layer puts the ring on top of the danger indicators.
        queue.Sprite(SpriteLayer.Smoke, FirstSign + (int)SignShape.Ring, player with { Y = 0.08f }, 1.05f, playerRing, alpha, new(0, 1, 0.87f));
    }

    static void Add(RenderQueue queue, Trail trail)
    {
        var points = trail.Points;
        var color = Linear(trail.Color) * trail.Glow;
        for (int i = 1; i < points.Count; i++)
        {
            float part = i / (float)points.Count;
            queue.Sprite(TrailPiece, points[i - 1].At, trail.Width * (0.3f + 0.7f * part) / 2, color, part * trail.Color.A, points[i].At - points[i - 1].At);
        }
    }

    static void AddLava(RenderQueue queue, ParticleSystem particles, in CameraView camera, int spriteKind)
    {
        foreach (ref readonly var puddle in particles.All.AsSpan(0, particles.Count))
        {
            if (puddle.From.Kind != ParticleKind.Lava || !camera.Sees(puddle.At, puddle.Size * 1.5f)) continue;
            queue.Sprite(spriteKind, puddle.At with { Y = GroundHeight }, puddle.Size, Vector3.One, puddle.From.Alpha, new(0, puddle.Age / puddle.Life, 0));
        }
    }

    static void AddParticles(RenderQueue queue, ParticleSystem particles, in CameraView camera, float time)
    {
        for (int i = 0; i < particles.Count; i++)
        {
            ref readonly var p = ref particles.All[i];
            var m = p.From;
            if (m.Kind == ParticleKind.Lava) continue;
            float age = p.Age / p.Life, size = p.Size * (1 + (m.Grow - 1) * (1 - (1 - age) * (1 - age)));
            if (m.Kind is ParticleKind.Star or ParticleKind.Glow) size = MathF.Min(size, LargestFlash);
            var at = p.Follows is { IsDestroyed: false } o ? o.DrawnPosition + p.At : p.At;
            bool isFlat = m.Kind >= ParticleKind.Rune;
            if (isFlat) at.Y = m.High == default ? GroundHeight : MathF.Max(at.Y, GroundHeight);
            if (!camera.Sees(at, size * 1.5f + 1)) continue;
            float x = age * (m.Colors.Length - 1);
            int c = Math.Min((int)x, Math.Max(0, m.Colors.Length - 2));
            var color = (m.Colors.Length == 1 ? m.Colors[0] : Vector3.Lerp(m.Colors[c], m.Colors[c + 1], x - c)) * m.Glow * p.Tint;
            float alpha = m.Alpha + (m.AlphaEnd - m.Alpha) * age * age;
            if (m.For > 0 && isFlat) alpha *= MathF.Min(1, age * 8);
            if (m.Kind is ParticleKind.Emblem or ParticleKind.Sigil) alpha = m.Alpha * MathF.Min(1, MathF.Min(p.Age * 12, (p.Life - p.Age) * 4));
            if (m.Kind == ParticleKind.Streak) queue.Sprite(Streak, at - p.Velocity * m.Length, size, color, alpha, p.Velocity * m.Length);
            else queue.Sprite((int)m.Kind, at, size, color, alpha, new(p.Turn, age, p.Seed));
        }
        foreach (var (at, radius, color) in particles.Lights) if (camera.Sees(at, radius)) queue.Light(at, radius, color);
        foreach (var bolt in particles.Bolts) AddLightning(queue, bolt.Points, bolt.Color, MathF.Min(1, (1 - bolt.Age / bolt.Life) * 1.6f), bolt.Width, time);
    }

    /// <summary>Returns a pseudo-random number between -1 and 1 and advances the seed.</summary>
    static float Jitter(ref int seed) => MathF.Sin(seed++ % 4096 * 12.9898f) * 43758.5f % 1;

    // Draws each segment of a lightning bolt as a zigzag with side sparks. The shape changes 24 times a second.
    static void AddLightning(RenderQueue queue, Vector3[] points, Vector3 color, float alpha, float width, float time)
    {
        int step = (int)(time * 24);
        for (int i = 0; i + 1 < points.Length; i++)
        {
            Vector3 start = points[i], end = points[i + 1], from = start, way = end - start;
            var side = Vector3.Normalize(Vector3.Cross(way, Vector3.UnitY) + new Vector3(1e-6f));
            int seed = step * 977 + i * 131;
            int pieces = Math.Max(3, (int)(way.Length() / 0.55f));
            for (int k = 1; k <= pieces; k++)
            {
                float off = k == pieces ? 0 : 0.3f;
                var to = start + way * (k / (float)pieces) + side * (Jitter(ref seed) * off) + Vector3.UnitY * ((0.2f + Jitter(ref seed) / 2) * off * 1.4f);
                queue.Sprite(Bolt, from, width * (1.6f - 0.7f * i / points.Length), color, alpha, to - from);
                if (k % 3 == 1) queue.Sprite(Bolt, from, width * 0.5f, color, alpha * 0.7f, side * (Jitter(ref seed) * 0.8f) + way / pieces * 0.8f);
                from = to;
            }
            queue.Sprite((int)ParticleKind.Glow, end, 1.1f, color, alpha * 0.6f);
            queue.Light(end, 4, color * 1.6f * alpha);
        }
    }
}
