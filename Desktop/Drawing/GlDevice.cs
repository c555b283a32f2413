using Silk.NET.OpenGL;

namespace Kelvara.Desktop;

enum BlendMode { None, Premultiplied, Add, Max }

/// <summary>Wraps the loaded OpenGL functions. It is passed to every class that draws.</summary>
sealed unsafe class GlDevice
{
    const ulong LongestWait = 100_000_000;    // nanoseconds

    readonly uint emptyVao;
    nint lastFrame;    // a fence, or 0 before the first frame

    public GlDevice(Func<string, nint> load)
    {
        if (load("glGetIntegerv") == 0 || load("glDrawElementsInstanced") == 0) throw new GraphicsUnavailableException("The graphics driver lacks OpenGL 3.3.");
        Gl = GL.GetApi(load);
        Version = Gl.GetStringS(StringName.Version) ?? "?";
        Vendor = Gl.GetStringS(StringName.Vendor) ?? "?";
        Renderer = Gl.GetStringS(StringName.Renderer) ?? "?";
        int major = Gl.GetInteger(GetPName.MajorVersion), minor = Gl.GetInteger(GetPName.MinorVersion);
        if (major * 10 + minor < 33) throw new GraphicsUnavailableException($"OpenGL 3.3 is needed, the graphics driver has {Version}.");
        emptyVao = Gl.GenVertexArray();
        Gl.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
    }

    public GL Gl { get; }
    public string Vendor { get; }
    public string Renderer { get; }
    public string Version { get; }
    /// <summary>The number of draw calls since the caller last reset it.</summary>
    public int DrawCalls { get; set; }

    public void Blend(BlendMode mode)
    {
        if (mode == BlendMode.None)
        {
            Gl.Disable(EnableCap.Blend);
            return;
        }
        Gl.Enable(EnableCap.Blend);
        Gl.BlendEquation(mode == BlendMode.Max ? BlendEquationModeEXT.Max : BlendEquationModeEXT.FuncAdd);
        Gl.BlendFunc(BlendingFactor.One, mode == BlendMode.Add ? BlendingFactor.One : BlendingFactor.OneMinusSrcAlpha);
    }

    public void Depth(bool test, bool write)
    {
        if (test) Gl.Enable(EnableCap.DepthTest); else Gl.Disable(EnableCap.DepthTest);
        Gl.DepthMask(write);
    }

    public void Cull(TriangleFace? face)
    {
        if (face is not { } f)
        {
            Gl.Disable(EnableCap.CullFace);
            return;
        }
        Gl.Enable(EnableCap.CullFace);
        Gl.CullFace(f);
    }

    public void ToWindow(int width, int height)
    {
        Gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        Gl.Viewport(0, 0, (uint)width, (uint)height);
    }

    /// <summary>Draws without vertex buffers; the shader builds the vertices from gl_VertexID. Used for full-screen passes and sprites.</summary>
    public void DrawNoBuffers(int vertices, int instances = 1)
    {
        Gl.BindVertexArray(emptyVao);
        Gl.DrawArraysInstanced(PrimitiveType.Triangles, 0, (uint)vertices, (uint)instances);
        DrawCalls++;
    }

    public uint Texture(int width, int height, SizedInternalFormat format, PixelFormat layout, PixelType type, void* data, bool smooth)
    {
        uint t = Gl.GenTexture();
        Gl.BindTexture(TextureTarget.Texture2D, t);
        Gl.TexImage2D(TextureTarget.Texture2D, 0, (int)format, (uint)width, (uint)height, 0, layout, type, data);
        int filter = (int)(smooth ? GLEnum.Linear : GLEnum.Nearest);
        Set(TextureParameterName.TextureMinFilter, filter);
        Set(TextureParameterName.TextureMagFilter, filter);
        Set(TextureParameterName.TextureWrapS, (int)GLEnum.ClampToEdge);
        Set(TextureParameterName.TextureWrapT, (int)GLEnum.ClampToEdge);
        return t;
    }

    /// <summary>Sets a parameter of the currently bound texture.</summary>
    public void Set(TextureParameterName name, int value) => Gl.TexParameter(TextureTarget.Texture2D, name, value);

    /// <summary>Call it when a frame is complete. It waits for the one before, because drivers like to collect three frames for a busy graphics card,
    /// and the picture would follow the player's keys that much later.</summary>
    public void EndFrame()
    {
        if (lastFrame != 0)
        {
            Gl.ClientWaitSync(lastFrame, SyncObjectMask.Bit, LongestWait);
            Gl.DeleteSync(lastFrame);
        }

        lastFrame = Gl.FenceSync(SyncCondition.SyncGpuCommandsComplete, SyncBehaviorFlags.None);
    }

    /// <summary>Logs the pending OpenGL error, if any. Drivers report invalid calls in no other way.</summary>
    public void Check()
    {
        var e = Gl.GetError();
        if (e != GLEnum.NoError) Log.Error($"[GlDevice] OpenGL reports {e}.");
    }

    /// <summary>Returns the framebuffer as RGBA bytes, starting at the bottom left.</summary>
    public byte[] ReadPixels(int width, int height)
    {
        var pixels = new byte[width * height * 4];
        fixed (byte* p = pixels) Gl.ReadPixels(0, 0, (uint)width, (uint)height, PixelFormat.Rgba, PixelType.UnsignedByte, p);
        return pixels;
    }
}
