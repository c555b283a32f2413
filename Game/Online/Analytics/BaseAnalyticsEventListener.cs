namespace Kelvara.Online;

/// <summary>Turns events of the game into analytics events while it is enabled.</summary>
public abstract class BaseAnalyticsEventListener : Component
{
    /// <summary>Null in scenes that run without the boot scene's managers.</summary>
    protected static AnalyticsWrapper? Analytics => AnalyticsWrapper.hasInstance ? AnalyticsWrapper.Instance : null;

    protected sealed override void OnEnable() => RegisterEvent();
    protected sealed override void OnDisable() => UnregisterEvent();

    protected abstract void RegisterEvent();
    protected abstract void UnregisterEvent();
}
