namespace Kelvara.Online;

/// <summary>The front to the crash reports. None are sent yet: no service is configured.</summary>
public static class CrashReporter
{
    public static void SetKey(string key, string? value) { }
    public static void Log(string message) { }
}
