using System.Runtime.InteropServices;

namespace Kelvara.Engine.Drawing;

/// <summary>One mesh vertex of 28 bytes, with the same layout in model files and on the graphics card.</summary>
[StructLayout(LayoutKind.Sequential)]
public record struct Vertex
{
    public const int Size = 28;

    public Vector3 Position;
    /// <summary>The normal as three signed bytes, followed by the material (0 solid, 127 lava).</summary>
    public uint Normal;
    /// <summary>The smoothed normal along which the outline is extruded, as three signed bytes, followed by gloss.</summary>
    public uint Hull;
    /// <summary>The sRGB colour as three bytes, followed by glow.</summary>
    public uint Color;
    /// <summary>Two joint indexes, the weight of the first joint, and one unused byte.</summary>
    public uint Skin;
}

/// <summary>The immutable vertices and triangle indices of a mesh, ready for upload.</summary>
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
