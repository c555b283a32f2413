namespace Kelvara.Online;

/// <summary>Starts the game analytics with a user id. A release build also reports the player's country, once.</summary>
public sealed class AnalyticsInitializer : Component
{
    public const string PLAYER_GUID = "PLAYER_GUID";

    string guid = "";

    /// <summary>True once the service has started, or its start was given up.</summary>
    public static bool IsInitialized { get; private set; }

    protected override void OnCreate() => IsInitialized = false;

    protected override void OnStart()
    {
        try
        {
            GameAnalytics.Current.UserId = World.Machine.IsDevelopmentBuild ? DevelopmentUserId() : GameServiceManager.Instance.GetUserId() ?? "";
            InitializeAndSendEvent();    // no desktop system asks for permission to track first
        }
        catch (Exception e)    // of any kind: the game plays without analytics
        {
            Log.Warning($"[AnalyticsInitializer] Analytics stay off: {e.Message}");
            IsInitialized = true;
        }
    }

    public void InitializeAndSendEvent()
    {
        if (IsInitialized) return;
        GameAnalytics.Current.Start(World);
        if (!World.Machine.IsDevelopmentBuild)
        {
            var fields = new Dictionary<string, object> { ["country"] = GameServiceManager.Instance.GetUserCountry() ?? "" };
            GameAnalytics.Current.SendDesignEvent("store_user:country", fields);
        }

        IsInitialized = true;
    }

    /// <summary>Sends nothing: <see cref="AnalyticsEventListener"/> reports the result.</summary>
    public static void SendResultToAnalytics() { }

    /// <summary>Sends nothing: <see cref="AnalyticsEventListener"/> reports the loadout.</summary>
    public static void SendSelectCharacterToAnalytics() { }

    string DevelopmentUserId()
    {
        guid = World.Preferences.GetString(PLAYER_GUID, Guid.NewGuid().ToString("D"));
        World.Preferences.Set(PLAYER_GUID, guid);
        return guid + "_DEV";
    }
}
