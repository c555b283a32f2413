using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>A page of the option menu: it keeps its values in the player's preferences, and all of them can be reset by a long press.</summary>
public abstract class UIMenuPage : UICancelScreen
{
    const float ResetSeconds = 1, SaveDelay = 0.25f;

    readonly TextButton _backBtn, _resetBtn;
    bool _hasLoadedSettings;

    protected UIMenuPage()
    {
        _backBtn = new("menu.back", BackActionProcess, action: "Cancel");
        _resetBtn = new TextButton("menu.holdToReset", action: "Reset").Size(380, 72).HoldFor(ResetSeconds, Reset);
    }

    /// <summary>The values were reset.</summary>
    public event Action? OnClickReset;

    protected Element Foot => Row(30, _backBtn, _resetBtn);
    public UIButton ResetButton => _resetBtn.Object.Require<UIButton>();

    /// <summary>Reads the stored values into the controls, or stores the first ones, and applies them.</summary>
    protected abstract void Load();
    protected abstract void ResetValues();
    protected abstract void Store();
    /// <summary>Begins or ends to act on what the player changes.</summary>
    protected abstract void Listen(bool on);

    protected void LoadAndRemember()
    {
        Load();
        _hasLoadedSettings = true;
    }

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        LoadAndRemember();
        Listen(true);
    }

    protected override void ExecuteBeforeHide()
    {
        base.ExecuteBeforeHide();
        Listen(false);
        Save();
    }

    protected override void OnDestroy()
    {
        Save();
        base.OnDestroy();
    }

    /// <summary>Call it after each change, so that a killed program loses no choice. A slider that moves is saved when it rests.</summary>
    protected void SaveSoon()
    {
        if (!Object.ActiveInHierarchy) return;    // the start applies what is stored already
        CancelAfter(Save);
        After(SaveDelay, Save, unscaled: true);
    }

    void Save()
    {
        if (!_hasLoadedSettings) return;
        Store();
        World.Preferences.Flush();
    }

    void Reset()
    {
        ResetValues();
        Save();
        OnClickReset?.Invoke();
    }

    // ---- input ----

    protected override void EnableUIAction()
    {
        base.EnableUIAction();
        if (_input != null) _input.OnResetActionUI += HoldReset;
    }

    protected override void DisableUIAction()
    {
        base.DisableUIAction();
        ResetButton.OnDeselect();
        if (_input != null) _input.OnResetActionUI -= HoldReset;
    }

    void HoldReset(InputContext context)
    {
        if (context.IsPerformed) ResetButton.OnSubmit();
        else if (context.Phase == InputPhase.Canceled) ResetButton.OnDeselect();
    }
}

/// <summary>A setting: its name, and the control that changes it.</summary>
sealed class SettingRow : Picture
{
    public SettingRow(string key, Element control)
    {
        Sprite = Art.Row;
        Color = Style.Black.Fade(0.22f);
        Layout = new LineLayout(Axis.Horizontal, spacing: 16) { Padding = new(20, 0, 16, 0) };
        this.Height(68);
        Add(Label(key, Style.Large).Grow(), control);
    }
}
