using Silk.NET.OpenGL;

namespace Kelvara.Desktop;

/// <summary>The post-processing settings of a frame. Saturation and exposure are multipliers; gamma holds red, green, blue and overall.</summary>
record struct PostLook(float Bloom, float Saturation, float Exposure, Vector4 Gamma, Vector4 Edge, float Blur, float Panini)
{
    public static readonly PostLook Plain = new(1, 1, 1, default, default, 0, 0);
}

/// <summary>Renders a queue: shadow map, scene in linear light, bloom, colour
/// grading, anti-aliasing and upscaling. The UI is drawn afterwards.</summary>
sealed unsafe class SceneRenderer
{
    const int ShadowSize = 2048, BloomLevels = 5, IdleFrames = 600;
    const float ShadowArea = 66, OutlineWidth = 0.002f;

    sealed class CachedMesh { public required GpuMesh Mesh; public long Used; }

    readonly GlDevice device;
    readonly GpuShader lit, outline, depth, sprite, dangerMask, danger, sky, down, up, grade, smooth, upscale;
    readonly uint data, noise;
    readonly Dictionary<MeshData, CachedMesh> meshes = [];    // Not kept in MeshData, because each window has its own buffers.
    readonly RenderTarget shadow;
    readonly RenderTarget?[] bloom = new RenderTarget?[BloomLevels];
    RenderTarget? scene, solids, graded, smoothed;
    long frame;

    public SceneRenderer(GlDevice device)
    {
        this.device = device;
        lit = new(device, "lit.vs", "lit.fs");
        outline = new(device, "lit.vs", "lit.fs", "OUTLINE");
        depth = new(device, "lit.vs", "depth.fs", "SHADOW");
        sprite = new(device, "sprite.vs", "sprite.fs");
        dangerMask = new(device, "sprite.vs", "sprite.fs", "DANGER_MASK");
        danger = new(device, "full.vs", "danger.fs");
        sky = new(device, "full.vs", "sky.fs");
        down = new(device, "full.vs", "down.fs");
        up = new(device, "full.vs", "up.fs");
        grade = new(device, "full.vs", "grade.fs");
        smooth = new(device, "full.vs", "smooth.fs");
        upscale = new(device, "full.vs", "upscale.fs");

        shadow = new(device, ShadowSize, ShadowSize, null, depth: true);
        device.Gl.BindTexture(TextureTarget.Texture2D, shadow.Depth);
        // Hardware shadow filtering: one read compares and blends four texels.
        device.Set(TextureParameterName.TextureCompareMode, (int)GLEnum.CompareRefToTexture);
        device.Set(TextureParameterName.TextureMinFilter, (int)GLEnum.Linear);
        device.Set(TextureParameterName.TextureMagFilter, (int)GLEnum.Linear);
        // Nothing beyond the edges of the map casts a shadow.
        device.Set(TextureParameterName.TextureWrapS, (int)GLEnum.ClampToBorder);
        device.Set(TextureParameterName.TextureWrapT, (int)GLEnum.ClampToBorder);
        device.Gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureBorderColor, [1f, 1f, 1f, 1f]);

        data = device.Texture(FrameData.Width, FrameData.Height, SizedInternalFormat.Rgba32f, PixelFormat.Rgba, PixelType.Float, null, smooth: false);
        fixed (byte* p = StartupPreload.Noise.Result)
        {
            noise = device.Texture(Noise.Size, Noise.Size, SizedInternalFormat.Rgba8, PixelFormat.Rgba, PixelType.UnsignedByte, p, smooth: true);
        }

