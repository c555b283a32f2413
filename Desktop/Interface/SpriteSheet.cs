using System.Buffers.Binary;
using System.Collections.Concurrent;
using Silk.NET.OpenGL;
using SkiaSharp;

namespace Kelvara.Desktop;

/// <summary>Packs the pictures of Content/pictures into a few texture atlases. Only their sizes are read at startup; each picture is decoded in the
/// background, or when it is first drawn.</summary>
sealed unsafe class SpriteSheet
{
    const int Width = 4096, Height = 1024, Levels = 4, Grid = 1 << (Levels - 1), OwnFrom = 600;
    const int UploadsPerFrame = 8;

    /// <summary>One atlas texture. It is created when its first picture is uploaded.</summary>
    internal sealed class Sheet(int width)
    {
        public readonly int Width = width;
        public int Height;
        public uint Texture;
    }

    /// <summary>A picture's position in its atlas, including a transparent border
    /// that keeps neighbours from bleeding in at smaller mip levels.</summary>
    internal sealed class Entry(Sprite sprite, string file)
    {
        public readonly Sprite Sprite = sprite;
        public string File = file;
        public Sheet Sheet = null!;    // Set by Arrange.
        public int X, Y;
        public bool IsReady;

        public bool IsBig => Sprite.Width > OwnFrom || Sprite.Height > OwnFrom;
    }

    readonly GlDevice device;
    readonly Dictionary<Sprite, Entry> entries;
    readonly ConcurrentQueue<(Entry Entry, byte[]? Pixels)> decoded = new();
    Task? decoding;
    volatile bool isStopping;

    public SpriteSheet(GlDevice device, Files files)
    {
        this.device = device;
        entries = files.Entries;
        ShowPrintedKeys();
    }

    /// <summary>Finds the pictures of a folder and assigns their atlas positions. This needs no window, so it can run during startup.</summary>
    public sealed class Files
    {
        internal Dictionary<Sprite, Entry> Entries { get; } = [];

        public Files(string folder)
        {
            if (!Directory.Exists(folder)) return;
            foreach (string file in Directory.EnumerateFiles(folder, "*.png", SearchOption.AllDirectories))
            {
                var sprite = Sprite.Get(Path.GetFileNameWithoutExtension(file));
                if (ReadSize(file) is not var (width, height))
                {
                    Log.Error($"[SpriteSheet] {file} is no picture.");
                }
                else if (!Entries.TryAdd(sprite, new(sprite, file)))
                {
                    Log.Error($"[SpriteSheet] Two pictures are called '{sprite.Name}'.");
                }
                else
                {
                    sprite.Width = width;
                    sprite.Height = height;
                }
            }
            // Sorting by folder keeps a screen's pictures on few textures, so the first screens load sooner.
            Arrange([.. Entries.Values.OrderBy(e => Path.GetDirectoryName(e.File), StringComparer.Ordinal)
                .ThenByDescending(e => e.Sprite.Height).ThenBy(e => e.Sprite.Name, StringComparer.Ordinal)]);
        }
    }

    /// <summary>Lets the signs of the letter keys show what is printed on the player's keyboard.</summary>
    void ShowPrintedKeys()
    {
        for (char letter = 'A'; letter <= 'Z'; letter++)
        {
            if (!entries.TryGetValue($"key_{letter}", out var sign)) continue;
            string printed = Path.Combine(Path.GetDirectoryName(sign.File)!, $"key_{KeyNames.PrintOn(letter)}.png");
            if (File.Exists(printed)) sign.File = printed;
        }
    }

    /// <summary>Decodes and uploads the sprite if that has not happened yet. Must be called before it is drawn.</summary>
    public void Need(Sprite sprite)
    {
        if (entries.TryGetValue(sprite, out var e) && !e.IsReady) Upload(e, Decode(e));
    }

    /// <summary>Uploads a few of the pictures decoded in the background. Call it
    /// once per frame after startup; the first call starts the decoding.</summary>
    public void Step()
    {
        decoding ??= Task.Run(DecodeAll);
        for (int i = 0; i < UploadsPerFrame && decoded.TryDequeue(out var next); i++) if (!next.Entry.IsReady) Upload(next.Entry, next.Pixels);
    }

    /// <summary>Ends the decoding in the background and waits for it. The program could crash if it returned while Skia works on another thread.</summary>
    public void Stop()
    {
        isStopping = true;
        decoding?.Wait();
    }

    /// <summary>Reads width and height from the PNG header. Returns null if the file is not a PNG.</summary>
    static (int Width, int Height)? ReadSize(string file)
    {
        Span<byte> head = stackalloc byte[24];
        using var stream = File.OpenRead(file);
        if (stream.ReadAtLeast(head, head.Length, throwOnEndOfStream: false) < head.Length || !head[1..4].SequenceEqual("PNG"u8)) return null;
        return (BinaryPrimitives.ReadInt32BigEndian(head[16..]), BinaryPrimitives.ReadInt32BigEndian(head[20..]));
    }

