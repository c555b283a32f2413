namespace Kelvara.Engine;

public enum LogLevel { Info, Warning, Error }

public readonly record struct LogEntry(LogLevel Level, string Message);

/// <summary>The game's log. Listeners write it to the console and the log file, and tests inspect it.</summary>
public static class Log
{
    static readonly Lock gate = new();

    /// <summary>Raised for every log entry, on the thread that wrote it.</summary>
    public static event Action<LogEntry>? OnWrite;

    public static void Info(string message) => Write(LogLevel.Info, message);
    public static void Warning(string message) => Write(LogLevel.Warning, message);
    public static void Error(string message) => Write(LogLevel.Error, message);

    /// <summary>Logs a caught exception together with the type of the object that was running.</summary>
    public static void Error(object who, Exception e) => Error($"[{who.GetType().Name}] {e}");

    /// <summary>Collects every line until it is disposed: <c>using var log = Log.Record();</c></summary>
    public static LogRecord Record() => new();

    static void Write(LogLevel level, string message)
    {
        lock (gate) OnWrite?.Invoke(new(level, message));
    }
}

/// <summary>Records all log entries from its creation until it is disposed.</summary>
public sealed class LogRecord : IDisposable
{
    readonly List<LogEntry> entries = [];

    internal LogRecord() => Log.OnWrite += Add;

    public IReadOnlyList<LogEntry> Entries => entries;
    public IEnumerable<string> Errors => Of(LogLevel.Error);
    public IEnumerable<string> Warnings => Of(LogLevel.Warning);

    public void Dispose() => Log.OnWrite -= Add;

    void Add(LogEntry entry) => entries.Add(entry);
    IEnumerable<string> Of(LogLevel level) => entries.Where(e => e.Level == level).Select(e => e.Message);
}
