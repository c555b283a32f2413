using Silk.NET.OpenGL;

namespace Kelvara.Desktop;

/// <summary>A framebuffer with a colour texture, a depth texture or both.</summary>
sealed unsafe class RenderTarget : IDisposable
{
    readonly GL gl;
    readonly uint id;

    public RenderTarget(GlDevice device, int width, int height, SizedInternalFormat? color, bool depth)
    {
        gl = device.Gl;
        Width = width;
        Height = height;
        if (color is { } format)
        {
            var type = format == SizedInternalFormat.Rgba8 ? PixelType.UnsignedByte : PixelType.HalfFloat;
            Color = device.Texture(width, height, format, PixelFormat.Rgba, type, null, smooth: true);
        }
        if (depth)
        {
            Depth = device.Texture(width, height, SizedInternalFormat.DepthComponent24, PixelFormat.DepthComponent, PixelType.UnsignedInt, null, smooth: false);
        }
        id = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, id);
        if (Color != 0)
        {
            gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, Color, 0);
        }
        else
        {
            // Without this, some drivers report a depth-only framebuffer as incomplete.
            gl.DrawBuffer(DrawBufferMode.None);
            gl.ReadBuffer(ReadBufferMode.None);
        }
        if (Depth != 0) gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment, TextureTarget.Texture2D, Depth, 0);
        var status = gl.CheckFramebufferStatus(FramebufferTarget.Framebuffer);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        if (status != GLEnum.FramebufferComplete)
        {
            throw new GraphicsUnavailableException($"The graphics driver cannot draw into a {color} picture of {width} x {height}: {status}.");
        }
    }

    public int Width { get; }
    public int Height { get; }
    public uint Color { get; }
    public uint Depth { get; }

    public void Begin()
    {
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, id);
        gl.Viewport(0, 0, (uint)Width, (uint)Height);
    }

    /// <summary>Copies the depth buffer to a target of the same size, then binds this target again.</summary>
    public void CopyDepth(RenderTarget to)
    {
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, id);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, to.id);
        gl.BlitFramebuffer(0, 0, Width, Height, 0, 0, Width, Height, ClearBufferMask.DepthBufferBit, BlitFramebufferFilter.Nearest);
        Begin();
    }

    public void Dispose()
    {
        gl.DeleteFramebuffer(id);
        if (Color != 0) gl.DeleteTexture(Color);
        if (Depth != 0) gl.DeleteTexture(Depth);
    }
}
