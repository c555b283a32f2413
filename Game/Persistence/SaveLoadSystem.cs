using System.Text.Json;
using Kelvara.Core;

namespace Kelvara.Persistence;

/// <summary>Owns the save document of the current slot and the working record of the casual run.
/// There is one slot for guests and one for each platform account.</summary>
public sealed class SaveLoadSystem : Component
{
    public const string DefaultSaveName = "PlayerSave";
    public const string RecentAccountIdKey = "RecentAccountId";

    string saveName = DefaultSaveName;
    GameData? gameData;
    FileDataService dataService = null!;    // set by Initialize
    readonly List<IBind<ISaveable>> bindings = [];
    string accountBefore = "";    // The previous account, restored by CancelBinding.
    readonly Queue<Action> held = [];    // Document and slot changes deferred until the run is over.
    readonly Queue<SaveProblem> problems = [];
    bool hasWriteFailed;    // The last write failed, and that has been reported.
    bool awaitsRunSave;    // A run has ended, and its result is not in the document yet.
    bool isSlotBlocked;    // The slot's file can neither be read nor renamed, so it must not be overwritten.

    /// <summary>The folder of the save files.</summary>
    public required string Folder { get; init; }

    /// <summary>Raised after every save.</summary>
    public event Action<GameData>? OnSaved;

    /// <summary>Raised when the player declines to sign in.</summary>
    public event Action? OnGuestSessionStarted;

    /// <summary>Raised when the save document is replaced by another, so that screens can refresh.</summary>
    public event Action? OnDocumentReplaced;

    public static string BaseSaveName => DefaultSaveName;
    public string SaveName => saveName;
    public bool IsGuestSession { get; private set; }

    /// <summary>True when the slot has switched to a new account but the loaded document still belongs to the previous slot.</summary>
    public bool IsAwaitingCloudCopy => gameData != null && gameData.SaveName != saveName;

    /// <summary>The working record of the current casual run. <c>SaveGame(true)</c> copies it into the document. It is null until a document has been
    /// loaded or created.</summary>
    public RunProgression? TempRunProgression { get; private set; }

    Preferences Preferences => World.Preferences;

    /// <summary>True while a run is active. The save document must not be replaced until the player is back in the main menu.</summary>
    public static bool IsInRun => IsRanked || (CoreGameManager.hasInstance && GameCore.CurrentGameState != GameState.None);

    static bool IsRanked => CoreGameManager.hasInstance && GameCore.CurrentGameMode == GameMode.Rank;

    public void Initialize()
    {
        dataService = new(new JsonSerializer(), Folder, CryptoKeys.Current.SaveKey);
        SelectBootSaveSlot();
    }

    protected override void OnFrame()
    {
        while (held.Count > 0 && !IsInRun) held.Dequeue()();
    }

    public void SelectBootSaveSlot()
    {
        string account = Preferences.GetString(RecentAccountIdKey);
        string accountSlot = PerAccountSaveName(account);
        SelectSlot(account.Length > 0 && dataService.IsSaveExist(accountSlot) ? accountSlot : DefaultSaveName);
    }

    public static string PerAccountSaveName(string accountId) => $"{DefaultSaveName}_{AccountNames.ForFile(accountId)}";

    public bool IsSaveExist() => dataService.IsSaveExist(saveName);

    /// <summary>True if the current slot has a document. While the disk cannot be written, it exists only in memory.</summary>
    public bool HasDocument => gameData?.SaveName == saveName || IsSaveExist();

    public void DeleteSave(string name) => dataService.Delete(name);

    /// <summary>Returns the current slot's document, loading it from its file or creating a new one if necessary.</summary>
    public GameData GetCurrentGameData()
    {
        if (gameData == null && IsSaveExist()) LoadGame();
        if (gameData == null) CreateNewSave();
        return gameData!;
    }

    public void CreateNewSave()
    {
        gameData = new(saveName);
        TempRunProgression = null;
        SaveGame(true);
    }

    /// <summary>Writes the save file. Pass true to include the current run, but only at a point from which it can be resumed.</summary>
    public void SaveGame(bool saveRunProgression)
    {
        if (gameData == null || (awaitsRunSave && !saveRunProgression)) return;

        awaitsRunSave = false;
        gameData.Version = GameData.ProgramVersion;
        gameData.SaveCounter++;
        ValidateGameData(gameData);

        var run = TempRunProgression!;
        long now = SaveTimes.After(Math.Max(gameData.LastSavedUtcTicks, run.LastPlayedUtcTicks));
        gameData.LastSavedUtcTicks = now;
        if (saveRunProgression && !IsRanked)
        {
            // A finished run replaces its own copies on other computers, but not a run that was played there since.
            if (!run.IsCompleted) run.LastPlayedUtcTicks = now;
            else if (!gameData.RunProgressionData.IsCompleted) run.LastPlayedUtcTicks++;
            gameData.RunProgressionData = run.DeepClone();
        }

        Write();
        UpdateBindingData();
        OnSaved?.Invoke(gameData);
    }

