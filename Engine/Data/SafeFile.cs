using System.Text;

namespace Kelvara.Engine;

/// <summary>Replaces files whole: whenever the program dies, either the old or the new content is there.</summary>
public static class SafeFile
{
    /// <summary>Writes beside the old file, makes sure that it is on the disk, then puts it in its place.</summary>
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

    /// <summary>As UTF-8 without a mark.</summary>
    public static void Write(string path, string content) => Write(path, Encoding.UTF8.GetBytes(content));

    /// <summary>Keeps a file that cannot be read under another name, so that nothing overwrites it.</summary>
    public static void SetAside(string path)
    {
        if (File.Exists(path)) File.Move(path, path + ".broken", overwrite: true);
    }
}
