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
    string accountBefore = "";    // of the document that waits for its cloud copy
    readonly Queue<Action> held = [];    // other documents and slots, until the run is over
    readonly Queue<SaveProblem> problems = [];
    bool hasWriteFailed;    // the last one did, and the player has been told
    bool awaitsRunSave;    // a run has ended and its result is not in the document yet
    bool isSlotBlocked;    // its file can neither be read nor moved away: never write over it

    /// <summary>The folder of the save files.</summary>
    public required string Folder { get; init; }

    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>After every save.</summary>
    public event Action<GameData>? OnSaved;

    /// <summary>The player declined to sign in.</summary>
    public event Action? OnGuestSessionStarted;

    /// <summary>Another document has taken the place of the one that screens may be showing.</summary>
    public event Action? OnDocumentReplaced;

    public static string BaseSaveName => DefaultSaveName;
    public string SaveName => saveName;
    public bool IsGuestSession { get; private set; }

    /// <summary>The slot is already the new account's, but the loaded document is still that of the slot before.</summary>
    public bool IsAwaitingCloudCopy => gameData != null && gameData.SaveName != saveName;

    /// <summary>The casual run in progress as it stands now. It reaches the document by <c>SaveGame(true)</c>;
    /// null until a document has been loaded or made.</summary>
    public RunProgression? TempRunProgression { get; private set; }

    Preferences Preferences => World.Preferences;

    /// <summary>A run writes into the document: no other one may take its place before the main menu.</summary>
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
    public void DeleteSave(string name) => dataService.Delete(name);

    /// <summary>The document of the current slot: the loaded one, else its file's, else a new one.</summary>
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

    /// <summary>Writes the document; with the run in progress only where the run has reached a point to resume from.</summary>
    public void SaveGame(bool saveRunProgression)
    {
        if (gameData == null || (awaitsRunSave && !saveRunProgression)) return;

        awaitsRunSave = false;
        long now = Clock.GetUtcNow().Ticks;
        gameData.Version = GameData.ProgramVersion;
        gameData.SaveCounter++;
        gameData.LastSavedUtcTicks = now;
        ValidateGameData(gameData);

        if (saveRunProgression && !IsRanked)
        {
            var run = TempRunProgression!;
            if (!run.IsCompleted || run.LastPlayedUtcTicks != 0) run.LastPlayedUtcTicks = now;
            gameData.RunProgressionData = run.DeepClone();
        }

        Write();
        UpdateBindingData();
        OnSaved?.Invoke(gameData);
    }

    /// <summary>Nothing is written before the next <c>SaveGame(true)</c>: a file that counts a win must not hold its run as unfinished.</summary>
    public void HoldSavesUntilRunIsSaved() => awaitsRunSave = true;

    /// <summary>Forgets what the run did after its last save, as a restart of the program would.</summary>
    public void RestoreSavedRun()
    {
        awaitsRunSave = false;
        TempRunProgression = GetCurrentGameData().RunProgressionData.DeepClone();
    }

    /// <summary>Reads the slot's file. One that cannot be read is set aside, and the player starts anew.</summary>
    public void LoadGame()
    {
        if (IsRanked && gameData != null) return;
        try
        {
            Take(dataService.Load(saveName));
        }
        catch (Exception e)    // of any kind: a damaged document can be good JSON and still fall apart in the repair
        {
            Log.Error($"[SaveLoadSystem] '{saveName}' cannot be read and is set aside: {e.Message}");
            problems.Enqueue(SaveProblem.SetAside);
            SetAside();
            CreateNewSave();
        }
    }

    /// <summary>Takes a whole document from elsewhere, such as the cloud. During a run it waits.</summary>
    /// <param name="done">Told whether the document was taken. Without it, a text that cannot be read throws.</param>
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

    /// <summary>Makes a loaded or merged document whole again.</summary>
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

    /// <summary>The oldest problem that the player has not been told yet.</summary>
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

    /// <summary>Moves to the slot of the signed-in account. Guests take their progress with them into a new account. During a run it waits.</summary>
    /// <param name="done">Told whether it has worked.</param>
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
        else if (isGuest && (IsSaveExist() || !accountHasCloudSave))
        {
            GetCurrentGameData().SaveName = saveName = slot;
            SaveGame(false);
            if (IsSaveExist()) DeleteSave(DefaultSaveName);
            Log.Info($"[SaveLoadSystem] Adopted current save into new account save '{slot}'.");
        }
        else if (accountHasCloudSave)
        {
            if (IsSaveExist()) GetCurrentGameData();    // so that there is a document to go back to
            accountBefore = Preferences.GetString(RecentAccountIdKey);
            saveName = slot;    // the document in memory still belongs to the old slot, and is saved there
            Log.Info($"[SaveLoadSystem] New account slot '{slot}'; cloud save is authoritative and will populate it.");
        }
        else
        {
            // From another account: its progress and identity stay with it.
            SelectSlot(slot);
            CreateNewSave();
        }

        SetRecentAccount(accountId);
        return true;
    }

    /// <summary>The cloud copy of a new account could not be taken: back to the slot whose document is loaded.</summary>
    public void CancelBinding()
    {
        if (!IsAwaitingCloudCopy) return;
        saveName = gameData!.SaveName;
        SetRecentAccount(accountBefore);
    }

    /// <summary>None for guests.</summary>
    public void SetRecentAccount(string accountId)
    {
        if (accountId.Length > 0) Preferences.Set(RecentAccountIdKey, accountId);
        else Preferences.Delete(RecentAccountIdKey);
        Preferences.Flush();
    }

    /// <summary>The player declined to sign in. During a run it waits.</summary>
    /// <param name="done">Told whether it has worked.</param>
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

    /// <summary>Makes a change that may put another document in place: at once, or after the run.</summary>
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
            gameData.GeneralData.IsUpdateRequired = before?.GeneralData.IsUpdateRequired == true;    // found out at this start, and in no file
            OnDocumentReplaced?.Invoke();
        }

        done?.Invoke(isDone);
    }

    /// <summary>From now on the slot is another one. Its document is read when first asked for.</summary>
    void SelectSlot(string name)
    {
        saveName = name;
        isSlotBlocked = false;
        gameData = null;
        TempRunProgression = null;
    }

    void Take(GameData data)
    {
        data.SaveName = saveName;    // whatever it says: it would be written into another slot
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

        bool isRunMissing = data.RunProgressionData == null && data.SaveCounter > 0;    // the game never saves without that section
        if (data.HasLostRun || isRunMissing) problems.Enqueue(SaveProblem.RunDropped);
    }

    /// <summary>The player is told once, and again only after a save has succeeded in between.</summary>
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
