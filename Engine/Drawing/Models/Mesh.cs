using System.Runtime.InteropServices;

namespace Kelvara.Engine.Drawing;

/// <summary>One corner of a mesh, 28 bytes: what the file holds is what the graphics card reads.</summary>
[StructLayout(LayoutKind.Sequential)]
public record struct Vertex
{
    public const int Size = 28;

    public Vector3 Position;
    /// <summary>Signed bytes x y z, then the material: 0 solid, 127 lava.</summary>
    public uint Normal;
    /// <summary>Signed bytes x y z of the smooth normal along which the outline grows, then gloss.</summary>
    public uint Hull;
    /// <summary>Red, green, blue as on the screen, then glow.</summary>
    public uint Color;
    /// <summary>Two joints, the weight of the first, nothing.</summary>
    public uint Skin;
}

/// <summary>Triangles as they go to the graphics card. Never changes.</summary>
public sealed class MeshData(Vertex[] vertices, ushort[] indices)
{
    public Vertex[] Vertices => vertices;
    public ushort[] Indices => indices;
}

/// <summary>Puts directions and colours into the bytes of a <see cref="Vertex"/>.</summary>
public static class VertexPacking
{
    public static uint Direction(Vector3 n, float w = 0) => Signed(n.X) | Signed(n.Y) << 8 | Signed(n.Z) << 16 | Signed(w) << 24;
    public static uint Color(Vector3 c, float w) => Unsigned(c.X) | Unsigned(c.Y) << 8 | Unsigned(c.Z) << 16 | Unsigned(w) << 24;
    public static Vector3 Hex(uint rgb) => new Vector3(rgb >> 16 & 255, rgb >> 8 & 255, rgb & 255) / 255;

    static uint Signed(float v) => (byte)(sbyte)MathF.Round(Math.Clamp(v, -1, 1) * 127);
    static uint Unsigned(float v) => (uint)MathF.Round(Math.Clamp(v, 0, 1) * 255);
}
