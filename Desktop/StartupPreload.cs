using System.Reflection;
using System.Runtime.CompilerServices;
using Kelvara.Core;
using SkiaSharp;

namespace Kelvara.Desktop;

/// <summary>Runs the slow startup work that needs no window on other threads while the window opens.</summary>
static class StartupPreload
{
    // Warms up Skia, which scans all system fonts on first use.
    static readonly Task skia = Task.Run(static () => new SKPaint().Dispose());

    public static Task<SpriteSheet.Files> Pictures { get; } = Task.Run(static () => new SpriteSheet.Files(Path.Combine(ContentFolder.Path, "pictures")));
    public static Task<byte[]> Noise { get; } = Task.Run(Desktop.Noise.Texture);

    public static void Begin() => _ = skia;

    /// <summary>Loads all models and JIT-compiles the game code on a background thread while the player is in the menus. Otherwise the first use of
    /// each attack would cause a stutter in a fight.</summary>
    public static Task PrepareFights() => Task.Factory.StartNew(static () =>
    {
        foreach (var assembly in (Assembly[])[typeof(GameScenes).Assembly, typeof(World).Assembly]) Compile(assembly);
        foreach (string file in Directory.EnumerateFiles(Path.Combine(ContentFolder.Path, "models"), "*.mdl"))
        {
            Model.Find(Path.GetFileNameWithoutExtension(file));
        }
    }, TaskCreationOptions.LongRunning);

    static void Compile(Assembly assembly)
    {
        const BindingFlags Own = BindingFlags.DeclaredOnly | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static;
        foreach (var type in assembly.GetTypes().Where(type => !type.ContainsGenericParameters && !type.IsSubclassOf(typeof(Delegate))))
        {
            foreach (var method in type.GetMethods(Own).Concat<MethodBase>(type.GetConstructors(Own & ~BindingFlags.Static)))
            {
                if (!method.IsAbstract && !method.ContainsGenericParameters) RuntimeHelpers.PrepareMethod(method.MethodHandle);
            }
        }
    }
}
