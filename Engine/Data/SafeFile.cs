using System.Text;

namespace Kelvara.Engine;

/// <summary>Writes files atomically: after a crash a file has either its old or its new content. On Windows a virus scanner or a sync tool can block a
/// file for a moment, so failures are retried there.</summary>
public static class SafeFile
{
    /// <summary>Writes a temporary file, flushes it to disk and renames it over the target.</summary>
    public static void Write(string path, ReadOnlySpan<byte> content)
    {
        string full = Path.GetFullPath(path), beside = full + ".new";
        Directory.CreateDirectory(Path.GetDirectoryName(full)!);
        using (var file = new FileStream(beside, FileMode.Create, FileAccess.Write))
        {
            file.Write(content);
            file.Flush(flushToDisk: true);
        }
        Retry(() => File.Move(beside, full, overwrite: true));
    }

    /// <summary>Writes text as UTF-8 without a byte order mark.</summary>
    public static void Write(string path, string content) => Write(path, Encoding.UTF8.GetBytes(content));

    public static string ReadText(string path)
    {
        string text = "";
        Retry(() => text = File.ReadAllText(path));
        return text;
    }

    /// <summary>Renames an unreadable file to ".broken", so that the next save does not overwrite it.</summary>
    public static void SetAside(string path)
    {
        if (File.Exists(path)) File.Move(path, path + ".broken", overwrite: true);
    }

    static void Retry(Action action)
    {
        const int Tries = 50, PauseMilliseconds = 10;
        for (int left = OperatingSystem.IsWindows() ? Tries : 1; ; left--)
        {
            try
            {
                action();
                return;
            }
            catch (Exception e) when (left > 1 && e is IOException or UnauthorizedAccessException)
            {
#pragma warning disable RS0030 // A save cannot wait for a later frame: the program may be quitting.
                Thread.Sleep(PauseMilliseconds);
#pragma warning restore RS0030
            }
        }
    }
}
