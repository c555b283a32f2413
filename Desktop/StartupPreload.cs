using SkiaSharp;

namespace Kelvara.Desktop;

/// <summary>What takes long at the start and needs no window: it runs while the window opens.</summary>
static class StartupPreload
{
    // Skia looks through all fonts of the system when it is first used.
    static readonly Task skia = Task.Run(static () => new SKPaint().Dispose());

    public static Task<SpriteSheet.Files> Pictures { get; } = Task.Run(static () => new SpriteSheet.Files(Path.Combine(ContentFolder.Path, "pictures")));
    public static Task<byte[]> Noise { get; } = Task.Run(Desktop.Noise.Texture);

    public static void Begin() => _ = skia;
}
