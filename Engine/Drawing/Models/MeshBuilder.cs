namespace Kelvara.Engine.Drawing;

/// <summary>Builds flat-shaded meshes at run time. Polygon corners run counter-clockwise as seen from the front.</summary>
public sealed class MeshBuilder
{
    const uint Rigid = 255 << 16;

    readonly List<Vertex> vertices = [];
    readonly List<ushort> indices = [];

    public int Triangles => indices.Count / 3;

    public void Polygon(ReadOnlySpan<Vector3> corners, Func<int, (Vector3 Color, float Glow)> paint, float material = 0)
    {
        var normal = Vector3.Zero;
        for (int i = 1; i + 1 < corners.Length; i++) normal += Vector3.Cross(corners[i + 1] - corners[0], corners[i] - corners[0]);
        if (normal.LengthSquared() < 1e-10f) return;
        uint direction = VertexPacking.Direction(Vector3.Normalize(normal), material);
        int first = vertices.Count;
        for (int i = 0; i < corners.Length; i++)
        {
            var (color, glow) = paint(i);
            vertices.Add(new()
            {
                Position = corners[i],
                Normal = direction,
                Hull = direction & 0xffffff,
                Color = VertexPacking.Color(color, glow),
                Skin = Rigid,
            });
        }
        for (int i = 1; i + 1 < corners.Length; i++)
        {
            indices.Add((ushort)first);
            indices.Add((ushort)(first + i));
            indices.Add((ushort)(first + i + 1));
        }
    }

    public void Polygon(ReadOnlySpan<Vector3> corners, Vector3 color, float glow = 0, float material = 0) => Polygon(corners, _ => (color, glow), material);

    public MeshData Build() =>
        vertices.Count <= 65536 ? new([.. vertices], [.. indices]) : throw new InvalidOperationException("A mesh holds 65,536 corners: split it.");

    /// <summary>Builds a smooth sphere of diameter 1 or a unit cube, centred on the origin.</summary>
    internal static MeshData Solid(bool round)
    {
        var b = new MeshBuilder();
        int steps = round ? 10 : 1;
        Vector3[] faces = [Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitX, -Vector3.UnitY, -Vector3.UnitZ];
        foreach (var up in faces)
        {
            var side = new Vector3(up.Y, up.Z, up.X);
            var ahead = Vector3.Cross(side, up);
            for (int i = 0; i < steps; i++)
            {
                for (int j = 0; j < steps; j++) b.Polygon([At(i, j), At(i + 1, j), At(i + 1, j + 1), At(i, j + 1)], Vector3.One);
            }

            Vector3 At(int i, int j)
            {
                var p = up + side * (2f * i / steps - 1) + ahead * (2f * j / steps - 1);
                return (round ? Vector3.Normalize(p) : p) / 2;
            }
        }
        if (!round) return b.Build();
        var smooth = b.vertices.Select(v => v with { Normal = VertexPacking.Direction(v.Position * 2), Hull = VertexPacking.Direction(v.Position * 2) });
        return new([.. smooth], [.. b.indices]);
    }
}
