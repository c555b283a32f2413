namespace Kelvara.Desktop;

enum Pass { Scene, Outline, Shadow }

/// <summary>The layers of transparent sprites, in drawing order.</summary>
enum SpriteLayer { Ground, Danger, Smoke, Light }

/// <summary>The shader parameters of one mesh instance. Fade is 0 for opaque, 1 for invisible and -1 to cut a hole in front of the player.</summary>
readonly record struct Look(Vector3 Tint, float Flash = 0, float Rim = 0.3f, float Outline = 1, float Fade = 0,
    Vector3 OutlineColor = default, float Dissolve = 0)
{
    public ModelLamp MainLamp { get; init; }
    public ModelLamp SecondLamp { get; init; }
}

/// <summary>Collects everything to draw in one frame. Instances are batched by mesh, with one draw call for each mesh and pass. This class never
/// touches the graphics card.</summary>
sealed class RenderQueue
{
    public const int MaxLights = 12;

    /// <summary>The instances of one mesh.</summary>
    public sealed class Batch(MeshSet meshes)
    {
        public readonly MeshSet Meshes = meshes;
        public Vector4[] Looks = new Vector4[LookSize * 8];
        public int Count, First, Idle;
    }

    const int LookSize = 7, SpriteSize = 3, Layers = 4, IdleFrames = 3600;

    readonly Dictionary<MeshSet, Batch> byMesh = [];
    readonly List<(Vector3 At, float Radius, Vector3 Color)> lights = [];
    readonly Vector4[][] sprites =
    [
        new Vector4[SpriteSize * 2048],
        new Vector4[SpriteSize * 128],
        new Vector4[SpriteSize * 8192],
        new Vector4[SpriteSize * 16384],
    ];
    readonly int[] spriteCounts = new int[Layers], firstSprites = new int[Layers];

    public FrameData Data { get; } = new();
    public List<Batch> Batches { get; } = [];
    public Vector4[] Lights { get; } = new Vector4[MaxLights * 2];
    public int LightCount { get; private set; }
    public int SpriteCount { get; private set; }

    /// <summary>Returns the offset of a layer's sprites in the frame data and their count. Valid after <see cref="Pack"/>.</summary>
    public (int First, int Count) Sprites(SpriteLayer layer) => (firstSprites[(int)layer], spriteCounts[(int)layer]);

    public void Begin()
    {
        Data.Reset();
        lights.Clear();
        Array.Clear(spriteCounts);
        for (int i = Batches.Count - 1; i >= 0; i--)
        {
            var b = Batches[i];
            b.Idle = b.Count > 0 ? 0 : b.Idle + 1;
            b.Count = 0;
            if (b.Idle < IdleFrames) continue;
            Batches.RemoveAt(i);
            byMesh.Remove(b.Meshes);
        }
    }

    /// <summary>Adds an instance of a mesh that has no skeleton.</summary>
    public void Add(in MeshSet meshes, in Matrix4x4 place, in Look look)
    {
        var to = AddPosed(meshes, 1, look);
        if (to.Length > 0) FrameData.Write(to, place);
    }

    /// <summary>Adds a skinned instance and returns the span for its pose, three texels for each joint. When the frame data is full, the span is
    /// empty and the instance is not drawn.</summary>
    public Span<Vector4> AddPosed(in MeshSet meshes, int joints, in Look look)
    {
        if (!byMesh.TryGetValue(meshes, out var b))
        {
            byMesh[meshes] = b = new(meshes);
            Batches.Add(b);
        }
        if (!Data.HasRoom(joints * 3 + LookSize)) return default;
        var pose = Data.Take(joints * 3, out int first);
        int at = b.Count++ * LookSize;
        if (at + LookSize > b.Looks.Length) Array.Resize(ref b.Looks, b.Looks.Length * 2);
        b.Looks[at] = new(look.Tint, look.Flash);
        b.Looks[at + 1] = new(first, look.Rim, look.Outline, look.Fade);
        b.Looks[at + 2] = new(look.OutlineColor, look.Dissolve);
        b.Looks[at + 3] = new(look.MainLamp.Direction, look.MainLamp.Level);
        b.Looks[at + 4] = look.MainLamp.Color;
        b.Looks[at + 5] = new(look.SecondLamp.Direction, look.SecondLamp.Level);
        b.Looks[at + 6] = look.SecondLamp.Color;
        return pose;
    }

