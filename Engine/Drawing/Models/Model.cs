using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using System.Text;

namespace Kelvara.Engine.Drawing;

/// <summary>An animation clip: a range of a model's frames at 30 per second, including both the first and the last.</summary>
public readonly record struct Clip(string Name, float Seconds, int First, int Count);

/// <summary>A mesh with its joints and animation clips, baked as skin matrices.
/// Coordinates are in game space: x right, y up, z forward, in metres.</summary>
public sealed class Model
{
    const uint Magic = 0x314c444d;      // "MDL1"

    static readonly ConcurrentDictionary<string, Model?> known = new(StringComparer.Ordinal)
    {
        ["cube"] = Solid("cube", round: false),
        ["sphere"] = Solid("sphere", round: true),
    };

    public required string Name { get; init; }
    public required MeshData Mesh { get; init; }
    public float Height { get; init; }
    public float Radius { get; init; }
    public string[] Joints { get; init; } = [];
    /// <summary>Each joint's transform in the rest pose.</summary>
    public Matrix4x4[] Rest { get; init; } = [];
    /// <summary>How far the mesh reaches along each joint, in metres, or 0 if nothing hangs on the joint.</summary>
    public float[] Reach => field ??= MeasureReach();
    public Clip[] Clips { get; init; } = [];
    /// <summary>The skin matrices, ordered by frame and then by joint. Each is the three rows of a 3 x 4 matrix.</summary>
    public Vector4[] Frames { get; init; } = [];

    /// <summary>Returns the model from Content/models, loading it on first use. If it is missing, logs one warning and returns null. "cube" and
    /// "sphere" are built in.</summary>
    public static Model? Find(string name) => known.GetOrAdd(name, static n =>
    {
        string file = Path.Combine(ContentFolder.Path, "models", n + ".mdl");
        try { return Read(n, File.ReadAllBytes(file)); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException or ArgumentException)
        {
            Log.Warning($"[Model] No model '{n}': {e.Message}");
            return null;
        }
    });

    public int Joint(string name) => Array.IndexOf(Joints, name);
    public int Clip(string name) => Array.FindIndex(Clips, c => c.Name == name);

    float[] MeasureReach()
    {
        var reach = new float[Joints.Length];
        foreach (var vertex in Mesh.Vertices)
        {
            uint joint = (vertex.Skin >> 16 & 255) >= 128 ? vertex.Skin & 255 : vertex.Skin >> 8 & 255;
            if (joint >= reach.Length) continue;
            var rest = Rest[joint];
            reach[joint] = MathF.Max(reach[joint], Vector3.Dot(vertex.Position - rest.Translation, new(rest.M21, rest.M22, rest.M23)));
        }
        return reach;
    }

    static Model Solid(string name, bool round) => new() { Name = name, Mesh = MeshBuilder.Solid(round), Height = 1, Radius = 0.5f };

    public static Model Read(string name, byte[] file)
    {
        int at = 0;
        if (file.Length < 32 || One<uint>() != Magic) throw new InvalidDataException("this is no model file.");
        int vertices = One<int>(), indices = One<int>(), joints = One<int>(), clips = One<int>(), frames = One<int>();
        float height = One<float>(), radius = One<float>();
        var mesh = new MeshData(Many<Vertex>(vertices), Many<ushort>(indices));
        var names = new string[joints];
        for (int i = 0; i < joints; i++) names[i] = Text();
        var rest = Many<Matrix4x4>(joints);
        var list = new Clip[clips];
        for (int i = 0; i < clips; i++) list[i] = new(Text(), One<float>(), One<int>(), One<int>());
        var halves = MemoryMarshal.Cast<byte, Half>(file.AsSpan(at));
        var poses = new Vector4[frames * joints * 3];
        var to = MemoryMarshal.Cast<Vector4, float>(poses.AsSpan());
        if (halves.Length < to.Length) throw new InvalidDataException("the file is cut off.");
        for (int i = 0; i < to.Length; i++) to[i] = (float)halves[i];
        return new() { Name = name, Mesh = mesh, Height = height, Radius = radius, Joints = names, Rest = rest, Clips = list, Frames = poses };

        T One<T>() where T : unmanaged => Many<T>(1)[0];

        T[] Many<T>(int count) where T : unmanaged
        {
            int bytes = count * Marshal.SizeOf<T>();
            if (count < 0 || bytes > file.Length - at) throw new InvalidDataException("the file is cut off.");
            at += bytes;
            return MemoryMarshal.Cast<byte, T>(file.AsSpan(at - bytes, bytes)).ToArray();
        }

        string Text() => Encoding.UTF8.GetString(Many<byte>(One<byte>()));
    }
}
