using System.Runtime.InteropServices;
using System.Text;
using Kelvara.Persistence;

namespace Kelvara.Online;

/// <summary>Writes crash reports as text files into a folder: the exception, the keys and the last lines of the log.
/// Only the newest reports are kept. Nothing is sent anywhere.</summary>
public sealed class CrashReportFolder(string folder, LogFile log, TimeProvider clock)
{
    const int KeptFilesOfEachKind = 5;
    const int MaxNonFatalReports = 3;    // for each start: a fault in a frame callback repeats sixty times a second

    readonly System.Threading.Lock gate = new();    // a crash can come from any thread
    readonly SortedDictionary<string, string> keys = [];
    readonly HashSet<string> reportedNonFatals = [];

    /// <summary>Set by the program when it knows the player's folder.</summary>
    public static CrashReportFolder? Current { get; set; }

    public string UserId { get; set; } = "";

    public void SetKey(string key, string value)
    {
        lock (gate) keys[key] = value;
    }

    public void AddLine(string message) => log.Write(new(LogLevel.Info, message));

    /// <summary>Returns the report's path, or null when it could not be written.</summary>
    public string? WriteCrash(Exception exception)
    {
        try
        {
            lock (gate) return Write("crash", exception);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[CrashReportFolder] The report was not written: {e.Message}");
            return null;
        }
    }

    /// <summary>Reports each fault once.</summary>
    public void WriteNonFatal(Exception exception)
    {
        lock (gate)
        {
            if (reportedNonFatals.Count < MaxNonFatalReports && reportedNonFatals.Add($"{exception.GetType()} {exception.StackTrace}"))
            {
                Write("error", exception);
            }
        }
    }

    string Write(string kind, Exception exception)
    {
        var now = clock.GetUtcNow();
        var report = new StringBuilder();
        report.AppendLine($"Kelvara {GameData.ProgramVersion}, {now:u}");
        report.AppendLine($"{RuntimeInformation.OSDescription}, {RuntimeInformation.FrameworkDescription}");
        if (UserId.Length > 0) report.AppendLine($"User: {UserId}");
        report.AppendLine().AppendLine(exception.ToString());
        report.AppendLine().AppendLine("Keys:");
        foreach (var (key, value) in keys) report.AppendLine($"{key}: {value}");
        report.AppendLine().AppendLine("Last lines of the log:");
        foreach (string line in log.LastLines()) report.AppendLine(line);

        string path = Path.Combine(folder, $"{kind}-{now:yyyyMMdd-HHmmss}-{reportedNonFatals.Count}.txt");
        SafeFile.Write(path, report.ToString());
        var older = Directory.GetFiles(folder, $"{kind}-*.txt").Where(file => Path.GetFileName(file) != Path.GetFileName(path));
        foreach (string file in older.OrderDescending().Skip(KeptFilesOfEachKind - 1)) File.Delete(file);
        return path;
    }
}
