using Kelvara.Core;
using Kelvara.Online;

namespace Kelvara.Persistence;

/// <summary>Synchronises the save with its cloud copy: signs in, merges the two once at startup, then uploads after every save. Nothing is uploaded
/// unless that first merge has succeeded, because an upload replaces the cloud copy.</summary>
public sealed class CloudSaveManager(ICloudService _cloudService) : MonoSingleton<CloudSaveManager>
{
    public const string CLOUD_SAVE_KEY = "PlayerSave";

    const string ComputerIdKey = "CLOUD_COMPUTER_ID", DefaultAccount = "player";
    static readonly TimeSpan patienceAtQuit = TimeSpan.FromSeconds(3);

    readonly JsonSerializer _serializer = new();
    bool _isInitialized;
    bool isUploading;
    Action? nextUpload;    // The upload requested while another one was in progress.
    string? mergeToTake;    // The merged result of a cloud conflict, until it is applied to the local save.

    public bool autoInitializeOnStart { get; init; } = true;
    public bool autoSyncOnStart { get; init; } = true;
    public bool autoOverwriteLocalIfCloudNewer { get; init; } = true;

    public bool IsInitialized => _isInitialized;

    /// <summary>True once the start-up has ended, with or without success.</summary>
    public bool HasStarted { get; private set; }

    /// <summary>True once the start-up has succeeded: from then on saves are uploaded.</summary>
    public bool IsInStep { get; private set; }

    static SaveLoadSystem Saves => GameCore.SaveLoadSystem;

    /// <summary>Creates a manager for the cloud folder in the player's settings. If no folder is set, it does not sign in.</summary>
    public static CloudSaveManager ForCloudFolder(World world, ServiceSettings settings)
    {
        bool hasFolder = settings.CloudFolder.Length > 0;
        if (hasFolder && !world.Preferences.Has(ComputerIdKey))
        {
            world.Preferences.Set(ComputerIdKey, Guid.NewGuid().ToString("N"));
            world.Preferences.Flush();
        }

        string account = settings.Account.Length > 0 ? settings.Account : DefaultAccount;
        string computerId = AccountNames.ForFile(world.Preferences.GetString(ComputerIdKey));
        var folder = new FolderSavedGames(settings.CloudFolder, account, computerId);
        return new(new AndroidCloudService(folder, world.Time)) { autoInitializeOnStart = hasFolder };
    }

    protected override void OnStart() => Run(StartUp());

    protected override void OnFrame()
    {
        _cloudService.Dispatch();
        TakeMerge();
    }

    /// <summary>ORDER: runs after the core manager's final save, and waits briefly for that save to be uploaded.</summary>
    protected override void OnApplicationQuit()
    {
        if (isUploading) _cloudService.Dispatch(patienceAtQuit);
    }

    protected override void OnUnregister()
    {
        if (CoreGameManager.hasInstance) Saves.OnSaved -= OnLocalGameSaved;
    }

    // ---- the start ----

    IEnumerator<Wait> StartUp()
    {
        bool? isSignedIn = autoInitializeOnStart ? null : false;
        if (autoInitializeOnStart) InitializeAsync(result => isSignedIn = result);
        yield return Wait.Until(() => isSignedIn != null && CoreGameManager.hasInstance);

        if (_isInitialized)
        {
            CloudRead? read = null;
            LoadFromCloudAsync(result => read = result);
            yield return Wait.Until(() => read != null && !SaveLoadSystem.IsInRun);    // A late response is held until the run is left.
            if (read!.Value.IsSuccess) BindAndSync(read.Value.Json);
            if (IsInStep) Saves.OnSaved += OnLocalGameSaved;
            else Log.Warning("[CloudSaveManager] The cloud save is left as it is. Nothing is uploaded until the next start.");
        }
        else if (_cloudService.UserDeclinedSignIn)
        {
            Saves.SwitchToGuestSave();
        }

        HasStarted = true;
    }

    public void InitializeAsync(Action<bool> done) => _cloudService.InitializeAsync(isSignedIn =>
    {
        _isInitialized = isSignedIn;
        if (isSignedIn) Log.Info("[CloudSaveManager] Cloud service initialized successfully.");
        else Log.Warning("[CloudSaveManager] Cloud service initialization returned false. Cloud save will not be available.");
        done(isSignedIn);
    });

    /// <summary>Binds the save to the account and merges the cloud copy. No run
    /// is active, so the save system's callbacks run synchronously.</summary>
    void BindAndSync(string? cloudJson)
    {
        GameData? cloud = null;
        if (cloudJson != null && !TryParse(cloudJson, out cloud)) return;    // ORDER: parse before the save slot changes.

        bool isBound = true;
        if (_cloudService.AccountId is { Length: > 0 } account) Saves.BindToAccount(account, accountHasCloudSave: cloud != null, done => isBound = done);
        bool isSynced = isBound && (!autoSyncOnStart || TryAutoSync(cloudJson, cloud));
        IsInStep = isSynced && !Saves.IsAwaitingCloudCopy;
        if (!IsInStep) Saves.CancelBinding();
    }

    bool TryParse(string cloudJson, out GameData? cloud)
    {
        try
        {
            cloud = _serializer.Deserialize<GameData>(cloudJson);
            if (cloud == null) Log.Warning("[CloudSaveManager] Cloud data invalid. Keeping local save.");
        }
        catch (Exception e)    // Catch everything: the converters throw various exception types.
        {
            cloud = null;
            Log.Warning($"[CloudSaveManager] Failed to merge saves: {e.Message}");
        }

        return cloud != null;
    }

