using System.Diagnostics;

namespace Kelvara.Persistence;

/// <summary>Stores saved games in a folder that the player synchronises between computers with any tool. Each computer writes only its own file,
/// ACCOUNT/NAME.COMPUTER.json, so the tool never has to merge. All file access runs on another thread.</summary>
public sealed class FolderSavedGames(string cloudFolder, string account, string computerId) : ISavedGamesPlatform
{
    readonly BackgroundJobs jobs = new(timeLimit: TimeSpan.FromSeconds(10));

    // The version of each saved game that this session last read or wrote. The next write descends only from that version.
    readonly Dictionary<string, CloudFile> known = [];
    readonly HashSet<string> broken = [];    // The files that the log has already named as broken.
    long lastWrite = Stopwatch.GetTimestamp();

    public string UserId => account;

    string AccountFolder => Path.Combine(cloudFolder, AccountNames.ForFile(account));

    public void Dispatch(TimeSpan patience) => jobs.Dispatch(patience);

    /// <summary>Succeeds when the folder exists and is writable. There is no prompt, so the player can never decline.</summary>
    public void SignIn(bool isInteractive, Action<SignInStatus> done) => jobs.Start(
        work: () =>
        {
            RequireCloudFolder();
            Directory.CreateDirectory(AccountFolder);
            File.Create(Path.Combine(AccountFolder, $"{computerId}.tmp"), bufferSize: 1, FileOptions.DeleteOnClose).Dispose();
            return SignInStatus.Success;
        },
        done,
        failed: fault =>
        {
            if (!isInteractive) Report(fault);    // The interactive retry would log the same error again.
            done(SignInStatus.InternalError);
        });

    public void Open(string name, ConflictResolver resolve, Action<SavedGameStatus, SavedGame?> done) => jobs.Start(
        work: () => ReadAll(name),
        done: files =>
        {
            var versions = FindConflictingVersions(name, files);
            if (versions.Count > 1)
            {
                Write(name, versions.Select(version => version.ToSavedGame(name)).Aggregate(resolve.Invoke), ancestors: versions, done);
                return;
            }

            known[name] = versions[0];
            done(SavedGameStatus.Success, versions[0].ToSavedGame(name));
        },
        failed: fault => done(Report(fault), null));

    public void Commit(SavedGame game, Action<SavedGameStatus, SavedGame?> done) => Write(game.FileName, game, ancestors: [known[game.FileName]], done);

    /// <summary>Returns the versions from which no other one descends; at least one.</summary>
    List<CloudFile> FindConflictingVersions(string name, List<CloudFile> files)
    {
        // The game in memory continued from the known version, so anything that another computer has written since conflicts with it, even if it also
        // descends from that version.
        var seen = known.GetValueOrDefault(name);
        var newest = new List<CloudFile>();
        foreach (var file in files)
        {
            if (seen?.Includes(file) == true || newest.Exists(other => other.Includes(file))) continue;
            newest.RemoveAll(file.Includes);
            newest.Add(file);
        }

        if (seen != null || newest.Count == 0) newest.Insert(0, seen ?? CloudFile.None);
        return newest;
    }

    void Write(string name, SavedGame game, List<CloudFile> ancestors, Action<SavedGameStatus, SavedGame?> done)
    {
        var history = new Dictionary<string, int>();
        foreach (var ancestor in ancestors) GameDataMerger.MergeIntDictMax(history, ancestor.History);
        history[computerId] = history.GetValueOrDefault(computerId) + 1;
        var file = CloudFile.Of(game with { TotalTimePlayed = game.TotalTimePlayed + Stopwatch.GetElapsedTime(lastWrite) }, history);

        jobs.Start(
            work: () =>
            {
                RequireCloudFolder();
                file.Write(Path.Combine(AccountFolder, $"{name}.{computerId}.json"));
                return file;
            },
            done: written =>
            {
                known[name] = written;
                lastWrite = Stopwatch.GetTimestamp();
                done(SavedGameStatus.Success, written.ToSavedGame(name));
            },
            failed: fault => done(Report(fault), null));
    }

    /// <summary>Reads the files of all computers. A broken one is left out. Only its own computer overwrites it, so it is merged once it is whole.</summary>
    List<CloudFile> ReadAll(string name)
    {
        RequireCloudFolder();
        var files = new List<CloudFile>();
        if (!Directory.Exists(AccountFolder)) return files;

        // The name is compared here, because Windows reads a pattern like "name.*.json" in another way.
        var paths = Directory.GetFiles(AccountFolder, "*.json").Where(path => Path.GetFileName(path).StartsWith(name + ".", StringComparison.Ordinal));
        foreach (string path in paths.Order())
        {
            if (CloudFile.Read(path) is { } file) files.Add(file);
            else if (broken.Add(path)) Log.Warning($"[FolderSavedGames] {path} is left out until it can be read: it is damaged or not whole yet.");
        }

        return files;
    }

    /// <summary>Throws if the cloud folder is missing. It is never created, since its drive is probably just not connected.</summary>
    void RequireCloudFolder()
    {
        if (!Directory.Exists(cloudFolder)) throw new DirectoryNotFoundException($"The cloud folder {cloudFolder} does not exist.");
    }

    static SavedGameStatus Report(Exception fault)
    {
        Log.Warning($"[FolderSavedGames] {fault.Message}");
        return fault switch
        {
            TimeoutException => SavedGameStatus.TimeoutError,
            InvalidDataException => SavedGameStatus.BadInputError,
            UnauthorizedAccessException => SavedGameStatus.AuthenticationError,
            _ => SavedGameStatus.InternalError,
        };
    }
}
