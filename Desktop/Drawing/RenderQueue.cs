namespace Kelvara.Desktop;

[Flags] enum Passes : byte { Scene = 1, Shadow = 2, Outline = 4 }

/// <summary>How one instance of a mesh looks. Fade: 0 solid, 1 gone, -1 opens a hole in front of the player.</summary>
readonly record struct Look(Vector3 Tint, float Flash = 0, float Rim = 0.3f, float Outline = 1, float Fade = 0, Vector3 OutlineColor = default, float Dissolve = 0);

/// <summary>All that is to be drawn in a frame. Instances are grouped by mesh: one draw for each mesh and pass, however many there are.
/// Nothing here touches the graphics card.</summary>
sealed class RenderQueue
{
    public const int MaxLights = 12;

    /// <summary>The instances of one mesh.</summary>
    public sealed class Batch(MeshData mesh, Passes passes)
    {
        public readonly MeshData Mesh = mesh;
        public readonly Passes Passes = passes;
        public Vector4[] Looks = new Vector4[LookSize * 8];
        public int Count, First, Idle;
    }

    const int LookSize = 3, SpriteSize = 3, Layers = 3, IdleFrames = 600;

    readonly Dictionary<(MeshData, Passes), Batch> byMesh = [];
    readonly List<(Vector3 At, float Radius, Vector3 Color)> lights = [];
    readonly Vector4[][] sprites = [new Vector4[SpriteSize * 256], new Vector4[SpriteSize * 2048], new Vector4[SpriteSize * 4096]];
    readonly int[] spriteCounts = new int[Layers];

    public FrameData Data { get; } = new();
    public List<Batch> Batches { get; } = [];
    public Vector4[] Lights { get; } = new Vector4[MaxLights * 2];
    public int LightCount { get; private set; }
    public int SpriteCount { get; private set; }
    public int FirstSprite { get; private set; }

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
            byMesh.Remove((b.Mesh, b.Passes));
        }
    }

    /// <summary>A rigid object.</summary>
    public void Add(MeshData mesh, Passes passes, in Matrix4x4 place, in Look look)
    {
        var to = AddPosed(mesh, passes, 1, look);
        if (to.Length > 0) FrameData.Write(to, place);
    }

    /// <summary>A posed one: the caller writes three texels a joint. Empty when the frame is full; then it is not drawn.</summary>
    public Span<Vector4> AddPosed(MeshData mesh, Passes passes, int joints, in Look look)
    {
        if (!byMesh.TryGetValue((mesh, passes), out var b))
        {
            byMesh[(mesh, passes)] = b = new(mesh, passes);
            Batches.Add(b);
        }
        if (!Data.HasRoom(joints * 3 + LookSize)) return default;
        var pose = Data.Take(joints * 3, out int first);
        int at = b.Count++ * LookSize;
        if (at + LookSize > b.Looks.Length) Array.Resize(ref b.Looks, b.Looks.Length * 2);
        b.Looks[at] = new(look.Tint, look.Flash);
        b.Looks[at + 1] = new(first, look.Rim, look.Outline, look.Fade);
        b.Looks[at + 2] = new(look.OutlineColor, look.Dissolve);
        return pose;
    }

    /// <summary>What is see-through, in three layers: on the ground (kind 20 and up), smoke, light. See sprite.fs for the kinds.</summary>
    public void Sprite(int kind, Vector3 at, float size, Vector3 color, float alpha, Vector3 axis = default)
    {
        int layer = kind >= 20 ? 0 : kind is 2 or 5 ? 1 : 2;
        ref var s = ref sprites[layer];
        int i = spriteCounts[layer]++ * SpriteSize;
        if (i + SpriteSize > s.Length) Array.Resize(ref s, s.Length * 2);
        s[i] = new(at, size);
        s[i + 1] = new(color, alpha);
        s[i + 2] = new(axis, kind);
    }

    public void Light(Vector3 at, float radius, Vector3 color) => lights.Add((at, radius, color));

    /// <summary>Puts everything behind the poses, ready for one upload, and keeps the lights nearest to the middle.</summary>
    public void Pack(Vector3 focus)
    {
        LightCount = Math.Min(lights.Count, MaxLights);
        for (int i = 0; i < LightCount; i++)
        {
            int best = i;
            for (int k = i + 1; k < lights.Count && lights.Count > MaxLights; k++) if (Distance(k) < Distance(best)) best = k;
            (lights[i], lights[best]) = (lights[best], lights[i]);
            Lights[i * 2] = new(lights[i].At, lights[i].Radius);
            Lights[i * 2 + 1] = new(lights[i].Color, 0);
        }
        foreach (var b in Batches)
        {
            if (b.Count > 0) b.Looks.AsSpan(0, b.Count * LookSize).CopyTo(Data.Take(b.Count * LookSize, out b.First));
        }
        SpriteCount = 0;
        FirstSprite = Data.Count;
        for (int layer = 0; layer < Layers; layer++)
        {
            int n = Math.Min(spriteCounts[layer], Data.Left / SpriteSize);
            sprites[layer].AsSpan(0, n * SpriteSize).CopyTo(Data.Take(n * SpriteSize, out _));
            SpriteCount += n;
        }

        float Distance(int i) => Vector3.Distance(lights[i].At, focus) - lights[i].Radius;
    }
}

/// <summary>All numbers of a frame (poses, looks, sprites), laid out as the texture they become: one upload each frame.</summary>
sealed class FrameData
{
    public const int Width = 1024, Height = 160;
    const int Reserve = 24 * 1024;      // for looks and sprites, which come last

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
