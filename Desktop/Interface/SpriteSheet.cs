using Kelvara.Engine.Ui;
using Silk.NET.OpenGL;
using SkiaSharp;

namespace Kelvara.Desktop;

/// <summary>Packs all pictures of Content/pictures onto one texture and tells each sprite where it lies. Big ones get their own.</summary>
static unsafe class SpriteSheet
{
    const int SheetWidth = 4096, MaxHeight = 4096, OwnFrom = 600, Gutter = 8, SmallerLevels = 3;      // the gutter keeps neighbours out of the smaller levels

    public static void Load(GlDevice device, string folder)
    {
        if (!Directory.Exists(folder)) return;
        var files = Directory.GetFiles(folder, "*.png", SearchOption.AllDirectories);
        var pictures = new (Sprite Sprite, SKBitmap? Bitmap)[files.Length];
        Parallel.For(0, files.Length, i => pictures[i] = (Sprite.Get(Path.GetFileNameWithoutExtension(files[i])), Decode(files[i])));
        var sorted = pictures.Where(p => p.Bitmap != null).OrderByDescending(p => p.Bitmap!.Height).ThenBy(p => p.Sprite.Name, StringComparer.Ordinal).ToArray();
        var sheet = new List<(Sprite Sprite, SKBitmap Bitmap)>();
        int x = Gutter, y = Gutter, row = 0;
        foreach (var (sprite, bitmap) in sorted)
        {
            (sprite.Width, sprite.Height) = (bitmap!.Width, bitmap.Height);
            if (bitmap.Width > OwnFrom || bitmap.Height > OwnFrom)
            {
                (sprite.X, sprite.Y, sprite.Texture, sprite.IsLoaded) = (0, 0, (int)Upload(device, bitmap), true);
                bitmap.Dispose();
                continue;
            }
            if (x + bitmap.Width + Gutter > SheetWidth) (x, y, row) = (Gutter, y + row + Gutter, 0);
            if (y + bitmap.Height + Gutter > MaxHeight)
            {
                Finish(device, sheet);
                (x, y, row) = (Gutter, Gutter, 0);
            }
            (sprite.X, sprite.Y) = (x, y);
            sheet.Add((sprite, bitmap));
            x += bitmap.Width + Gutter;
            row = Math.Max(row, bitmap.Height);
        }
        Finish(device, sheet);
    }

    static void Finish(GlDevice device, List<(Sprite Sprite, SKBitmap Bitmap)> pictures)
    {
        if (pictures.Count == 0) return;
        int height = (int)pictures.Max(p => p.Sprite.Y + p.Sprite.Height) + Gutter;
        using var sheet = new SKBitmap(new SKImageInfo(SheetWidth, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(sheet))
        {
            foreach (var (sprite, bitmap) in pictures) canvas.DrawBitmap(bitmap, sprite.X, sprite.Y, SKSamplingOptions.Default);
        }
        int texture = (int)Upload(device, sheet);
        foreach (var (sprite, bitmap) in pictures)
        {
            (sprite.Texture, sprite.IsLoaded) = (texture, true);
            bitmap.Dispose();
        }
        pictures.Clear();
    }

    static SKBitmap? Decode(string file)
    {
        var size = SKBitmap.DecodeBounds(file);
        var bitmap = size.Width > 0 ? SKBitmap.Decode(file, new SKImageInfo(size.Width, size.Height, SKColorType.Rgba8888, SKAlphaType.Premul)) : null;
        if (bitmap == null) Log.Error($"[SpriteSheet] {file} is no picture.");
        return bitmap;
    }

    static uint Upload(GlDevice device, SKBitmap b)
    {
        uint t = device.Texture(b.Width, b.Height, SizedInternalFormat.Rgba8, PixelFormat.Rgba, PixelType.UnsignedByte, (void*)b.GetPixels(), smooth: true);
        device.Set(TextureParameterName.TextureMaxLevel, SmallerLevels);
        device.Set(TextureParameterName.TextureMinFilter, (int)GLEnum.LinearMipmapLinear);
        device.Gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureLodBias, -0.5f);
        device.Gl.GenerateMipmap(TextureTarget.Texture2D);
        return t;
    }
}