        device.Set(TextureParameterName.TextureWrapS, (int)GLEnum.Repeat);
        device.Set(TextureParameterName.TextureWrapT, (int)GLEnum.Repeat);
        device.Gl.GenerateMipmap(TextureTarget.Texture2D);
        device.Set(TextureParameterName.TextureMinFilter, (int)GLEnum.LinearMipmapLinear);
    }

    /// <summary>The resolution of the 3D scene relative to the window. The UI is always drawn at full resolution.</summary>
    public float Scale { get; set; } = 1;
    /// <summary>Smoke, fire and glow fade out where they meet something solid.</summary>
    public bool SoftParticles { get; set; } = true;
    public long Triangles { get; private set; }

    public void Render(RenderQueue queue, in CameraView view, Vector3? player, Lighting lighting, in PostLook post, float time, int width, int height)
    {
        frame++;
        Triangles = 0;
        Resize(Math.Max(1, (int)(width * Scale)), Math.Max(1, (int)(height * Scale)));
        queue.Pack(view.Focus);
        Upload(queue.Data);
        var light = LightView(view.Focus, lighting.SunDirection);

        DrawShadows(queue, light);
        DrawScene(queue, view, player ?? view.Eye + new Vector3(0, -0.01f, 0), lighting, light, time);
        DrawBloom(post.Bloom > 0);
        Finish(lighting, post, width, height);
        if (frame % IdleFrames == 0) FreeIdleMeshes();
    }

    void DrawShadows(RenderQueue queue, in Matrix4x4 light)
    {
        shadow.Begin();
        device.Blend(BlendMode.None);
        device.Depth(true, true);
        device.Cull(TriangleFace.Back);
        device.Gl.Clear(ClearBufferMask.DepthBufferBit);
        depth.Use();
        depth.Texture("uData", 0, data);
        depth.Set("uViewProj", light);
        depth.Set("uHull", 0f);
        DrawMeshes(queue, depth, Pass.Shadow);
    }

    void DrawScene(RenderQueue queue, in CameraView view, Vector3 player, Lighting lighting, in Matrix4x4 light, float time)
    {
        scene!.Begin();
        device.Gl.ClearColor(lighting.Fog.X, lighting.Fog.Y, lighting.Fog.Z, 1);
        device.Gl.Clear(ClearBufferMask.DepthBufferBit | ClearBufferMask.ColorBufferBit);
        device.Depth(true, true);
        Begin(lit, view, player, time);
        lit.Texture("uShadow", 1, shadow.Depth);
        lit.Set("uShadowMatrix", light);
        lit.Set("uShadowTexel", 1f / ShadowSize);
        lit.Set("uHull", 0f);
        lit.Set("uSunDir", lighting.SunDirection);
        lit.Set("uSunColor", lighting.Sun);
        lit.Set("uSky", lighting.Sky);
        lit.Set("uGround", lighting.Ground);
        lit.Set("uFog", lighting.Fog);
        lit.Set("uLavaGlow", lighting.LavaGlow);
        lit.Set("uFogRange", new Vector2(lighting.FogFrom, lighting.FogTo));
        lit.Set("uFocus", view.Focus);
        lit.Set("uLights", queue.Lights.AsSpan());
        lit.Set("uLightCount", queue.LightCount);
        DrawMeshes(queue, lit, Pass.Scene);
        DrawSky(lighting, time);

        Begin(outline, view, player, time);
        outline.Set("uHull", OutlineWidth);
        device.Cull(TriangleFace.Front);
        DrawMeshes(queue, outline, Pass.Outline);
        if (queue.SpriteCount > 0) DrawSprites(queue, view, player, time);
        device.Depth(false, true);
        device.Blend(BlendMode.None);
        device.Cull(null);
    }

    // PERF: drawn after the meshes, which cover all of it in a fight.
    void DrawSky(Lighting lighting, float time)
    {
        device.Gl.DepthFunc(DepthFunction.Lequal);
        sky.Use();
        sky.Texture("uNoise", 2, noise);
        sky.Set("uFog", lighting.Fog);
        sky.Set("uTime", time);
        device.DrawNoBuffers(3);
        device.Gl.DepthFunc(DepthFunction.Less);
    }

    void Begin(GpuShader shader, in CameraView view, Vector3 player, float time)
    {
        shader.Use();
        shader.Texture("uData", 0, data);
        shader.Texture("uNoise", 2, noise);
        shader.Set("uViewProj", view.Both);
        shader.Set("uCamera", view.Eye);
        shader.Set("uHero", player);
        shader.Set("uTime", time);
    }

    void DrawSprites(RenderQueue queue, in CameraView view, Vector3 player, float time)
    {
        bool hasDanger = queue.Sprites(SpriteLayer.Danger).Count > 0;
        if (SoftParticles || hasDanger) scene!.CopyDepth(solids!);    // A shader may not read the buffer that it draws into.
        device.Depth(true, false);
        device.Cull(null);
        if (hasDanger) DrawDangerMask(queue, view, player, time);

        device.Blend(BlendMode.Premultiplied);
        BeginSprites(sprite, view, player, time);
        sprite.Texture("uSolids", 1, solids!.Depth);
        sprite.Set("uSoft", SoftParticles ? 1 : 0);
        sprite.Set("uLens", new Vector4(view.Projection.M33, view.Projection.M43, view.Projection.M34, view.Projection.M44));
        DrawLayer(queue, sprite, SpriteLayer.Ground);
        if (hasDanger) PaintDanger();
        DrawLayer(queue, sprite, SpriteLayer.Smoke);
        DrawLayer(queue, sprite, SpriteLayer.Light);
    }

    // Max blending keeps the strongest danger indicator at each pixel, so overlapping indicators never add up to an opaque area.
    void DrawDangerMask(RenderQueue queue, in CameraView view, Vector3 player, float time)
    {
        solids!.Begin();
        device.Gl.ClearColor(0, 0, 0, 0);
        device.Gl.Clear(ClearBufferMask.ColorBufferBit);
        device.Blend(BlendMode.Max);
        BeginSprites(dangerMask, view, player, time);
        DrawLayer(queue, dangerMask, SpriteLayer.Danger);
        scene!.Begin();
    }

    // Drawn after the other ground sprites, so that no friendly effect covers a warning.
    void PaintDanger()
    {
        device.Depth(false, false);
        danger.Use();
        danger.Texture("uMask", 3, solids!.Color);
        device.DrawNoBuffers(3);
        device.Depth(true, false);
        sprite.Use();
    }

    void BeginSprites(GpuShader shader, in CameraView view, Vector3 player, float time)
    {
        Begin(shader, view, player, time);
        shader.Set("uRight", view.Right);
        shader.Set("uUp", view.Up);
    }

    void DrawLayer(RenderQueue queue, GpuShader shader, SpriteLayer layer)
    {
        var (first, count) = queue.Sprites(layer);
        if (count == 0) return;
        shader.Set("uBase", first);
        device.DrawNoBuffers(6, count);
        Triangles += count * 2;
    }

    // Downsamples through the bloom levels, then upsamples and adds each level to the next larger one.
    void DrawBloom(bool on)
    {
        if (!on)
        {
            bloom[0]!.Begin();
            device.Gl.ClearColor(0, 0, 0, 1);
            device.Gl.Clear(ClearBufferMask.ColorBufferBit);
            return;
        }
        var from = scene!;
        down.Use();
        for (int i = 0; i < BloomLevels; i++)
        {
            bloom[i]!.Begin();
            down.Texture("uSource", 0, from.Color);
            down.Set("uTexel", new Vector2(1f / from.Width, 1f / from.Height));
            down.Set("uThreshold", i == 0 ? 1.1f : 0);
            device.DrawNoBuffers(3);
            from = bloom[i]!;
        }
        up.Use();
        up.Set("uWeight", 0.6f);
        device.Blend(BlendMode.Add);
        for (int i = BloomLevels - 1; i > 0; i--)
        {
            bloom[i - 1]!.Begin();
            up.Texture("uSource", 0, bloom[i]!.Color);
            up.Set("uTexel", new Vector2(1f / bloom[i]!.Width, 1f / bloom[i]!.Height));
            device.DrawNoBuffers(3);
        }
        device.Blend(BlendMode.None);
    }

    void Finish(Lighting lighting, in PostLook post, int width, int height)
    {
        graded!.Begin();
        grade.Use();
        grade.Texture("uScene", 0, scene!.Color);
        if (post.Blur > 0) device.Gl.GenerateMipmap(TextureTarget.Texture2D);
        device.Set(TextureParameterName.TextureMinFilter, (int)(post.Blur > 0 ? GLEnum.LinearMipmapLinear : GLEnum.Linear));
        grade.Texture("uBloom", 1, bloom[0]!.Color);
        grade.Set("uBloomAmount", lighting.Bloom * post.Bloom);
        grade.Set("uExposure", lighting.Exposure * post.Exposure);
        grade.Set("uSaturation", post.Saturation);
        grade.Set("uGamma", post.Gamma);
        grade.Set("uEdge", post.Edge);
        grade.Set("uBlur", post.Blur);
        grade.Set("uPanini", post.Panini);
        grade.Set("uAspect", width / (float)height);
        device.DrawNoBuffers(3);

        bool isSmaller = graded.Width < width;
        if (isSmaller) smoothed!.Begin();
        else device.ToWindow(width, height);
        smooth.Use();
        smooth.Texture("uSource", 0, graded.Color);
        smooth.Set("uTexel", new Vector2(1f / graded.Width, 1f / graded.Height));
        smooth.Set("uEven", isSmaller ? 0f : 1f);
        device.DrawNoBuffers(3);
        if (!isSmaller) return;

        device.ToWindow(width, height);
        upscale.Use();
        upscale.Texture("uSource", 0, smoothed!.Color);
        upscale.Set("uSize", new Vector2(smoothed.Width, smoothed.Height));
        device.DrawNoBuffers(3);
    }

    void DrawMeshes(RenderQueue queue, GpuShader shader, Pass pass)
    {
        // PERF: the newest first. The sea is the oldest, as it is added before the rest of its chamber, and hardly a pixel of it is left to draw.
        for (int i = queue.Batches.Count - 1; i >= 0; i--)
        {
            var b = queue.Batches[i];
            var mesh = pass switch { Pass.Scene => b.Meshes.Scene, Pass.Outline => b.Meshes.Outline, _ => b.Meshes.Shadow };
            if (b.Count == 0 || mesh is not { Indices.Length: > 0 }) continue;
            if (!meshes.TryGetValue(mesh, out var cached)) meshes[mesh] = cached = new() { Mesh = new(device, mesh) };
            cached.Used = frame;
            shader.Set("uBase", b.First);
            cached.Mesh.Draw(b.Count);
            Triangles += mesh.Indices.Length / 3 * b.Count;
        }
    }

    void FreeIdleMeshes()
    {
        foreach (var (mesh, cached) in meshes)
        {
            if (frame - cached.Used < IdleFrames) continue;
            cached.Mesh.Dispose();
            meshes.Remove(mesh);
        }
    }

    void Resize(int width, int height)
    {
        if (scene is { } s && s.Width == width && s.Height == height) return;
        scene?.Dispose();
        solids?.Dispose();
        graded?.Dispose();
        smoothed?.Dispose();
        scene = new(device, width, height, SizedInternalFormat.Rgba16f, depth: true);
        solids = new(device, width, height, SizedInternalFormat.Rgba8, depth: true);
        smoothed = new(device, width, height, SizedInternalFormat.Rgba8, depth: false);
        graded = new(device, width, height, SizedInternalFormat.Rgba8, depth: false);
        for (int i = 0; i < BloomLevels; i++)
        {
            bloom[i]?.Dispose();
            bloom[i] = new(device, Math.Max(1, width >> (i + 1)), Math.Max(1, height >> (i + 1)), SizedInternalFormat.Rgba16f, depth: false);
        }
    }

    void Upload(FrameData f)
    {
        uint rows = (uint)((f.Count + FrameData.Width - 1) / FrameData.Width);
        device.Gl.ActiveTexture(TextureUnit.Texture0);
        device.Gl.BindTexture(TextureTarget.Texture2D, data);
        fixed (Vector4* p = f.Texels) device.Gl.TexSubImage2D(TextureTarget.Texture2D, 0, 0, 0, FrameData.Width, rows, PixelFormat.Rgba, PixelType.Float, p);
    }

    // Returns the sun's view and projection matrix, snapped to whole texels so that shadows do not shimmer.
    static Matrix4x4 LightView(Vector3 focus, Vector3 sun)
    {
        const float texel = ShadowArea / ShadowSize;
        var view = Matrix4x4.CreateLookAtLeftHanded(sun * 50, Vector3.Zero, Vector3.UnitZ);
        var at = Vector3.Transform(focus + new Vector3(0, 0, 3), view);
        return view * Matrix4x4.CreateTranslation(-MathF.Round(at.X / texel) * texel, -MathF.Round(at.Y / texel) * texel, 0)
            * Matrix4x4.CreateOrthographicLeftHanded(ShadowArea, ShadowArea, 5, 100) * GameCamera.FullDepth;
    }
}
