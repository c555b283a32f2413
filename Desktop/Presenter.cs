using Kelvara.Core;
using Kelvara.Engine.Ui;

namespace Kelvara.Desktop;

/// <summary>Draws a world into the window: first the 3D scene, then floating pictures and texts, then the UI.</summary>
sealed class Presenter
{
    /// <summary>After this many seconds the shaders' clock begins anew. All that flows or turns by it is then back where it began, so nobody sees a jump.</summary>
    public const int ShaderPeriod = 1000;

    static readonly Lighting defaultLighting = new();

    readonly GlDevice device;
    readonly RenderQueue queue = new();
    readonly SpriteSheet sprites;
    readonly InterfaceBatch batch;
    readonly TextRenderer text;
    readonly ScreenPainter screen;

    public Presenter(GlDevice device)
    {
        this.device = device;
        Renderer = new(device);
        sprites = new(device, StartupPreload.Pictures.Result);
        var atlas = new GlyphAtlas();
        batch = new(device, atlas, sprites);
        text = new(new FontBook(Path.Combine(ContentFolder.Path, "fonts")).Get, atlas);
        screen = new(batch, text);
        TextMeasure.Default = new FontMeasure(screen);
        text.ChangeLanguage(Locales.Selected.Code);
        Locales.OnSelected += locale => text.ChangeLanguage(locale.Code);
    }

    public SceneRenderer Renderer { get; }
    public WorldPainter Painter { get; } = new();

    /// <summary>Advances the particles. This is the only place that does so, and it also runs in frames that are not drawn.</summary>
    public static void Step(World world)
    {
        var drawables = world.Single<Drawables>();
        drawables.Particles.Step(drawables, world.Time.Delta);
    }

    public void Stop() => sprites.Stop();

    public void Resize(World world, int width, int height)
    {
        var drawables = world.Single<Drawables>();
        drawables.ScreenSize = new(width, height);
        screen.Scale = MathF.Min(width / 1920f, height / 1080f);
    }

    public void Draw(World world, int width, int height)
    {
        var drawables = world.Single<Drawables>();
        float time = (float)((world.Time.Now + drawables.StillSeconds) % ShaderPeriod);
        device.DrawCalls = 0;
        text.Frame++;
        if (drawables.Camera is { } camera)
        {
            var view = CameraView.Of(camera);
            Renderer.Scale = world.Machine.RenderScale * world.Machine.ResolutionScale;
            Renderer.SoftParticles = world.Machine.SoftParticles;
            Painter.Fill(queue, drawables, world.Single<VisibleChambers>(), view, time);
            var player = drawables.Subject.Alive()?.Position + Vector3.UnitY;
            var lighting = drawables.Atmospheres.Count > 0 ? drawables.Atmospheres[^1].Lighting : defaultLighting;
            Renderer.Render(queue, view, player, lighting, Mix(drawables.Volumes), time, width, height);
        }
        else
        {
            device.ToWindow(width, height);
            device.Gl.ClearColor(0, 0, 0, 1);
            device.Gl.Clear(Silk.NET.OpenGL.ClearBufferMask.ColorBufferBit);
        }
        foreach (var sprite in drawables.SpritesToLoad) sprites.Need(sprite);
        drawables.SpritesToLoad.Clear();
        if (drawables.Camera != null) sprites.Step();    // Background loading starts only after the boot screens.
        batch.Begin(width, height);
        if (drawables.Camera is { } eye) DrawFloating(drawables, eye, height);
        foreach (var canvas in drawables.Canvases) canvas.Draw(screen);
        batch.Flush();
    }

    void DrawFloating(Drawables drawables, GameCamera camera, int height)
    {
        float unit = screen.Scale;
        foreach (var p in drawables.Pictures)
        {
            if (p.Alpha <= 0 || p.Fill <= 0 || camera.ToScreen(p.Object.DrawnPosition) is not { } at) continue;
            float size = p.Object.Scale.X, width = p.Size.X * p.Fill;
            var m = Place(at + p.Offset * unit, size);
            m.Translation += Vector2.TransformNormal(p.Size / -2, m);
            var s = p.Sprite;
            screen.Patch(s, m, 0, 0, width, p.Size.Y, 0, 0, s.Width * p.Fill, s.Height, p.Tint.Pack(p.Alpha));
        }
        foreach (var t in drawables.Texts)
        {
            if (t.Alpha <= 0 || t.Text.Length == 0 || camera.ToScreen(t.Object.DrawnPosition) is not { } at) continue;
            var style = t.Style with { Font = t.Style.Font ?? t.Style.Role?.Font };
            screen.Text(t.Text, style, Place(at + t.Offset * unit, t.Object.Scale.X), default, TextAlign.Centre, wrap: false, t.Style.Color * t.Tint, t.Alpha);
        }

        // Maps canvas units (y up) to window pixels (y down).
        Matrix3x2 Place(Vector2 at, float scale) => new(unit * scale, 0, 0, -unit * scale, at.X, height - at.Y);
    }

    static PostLook Mix(List<PostVolume> volumes)
    {
        var look = PostLook.Plain;
        foreach (var v in volumes)
        {
            float w = v.Weight;
            if (!(w > 0)) continue;
            if (v.Bloom == false) look.Bloom *= 1 - w;
            if (v.Saturation is { } saturation) look.Saturation *= float.Lerp(1, saturation, w);
            if (v.Exposure is { } exposure) look.Exposure *= float.Lerp(1, exposure, w);
            if (v.Gamma is { } gamma) look.Gamma += gamma * w;
            if (v.Edge is { } edge) look.Edge = Vector4.Lerp(look.Edge with { W = 0 }, edge, 1) with { W = MathF.Max(look.Edge.W, edge.A * w) };
            if (v.Blur is { } blur) look.Blur = MathF.Max(look.Blur, blur * w);
            if (v.Panini is { } panini) look.Panini = MathF.Max(look.Panini, panini * w);
        }
        return look;
    }
}
