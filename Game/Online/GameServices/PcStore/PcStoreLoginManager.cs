using Kelvara.Persistence;

namespace Kelvara.Online;

/// <summary>Creates the store's platform, ticks it and signs the player in: by the launcher's exchange code, else by the stored token,
/// else by the account portal. No code or token is ever logged.</summary>
public sealed class PcStoreLoginManager(IStoreSdk sdk, IReadOnlyList<string> commandLine) : Component
{
    public const string ExchangeCodeOption = "-AUTH_PASSWORD=";

    const string Marker = PcStoreServiceObject.LogMarker;
    const float StartDelay = 1, c_PlatformTickInterval = 0.1f;
    const StoreScopes Scopes = StoreScopes.BasicProfile | StoreScopes.FriendsList | StoreScopes.Presence | StoreScopes.Country;

    string m_ProductId = "", m_SandboxId = "", m_DeploymentId = "", m_ClientId = "", m_ClientSecret = "";
    IStorePlatform? s_PlatformInterface;
    float m_PlatformTickTimer;
    StoreUserInfo? _userInfoData;
    string? _productUserId;

    public required BaseGameServiceObject gameServiceObject { get; init; }
    public required PcStoreServiceConfigSO storeServiceConfig { get; init; }

    protected override void OnCreate() => InitEnvironmentConfig();
    protected override void OnStart() => After(StartDelay, StartPlatform);

    protected override void OnFrame()
    {
        if (s_PlatformInterface == null) return;
        m_PlatformTickTimer += Time.Delta;
        if (m_PlatformTickTimer >= c_PlatformTickInterval)
        {
            m_PlatformTickTimer = 0;
            s_PlatformInterface.Tick();
        }

        if (IsSignOutKeyPressed()) DeletePersistentAuthToken();
    }

    protected override void OnApplicationQuit()
    {
        if (s_PlatformInterface == null) return;
        s_PlatformInterface.Release();
        s_PlatformInterface = null;
        sdk.Shutdown();
    }

    public IStoreAchievements? GetAchievementsInterface() => s_PlatformInterface?.Achievements;
    public string? GetProductUserId() => _productUserId;

    /// <summary>Returns the player who is signed in, with the name that he has now. Null before the sign-in.</summary>
    public StoreUserInfo? GetUserInfoData()
    {
        if (_userInfoData is { } old && s_PlatformInterface?.CopyUserInfo(old.AccountId, out var info) == StoreResult.Success) _userInfoData = info;
        return _userInfoData;
    }

    void InitEnvironmentConfig()
    {
        m_ProductId = storeServiceConfig.ProductId;
        m_SandboxId = storeServiceConfig.SandboxId;
        m_DeploymentId = storeServiceConfig.DeploymentId;
        m_ClientId = storeServiceConfig.ClientId;
        m_ClientSecret = PcStoreServiceConfigSO.ClientSecret;
    }

    void StartPlatform()
    {
        var result = sdk.Initialize("Kelvara", GameData.ProgramVersion);
        if (result != StoreResult.Success)
        {
            Log.Error($"{Marker} Failed to initialize platform: {result}");
            return;
        }

        // Only warnings and errors are logged, because the lower levels contain tokens.
        sdk.SetLog(LogLevel.Warning, static entry =>
        {
            if (entry.Level == LogLevel.Error) Log.Error($"{Marker} {entry.Message}");
            else Log.Warning($"{Marker} {entry.Message}");
        });
        s_PlatformInterface = sdk.CreatePlatform(m_ProductId, m_SandboxId, m_DeploymentId, m_ClientId, m_ClientSecret);
        if (s_PlatformInterface == null)
        {
            Log.Error($"{Marker} Failed to create platform");
            return;
        }

        if (GetExchangeCode() is { Length: > 0 } code)
        {
            Log.Info($"{Marker} An exchange code was found.");
            LoginWithExchangeCode(code);
        }
        else
        {
            Log.Info($"{Marker} No exchange code was found.");
            LoginWithPersistentAuth();
        }
    }

    string? GetExchangeCode() =>
        commandLine.FirstOrDefault(static argument => argument.StartsWith(ExchangeCodeOption, StringComparison.Ordinal))?.Split('=')[1];

    // ---- the login chain ----

    void LoginWithExchangeCode(string code) => s_PlatformInterface!.Login(StoreLoginKind.ExchangeCode, code, Scopes, (result, account) =>
    {
        Log.Info($"{Marker} Login with the exchange code: {result}");
        if (result == StoreResult.Success) OnLoginResult(result, account);
        else LoginWithAccountPortal();
    });

    void LoginWithPersistentAuth() => s_PlatformInterface!.Login(StoreLoginKind.PersistentToken, token: null, Scopes, (result, account) =>
    {
        Log.Info($"{Marker} Login with the stored token: {result}");
        if (result == StoreResult.Success) OnLoginResult(result, account);
        else if (result is StoreResult.InvalidRefreshToken or StoreResult.InvalidPlatformToken) DeleteToken(then: LoginWithAccountPortal);
        else LoginWithAccountPortal();
    });

    void LoginWithAccountPortal() => s_PlatformInterface!.Login(StoreLoginKind.AccountPortal, token: null, Scopes, OnLoginResult);

    void OnLoginResult(StoreResult result, string account)
    {
        if (result == StoreResult.WillRetry) return;
        if (result != StoreResult.Success)
        {
            Fail("Login failed", result);
            return;
        }

        result = s_PlatformInterface!.CopyUserInfo(account, out var info);
        if (result != StoreResult.Success)
        {
            Fail("Getting the user info failed", result);
            return;
        }

        _userInfoData = info;
        ConnectToServices(account);
    }

    void ConnectToServices(string account) => s_PlatformInterface!.ConnectLogin(s_PlatformInterface.CopyIdToken(account), (result, userOrToken) =>
    {
        if (result == StoreResult.Success) Succeed(userOrToken);
        else if (result == StoreResult.InvalidUser) CreateConnectUserWithContinuanceToken(userOrToken);
        else Fail("Connect login failed", result);
    });

    void CreateConnectUserWithContinuanceToken(string token)
    {
        Log.Info($"{Marker} This account has no user for the game yet. Creating one.");
        s_PlatformInterface!.CreateUser(token, (result, user) =>
        {
            if (result == StoreResult.Success) Succeed(user);
            else Fail("Creating the user failed", result);
        });
    }

    void Succeed(string productUserId)
    {
        _productUserId = productUserId;
        gameServiceObject.OnGameServiceSuccess();
    }

    void Fail(string step, StoreResult result)
    {
        Log.Error($"{Marker} {step}: {result}");
        gameServiceObject.OnGameServiceFailed(result.ToString());
    }

    // ---- the stored token ----

    bool IsSignOutKeyPressed()
    {
        var devices = World.Input.Devices;
        for (int i = 0; i < devices.Count; i++)    // PERF: runs in every frame, so no enumerator and no lambda
        {
            if (devices[i].Layout == DeviceLayout.Keyboard && devices[i].IsPressed("f9")) return true;
        }

        return false;
    }

    /// <summary>Deletes the stored token. The player stays signed in until the game ends.</summary>
    void DeletePersistentAuthToken() => DeleteToken(then: () => gameServiceObject.OnGameServiceFailed("Delete persistent auth token"));

    void DeleteToken(Action then) => s_PlatformInterface!.DeletePersistentToken(result =>
    {
        Log.Info($"{Marker} Deleting the stored token: {result}");
        then();
    });
}
