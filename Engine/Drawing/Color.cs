using System.Text.Json.Serialization;

namespace Kelvara.Engine.Drawing;

/// <summary>An RGBA colour with components from 0 to 1 and straight (not premultiplied) alpha.</summary>
[JsonConverter(typeof(ColorConverter))]
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color White = new(1, 1, 1);

    public static Color Hex(uint rgb, float a = 1) => new((rgb >> 16 & 255) / 255f, (rgb >> 8 & 255) / 255f, (rgb & 255) / 255f, a);
    public Color Fade(float a) => this with { A = A * a };
    public static Color operator *(Color x, Color y) => new(x.R * y.R, x.G * y.G, x.B * y.B, x.A * y.A);
    public static implicit operator Vector4(Color c) => new(c.R, c.G, c.B, c.A);
    public static implicit operator Color(Vector4 v) => new(v.X, v.Y, v.Z, v.W);

    /// <summary>Returns the colour without its alpha as "#FF8A1F", as it is written in texts.</summary>
    public string ToHex() => $"#{Byte(R):X2}{Byte(G):X2}{Byte(B):X2}";

    /// <summary>Packs the colour as 0xAABBGGRR for a vertex buffer.</summary>
    public uint Pack(float alpha = 1) => Byte(R) | Byte(G) << 8 | Byte(B) << 16 | Byte(A * alpha) << 24;
    internal static uint Byte(float v) => (uint)(Math.Clamp(v, 0, 1) * 255 + 0.5f);
}
