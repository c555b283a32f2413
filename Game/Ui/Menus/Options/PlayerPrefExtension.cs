using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Saves and loads option controls in the preferences. A missing key
/// leaves its control unchanged. The caller flushes the preferences.</summary>
public static class PlayerPrefExtension
{
    static Preferences Preferences => World.Current.Preferences;

    public static void Save(this Dropdown dropdown, string key) => Preferences.Set(key, dropdown.Value);
    public static void Save(this Toggle toggle, string key) => Preferences.Set(key, toggle.IsOn ? 1 : 0);
    public static void Save(this Slider slider, string key) => Preferences.Set(key, slider.Value);

    public static void LoadSave(this Dropdown dropdown, string key)
    {
        if (Preferences.Has(key)) dropdown.Change(Preferences.GetInt(key));
    }

    /// <summary>Loads a toggle. Only a stored 1 means on.</summary>
    public static void LoadSave(this Toggle toggle, string key)
    {
        if (Preferences.Has(key)) toggle.Change(Preferences.GetInt(key) == 1);
    }

    public static void LoadSave(this Slider slider, string key)
    {
        if (Preferences.Has(key)) slider.Change(Preferences.GetFloat(key));
    }
}
