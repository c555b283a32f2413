using System.Buffers.Binary;
using System.Collections.Concurrent;
using Silk.NET.OpenGL;
using SkiaSharp;

namespace Kelvara.Desktop;

/// <summary>All pictures of Content/pictures on a few textures. At the start only their sizes are read; each one is decoded
/// when it is first drawn, or in the background before that.</summary>
sealed unsafe class SpriteSheet
{
    const int Width = 4096, Height = 1024, Levels = 4, Grid = 1 << (Levels - 1), OwnFrom = 600;
    const int UploadsPerFrame = 8;

    /// <summary>A texture, made when the first picture on it is needed.</summary>
    internal sealed class Sheet(int width)
    {
        public readonly int Width = width;
        public int Height;
        public uint Texture;
    }

    /// <summary>Its place with a border of nothing, so that neighbours stay out of the smaller levels.</summary>
    internal sealed class Entry(Sprite sprite, string file)
    {
        public readonly Sprite Sprite = sprite;
        public readonly string File = file;
        public Sheet Sheet = null!;      // set when all are arranged
        public int X, Y;
        public bool IsReady;

        public bool IsBig => Sprite.Width > OwnFrom || Sprite.Height > OwnFrom;
    }

    readonly GlDevice device;
    readonly Dictionary<Sprite, Entry> entries;
    readonly ConcurrentQueue<(Entry Entry, byte[]? Pixels)> decoded = new();
    Task? decoding;

    public SpriteSheet(GlDevice device, Files files)
    {
        this.device = device;
        entries = files.Entries;
    }

    /// <summary>The pictures of a folder with their places; it takes no window to find them.</summary>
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
            // By folder, so that a screen needs few textures: the first ones then come sooner.
            Arrange([.. Entries.Values.OrderBy(e => Path.GetDirectoryName(e.File), StringComparer.Ordinal)
                .ThenByDescending(e => e.Sprite.Height).ThenBy(e => e.Sprite.Name, StringComparer.Ordinal)]);
        }
    }

    /// <summary>Must be called before a sprite is drawn.</summary>
    public void Need(Sprite sprite)
    {
        if (entries.TryGetValue(sprite, out var e) && !e.IsReady) Upload(e, Decode(e));
    }

    /// <summary>Once a frame: takes over some of what was decoded meanwhile. Begin with it when the start is over.</summary>
    public void Step()
    {
        decoding ??= Task.Run(DecodeAll);
        for (int i = 0; i < UploadsPerFrame && decoded.TryDequeue(out var next); i++) if (!next.Entry.IsReady) Upload(next.Entry, next.Pixels);
    }

    /// <summary>Width and height stand in the first bytes.</summary>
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
                    y = y + row;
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
        // PERF: first how it is read, then its levels: else drivers make room twice.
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

    /// <summary>Big ones wait until they are needed: most never are.</summary>
    void DecodeAll()
    {
        foreach (var e in entries.Values) if (!e.IsReady && !e.IsBig) decoded.Enqueue((e, Decode(e)));
    }

    /// <summary>The picture with its border, red, green, blue and alpha; null when the file is broken.</summary>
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
                device.Gl.TexSubImage2D(TextureTarget.Texture2D, level, e.X >> level,
                e.Y >> level, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, p);
            }

            Halve(pixels, ref width, ref height);
        }
    }

    /// <summary>Mixes each four pixels into one, in place.</summary>
    static void Halve(byte[] pixels, ref int width, ref int height)
    {
        int from = width * 4;
        width = width / 2;
        height = height / 2;
        for (int y = 0, to = 0; y < height; y++)
        {
            for (int x = 0; x < width; x++)
            {
                for (int c = 0, at = y * 2 * from
                    + x * 8; c < 4; c++, at++)
                {
                    pixels[to++] = (byte)((pixels[at] + pixels[at + 4] + pixels[at + from] + pixels[at + from + 4] + 2) / 4);
                }
            }
        }
    }
}
