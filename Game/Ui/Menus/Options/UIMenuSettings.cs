using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Presentation;
using Kelvara.Weapons;

namespace Kelvara.Ui;

/// <summary>The settings page: language, display and gameplay options. They are
/// loaded and applied at startup, even if the page is never opened.</summary>
public sealed class UIMenuSettings : UIMenuPage
{
    public const string LanguageKey = "LANGUAGE_KEY";
    public const string FullscreenKey = "FULLSCREEN_MODE_KEY";
    public const string ResolutionStringKey = "RESOLUTIONS_KEY_STR";
    public const string FrameRateKey = "FRAMERATE_KEY";
    public const string RenderScaleKey = "RENDER_SCALE_KEY";
    public const string VsyncKey = "VSYNC_KEY";

    const string OldResolutionKey = "RESOLUTIONS_KEY";    // only its presence is read: settings were saved before
    const float ControlWidth = 300, LeastAspect = 1.59f, LeastHertz = 59, Dimmed = 0.05f;

    static readonly string[] _languages = ["en", "th", "zh", "my", "zh-TW", "fil-PH", "fr-FR", "de", "hi", "id", "ja", "ko", "pt-BR", "ru", "es-ES", "vi"];
    static readonly int[] _frameRates = [30, 60];
    static readonly FullScreenMode[] modes = [FullScreenMode.ExclusiveFullScreen, FullScreenMode.FullScreenWindow, FullScreenMode.Windowed];

    readonly UIDropdown _languageDropdown = new(ControlWidth), _fullscreenModeDropdown = new(ControlWidth), _resolutionDropdown = new(ControlWidth),
        _frameRateDropdown = new(ControlWidth), _renderScaleDropdown = new(ControlWidth);
    readonly TickBox _screenShakeToggle = new(), _vibrationToggle = new(), _vsyncToggle = new(), _HDRToggle = new(), _TextDamageToggle = new(),
        _autoAimToggle = new(), _attackRangeIndicatorToggle = new(), _dataCollectionToggle = new();
    readonly SettingRow _vsyncToggleGroup, _fullscreenModeGroup, _resolutionModeGroup, _autoAimGroup, _frameRateSettingCanvasGroup;
    readonly List<Locale> _languageOptions = [.. Locales.Available.Where(l => _languages.Contains(l.Code))];
    readonly (Dropdown Dropdown, string Key, Action<int> Changed)[] choices;
    readonly (TickBox Box, string Key, bool Default, Action<bool> Changed)[] switches;
    List<Resolution> _resolutions = [];
    int? appliedResolution;

    public event Action<FullScreenMode>? OnFullscreenModeChanged;
    public event Action<Resolution>? OnResolutionChanged;
    public event Action<bool>? OnScreenShakeToggle;
    public event Action<bool>? OnDeviceShakeToggle;
    public event Action<bool>? OnTextDamageToggle;
    public event Action<bool>? OnAutoAimToggle;
    public event Action<bool>? OnAttackRangeIndicatorToggle;
    public event Action<bool>? OnHdrToggle;
    public event Action<bool>? OnDataCollectionToggle;

