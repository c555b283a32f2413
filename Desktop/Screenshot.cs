using SkiaSharp;

namespace Kelvara.Desktop;

/// <summary>Saves screenshots as PNG files and detects black frames.</summary>
static class Screenshot
{
    public static void Save(string file, byte[] pixels, int width, int height)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Opaque));
        var to = bitmap.GetPixelSpan();
        for (int y = 0; y < height; y++) pixels.AsSpan((height - 1 - y) * width * 4, width * 4).CopyTo(to[(y * width * 4)..]);
        using var stream = File.Create(file);
        bitmap.Encode(stream, SKEncodedImageFormat.Png, 100);
    }

    /// <summary>Returns true when fewer than 1% of the pixels are bright enough to see.</summary>
    public static bool IsBlack(ReadOnlySpan<byte> pixels)
    {
        int seen = 0, count = pixels.Length / 4;
        for (int i = 0; i < pixels.Length; i += 4) if (pixels[i] + pixels[i + 1] + pixels[i + 2] > 30) seen++;
        return seen < count / 100;
    }
}
