using System.Text.RegularExpressions;
using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Player;

namespace Kelvara.Ui;

/// <summary>Fills a text with the glyphs of its actions: the n-th "[INPUT]" becomes the n-th binding of the device in use.</summary>
public sealed partial class UITextInputSprite(Text _displayText, string _displayFormat, params string[] _inputActionRefs) : Component
{
    /// <summary>Shows the glyphs of one device family only.</summary>
    public enum DeviceChoice { Any, Keyboard, Gamepad }

    const string s_keyboard_control_scheme = "Keyboard and Mouse";
    const string s_playstation_control_scheme = "PlayStation Controller";
    const string s_xbox_control_scheme = "Xbox Controller";

    readonly List<string> _keyboardIcons = [], _playStationIcons = [], _xboxIcons = [];
    bool _isPrepared;

    /// <summary>The ids of texts that are put before the format, one on each line.</summary>
    public IReadOnlyList<string> LocalizeIds { get; init; } = [];
    public ElementVisibility Visibility { get; init; } = new(IsShowIcon: true, IsShowText: false, IconOnLeft: true);
    public DeviceChoice Shows { get; init; }

    protected override void OnEnable() => Run(Begin());

    protected override void OnDisable()
    {
        LocalizeManager.OnTableUpdated -= ChangeLanguage;
        if (CoreGameManager.hasInstance) GameCore.InputManager.OnDeviceChange -= DeviceChangeProcess;
    }

    IEnumerator<Wait> Begin()
    {
        if (!CoreGameManager.hasInstance) yield return Wait.Until(() => CoreGameManager.hasInstance);
        if (!UICanvasManager.hasInstance) yield return Wait.Until(() => UICanvasManager.hasInstance);
        if (!_isPrepared) Prepare();
        LocalizeManager.OnTableUpdated += ChangeLanguage;
        GameCore.InputManager.OnDeviceChange += DeviceChangeProcess;
        DeviceChangeProcess(UITextStylist.CurrentDevice);
    }

    void ChangeLanguage(Locale locale) => DeviceChangeProcess(UITextStylist.CurrentDevice);

    void Prepare()
    {
        foreach (string action in _inputActionRefs)
        {
            foreach (var binding in UICanvasManager.Instance.TextStylist.Bindings)
            {
                if (binding.Action != action || binding.IsComposite) continue;
                Add(_keyboardIcons, s_keyboard_control_scheme, Device.Keyboard, binding);
                Add(_playStationIcons, s_playstation_control_scheme, Device.Ps4Controller, binding);
                Add(_xboxIcons, s_xbox_control_scheme, Device.XboxController, binding);
            }
        }

        _isPrepared = true;
    }

    void Add(List<string> icons, string scheme, Device device, InputBinding binding)
    {
        if (binding.Groups.Contains(scheme, StringComparison.Ordinal))
            icons.Add(UITextStylist.GetInputStylishText(device, binding.Path, binding.Action, Visibility));
    }

    void DeviceChangeProcess(Device device)
    {
        device = Shows switch
        {
            DeviceChoice.Keyboard => Device.Keyboard,
            DeviceChoice.Gamepad when device != Device.Ps4Controller => Device.XboxController,
            _ when device == Device.Pointer => Device.Keyboard,    // the mouse uses the keyboard's glyphs
            _ => device,
        };
        var icons = device switch { Device.XboxController => _xboxIcons, Device.Ps4Controller => _playStationIcons, _ => _keyboardIcons };
        string text = string.Concat(LocalizeIds.Select(id => LocalizeManager.Get(id) + "\n")) + _displayFormat;
        int next = 0;
        _displayText.Value = Placeholder().Replace(text, _ => Icon(icons, next++));
        UITextStylist.UpdateSpriteAsset(_displayText, device);
    }

    static string Icon(List<string> icons, int index)
    {
        if (index < icons.Count) return icons[index];
        Log.Error($"[UITextInputSprite] There is no binding for input {index + 1}.");
        return "";
    }

    [GeneratedRegex(@"\[INPUT\]")]
    private static partial Regex Placeholder();
}
