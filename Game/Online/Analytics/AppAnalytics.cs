namespace Kelvara.Online;

/// <summary>The app-analytics service: named events in analytics/app.jsonl. It drops events until <see cref="AppServicesManager"/> has started it.</summary>
public sealed class AppAnalytics
{
    AnalyticsFile? file;

    public static AppAnalytics Current => World.Current.Single<AppAnalytics>();

    public void Start(World world) => file = new(Path.Combine(world.Machine.UserFolder, "analytics", "app.jsonl"), world.Time);

    public void LogEvent(string name, IReadOnlyDictionary<string, object>? parameters = null) => file?.Write(name, parameters);
}
