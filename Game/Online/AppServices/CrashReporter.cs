using System.Globalization;

namespace Kelvara.Online;

/// <summary>The game's way to add to crash reports. No call ever throws. Without a report folder, as in tests, the calls do nothing.</summary>
public static class CrashReporter
{
    public static void SetKey(string key, string? value) => Guard($"SetKey('{key}')", reports => reports.SetKey(key, value ?? ""));
    public static void SetKey(string key, int value) => SetKey(key, value.ToString(CultureInfo.InvariantCulture));
    public static void SetKey(string key, float value) => SetKey(key, value.ToString(CultureInfo.InvariantCulture));
    public static void SetKey(string key, bool value) => SetKey(key, value ? "true" : "false");

    /// <summary>Adds a line to the next report.</summary>
    public static void Log(string message) => Guard("Log", reports => reports.AddLine(message));

    public static void SetUserId(string? id) => Guard("SetUserId", reports => reports.UserId = id ?? "");

    /// <summary>Reports an exception that the game survived.</summary>
    public static void Record(Exception? exception)
    {
        if (exception != null) Guard("Record", reports => reports.WriteNonFatal(exception));
    }

    static void Guard(string operation, Action<CrashReportFolder> call)
    {
        try
        {
            if (CrashReportFolder.Current is { } reports) call(reports);
        }
        catch (Exception e)
        {
            Engine.Log.Warning($"[CrashReporter] {operation} failed: {e.Message}");
        }
    }
}