    /// <summary>Adds a transparent sprite to the layer that suits its kind. Kinds from 20 up lie on the ground; sprite.fs lists them all.</summary>
    public void Sprite(int kind, Vector3 at, float size, Vector3 color, float alpha, Vector3 axis = default) =>
        Sprite(kind >= 20 ? SpriteLayer.Ground : kind is 2 or 5 ? SpriteLayer.Smoke : SpriteLayer.Light, kind, at, size, color, alpha, axis);

    public void Sprite(SpriteLayer layer, int kind, Vector3 at, float size, Vector3 color, float alpha, Vector3 axis)
    {
        ref var s = ref sprites[(int)layer];
        int i = spriteCounts[(int)layer]++ * SpriteSize;
        if (i + SpriteSize > s.Length) Array.Resize(ref s, s.Length * 2);
        s[i] = new(at, size);
        s[i + 1] = new(color, alpha);
        s[i + 2] = new(axis, kind);
    }

    public void Light(Vector3 at, float radius, Vector3 color) => lights.Add((at, radius, color));

    /// <summary>Appends instance parameters and sprites to the poses for a single upload, and selects the lights nearest to the focus.</summary>
    public void Pack(Vector3 focus)
    {
        LightCount = Math.Min(lights.Count, MaxLights);
        for (int i = 0; i < LightCount; i++)
        {
            int best = i;
            for (int k = i + 1; k < lights.Count && lights.Count > MaxLights; k++) if (Distance(k) < Distance(best)) best = k;
            (lights[i], lights[best]) = (lights[best], lights[i]);
            var (at, radius, color) = lights[i];
            // PERF: the form in which lit.fs finds out soonest whether a light reaches a pixel.
            Lights[i * 2] = new(-2 * at, at.LengthSquared() - radius * radius);
            Lights[i * 2 + 1] = new(color, 1 / radius);
        }
        Lights.AsSpan(LightCount * 2).Clear();
        foreach (var b in Batches)
        {
            if (b.Count > 0) b.Looks.AsSpan(0, b.Count * LookSize).CopyTo(Data.Take(b.Count * LookSize, out b.First));
        }
        SpriteCount = 0;
        for (int layer = 0; layer < Layers; layer++)
        {
            int n = spriteCounts[layer] = Math.Min(spriteCounts[layer], Data.Left / SpriteSize);
            sprites[layer].AsSpan(0, n * SpriteSize).CopyTo(Data.Take(n * SpriteSize, out firstSprites[layer]));
            SpriteCount += n;
        }

        float Distance(int i) => Vector3.Distance(lights[i].At, focus) - lights[i].Radius;
    }
}

/// <summary>The poses, instance parameters and sprites of one frame, laid out as the data texture that is uploaded once per frame.</summary>
sealed class FrameData
{
    public const int Width = 1024, Height = 160;
    const int Reserve = 40 * 1024;    // Texels kept free for instance parameters and sprites, which are written last.

    readonly Vector4[] texels = new Vector4[Width * Height];

    public int Count { get; private set; }
    public int Left => texels.Length - Count;
    public ReadOnlySpan<Vector4> Texels => texels;

    public void Reset() => Count = 0;
    public bool HasRoom(int more) => Left - Reserve >= more;

    public Span<Vector4> Take(int n, out int first)
    {
        first = Count;
        Count += n;
        return texels.AsSpan(first, n);
    }

    public static void Write(Span<Vector4> to, in Matrix4x4 m)
    {
        to[0] = new(m.M11, m.M21, m.M31, m.M41);
        to[1] = new(m.M12, m.M22, m.M32, m.M42);
        to[2] = new(m.M13, m.M23, m.M33, m.M43);
    }
}
