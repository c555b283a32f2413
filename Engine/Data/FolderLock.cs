namespace Kelvara.Engine;

/// <summary>A lock file that keeps a second instance out of a folder. The
/// operating system releases it when the process ends, even by a crash.</summary>
public sealed class FolderLock : IDisposable
{
    const string FileName = "running.lock";

    readonly FileStream? file;

    FolderLock(FileStream? file) => this.file = file;

    /// <summary>Returns null while another instance holds the lock. For a read-only folder it returns a lock that blocks nobody.</summary>
    public static FolderLock? TryTake(string folder)
    {
        string path = Path.Combine(folder, FileName);
        try
        {
            Directory.CreateDirectory(folder);
            return new(new FileStream(path, FileMode.OpenOrCreate, FileAccess.Read, FileShare.None));
        }
        catch (IOException) when (File.Exists(path))
        {
            return null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return new(file: null);
        }
    }

    public void Dispose() => file?.Dispose();
}
