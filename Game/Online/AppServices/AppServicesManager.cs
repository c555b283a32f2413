namespace Kelvara.Online;

/// <summary>Starts the app analytics and the remote configuration, and tags crash reports with the graphics hardware.
/// These services are part of the game and need nothing installed, so they are always available.</summary>
public sealed class AppServicesManager : Component
{
    protected override void OnStart()
    {
        Log.Info("[AppServicesManager] The app services are ready.");
        CrashReporter.SetKey("gpu", World.Machine.GraphicsName);
        CrashReporter.SetKey("gpu_vendor", World.Machine.GraphicsVendor);
        CrashReporter.SetKey("gfx_api", $"OpenGL {World.Machine.GraphicsVersion}");
        AppAnalytics.Current.Start(World);
        AppAnalytics.Current.LogEvent("login");
        RemoteConfigService.InitializeAsync();
    }
}
