namespace Kelvara.Online;

/// <summary>Tells this installation from others. It is random, so it says nothing about the computer.</summary>
static class DeviceId
{
    const string PreferenceKey = "DEVICE_ID";

    public static string Get()
    {
        var preferences = World.Current.Preferences;
        if (!preferences.Has(PreferenceKey))
        {
            preferences.Set(PreferenceKey, Guid.NewGuid().ToString("D"));
            preferences.Flush();
        }
        return preferences.GetString(PreferenceKey);
    }
}
