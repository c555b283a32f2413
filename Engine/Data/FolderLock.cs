namespace Kelvara.Engine;

/// <summary>Keeps a second copy of the program out of a folder. The system lifts the lock when the process ends, also after a crash.</summary>
public sealed class FolderLock : IDisposable
{
    const string FileName = "running.lock";

    readonly FileStream? file;

    FolderLock(FileStream? file) => this.file = file;

    /// <summary>Null while another copy holds the folder. A folder that cannot be written needs no lock and keeps nobody out.</summary>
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
