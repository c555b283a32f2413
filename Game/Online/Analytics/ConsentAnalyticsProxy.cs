namespace Kelvara.Online;

/// <summary>A gate that every analytics event has to pass.</summary>
public interface IAnalyticsProxy
{
    bool Condition();
}

/// <summary>Lets events pass while the player allows data collection.</summary>
public sealed class ConsentAnalyticsProxy : IAnalyticsProxy
{
    public bool Condition() => GameCore.GeneralData.IsConsentAllowed;
}
