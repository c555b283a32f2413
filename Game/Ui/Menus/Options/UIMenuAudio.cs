using Kelvara.Audio;
using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>The audio options page. Its volumes are applied at the start of the program, before any menu is opened.</summary>
public sealed class UIMenuAudio : UIMenuPage
{
    public const string MASTER_VOLUME_KEY = "MASTER_VOLUME_KEY", MUSIC_VOLUME_KEY = "MUSIC_VOLUME_KEY", SFX_VOLUME_KEY = "SFX_VOLUME_KEY",
        AMBIENCE_VOLUME_KEY = "AMBIENCE_VOLUME_KEY", UI_VOLUME_KEY = "UI_VOLUME_KEY", WEAPON_OUTLINE_KEY = "WEAPON_OUTLINE_KEY";

    const float Width = 420;

    readonly Volume[] volumes;    // ORDER: the volumes are applied and reset in this order
    readonly TickBox _weaponOutlineToggle = new();    // about drawing, but kept on this page on purpose: it is stored and reset with the volumes

    public event Action<float>? OnMasterVolumeChanged;
    public event Action<float>? OnMusicVolumeChanged;
    public event Action<float>? OnSfxVolumeChanged;
    public event Action<bool>? OnWeaponOutlineToggle;

    public UIMenuAudio()
    {
        var master = new Volume(MASTER_VOLUME_KEY, 0.5f, value => SoundManager.SetMasterVolume(SoundManager.UserMasterVolume = value), Raise: null);
        var music = new Volume(
            MUSIC_VOLUME_KEY,
            0.7f,
            value => SoundManager.SetMusicVolume(SoundManager.UserMusicVolume = value),
            value => OnMusicVolumeChanged?.Invoke(value));
        var effects = new Volume(
            SFX_VOLUME_KEY,
            0.4f,
            value => SoundManager.SetSfxVolume(SoundManager.UserSfxVolume = value),
            value => OnSfxVolumeChanged?.Invoke(value));
        var screens = new Volume(
            UI_VOLUME_KEY,
            0.4f,
            value => SoundManager.SetUIVolume(SoundManager.UserUIVolume = value),
            value => OnSfxVolumeChanged?.Invoke(value));
        var ambience = new Volume(
            AMBIENCE_VOLUME_KEY,
            0.4f,
            value => SoundManager.SetAmbienceVolume(SoundManager.UserAmbienceVolume = value),
            value => OnSfxVolumeChanged?.Invoke(value));
        volumes = [master, music, effects, screens, ambience];
        foreach (var volume in volumes) volume.Changed = value => ChangeVolume(volume, value);
        First = master.Slider;
        Add(new KnotPanel("menu.audio",
            new SettingRow("menu.masterVolume", master.Slider),
            new SettingRow("menu.musicVolume", music.Slider),
            new SettingRow("menu.effectsVolume", effects.Slider),
            new SettingRow("menu.ambienceVolume", ambience.Slider),
            new SettingRow("menu.interfaceVolume", screens.Slider),
            new SettingRow("menu.weaponOutline", _weaponOutlineToggle), Gap(), Foot).Size(1000, 760).Pin(Centre));
    }

    /// <summary>Reads the saved volumes and applies them.</summary>
    public void LoadAudioSettingsFromSave() => LoadAndRemember();

    protected override void Load()
    {
        ResetValues();    // also for options that did not exist yet when the others were stored
        if (World.Preferences.Has(MASTER_VOLUME_KEY))
        {
            foreach (var volume in volumes) volume.Slider.LoadSave(volume.Key);
            _weaponOutlineToggle.LoadSave(WEAPON_OUTLINE_KEY);
        }
        else
        {
            Log.Info("New user detected. Initializing default audio settings.");
            Store();
            World.Preferences.Flush();
        }

        foreach (var volume in volumes) volume.Apply(volume.Slider.Value);
        ApplyWeaponOutline();
    }

    protected override void ResetValues()
    {
        foreach (var volume in volumes) volume.Slider.Change(volume.Slider.Max * volume.Default);
        _weaponOutlineToggle.Change(true);
        ApplyWeaponOutline();
    }

    protected override void Store()
    {
        foreach (var volume in volumes) volume.Slider.Save(volume.Key);
        _weaponOutlineToggle.Save(WEAPON_OUTLINE_KEY);
    }

    protected override void Listen(bool on)
    {
        foreach (var volume in volumes)
        {
            volume.Slider.OnValueChanged -= volume.Changed;
            if (on) volume.Slider.OnValueChanged += volume.Changed;
        }

        _weaponOutlineToggle.OnChanged -= ToggleWeaponOutline;
        if (on) _weaponOutlineToggle.OnChanged += ToggleWeaponOutline;
    }

    void ChangeVolume(Volume volume, float value)
    {
        volume.Apply(value);
        volume.Raise?.Invoke(value);
        OnMasterVolumeChanged?.Invoke(value);
        SaveSoon();
    }

    void ApplyWeaponOutline() => World.Single<Drawables>().OutlinesWeapons = _weaponOutlineToggle.IsOn;

    void ToggleWeaponOutline(bool on)
    {
        ApplyWeaponOutline();
        OnWeaponOutlineToggle?.Invoke(on);
        SaveSoon();
    }

    /// <param name="Default">The default value, as a fraction of the slider's maximum.</param>
    /// <param name="Apply">Sets the bus volume and stores it as the user's volume, to which fades return.</param>
    /// <param name="Raise">Raised before the event that every slider raises.</param>
    sealed record Volume(string Key, float Default, Action<float> Apply, Action<float>? Raise)
    {
        public Slider Slider { get; } = Widgets.Slider(Width);
        public Action<float>? Changed { get; set; }
    }
}
