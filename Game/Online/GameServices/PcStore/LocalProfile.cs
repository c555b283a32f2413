using System.Text.Json;
using Kelvara.Persistence;
using Json = System.Text.Json.JsonSerializer;

namespace Kelvara.Online;

/// <summary>Does on this computer what a store's online services do: it signs the player in, keeps their achievements in a file
/// in the player's folder, and announces each one when it is first unlocked.</summary>
/// <param name="account">The account of the cloud saves, or empty. Each account has its own achievements, as it has its own save.</param>
public sealed class LocalProfile(World world, string account) : IStoreSdk, IStorePlatform, IStoreAchievements
{
    const string GuestId = "local";
    const string TokenKey = "LOCAL_PROFILE_SIGNED_IN";

    static readonly JsonSerializerOptions fileFormat = new() { WriteIndented = true };

    readonly Queue<Action> completions = [];
    Dictionary<string, DateTime> unlockTimes = [];
    Action<LogEntry>? log;
    bool isFileProtected;    // it exists but could not be read, so it must not be replaced

    /// <summary>Raised inside the tick, with the achievement's id.</summary>
    public event Action<string>? OnFirstUnlock;

    public IStoreAchievements Achievements => this;

    string AccountId => account.Length > 0 ? account : GuestId;
    string FilePath => Path.Combine(world.Machine.UserFolder, account.Length > 0 ? $"achievements_{AccountNames.ForFile(account)}.json" : "achievements.json");

    // ---- the platform ----

    public StoreResult Initialize(string productName, string productVersion) => StoreResult.Success;

    public void SetLog(LogLevel lowestLevel, Action<LogEntry> write) => log = entry =>
    {
        if (entry.Level >= lowestLevel) write(entry);
    };

    public IStorePlatform CreatePlatform(string productId, string sandboxId, string deploymentId, string clientId, string clientSecret) => this;

    public void Tick()
    {
        for (int left = completions.Count; left > 0; left--) completions.Dequeue()();
    }

    public void Release() => completions.Clear();
    public void Shutdown() => log = null;

    // ---- signing in ----

    /// <summary>Signs in without any check. Only a login by stored token fails, until a first sign-in has stored one.</summary>
    public void Login(StoreLoginKind kind, string? token, StoreScopes scopes, Action<StoreResult, string> done)
    {
        if (kind == StoreLoginKind.PersistentToken && !world.Preferences.Has(TokenKey))
        {
            completions.Enqueue(() => done(StoreResult.InvalidAuth, ""));
            return;
        }

        world.Preferences.Set(TokenKey, 1);
        completions.Enqueue(() => done(StoreResult.Success, AccountId));
    }

    public void DeletePersistentToken(Action<StoreResult> done)
    {
        world.Preferences.Delete(TokenKey);
        completions.Enqueue(() => done(StoreResult.Success));
    }

    public StoreResult CopyUserInfo(string accountId, out StoreUserInfo? info)
    {
        var save = GameCore.SaveLoadSystem.GetCurrentGameData();
        info = new(accountId, DisplayName: account.Length > 0 ? account : save.PlayerName, Country: save.GetNationalFlag() ?? "");
        return StoreResult.Success;
    }

    public string CopyIdToken(string accountId) => accountId;

    public void ConnectLogin(string idToken, Action<StoreResult, string> done)
    {
        var result = File.Exists(FilePath) ? StoreResult.Success : StoreResult.InvalidUser;
        if (result == StoreResult.Success) Load();
        completions.Enqueue(() => done(result, idToken));
    }

    public void CreateUser(string continuanceToken, Action<StoreResult, string> done)
    {
        Save();    // without a writable folder the achievements still count until the game ends
        completions.Enqueue(() => done(StoreResult.Success, continuanceToken));
    }

    // ---- achievements ----

    public void QueryDefinitions(string productUserId, Action<StoreResult> done) => completions.Enqueue(() => done(StoreResult.Success));
    public void QueryPlayerAchievements(string productUserId, Action<StoreResult> done) => completions.Enqueue(() => done(StoreResult.Success));

    /// <summary>Lists only the unlocked ones, since none has progress in between.</summary>
    public int CountPlayerAchievements(string productUserId) => unlockTimes.Count;

    public StoreResult CopyPlayerAchievement(string productUserId, int index, out StorePlayerAchievement? achievement)
    {
        var (id, time) = unlockTimes.ElementAtOrDefault(index);
        achievement = id == null ? null : new(id, Progress: 1, time);
        return achievement == null ? StoreResult.NotFound : StoreResult.Success;
    }

    public void Unlock(string productUserId, IReadOnlyList<string> ids, Action<StoreResult, int> done)
    {
        // Saved at once: the game may end before the next tick.
        var news = ids.Where(id => unlockTimes.TryAdd(id, world.Time.UtcNow)).ToList();
        if (news.Count > 0) Save();
        completions.Enqueue(() =>
        {
            foreach (string id in news) OnFirstUnlock?.Invoke(id);
            done(StoreResult.Success, news.Count);
        });
    }

    // ---- the file ----

    /// <summary>A damaged file is set aside. The start-up then unlocks again what the save has earned.</summary>
    void Load()
    {
        try
        {
            if (Parse(File.ReadAllText(FilePath)) is { } times)
            {
                unlockTimes = times;
                return;
            }

            Warn($"{FilePath} is damaged and is set aside.");
            SafeFile.SetAside(FilePath);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            isFileProtected = true;
            Warn($"Achievements are not saved until the next start: {e.Message}");
        }
    }

    static Dictionary<string, DateTime>? Parse(string text)
    {
        try { return Json.Deserialize<Dictionary<string, DateTime>>(text); }
        catch (JsonException) { return null; }
    }

    void Save()
    {
        if (isFileProtected) return;
        try { SafeFile.Write(FilePath, Json.Serialize(unlockTimes, fileFormat)); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Warn($"Achievements were not saved: {e.Message}"); }
    }

    void Warn(string message) => log?.Invoke(new(LogLevel.Warning, message));
}
