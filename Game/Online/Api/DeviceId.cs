namespace Kelvara.Online;

/// <summary>A random id of this installation. It says nothing about the computer.</summary>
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