    static int RoundUp(float size) => ((int)size + Grid - 1) / Grid * Grid + 2 * Grid;

    static void Arrange(Entry[] sorted)
    {
        int x = 0, y = 0, row = 0;
        var sheet = new Sheet(Width);
        foreach (var e in sorted)
        {
            var s = e.Sprite;
            int width = RoundUp(s.Width), height = RoundUp(s.Height);
            if (e.IsBig)
            {
                e.Sheet = new(width) { Height = height };
            }
            else
            {
                if (x + width > Width)
                {
                    x = 0;
                    y += row;
                    row = 0;
                }
                if (y + height > Height)
                {
                    sheet = new(Width);
                    x = 0;
                    y = 0;
                    row = 0;
                }
                e.X = x;
                e.Y = y;
                e.Sheet = sheet;
                x += width;
                row = Math.Max(row, height);
                sheet.Height = Math.Max(sheet.Height, y + height);
            }
            s.X = e.X + Grid;
            s.Y = e.Y + Grid;
            s.IsLoaded = true;
        }
    }

    uint MakeTexture(int width, int height)
    {
        var gl = device.Gl;
        uint t = gl.GenTexture();
        gl.BindTexture(TextureTarget.Texture2D, t);
        // PERF: set the sampling parameters before allocating the mip levels, or drivers allocate twice.
        device.Set(TextureParameterName.TextureMaxLevel, Levels - 1);
        device.Set(TextureParameterName.TextureMinFilter, (int)GLEnum.LinearMipmapLinear);
        device.Set(TextureParameterName.TextureMagFilter, (int)GLEnum.Linear);
        device.Set(TextureParameterName.TextureWrapS, (int)GLEnum.ClampToEdge);
        device.Set(TextureParameterName.TextureWrapT, (int)GLEnum.ClampToEdge);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureLodBias, -0.5f);
        for (int level = 0; level < Levels; level++)
        {
            gl.TexImage2D(TextureTarget.Texture2D, level, (int)SizedInternalFormat.Rgba8, (uint)(width >> level),
                (uint)(height >> level), 0, PixelFormat.Rgba, PixelType.UnsignedByte, null);
        }

        return t;
    }

    /// <summary>Decodes all small pictures. Large ones are decoded on demand, since most are never shown.</summary>
    void DecodeAll()
    {
        foreach (var e in entries.Values)
        {
            if (isStopping) return;
            if (!e.IsReady && !e.IsBig) decoded.Enqueue((e, Decode(e)));
        }
    }

    /// <summary>Returns the picture and its border as RGBA bytes, or null when the file is damaged.</summary>
    static byte[]? Decode(Entry e)
    {
        int width = (int)e.Sprite.Width, height = (int)e.Sprite.Height, full = RoundUp(width);
        var pixels = new byte[full * RoundUp(height) * 4];
        using var codec = SKCodec.Create(e.File);
        fixed (byte* p = &pixels[(Grid * full + Grid) * 4])
        {
            var form = new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
            if (codec?.GetPixels(form, (nint)p, full * 4, SKCodecOptions.Default) == SKCodecResult.Success) return pixels;
        }
        Log.Error($"[SpriteSheet] {e.File} cannot be read.");
        return null;
    }

    void Upload(Entry e, byte[]? pixels)
    {
        e.IsReady = true;
        if (pixels == null) return;
        int width = RoundUp(e.Sprite.Width), height = RoundUp(e.Sprite.Height);
        device.Gl.ActiveTexture(TextureUnit.Texture0);
        if (e.Sheet.Texture == 0) e.Sheet.Texture = MakeTexture(e.Sheet.Width, e.Sheet.Height);
        e.Sprite.Texture = (int)e.Sheet.Texture;
        device.Gl.BindTexture(TextureTarget.Texture2D, e.Sheet.Texture);
        for (int level = 0; level < Levels; level++)
        {
            fixed (byte* p = pixels)
            {
                device.Gl.TexSubImage2D(
                    TextureTarget.Texture2D, level, e.X >> level, e.Y >> level, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, p);
            }

            Halve(pixels, ref width, ref height);
        }
    }

    /// <summary>Builds the next mip level in place by averaging each 2x2 block of pixels.</summary>
    static void Halve(byte[] pixels, ref int width, ref int height)
    {
        int from = width * 4;
        width /= 2;
        height /= 2;
        for (int y = 0, to = 0; y < height; y++)
        {
            for (int x = 0; x < width; x++)
            {
                for (int c = 0, at = y * 2 * from + x * 8; c < 4; c++, at++)
                {
                    pixels[to++] = (byte)((pixels[at] + pixels[at + 4] + pixels[at + from] + pixels[at + from + 4] + 2) / 4);
                }
            }
        }
    }
}