    public UIMenuSettings()
    {
        choices =
        [
            (_languageDropdown, LanguageKey, ChangeLanguage), (_fullscreenModeDropdown, FullscreenKey, ChangeFullscreenMode),
            (_frameRateDropdown, FrameRateKey, ChangeFrameRate), (_renderScaleDropdown, RenderScaleKey, ChangeRenderScale),
        ];
        switches =
        [
            (_vsyncToggle, VsyncKey, false, ToggleVsync),
            (_HDRToggle, PreferenceKeys.Bloom, false, ToggleHdr),
            (_TextDamageToggle, PreferenceKeys.DamageNumbers, false, ToggleTextDamage),
            (_autoAimToggle, PreferenceKeys.AutoAim, true, ToggleAutoAim),
            (_attackRangeIndicatorToggle, PreferenceKeys.AttackRangeIndicator, false, ToggleAttackRange),
            (_screenShakeToggle, PreferenceKeys.ScreenShake, true, ToggleScreenShake),
            (_vibrationToggle, PreferenceKeys.Vibration, true, ToggleVibration),
        ];
        First = _languageDropdown;
        Add(new KnotPanel("menu.settings", new Element(new LineLayout(Axis.Horizontal, spacing: 24) { Align = 0 },
                List(8, new SettingRow("menu.language", _languageDropdown),
                    _fullscreenModeGroup = new("menu.fullscreenMode", _fullscreenModeDropdown),
                    _resolutionModeGroup = new("menu.resolution", _resolutionDropdown),
                    _vsyncToggleGroup = new("menu.vsync", _vsyncToggle), _frameRateSettingCanvasGroup = new("menu.frameRate", _frameRateDropdown),
                    new SettingRow("menu.renderScale", _renderScaleDropdown), new SettingRow("menu.hdr", _HDRToggle)).Width(620),
                List(8, new SettingRow("menu.textDamage", _TextDamageToggle), _autoAimGroup = new("menu.autoAim", _autoAimToggle),
                    new SettingRow("menu.attackRange", _attackRangeIndicatorToggle), new SettingRow("menu.screenShake", _screenShakeToggle),
                    new SettingRow("menu.vibration", _vibrationToggle), new SettingRow("menu.dataCollection", _dataCollectionToggle)).Width(460)),
            Gap(), Foot).Size(1200, 800).Pin(Centre));
    }

    public IReadOnlyCollection<string> SupportedLanguages => _languages;

    /// <summary>Loads the saved settings and applies them, including resolution and fullscreen mode.</summary>
    public void LoadSave()
    {
        LoadAndRemember();
        if (!ApplyWindow()) Store();
    }

    /// <summary>Selects and saves a language. The first-start language question calls this.</summary>
    public void OnSelectLanguage(Locale locale)
    {
        int index = _languageOptions.IndexOf(locale);
        if (index < 0) return;
        ChangeLanguage(index);
        _languageDropdown.Set(index);
        _languageDropdown.Save(LanguageKey);
        World.Preferences.Flush();
    }

    // ---- storing ----

    protected override void Load()
    {
        FillLists();
        SetDefaults();    // also for options that did not exist yet when the others were stored
        var stored = World.Preferences;
        if (stored.Has(OldResolutionKey) || stored.Has(ResolutionStringKey))
        {
            foreach (var (dropdown, key, _) in choices) dropdown.LoadSave(key);
            foreach (var (box, key, _, _) in switches) box.LoadSave(key);
            int known = _resolutions.FindIndex(r => LabelOf(r) == stored.GetString(ResolutionStringKey));
            _resolutionDropdown.Change(known >= 0 ? known : NativeIndex);
        }
        else
        {
            Log.Info("New user detected. Initializing default settings.");
            Store();
            stored.Flush();
        }

        ApplyDisplay();
        ApplyLayout();
        NameOptions();    // the language may have changed since the lists were filled
        _dataCollectionToggle.Set(GameCore.GeneralData.IsConsentAllowed);
    }

    protected override void ResetValues()
    {
        SetDefaults();
        ApplyWindow();
        ApplyDisplay();
        foreach (var (box, _, _, changed) in switches) changed(box.IsOn);
    }

    protected override void Store()
    {
        foreach (var (dropdown, key, _) in choices) dropdown.Save(key);
        foreach (var (box, key, _, _) in switches) box.Save(key);
        if (_resolutions.Count > 0) World.Preferences.Set(ResolutionStringKey, LabelOf(_resolutions[_resolutionDropdown.Value]));
    }

    protected override void Listen(bool on)
    {
        foreach (var (dropdown, _, changed) in choices) Subscribe(dropdown, changed, on);
        Subscribe(_resolutionDropdown, ChangeResolution, on);
        foreach (var (box, _, _, changed) in switches) Subscribe(box, changed, on);
        Subscribe(_dataCollectionToggle, ToggleDataCollection, on);
    }

