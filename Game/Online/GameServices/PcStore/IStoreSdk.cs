namespace Kelvara.Online;

public enum StoreResult
{
    Success = 0,
    InvalidUser = 1,
    InvalidAuth = 2,
    NotFound = 3,
    NoConnection = 4,
    Canceled = 5,
    WillRetry = 6,    // not final: the same callback is called again
    InvalidRefreshToken = 1003,
    InvalidPlatformToken = 1006,
}

public enum StoreLoginKind { ExchangeCode, PersistentToken, AccountPortal }

[Flags]
public enum StoreScopes { BasicProfile = 1, FriendsList = 2, Presence = 4, Country = 8 }

public sealed record StoreUserInfo(string AccountId, string DisplayName, string Country);

/// <param name="Progress">From 0 to 1.</param>
public sealed record StorePlayerAchievement(string Id, double Progress, DateTime? UnlockTime);

/// <summary>The entry to a PC store's online services.</summary>
public interface IStoreSdk
{
    StoreResult Initialize(string productName, string productVersion);
    void SetLog(LogLevel lowestLevel, Action<LogEntry> write);
    IStorePlatform? CreatePlatform(string productId, string sandboxId, string deploymentId, string clientId, string clientSecret);
    void Shutdown();
}

/// <summary>Sign-in at the store. Every callback runs inside <see cref="Tick"/>.</summary>
public interface IStorePlatform
{
    IStoreAchievements Achievements { get; }

    void Tick();
    void Release();

    /// <summary>Answers with the account id.</summary>
    void Login(StoreLoginKind kind, string? token, StoreScopes scopes, Action<StoreResult, string> done);
    void DeletePersistentToken(Action<StoreResult> done);
    StoreResult CopyUserInfo(string accountId, out StoreUserInfo? info);
    string CopyIdToken(string accountId);

    /// <summary>Answers with the product user's id, or with <see cref="StoreResult.InvalidUser"/> and the token for <see cref="CreateUser"/>.</summary>
    void ConnectLogin(string idToken, Action<StoreResult, string> done);

    /// <summary>Answers with the new product user's id.</summary>
    void CreateUser(string continuanceToken, Action<StoreResult, string> done);
}

/// <summary>The achievements at the store. Every callback runs inside the platform's tick.</summary>
public interface IStoreAchievements
{
    void QueryDefinitions(string productUserId, Action<StoreResult> done);
    void QueryPlayerAchievements(string productUserId, Action<StoreResult> done);
    int CountPlayerAchievements(string productUserId);
    StoreResult CopyPlayerAchievement(string productUserId, int index, out StorePlayerAchievement? achievement);

    /// <summary>Answers with the number of achievements that were not unlocked before.</summary>
    void Unlock(string productUserId, IReadOnlyList<string> ids, Action<StoreResult, int> done);
}
