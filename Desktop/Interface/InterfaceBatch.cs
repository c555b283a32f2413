using System.Runtime.InteropServices;
using Kelvara.Engine.Ui;
using Silk.NET.OpenGL;

namespace Kelvara.Desktop;

/// <summary>A rectangle in pixels, y down.</summary>
readonly record struct PixelArea(float X, float Y, float Width, float Height);

/// <summary>Batches all UI quads in one buffer, with one draw call for each clip area or texture rather than for each widget.</summary>
sealed unsafe class InterfaceBatch
{
    const int MaxQuads = 16384;    // The most that 16-bit indices can address.

    [StructLayout(LayoutKind.Sequential)]
    struct Corner4 { public Vector2 At, Texel; public uint Color, Mode; }

    readonly record struct Call(int First, int Count, uint Sprites, PixelArea? Clip);

    readonly GlDevice device;
    readonly GpuShader shader;
    readonly GlyphAtlas atlas;
    readonly SpriteSheet sheet;
    readonly uint vao, vbo;
    readonly Corner4[] corners = new Corner4[MaxQuads * 4];
    readonly List<Call> calls = [];
    uint glyphs;
    int sprites, glyphRows, count, called, width, height;
    PixelArea? clip;

    public InterfaceBatch(GlDevice device, GlyphAtlas atlas, SpriteSheet sheet)
    {
        this.device = device;
        this.atlas = atlas;
        this.sheet = sheet;
        atlas.OnReset += Flush;
        shader = new(device, "interface.vs", "interface.fs");
        var gl = device.Gl;
        vao = gl.GenVertexArray();
        vbo = gl.GenBuffer();
        gl.BindVertexArray(vao);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, vbo);
        uint size = (uint)sizeof(Corner4);
        gl.VertexAttribPointer(0, 2, VertexAttribPointerType.Float, false, size, (void*)0);
        gl.VertexAttribPointer(1, 2, VertexAttribPointerType.Float, false, size, (void*)8);
        gl.VertexAttribPointer(2, 4, VertexAttribPointerType.UnsignedByte, true, size, (void*)16);
        gl.VertexAttribPointer(3, 4, VertexAttribPointerType.UnsignedByte, false, size, (void*)20);
        for (uint i = 0; i < 4; i++) gl.EnableVertexAttribArray(i);
        ReadOnlySpan<byte> order = [0, 1, 2, 0, 2, 3];
        var index = new ushort[MaxQuads * 6];
        for (int q = 0; q < MaxQuads; q++)
        {
            for (int k = 0; k < 6; k++) index[q * 6 + k] = (ushort)(q * 4 + order[k]);
        }
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, gl.GenBuffer());
        gl.BufferData<ushort>(BufferTargetARB.ElementArrayBuffer, index, BufferUsageARB.StaticDraw);
    }

    public int Quads { get; private set; }
    /// <summary>How far the following quads are dissolved, from 0 (whole) to 255 (gone).</summary>
    public uint Burnt { get; set; }

    public void Begin(int width, int height)
    {
        this.width = width;
        this.height = height;
        count = called = Quads = 0;
        calls.Clear();    // The last frame may have ended with an error.
        clip = null;
    }

    /// <summary>Adds a quad whose corners are given in order around it. With a null sprite it samples the glyph atlas.</summary>
    public void Quad(in Corner a, in Corner b, in Corner c, in Corner d, uint color, Sprite? sprite)
    {
        if (sprite != null) sheet.Need(sprite);
        if (sprite != null && sprite.Texture != sprites)
        {
            EndCall();
            sprites = sprite.Texture;
        }
        if (count == MaxQuads) Flush();
        uint mode = (sprite == null ? 1u : 0) | Burnt << 8;
        var s = corners.AsSpan(count++ * 4, 4);
        s[0] = new() { At = a.At, Texel = a.Texel, Color = color, Mode = mode };
        s[1] = new() { At = b.At, Texel = b.Texel, Color = color, Mode = mode };
        s[2] = new() { At = c.At, Texel = c.Texel, Color = color, Mode = mode };
        s[3] = new() { At = d.At, Texel = d.Texel, Color = color, Mode = mode };
        Quads++;
    }

    /// <summary>Adds an axis-aligned rectangle, transformed by the matrix. With a null sprite it samples the glyph atlas.</summary>
    public void Rectangle(float x, float y, float w, float h, Vector2 texel, Vector2 texels, in Matrix3x2 m, uint color, Sprite? sprite) => Quad(
        new(Vector2.Transform(new(x, y), m), texel), new(Vector2.Transform(new(x, y + h), m), new(texel.X, texel.Y + texels.Y)),
        new(Vector2.Transform(new(x + w, y + h), m), texel + texels), new(Vector2.Transform(new(x + w, y), m), new(texel.X + texels.X, texel.Y)),
        color, sprite);

    public void Clip(PixelArea? area)
    {
        EndCall();
        clip = area;
    }

    /// <summary>Draws all pending quads. They are uploaded at once, since a driver may wait for the GPU when a buffer in use is written to.</summary>
    public void Flush()
    {
        EndCall();
        if (calls.Count == 0) return;
        var gl = device.Gl;
        UploadGlyphs();
        device.Blend(BlendMode.Premultiplied);
        device.Depth(false, false);
        device.Cull(null);
        shader.Use();
        shader.Set("uScreen", new Vector2(width, height));
        shader.Set("uUnit", MathF.Min(width / 1920f, height / 1080f));
        shader.Texture("uGlyphs", 1, glyphs);
        gl.BindVertexArray(vao);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, vbo);
        gl.BufferData<Corner4>(BufferTargetARB.ArrayBuffer, corners.AsSpan(0, count * 4), BufferUsageARB.StreamDraw);
        foreach (var call in calls) Draw(call);
        calls.Clear();
        count = called = 0;
    }

    /// <summary>The following quads need another texture or clip area than those before.</summary>
    void EndCall()
    {
        if (count > called) calls.Add(new(called, count - called, (uint)sprites, clip));
        called = count;
    }

    void Draw(in Call call)
    {
        var gl = device.Gl;
        if (call.Clip is { } c)
        {
            gl.Enable(EnableCap.ScissorTest);
            gl.Scissor((int)c.X, height - (int)(c.Y + c.Height), (uint)c.Width, (uint)c.Height);    // OpenGL counts y from the bottom.
        }
        shader.Texture("uSprites", 0, call.Sprites);
        gl.DrawElements(PrimitiveType.Triangles, (uint)(call.Count * 6), DrawElementsType.UnsignedShort, (void*)(call.First * 12));
        device.DrawCalls++;
        if (call.Clip != null) gl.Disable(EnableCap.ScissorTest);
    }

    void UploadGlyphs()
    {
        var gl = device.Gl;
        gl.ActiveTexture(TextureUnit.Texture1);
        if (glyphRows != atlas.Height)
        {
            if (glyphs != 0) gl.DeleteTexture(glyphs);
            fixed (byte* p = atlas.Pixels)
            {
                glyphs = device.Texture(
                    GlyphAtlas.Width, atlas.Height, SizedInternalFormat.R8, PixelFormat.Red, PixelType.UnsignedByte, p, smooth: true);
            }

            glyphRows = atlas.Height;
        }
        else if (atlas.ChangedFrom < atlas.ChangedTo)
        {
            gl.BindTexture(TextureTarget.Texture2D, glyphs);
            fixed (byte* p = atlas.Pixels[(atlas.ChangedFrom * GlyphAtlas.Width)..])
            {
                gl.TexSubImage2D(TextureTarget.Texture2D, 0, 0, atlas.ChangedFrom, GlyphAtlas.Width,
                    (uint)(atlas.ChangedTo - atlas.ChangedFrom), PixelFormat.Red, PixelType.UnsignedByte, p);
            }
        }
        atlas.Uploaded();
    }
}