    static void Subscribe(Dropdown dropdown, Action<int> changed, bool on)
    {
        dropdown.OnValueChanged -= changed;
        if (on) dropdown.OnValueChanged += changed;
        else dropdown.Close();
    }

    static void Subscribe(Toggle box, Action<bool> changed, bool on)
    {
        box.OnChanged -= changed;
        if (on) box.OnChanged += changed;
    }

    void SetDefaults()
    {
        _languageDropdown.Set(_languageOptions.FindIndex(l => l.Code == "en"));
        _fullscreenModeDropdown.Set(Array.IndexOf(modes, FullScreenMode.FullScreenWindow));
        _resolutionDropdown.Set(NativeIndex);
        _frameRateDropdown.Set(1);
        _renderScaleDropdown.Set(1);
        foreach (var (box, _, byDefault, _) in switches) box.Set(byDefault);
    }

    // ---- lists ----

    int NativeIndex
    {
        get
        {
            var native = World.Machine.Monitor;
            int index = _resolutions.FindIndex(r => r.Width == native.Width && r.Height == native.Height);
            return index >= 0 ? index : _resolutions.Count - 1;
        }
    }

    void FillLists()
    {
        if (_resolutions.Count > 0) return;
        _resolutions = FindResolutions(World.Machine);
        _languageDropdown.SetOptions([.. _languageOptions.Select(l => l.Name)]);
        _resolutionDropdown.SetOptions([.. _resolutions.Select(LabelOf)]);
        _frameRateDropdown.SetOptions([.. _frameRates.Select(r => r.ToString())]);
        NameOptions();
    }

    protected override void SelectedLocaleChangedProcess(Locale locale) => NameOptions();

    void NameOptions()
    {
        _fullscreenModeDropdown.SetOptions([.. modes.Select(m => LocalizeManager.Get($"menu.mode{m}"))], _fullscreenModeDropdown.Value);
        _renderScaleDropdown.SetOptions(
            [LocalizeManager.Get("menu.low"), LocalizeManager.Get("menu.medium"), LocalizeManager.Get("menu.high")],
            _renderScaleDropdown.Value);
    }

    static string LabelOf(Resolution r) => $"{r.Width}x{r.Height}";

    /// <summary>Lists two small resolutions that always work, each widescreen resolution of the monitor once, and always its native one.</summary>
    static List<Resolution> FindResolutions(Machine machine)
    {
        var offered = machine.Resolutions;
        var template = offered.Count > 0 ? offered[0] : machine.Resolution;
        List<Resolution> found = [template with { Width = 640, Height = 400 }, template with { Width = 854, Height = 480 }];
        foreach (var r in offered)
        {
            if (r.Hertz >= LeastHertz && (float)r.Width / r.Height >= LeastAspect && !found.Exists(f => LabelOf(f) == LabelOf(r))) found.Add(r);
        }

        if (!found.Exists(f => LabelOf(f) == LabelOf(machine.Monitor))) found.Add(machine.Monitor);

        return found;
    }

    // ---- applying ----

    /// <summary>Applies resolution and fullscreen mode. If the system refuses, returns false and resets both dropdowns to the current values, so that
    /// those are saved.</summary>
    bool ApplyWindow()
    {
        var machine = World.Machine;
        if (machine.SetResolution(_resolutions[_resolutionDropdown.Value], modes[_fullscreenModeDropdown.Value]))
        {
            appliedResolution = _resolutionDropdown.Value;
            return true;
        }

        Log.Warning($"[UIMenuSettings] The display refuses {LabelOf(_resolutions[_resolutionDropdown.Value])} as {modes[_fullscreenModeDropdown.Value]}.");
        _resolutionDropdown.Set(appliedResolution ?? NativeIndex);
        _fullscreenModeDropdown.Set(Math.Max(0, Array.IndexOf(modes, machine.FullScreenMode)));
        return false;
    }