    /// <summary>Blocks all saves until the next <c>SaveGame(true)</c>, so that
    /// no file counts a win while still holding its run as unfinished.</summary>
    public void HoldSavesUntilRunIsSaved() => awaitsRunSave = true;

    /// <summary>Reverts the working run record to the last saved one, as restarting the program would.</summary>
    public void RestoreSavedRun()
    {
        awaitsRunSave = false;
        TempRunProgression = GetCurrentGameData().RunProgressionData.DeepClone();
    }

    /// <summary>Loads the slot's file. An unreadable file is renamed and a new save is created.</summary>
    public void LoadGame()
    {
        if (IsRanked && gameData != null) return;
        try
        {
            Take(dataService.Load(saveName));
        }
        catch (Exception e)    // Catch everything: a damaged document can be valid JSON and still break validation.
        {
            Log.Error($"[SaveLoadSystem] '{saveName}' cannot be read and is set aside: {e.Message}");
            problems.Enqueue(SaveProblem.SetAside);
            SetAside();
            CreateNewSave();
        }
    }

    /// <summary>Replaces the save with a JSON document, for example from the cloud. During a run this is deferred.</summary>
    /// <param name="done">Called with true if the document was loaded. Without this callback, invalid JSON throws.</param>
    public void LoadGameFromJson(string? json, Action<bool>? done = null) => Replace(() => TakeJson(json), done);

    bool TakeJson(string? json)
    {
        if (string.IsNullOrEmpty(json))
        {
            Log.Error("[SaveLoadSystem] Cannot load game from null or empty JSON.");
            return false;
        }

        Take(new JsonSerializer().Deserialize<GameData>(json) ?? throw new JsonException("The document is empty."));
        Write();
        UpdateBindingData();
        return true;
    }

    /// <summary>Fills in the missing sections and values of a loaded or merged document.</summary>
    public void ValidateGameData(GameData data)
    {
        data.PlayerUid = SaveIds.OrNew(data.PlayerUid);
        if (string.IsNullOrEmpty(data.PlayerName)) data.PlayerName = GameData.DefaultPlayerName;
        if (string.IsNullOrEmpty(data.LastServerPlayerName)) data.LastServerPlayerName = data.PlayerName;
        if (string.IsNullOrEmpty(data.LastServerNationalFlag)) data.LastServerNationalFlag = data.GetNationalFlag();

        data.GeneralData ??= new(SaveIds.New());
        data.CurrencyData ??= new(SaveIds.New());
        data.UnlockedContentData ??= new(SaveIds.New());
        data.UpgradedPermaStatData ??= new(SaveIds.New());
        data.RunProgressionData ??= new(SaveIds.New());
        data.AllTimeProgressionData ??= new(SaveIds.New());
        foreach (var section in Sections(data)) section.ValidateData();

        FertilizerReconciler.EnsureIncomeSeeded(data.CurrencyData, data.UpgradedPermaStatData, data.UnlockedContentData);
        TempRunProgression ??= data.RunProgressionData.DeepClone();
    }

    /// <summary>Dequeues the oldest save problem that has not been shown to the player. Returns false if there is none.</summary>
    public bool TryTakeProblem(out SaveProblem problem) => problems.TryDequeue(out problem);

    // ---- bindings ----

    public void RegisterBinding(IBind<ISaveable> binding) => bindings.Add(binding);
    public void UnregisterBinding(IBind<ISaveable> binding) => bindings.Remove(binding);

    public void UpdateBindingData()
    {
        if (gameData == null) return;
        foreach (var binding in bindings.ToArray())
        {
            foreach (var section in Sections(gameData)) binding.Bind(section);
        }
    }

    // ---- accounts ----

    /// <summary>Switches to the slot of the signed-in account. A guest's progress moves into a new account. During a run this is deferred.</summary>
    /// <param name="done">Called with true on success.</param>
    public void BindToAccount(string accountId, bool accountHasCloudSave, Action<bool>? done = null) =>
        Replace(() => MoveToAccount(accountId, accountHasCloudSave), done);

    bool MoveToAccount(string accountId, bool accountHasCloudSave)
    {
        if (string.IsNullOrEmpty(accountId)) return false;
        string slot = PerAccountSaveName(accountId);
        if (slot == saveName)
        {
            SetRecentAccount(accountId);
            return true;
        }

        bool isGuest = saveName == DefaultSaveName;
        if (dataService.IsSaveExist(slot))
        {
            SelectSlot(slot);
            LoadGame();
            UpdateBindingData();
            Log.Info($"[SaveLoadSystem] Bound to existing account save '{slot}'.");
        }
        else if (isGuest && (HasDocument || !accountHasCloudSave))
        {
            GetCurrentGameData().SaveName = saveName = slot;
            SaveGame(false);
            if (IsSaveExist()) DeleteSave(DefaultSaveName);
            Log.Info($"[SaveLoadSystem] Adopted current save into new account save '{slot}'.");
        }
        else if (accountHasCloudSave)
        {
            if (IsSaveExist()) GetCurrentGameData();    // Load it so that CancelBinding can return to it.
            accountBefore = Preferences.GetString(RecentAccountIdKey);
            saveName = slot;    // The document in memory still belongs to the old slot and is saved there.
            Log.Info($"[SaveLoadSystem] New account slot '{slot}'; cloud save is authoritative and will populate it.");
        }
        else
        {
            // Start a new save: the previous account keeps its own progress and identity.
            SelectSlot(slot);
            CreateNewSave();
        }

        SetRecentAccount(accountId);
        return true;
    }

