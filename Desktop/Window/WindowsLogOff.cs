using System.Runtime.InteropServices;
using System.Runtime.Versioning;
using static SDL.SDL3;

namespace Kelvara.Desktop;

/// <summary>Reports when the user logs off from Windows or shuts it down. SDL does not report this, and only programs with a console get a signal.</summary>
[SupportedOSPlatform("windows")]
static unsafe partial class WindowsLogOff
{
    const int WindowProcedure = -4;    // GWLP_WNDPROC
    const uint EndSession = 0x16;      // WM_ENDSESSION

    static Action onLogOff = static () => { };
    static nint sdlProcedure;

    /// <summary>Calls <paramref name="action"/> on the window's thread. Windows can end the program as soon as the action returns.</summary>
    public static void Watch(GameWindow window, Action action)
    {
        onLogOff = action;
        nint handle = SDL_GetPointerProperty(SDL_GetWindowProperties(window.Handle), SDL_PROP_WINDOW_WIN32_HWND_POINTER, 0);
        sdlProcedure = SetWindowLongPtr(handle, WindowProcedure, (nint)(delegate* unmanaged<nint, uint, nint, nint, nint>)&Receive);
    }

    [UnmanagedCallersOnly]
    static nint Receive(nint window, uint message, nint isEnding, nint reason)
    {
        if (message == EndSession && isEnding != 0) onLogOff();
        return CallWindowProc(sdlProcedure, window, message, isEnding, reason);
    }

    [LibraryImport("user32", EntryPoint = "SetWindowLongPtrW")]
    private static partial nint SetWindowLongPtr(nint window, int index, nint value);

    [LibraryImport("user32", EntryPoint = "CallWindowProcW")]
    private static partial nint CallWindowProc(nint procedure, nint window, uint message, nint first, nint second);
}
