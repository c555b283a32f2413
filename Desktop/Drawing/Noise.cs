namespace Kelvara.Desktop;

/// <summary>Generates the tiling noise texture for lava, smoke, flames and slashes. Its RGBA channels hold soft noise, distance to the cell centre,
/// distance to the cell border and fine noise.</summary>
static class Noise
{
    public const int Size = 256;
    const int Cells = 8;

    public static byte[] Texture()
    {
        var pixels = new byte[Size * Size * 4];
        Parallel.For(0, Size, y =>
        {
            for (int x = 0; x < Size; x++)
            {
                float u = x / (float)Size, v = y / (float)Size;
                var (nearest, next) = CellDistances(u * Cells, v * Cells);
                var p = pixels.AsSpan((y * Size + x) * 4, 4);
                p[0] = Byte((Layered(u, v, 4, 1) - 0.5f) * 1.7f + 0.5f);
                p[1] = Byte(nearest);
                p[2] = Byte(next - nearest);
                p[3] = Byte((Layered(u, v, 16, 5) - 0.5f) * 1.7f + 0.5f);
            }
        });
        return pixels;
    }

    static byte Byte(float v) => (byte)(255 * Math.Clamp(v, 0, 1));

    static (float Nearest, float Next) CellDistances(float u, float v)
    {
        float nearest = 9, next = 9;
        for (int j = -1; j <= 1; j++)
        {
            for (int i = -1; i <= 1; i++)
            {
                int x = (int)u + i, y = (int)v + j, a = (x + Cells) % Cells, b = (y + Cells) % Cells;
                var d = new Vector2(x + 0.5f + (Hash(a, b, 7) - 0.5f) * 0.85f - u, y + 0.5f + (Hash(a, b, 8) - 0.5f) * 0.85f - v);
                float length = d.Length();
                next = MathF.Min(next, MathF.Max(nearest, length));
                nearest = MathF.Min(nearest, length);
            }
        }
        return (nearest, next);
    }

    static float Layered(float u, float v, int cells, int seed)
    {
        float sum = 0, weight = 0.5f;
        for (int layer = 0; layer < 4; layer++, cells *= 2, weight /= 2) sum += weight * Value(u * cells, v * cells, cells, seed + layer);
        return sum / 0.9375f;
    }

    static float Value(float x, float y, int cells, int seed)
    {
        int i = (int)x, j = (int)y;
        float u = x - i, v = y - j;
        u = u * u * (3 - 2 * u);
        v = v * v * (3 - 2 * v);
        return float.Lerp(float.Lerp(At(0, 0), At(1, 0), u), float.Lerp(At(0, 1), At(1, 1), u), v);

        float At(int a, int b) => Hash((i + a) % cells, (j + b) % cells, seed);
    }

    static float Hash(int x, int y, int seed)
    {
        uint h = (uint)(x * 374761393 + y * 668265263 + seed * 974634777);
        h = (h ^ h >> 13) * 1274126177;
        return (h ^ h >> 16) / (float)uint.MaxValue;
    }
}
