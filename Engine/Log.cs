namespace Kelvara.Engine;

/// <summary>Where the game says what went wrong, as "[Class] message".</summary>
public static class Log
{
    public static Action<string>? Written { get; set; }

    public static void Info(string message) => Written?.Invoke(message);
    public static void Warning(string message) => Written?.Invoke("Warning: " + message);
    public static void Error(string message) => Written?.Invoke("Error: " + message);
}
