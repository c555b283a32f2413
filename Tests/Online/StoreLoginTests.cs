using Kelvara.Core;
using Kelvara.Online;
using static Kelvara.Online.StoreResult;

namespace Kelvara.Tests.Online;

/// <summary>The login chain against a store that fails where it is told to.</summary>
public sealed class StoreLoginTests : TestWorld
{
    [Theory]
    [InlineData("-AUTH_PASSWORD=secret=rest", "", "ExchangeCode(secret) Info Connect", "success")]
    [InlineData("-AUTH_PASSWORD=secret", "ExchangeCode=InvalidAuth", "ExchangeCode(secret) AccountPortal Info Connect", "success")]
    [InlineData("-AUTH_PASSWORD=", "", "PersistentToken Info Connect", "success")]
    [InlineData("", "PersistentToken=NoConnection", "PersistentToken AccountPortal Info Connect", "success")]
    [InlineData("", "PersistentToken=InvalidRefreshToken Delete=NotFound", "PersistentToken Delete AccountPortal Info Connect", "success")]
    [InlineData("", "PersistentToken=InvalidPlatformToken AccountPortal=Canceled", "PersistentToken Delete AccountPortal", "Canceled")]
    [InlineData("", "PersistentToken=InvalidUser AccountPortal=WillRetry", "PersistentToken AccountPortal", "")]
    [InlineData("", "Info=NotFound", "PersistentToken Info", "NotFound")]
    [InlineData("", "Connect=NoConnection", "PersistentToken Info Connect", "NoConnection")]
    [InlineData("", "Connect=InvalidUser", "PersistentToken Info Connect Create", "success")]
    [InlineData("", "Connect=InvalidUser Create=NoConnection", "PersistentToken Info Connect Create", "NoConnection")]
    [InlineData("", "Initialize=NotFound", "", "")]
    public void Each_failure_leads_to_the_next_way_in_or_is_reported(string argument, string failures, string steps, string report)
    {
        using var log = Log.Record();
        var store = new ScriptedStore(failures);
        Assert.Equal(report, Listen(() => Start(store, argument), seconds: 4));
        Assert.Equal(steps, string.Join(' ', store.Steps));
        Assert.Equal(steps.Contains("Connect"), World.Find<PcStoreServiceObject>()!.IsGameServerValid());
        Assert.DoesNotContain(log.Entries, entry => entry.Message.Contains("secret"));
    }

    [Fact]
    public void F9_deletes_the_stored_token_and_the_player_stays_signed_in()
    {
        var store = new ScriptedStore(failures: "");
        var service = Start(store);
        Run(4);
        Assert.Equal("Delete persistent auth token", Listen(() => World.Input.Add(new InputDevice(DeviceLayout.Keyboard)).Tap("f9"), seconds: 2.5));
        Assert.Equal(("Delete", "Ragna"), (store.Steps[^1], service.GetUserDisplayName()));
    }

    [Theory]
    [InlineData("Definitions=NoConnection", "Failed to fetch achievement definitions: NoConnection")]
    [InlineData("Achievements=NoConnection", "Failed to fetch player achievements: NoConnection")]
    public void Achievements_that_cannot_be_fetched_never_count_as_ready(string failures, string error)
    {
        using var log = Log.Record();
        var service = Start(new ScriptedStore(failures));
        Run(5);
        Assert.False(service.AreAchievementsReady);
        Assert.EndsWith(error, Assert.Single(log.Errors));
    }

    PcStoreServiceObject Start(ScriptedStore store, string argument = "") =>
        World.Add(new SceneObject("Store")).Add(new PcStoreServiceObject(store, new(), commandLine: ["Kelvara", argument]));

    /// <summary>Runs an action and returns the events that the game received.</summary>
    string Listen(Action action, double seconds)
    {
        string told = "";
        void Succeed() => told += "success";
        void Fail(string text) => told += text;
        ActionManager.OnGameServiceSuccess += Succeed;
        ActionManager.OnGameServiceFailed += Fail;
        action();
        Run(seconds);
        ActionManager.OnGameServiceSuccess -= Succeed;
        ActionManager.OnGameServiceFailed -= Fail;
        return told;
    }

    /// <param name="failures">Such as "Connect=InvalidUser Create=NoConnection". Every other step succeeds.</param>
    sealed class ScriptedStore(string failures) : IStoreSdk, IStorePlatform, IStoreAchievements
    {
        readonly Queue<Action> completions = [];

        public List<string> Steps { get; } = [];
        public IStoreAchievements Achievements => this;

        public StoreResult Initialize(string productName, string productVersion) => ResultOf("Initialize");
        public IStorePlatform CreatePlatform(string productId, string sandboxId, string deploymentId, string clientId, string clientSecret) => this;
        public void Shutdown() { }
        public void Release() { }

        public void SetLog(LogLevel lowestLevel, Action<LogEntry> write)
        {
            if (lowestLevel == LogLevel.Info) write(new(LogLevel.Info, "token: secret"));
        }

        public void Tick()
        {
            if (completions.TryDequeue(out var complete)) complete();
        }

        public void Login(StoreLoginKind kind, string? token, StoreScopes scopes, Action<StoreResult, string> done) =>
            Step($"{kind}", result => done(result, "account"), detail: token == null ? "" : $"({token})");

        public void DeletePersistentToken(Action<StoreResult> done) => Step("Delete", done);
        public string CopyIdToken(string accountId) => "secret";
        public void ConnectLogin(string idToken, Action<StoreResult, string> done) =>
            Step("Connect", result => done(result, result == Success ? "user" : "secret"));
        public void CreateUser(string continuanceToken, Action<StoreResult, string> done) => Step("Create", result => done(result, "user"));

        public StoreResult CopyUserInfo(string accountId, out StoreUserInfo? info)
        {
            Steps.Add("Info");
            info = new(accountId, "Ragna", "NO");
            return ResultOf("Info");
        }

        public void QueryDefinitions(string productUserId, Action<StoreResult> done) => completions.Enqueue(() => done(ResultOf("Definitions")));
        public void QueryPlayerAchievements(string productUserId, Action<StoreResult> done) => completions.Enqueue(() => done(ResultOf("Achievements")));
        public int CountPlayerAchievements(string productUserId) => 0;
        public StoreResult CopyPlayerAchievement(string productUserId, int index, out StorePlayerAchievement? achievement) => throw new NotSupportedException();
        public void Unlock(string productUserId, IReadOnlyList<string> ids, Action<StoreResult, int> done) => throw new NotSupportedException();

        void Step(string name, Action<StoreResult> done, string detail = "")
        {
            Steps.Add(name + detail);
            completions.Enqueue(() => done(ResultOf(name)));
        }

        StoreResult ResultOf(string step) =>
            failures.Split(' ').Select(failure => failure.Split('=')).FirstOrDefault(pair => pair[0] == step) is { } pair
                ? Enum.Parse<StoreResult>(pair[1])
                : Success;
    }
}
