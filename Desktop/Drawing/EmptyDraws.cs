using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Kelvara.Desktop;

/// <summary>Replaces OpenGL's draw and clear functions with empty ones, so that a benchmark measures only the CPU cost of a frame.</summary>
static unsafe class EmptyDraws
{
    public static Func<string, nint> Wrap(Func<string, nint> load) => name =>
        (name.StartsWith("glDraw", StringComparison.Ordinal) && name != "glDrawBuffer") || name is "glClear" or "glBlitFramebuffer" or "glGenerateMipmap"
            ? (nint)(delegate* unmanaged[Cdecl]<void>)&Nothing : load(name);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Nothing() { }
}
