using System.Text;

namespace Kelvara.Engine;

/// <summary>Writes the log to log.txt and keeps the previous session's in log-previous.txt. When the file is full, the middle is dropped and the
/// first and last lines are kept.</summary>
public sealed class LogFile : IDisposable
{
    public const int MaxBytes = 2 * 1024 * 1024;

    const int KeptHeadBytes = 64 * 1024, KeptLines = 100, MaxLineLength = 4000;

    readonly Lock gate = new();
    readonly Queue<string> lastLines = [];
    readonly TimeProvider clock;
    FileStream? file;    // Null when the folder is not writable; the last lines are still kept in memory.
    long headBytes;

    /// <summary>Opens the file and listens to <see cref="Log"/> until it is disposed.</summary>
    public LogFile(string folder, TimeProvider clock)
    {
        this.clock = clock;
        string path = Path.Combine(folder, "log.txt");
        try
        {
            Directory.CreateDirectory(folder);
            if (File.Exists(path)) File.Move(path, Path.Combine(folder, "log-previous.txt"), overwrite: true);
            file = new(path, FileMode.Create, FileAccess.Write, FileShare.Read, bufferSize: 0);    // unbuffered: a crash loses no line
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[LogFile] The log is not written to a file: {e.Message}");
        }

        Log.OnWrite += Write;
    }

    /// <summary>Returns the most recent lines, oldest first.</summary>
    public string[] LastLines()
    {
        lock (gate) return [.. lastLines];
    }

    public void Write(LogEntry entry)
    {
        string message = entry.Message.Length > MaxLineLength ? entry.Message[..MaxLineLength] + "..." : entry.Message;
        string line = $"{clock.GetLocalNow():yyyy-MM-dd HH:mm:ss.fff} {entry.Level}: {message}";
        lock (gate)
        {
            lastLines.Enqueue(line);
            if (lastLines.Count > KeptLines) lastLines.Dequeue();
            try
            {
                if (file != null) Append(file, Encoding.UTF8.GetBytes(line + "\n"));
            }
            catch (IOException)    // The disk is full. Logging this error would recurse into this method.
            {
                Close();
            }
        }
    }

    public void Dispose()
    {
        Log.OnWrite -= Write;
        lock (gate) Close();
    }

    void Append(FileStream stream, byte[] line)
    {
        if (stream.Position + line.Length <= MaxBytes)
        {
            stream.Write(line);
            if (stream.Position <= KeptHeadBytes) headBytes = stream.Position;
            return;
        }

        stream.SetLength(headBytes);
        stream.Position = headBytes;
        stream.Write(Encoding.UTF8.GetBytes($"[LogFile] The log was full. Lines were dropped here.\n{string.Join('\n', lastLines)}\n"));
    }

    void Close()
    {
        file?.Dispose();
        file = null;
    }
}
