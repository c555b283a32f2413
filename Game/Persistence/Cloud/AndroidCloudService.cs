using System.Text;

namespace Kelvara.Persistence;

/// <summary>Implements cloud saves on a saved-games platform, which on a computer is <see cref="FolderSavedGames"/>. It resolves conflicts by merging
/// the documents. Failures are logged as warnings, since the game continues without the cloud.</summary>
public sealed class AndroidCloudService(ISavedGamesPlatform platform, Clock clock) : ICloudService
{
    static readonly UTF8Encoding strictUtf8 = new(encoderShouldEmitUTF8Identifier: false, throwOnInvalidBytes: true);

    bool _isInitialized;
    bool _userDeclinedSignIn;

    public bool IsAvailable => _isInitialized;
    public bool UserDeclinedSignIn => _userDeclinedSignIn;
    public string? AccountId => _isInitialized ? platform.UserId : null;

    string LocalTime => clock.Calendar.GetLocalNow().DateTime.ToString();

    public void Dispatch(TimeSpan patience = default) => platform.Dispatch(patience);

    public void InitializeAsync(Action<bool> done)
    {
        Log.Info("[AndroidCloudService] Attempting silent sign-in...");
        platform.SignIn(isInteractive: false, status =>
        {
            if (status == SignInStatus.Success)
            {
                Log.Info("[AndroidCloudService] Silent Sign-in successful!");
                FinishSignIn(isSignedIn: true, done);
                return;
            }

            Log.Warning($"[AndroidCloudService] Silent Sign-in failed with status: {status}. Attempting interactive sign-in...");
            SignInInteractively(done);
        });
    }

    void SignInInteractively(Action<bool> done) => platform.SignIn(isInteractive: true, status =>
    {
        _userDeclinedSignIn = status == SignInStatus.Canceled;
        if (status == SignInStatus.Success) Log.Info("[AndroidCloudService] Interactive Sign-in successful!");
        else Log.Warning($"[AndroidCloudService] Interactive Sign-in failed with status: {status}");
        FinishSignIn(status == SignInStatus.Success, done);
    });

    void FinishSignIn(bool isSignedIn, Action<bool> done)
    {
        _isInitialized = isSignedIn;
        if (isSignedIn) Log.Info("[AndroidCloudService] Signed in to the platform.");
        else Log.Warning("[AndroidCloudService] Authentication with the platform failed.");
        done(isSignedIn);
    }

    public void SaveToCloudAsync(string key, string data, Action<CloudWrite> done)
    {
        if (!_isInitialized)
        {
            Log.Warning("[AndroidCloudService] Service not initialized. Cannot save.");
            done(new(IsSuccess: false));
            return;
        }

        byte[] bytes = Encoding.UTF8.GetBytes(data);
        Log.Info($"[AndroidCloudService] Attempting to save {bytes.Length} bytes to cloud for key: {key}");
        bool isMerged = false;
        platform.Open(key, Resolve, (status, game) =>
        {
            if (game == null)
            {
                Log.Warning($"[AndroidCloudService] Failed to open saved game: {status}");
                done(new(IsSuccess: false));
            }
            else if (isMerged)
            {
                Log.Info($"[AndroidCloudService] Conflict resolution already persisted this save for key: {key}");
                done(new(IsSuccess: true, DecodeUtf8(game.Data)));
            }
            else
            {
                Log.Info($"[AndroidCloudService] Successfully opened saved game file: {game.FileName}");
                Commit(game with { Description = $"Saved at {LocalTime}", Data = bytes }, done);
            }
        });

        SavedGame Resolve(SavedGame stored, SavedGame competing)
        {
            isMerged = TryResolveConflictByMerging(stored, competing, data, out var resolved);
            return resolved;
        }
    }

    void Commit(SavedGame game, Action<CloudWrite> done) => platform.Commit(game, (status, stored) =>
    {
        if (stored != null) Log.Info($"[AndroidCloudService] Saved {stored.FileName}. Total time played: {stored.TotalTimePlayed}");
        else Log.Warning($"[AndroidCloudService] Failed to commit saved game: {status}");
        done(new(IsSuccess: stored != null));
    });

    public void LoadFromCloudAsync(string key, Action<CloudRead> done)
    {
        if (!_isInitialized)
        {
            Log.Warning("[AndroidCloudService] Service not initialized. Cannot load.");
            done(new(IsSuccess: false));
            return;
        }

        platform.Open(key, Resolve, (status, game) =>
        {
            if (game == null)
            {
                Log.Warning($"[AndroidCloudService] Failed to open saved game: {status}");
                done(new(IsSuccess: false));
                return;
            }

            string? json = DecodeUtf8(game.Data);
            Log.Info($"[AndroidCloudService] {(json == null ? "No data found" : "Data loaded")} for key: {key}");
            done(new(IsSuccess: json != null || game.Data.Length == 0, json));
        });

        SavedGame Resolve(SavedGame stored, SavedGame competing)
        {
            TryResolveConflictByMerging(stored, competing, localJson: null, out var resolved);
            return resolved;
        }
    }

    /// <summary>Resolves a conflict by merging the documents. If none can be read,
    /// it picks the version with more play time and returns false.</summary>
    public bool TryResolveConflictByMerging(SavedGame stored, SavedGame competing, string? localJson, out SavedGame resolved)
    {
        if (CloudSaveJsonMerger.MergeJsonPayloads([localJson, DecodeUtf8(stored.Data), DecodeUtf8(competing.Data)]) is { } merged)
        {
            Log.Info("[AndroidCloudService] Save conflict detected. Resolving with field-merged data.");
            resolved = stored with { Description = $"Merged at {LocalTime}", Data = Encoding.UTF8.GetBytes(merged) };
            return true;
        }

        Log.Warning("[AndroidCloudService] Conflict data unparseable. Falling back to longest playtime.");
        resolved = stored.TotalTimePlayed >= competing.TotalTimePlayed ? stored : competing;
        return false;
    }

    /// <summary>Decodes UTF-8 text. Returns null for empty or invalid input.</summary>
    public static string? DecodeUtf8(byte[]? bytes)
    {
        try { return bytes is { Length: > 0 } ? strictUtf8.GetString(bytes) : null; }
        catch (DecoderFallbackException) { return null; }
    }
}