    void ApplyDisplay()
    {
        ChangeLanguage(_languageDropdown.Value);
        ChangeRenderScale(_renderScaleDropdown.Value);
        ApplyFrameRate();
        ActionManager.OnToggleHDR?.Invoke(_HDRToggle.IsOn);
    }

    /// <summary>Applies vertical sync. The chosen frame rate limit is used only while it is off.</summary>
    void ApplyFrameRate()
    {
        bool vsync = _vsyncToggle.IsOn;
        World.Machine.Vsync = vsync;
        World.Machine.TargetFrameRate = vsync ? 0 : _frameRates[_frameRateDropdown.Value];
        _frameRateSettingCanvasGroup.Alpha = vsync ? Dimmed : 1;
        _frameRateSettingCanvasGroup.Interactable = !vsync;
        Log.Info($"Vsync: {vsync} | vSyncCount: {(vsync ? 1 : 0)} | targetFrameRate: {World.Machine.TargetFrameRate}");
    }

    /// <summary>Hides the window, vertical sync and auto-aim rows on mobile devices.</summary>
    void ApplyLayout()
    {
        foreach (var row in (ReadOnlySpan<SettingRow>)[_fullscreenModeGroup, _resolutionModeGroup, _vsyncToggleGroup, _autoAimGroup])
        {
            row.Visible = !World.Machine.IsMobile;
        }
    }

    // ---- what the player changes ----

    void ChangeLanguage(int index)
    {
        if (index < 0 || index >= _languageOptions.Count) return;
        if (Locales.Selected != _languageOptions[index]) Locales.Select(_languageOptions[index]);
        SaveSoon();
    }

    void ChangeFullscreenMode(int index)
    {
        if (!ApplyWindow()) return;
        OnFullscreenModeChanged?.Invoke(modes[index]);
        SaveSoon();
    }

    void ChangeResolution(int index)
    {
        if (!ApplyWindow()) return;
        var chosen = _resolutions[index];
        OnResolutionChanged?.Invoke(chosen);
        UICanvasManager.SetResolution(chosen);
        SaveSoon();
    }

    void ChangeFrameRate(int index)
    {
        ApplyFrameRate();
        SaveSoon();
    }

    void ChangeRenderScale(int index)
    {
        World.Machine.RenderScale = 0.4f + 0.3f * index;
        SaveSoon();
    }

    void ToggleVsync(bool on)
    {
        ApplyFrameRate();
        OnTextDamageToggle?.Invoke(on);    // vertical sync has no event of its own, and this one makes the same click
        SaveSoon();
    }

    void ToggleHdr(bool on)
    {
        ActionManager.OnToggleHDR?.Invoke(on);
        OnHdrToggle?.Invoke(on);
        SaveSoon();
    }

    void ToggleTextDamage(bool on)
    {
        TextPopUpManager.SwitchDamageToggle(on);
        OnTextDamageToggle?.Invoke(on);
        SaveSoon();
    }

    void ToggleAutoAim(bool on)
    {
        ManualFocus.instance.Alive()?.SwitchManualAttack(!on);
        OnAutoAimToggle?.Invoke(on);
        SaveSoon();
    }

    void ToggleAttackRange(bool on)
    {
        GameCore.AbilityManager.SetAttackRangeIndicator(on);
        OnAttackRangeIndicatorToggle?.Invoke(on);
        SaveSoon();
    }

    void ToggleScreenShake(bool on)
    {
        World.Find<ShakeController>()?.SwitchCameraShakeToggle(on);
        OnScreenShakeToggle?.Invoke(on);
        SaveSoon();
    }

    void ToggleVibration(bool on)
    {
        World.Find<ShakeController>()?.SwitchDeviceShakeToggle(on);
        OnDeviceShakeToggle?.Invoke(on);
        SaveSoon();
    }

    void ToggleDataCollection(bool on)
    {
        GameCore.GeneralData.AnswerConsent(on);
        OnDataCollectionToggle?.Invoke(on);
        GameCore.SaveLoadSystem.SaveGame(false);
    }
}
