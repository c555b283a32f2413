namespace Kelvara.DebugTools;

/// <summary>Log functions with coloured prefixes. They are switched off and write nothing: use <see cref="Engine.Log"/> for real messages.</summary>
public static class DEBUG
{
    /// <summary>Wraps the message in a rich-text colour tag.</summary>
    public static string Color(string msg, string color) => $"<color={color}>{msg}</color>";

    public static void Log(object? context, params object?[] msg) => DoLog(Engine.Log.Info, "", context, msg);
    public static void LogError(object? context, params object?[] msg) => DoLog(Engine.Log.Error, Color("Error", "red"), context, msg);
    public static void LogWarning(object? context, params object?[] msg) => DoLog(Engine.Log.Warning, Color("Warning", "yellow"), context, msg);
    public static void LogSuccess(object? context, params object?[] msg) => DoLog(Engine.Log.Info, Color("Success", "green"), context, msg);

    /// <summary>Every message ends here and is dropped.</summary>
    static void DoLog(Action<string> logFunction, string prefix, object? context, object?[] msg) { }
}