    /// <summary>Returns to the previous slot when a new account's cloud save could not be loaded.</summary>
    public void CancelBinding()
    {
        if (!IsAwaitingCloudCopy) return;
        saveName = gameData!.SaveName;
        SetRecentAccount(accountBefore);
    }

    /// <summary>Remembers which account's slot to open at the next start. An empty id selects the guest slot.</summary>
    public void SetRecentAccount(string accountId)
    {
        if (accountId.Length > 0) Preferences.Set(RecentAccountIdKey, accountId);
        else Preferences.Delete(RecentAccountIdKey);
        Preferences.Flush();
    }

    /// <summary>Switches to the guest slot after the player declined to sign in. During a run this is deferred.</summary>
    /// <param name="done">Called with true on success.</param>
    public void SwitchToGuestSave(Action<bool>? done = null) => Replace(MoveToGuest, done);

    bool MoveToGuest()
    {
        IsGuestSession = true;
        if (saveName != DefaultSaveName)
        {
            SetRecentAccount("");
            SelectSlot(DefaultSaveName);
            GetCurrentGameData();
            UpdateBindingData();
            Log.Info("[SaveLoadSystem] Sign-in declined; switched to guest save.");
        }

        OnGuestSessionStarted?.Invoke();
        return true;
    }

    // ---- helpers ----

    static ISaveable[] Sections(GameData data) =>
    [
        data.GeneralData, data.CurrencyData, data.UnlockedContentData,
        data.UpgradedPermaStatData, data.RunProgressionData, data.AllTimeProgressionData,
    ];

    /// <summary>Runs a change that may replace the save document, either immediately or after the current run.</summary>
    void Replace(Func<bool> change, Action<bool>? done)
    {
        if (IsInRun)
        {
            held.Enqueue(() => Replace(change, done));
            return;
        }

        var before = gameData;
        bool isDone = false;
        try
        {
            isDone = change();
        }
        catch (Exception e) when (done != null)
        {
            Log.Warning($"[SaveLoadSystem] The save stays as it is: {e.Message}");
        }

        if (gameData != null && gameData != before)
        {
            gameData.GeneralData.IsUpdateRequired = before?.GeneralData.IsUpdateRequired == true;    // Determined at startup and not stored in saves.
            OnDocumentReplaced?.Invoke();
        }

        done?.Invoke(isDone);
    }

    /// <summary>Switches to another slot. Its document is loaded on first use.</summary>
    void SelectSlot(string name)
    {
        saveName = name;
        isSlotBlocked = false;
        gameData = null;
        TempRunProgression = null;
    }

    void Take(GameData data)
    {
        data.SaveName = saveName;    // Otherwise the document could be written to another slot.
        DropDamagedRun(data);
        ValidateGameData(data);
        gameData = data;
        TempRunProgression = data.RunProgressionData.DeepClone();
    }

    void DropDamagedRun(GameData data)
    {
        if (data.RunProgressionData?.HasHoles() == true)
        {
            Log.Error("[SaveLoadSystem] The saved run has empty entries and is dropped.");
            data.RunProgressionData = new(SaveIds.New());
            data.HasLostRun = true;
        }

        bool isRunMissing = data.RunProgressionData == null && data.SaveCounter > 0;    // The game never saves without this section.
        if (data.HasLostRun || isRunMissing) problems.Enqueue(SaveProblem.RunDropped);
    }

    /// <summary>Writes the file. A failure is reported to the player once, and again only after a successful save in between.</summary>
    void Write()
    {
        bool isWritten = !isSlotBlocked && TryWrite();
        if (!isWritten && !hasWriteFailed) problems.Enqueue(SaveProblem.NotWritten);
        hasWriteFailed = !isWritten;
    }

    bool TryWrite()
    {
        try
        {
            dataService.Save(gameData!, overwrite: true);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"[SaveLoadSystem] '{saveName}' was not saved, its last file stays: {e.Message}");
            return false;
        }
    }

    void SetAside()
    {
        try
        {
            dataService.SetAside(saveName);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            isSlotBlocked = true;
            Log.Error($"[SaveLoadSystem] '{saveName}' cannot be moved either: nothing is saved until the next start. {e.Message}");
        }
    }
}
