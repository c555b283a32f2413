using SDL;
using static SDL.SDL3;

namespace Kelvara.Desktop;

/// <summary>Thrown when there is no display, or the graphics driver is missing or too old. The message is shown to the player.</summary>
sealed class GraphicsUnavailableException(string message) : Exception(message);

/// <summary>The native window with an OpenGL 3.3 context. Its width, height and positions are in pixels. Resolutions are in the system's window units,
/// which can be several pixels wide. With SDL_VIDEO_DRIVER=offscreen it renders without a display.</summary>
sealed unsafe class GameWindow : IDisposable
{
    SDL_Window* window;
    SDL_GLContextState* context;

    /// <param name="isShown">False for a hidden window that only serves to draw pictures, as fast as possible.</param>
    public GameWindow(string title, int width, int height, bool isShown)
    {
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO)) throw new GraphicsUnavailableException("There is no display: " + SDL_GetError());
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_FLAGS, (int)SDL_GLContextFlag.SDL_GL_CONTEXT_FORWARD_COMPATIBLE_FLAG);    // macOS needs this flag.
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0);      // the scene has its own depth texture
        var flags = SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE;
        flags |= isShown ? SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY : SDL_WindowFlags.SDL_WINDOW_HIDDEN;
        window = SDL_CreateWindow(title, width, height, flags);
        if (window == null) Fail("No window with OpenGL can be opened");
        context = SDL_GL_CreateContext(window);
        if (context == null) Fail("OpenGL 3.3 is missing");
        SetVsync(isShown);
        if (!OperatingSystem.IsWindows()) SetIcon();    // Windows takes it from the program file.
        Measure();
    }

    public SDL_Window* Handle => window;
    public int Width { get; private set; }
    public int Height { get; private set; }
    /// <summary>Pixels per unit of the system's window and mouse coordinates.</summary>
    public float PixelDensity { get; private set; } = 1;
    public bool IsClosing { get; set; }
    public bool IsMinimized { get; private set; }
    public bool IsFocused { get; private set; } = true;
    /// <summary>False when vsync is off or the driver refuses it. The main loop must then limit the frame rate itself.</summary>
    public bool HasVsync { get; private set; }

    public nint GetProcAddress(string name) => SDL_GL_GetProcAddress(name);

    public void Present() => SDL_GL_SwapWindow(window);

    public void SetVsync(bool on) => HasVsync = SDL_GL_SetSwapInterval(on ? 1 : 0) && on;

    public void OnEvent(in SDL_Event e)
    {
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_QUIT or SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED: IsClosing = true; break;
            case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED: IsMinimized = true; break;
            case SDL_EventType.SDL_EVENT_WINDOW_RESTORED or SDL_EventType.SDL_EVENT_WINDOW_MAXIMIZED: IsMinimized = false; Measure(); break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED: IsFocused = true; break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST: IsFocused = false; break;
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED or SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_SCALE_CHANGED: Measure(); break;
        }
    }

    /// <summary>Returns the display modes of the window's monitor, largest first, with one entry for each refresh rate.</summary>
    public List<Resolution> Resolutions()
    {
        var list = new List<Resolution>();
        using var modes = SDL_GetFullscreenDisplayModes(SDL_GetDisplayForWindow(window));
        for (int i = 0; modes != null && i < modes.Count; i++) list.Add(new(modes[i].w, modes[i].h, Rate(modes[i].refresh_rate)));
        if (list.Count == 0) list.Add(Monitor);
        return list;
    }

    /// <summary>The desktop resolution of the window's monitor.</summary>
    public Resolution Monitor
    {
        get
        {
            var mode = SDL_GetDesktopDisplayMode(SDL_GetDisplayForWindow(window));
            return mode == null ? new(Width, Height) : new(mode->w, mode->h, Rate(mode->refresh_rate));
        }
    }

    public FullScreenMode Mode { get; private set; } = FullScreenMode.Windowed;

    /// <summary>Switches the window mode. The resolution applies only to exclusive full screen and windowed mode. Returns false on failure.</summary>
    public bool SetMode(FullScreenMode mode, Resolution want)
    {
        SDL_DisplayMode found;
        bool isExclusive = mode == FullScreenMode.ExclusiveFullScreen;
        if (isExclusive && !SDL_GetClosestFullscreenDisplayMode(SDL_GetDisplayForWindow(window), want.Width, want.Height, want.Hertz, true, &found))
        {
            return false;
        }
        if (!SDL_SetWindowFullscreenMode(window, isExclusive ? &found : null)) return false;
        if (!SDL_SetWindowFullscreen(window, mode <= FullScreenMode.FullScreenWindow)) return false;
        if (mode == FullScreenMode.MaximizedWindow) SDL_MaximizeWindow(window);
        if (mode == FullScreenMode.Windowed)
        {
            SDL_RestoreWindow(window);
            SDL_SyncWindow(window);    // The size of the title bar is unknown until the window has left full screen.
            PlaceOnDesktop(want.Width, want.Height);
        }
        SDL_SyncWindow(window);
        Measure();
        Mode = mode;
        return true;
    }

    public void Dispose()
    {
        if (context != null) SDL_GL_DestroyContext(context);
        if (window != null) SDL_DestroyWindow(window);
        context = null;
        window = null;
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }

    // Virtual displays report no refresh rate, so 60 Hz is assumed.
    static float Rate(float hertz) => hertz > 0 ? hertz : 60;

    void Measure()
    {
        int w, h;
        SDL_GetWindowSizeInPixels(window, &w, &h);
        Width = w;
        Height = h;
        PixelDensity = SDL_GetWindowPixelDensity(window);
    }

    void SetIcon()
    {
        var icon = SDL_LoadPNG(Path.Combine(ContentFolder.Path, "pictures", "people", "Icon_PC001.png"));
        SDL_SetWindowIcon(window, icon);
        SDL_DestroySurface(icon);
    }

    /// <summary>Centres the window on the part of the monitor that no task bar covers. A window that is too large for it is made smaller.</summary>
    void PlaceOnDesktop(int width, int height)
    {
        SDL_Rect free;
        int top, left, bottom, right;
        if (!SDL_GetDisplayUsableBounds(SDL_GetDisplayForWindow(window), &free)) free = new() { w = width, h = height };
        SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right);
        int freeWidth = free.w - left - right, freeHeight = free.h - top - bottom;
        width = Math.Min(width, freeWidth);
        height = Math.Min(height, freeHeight);
        SDL_SetWindowSize(window, width, height);
        SDL_SetWindowPosition(window, free.x + left + (freeWidth - width) / 2, free.y + top + (freeHeight - height) / 2);
    }

    void Fail(string what)
    {
        string why = SDL_GetError() ?? "";
        Dispose();
        throw new GraphicsUnavailableException($"{what}: {why}");
    }
}
