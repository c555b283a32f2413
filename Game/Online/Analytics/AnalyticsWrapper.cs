using Kelvara.Core;

namespace Kelvara.Online;

/// <summary>Passes each analytics event to every backend, if all proxies, such as the consent check, allow it.</summary>
public sealed class AnalyticsWrapper : MonoSingleton<AnalyticsWrapper>
{
    readonly List<IAnalyticHandler> _analyticHandlers = [];

    public IAnalyticHandler[] initAnalyticHandlers { get; init; } = [];
    public IAnalyticsProxy[] initAnalyticProxies { get; init; } = [];

    protected override void OnStart()
    {
        foreach (var handler in initAnalyticHandlers) RegisterAnalytics(handler);
    }

    protected override void OnUnregister()
    {
        foreach (var handler in initAnalyticHandlers) UnregisterAnalytics(handler);
    }

    public void RegisterAnalytics(IAnalyticHandler handler) => _analyticHandlers.Add(handler);
    public void UnregisterAnalytics(IAnalyticHandler handler) => _analyticHandlers.Remove(handler);

    public bool GetProxyCondition() => Array.TrueForAll(initAnalyticProxies, gate => gate.Condition());

    public void AnalyticEvent(string eventName) => Send(handler => handler.AnalyticEvent(eventName));
    public void AnalyticEvent(string eventName, string parameterName, string value) => Send(handler => handler.AnalyticEvent(eventName, parameterName, value));
    public void AnalyticEvent(string eventName, string parameterName, int value) => Send(handler => handler.AnalyticEvent(eventName, parameterName, value));
    public void AnalyticEvent(string eventName, Dictionary<string, object> parameters) => Send(handler => handler.AnalyticEvent(eventName, parameters));

    void Send(Action<IAnalyticHandler> send)
    {
        if (GetProxyCondition()) _analyticHandlers.ForEach(send);
    }
}