    bool TryAutoSync(string? cloudJson, GameData? cloud)
    {
        if (cloud == null)
        {
            Log.Info("[CloudSaveManager] No cloud save found during auto-sync.");
            return true;
        }

        if (!Saves.HasDocument)
        {
            Log.Info("[CloudSaveManager] No local save found. Loading from cloud...");
            return TryLoad(cloudJson!);
        }

        if (!autoOverwriteLocalIfCloudNewer) return true;
        if (MergeWithLocal(cloud) is not { } merged || !TryLoad(merged)) return false;
        Upload(merged, isUploaded =>
        {
            if (!isUploaded) Log.Warning("[CloudSaveManager] Failed to push merged save back to cloud.");
        });
        return true;
    }

    /// <summary>Merges the cloud save with a copy of the local one, so that a failure
    /// cannot leave it half merged. Returns the JSON, or null on failure.</summary>
    string? MergeWithLocal(GameData cloud)
    {
        try
        {
            var local = _serializer.Deserialize<GameData>(_serializer.Serialize(Saves.GetCurrentGameData()));
            var merged = GameDataMerger.Merge(local, cloud)!;
            Log.Info($"[CloudSaveManager] Merged local and cloud saves (counter -> {merged.SaveCounter}).");
            return _serializer.Serialize(merged);
        }
        catch (Exception e)    // Catch everything: a damaged document can be valid JSON and still break the merge.
        {
            Log.Warning($"[CloudSaveManager] Failed to merge saves: {e.Message}");
            return null;
        }
    }

    // ---- loading ----

    public void LoadFromCloudAsync(Action<CloudRead> done)
    {
        if (!_isInitialized)
        {
            Log.Warning("[CloudSaveManager] Cloud service not initialized. Attempting to initialize first...");
            InitializeAsync(isSignedIn =>
            {
                if (isSignedIn)
                {
                    LoadFromCloudAsync(done);
                    return;
                }

                Log.Error("[CloudSaveManager] Cloud service initialization failed. Cannot load from cloud.");
                done(new(IsSuccess: false));
            });
            return;
        }

        _cloudService.LoadFromCloudAsync(CLOUD_SAVE_KEY, read =>
        {
            if (read.Json != null) Log.Info("[CloudSaveManager] Successfully loaded game data from cloud.");
            else if (read.IsSuccess) Log.Info($"[CloudSaveManager] No cloud save data found for key: {CLOUD_SAVE_KEY}");
            done(read);
        });
    }

    /// <summary>Replaces the local document by the cloud copy, without a merge.</summary>
    public void LoadFromCloud() => LoadFromCloudAsync(read =>
    {
        if (read.Json != null) LoadGameFromJson(read.Json);
        else if (read.IsSuccess) Log.Warning("[CloudSaveManager] No cloud save data found.");
    });

    /// <summary>Replaces the local save with a JSON document. During a run this is deferred until the main menu.</summary>
    public void LoadGameFromJson(string json, Action<bool>? done = null) => Saves.LoadGameFromJson(json, isLoaded =>
    {
        if (isLoaded) Log.Info("[CloudSaveManager] Successfully loaded cloud save data and updated local game state.");
        done?.Invoke(isLoaded);
    });

    bool TryLoad(string json)
    {
        bool isLoaded = false;
        LoadGameFromJson(json, result => isLoaded = result);
        return isLoaded;
    }

    // ---- uploading ----

    void OnLocalGameSaved(GameData data)
    {
        if (GameCore.CurrentGameMode == GameMode.Rank) return;
        Upload(_serializer.Serialize(data), static isUploaded =>
        {
            if (isUploaded) Log.Info("[CloudSaveManager] Successfully saved game data to cloud.");
            else Log.Warning("[CloudSaveManager] Failed to save game data to cloud.");
        });
    }

    /// <summary>Uploads the document now, also in a ranked run.</summary>
    public void ForceSaveToCloud() => OnLocalGameSavedAsync(Saves.GetCurrentGameData());

    public void OnLocalGameSavedAsync(GameData data)
    {
        if (!IsInStep)
        {
            Log.Warning("[CloudSaveManager] Cloud service not initialized.");
            return;
        }

        Upload(_serializer.Serialize(data), static isUploaded =>
        {
            if (isUploaded) Log.Info("[CloudSaveManager] Successfully forced save to cloud.");
            else Log.Warning("[CloudSaveManager] Failed to force save to cloud.");
        });
    }

    /// <summary>Uploads one document at a time, since a concurrent upload could overwrite a conflict that the first one merged. Only the newest
    /// waiting upload is sent.</summary>
    void Upload(string json, Action<bool> done)
    {
        if (isUploading)
        {
            nextUpload = () => Upload(json, done);
            return;
        }

        // The local save cannot be replaced during a run, so every upload includes the pending merge.
        string? payload = mergeToTake == null ? json : CloudSaveJsonMerger.MergeJsonPayloads([json, mergeToTake]);
        if (payload == null)
        {
            done(false);
            return;
        }

        isUploading = true;
        _cloudService.SaveToCloudAsync(CLOUD_SAVE_KEY, payload, write =>
        {
            isUploading = false;
            mergeToTake = write.MergedJson ?? mergeToTake;
            done(write.IsSuccess);
            var next = nextUpload;
            nextUpload = null;
            next?.Invoke();
        });
    }

    /// <summary>Applies a conflict's merged result to the local save, once no upload is in progress and no run is active.</summary>
    void TakeMerge()
    {
        if (mergeToTake == null || isUploading || SaveLoadSystem.IsInRun) return;
        bool isTaken = TryParse(mergeToTake, out var cloud) && MergeWithLocal(cloud!) is { } merged && TryLoad(merged);
        mergeToTake = null;
        if (isTaken) return;
        IsInStep = false;
        Saves.OnSaved -= OnLocalGameSaved;
    }
}
