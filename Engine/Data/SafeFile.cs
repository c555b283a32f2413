using System.Text;

namespace Kelvara.Engine;

/// <summary>Writes files atomically: after a crash a file has either its old or its new content.</summary>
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
        File.Move(beside, full, overwrite: true);
    }

    /// <summary>Writes text as UTF-8 without a byte order mark.</summary>
    public static void Write(string path, string content) => Write(path, Encoding.UTF8.GetBytes(content));

    /// <summary>Renames an unreadable file to ".broken", so that the next save does not overwrite it.</summary>
    public static void SetAside(string path)
    {
        if (File.Exists(path)) File.Move(path, path + ".broken", overwrite: true);
    }
}
