namespace Kelvara.Online;

/// <summary>An analytics backend.</summary>
public interface IAnalyticHandler
{
    void AnalyticEvent(string eventName);
    void AnalyticEvent(string eventName, string parameterName, string value);
    void AnalyticEvent(string eventName, string parameterName, int value);
    void AnalyticEvent(string eventName, Dictionary<string, object> parameters);
}

/// <summary>Sends each event as a design event of the game analytics: "level_start" becomes "level:start".</summary>
public sealed class GameMetricsHandler : IAnalyticHandler
{
    public void AnalyticEvent(string eventName) => Send(eventName, fields: null);
    public void AnalyticEvent(string eventName, string parameterName, string value) => Send(eventName, new() { [parameterName] = value });
    public void AnalyticEvent(string eventName, string parameterName, int value) => Send(eventName, new() { [parameterName] = value });
    public void AnalyticEvent(string eventName, Dictionary<string, object> parameters) => Send(eventName, parameters);

    static void Send(string eventName, Dictionary<string, object>? fields) =>
        GameAnalytics.Current.SendDesignEvent(eventName.Replace('_', ':').ToLowerInvariant(), fields);
}

/// <summary>Sends each event to the app analytics, with its name in lower case.</summary>
public sealed class AppAnalyticHandler : IAnalyticHandler
{
    public void AnalyticEvent(string eventName) => Send(eventName, parameters: null);
    public void AnalyticEvent(string eventName, string parameterName, string value) => Send(eventName, new() { [parameterName.ToLowerInvariant()] = value });
    public void AnalyticEvent(string eventName, string parameterName, int value) => Send(eventName, new() { [parameterName.ToLowerInvariant()] = value });
    public void AnalyticEvent(string eventName, Dictionary<string, object> parameters) => Send(eventName, parameters);

    static void Send(string eventName, Dictionary<string, object>? parameters) => AppAnalytics.Current.LogEvent(eventName.ToLowerInvariant(), parameters);
}
