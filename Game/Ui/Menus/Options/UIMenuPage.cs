using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>The base of the option pages. A page stores its values in the player's
/// preferences, and holding its reset button restores the defaults.</summary>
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

    /// <summary>Raised after the values were reset.</summary>
    public event Action? OnClickReset;

    protected Element Foot => Row(30, _backBtn, _resetBtn);
    public UIButton ResetButton => _resetBtn.Object.Require<UIButton>();

    /// <summary>Loads the stored values into the controls and applies them. Stores the defaults if there are none yet.</summary>
    protected abstract void Load();
    protected abstract void ResetValues();
    protected abstract void Store();
    /// <summary>Subscribes to the controls' change events, or unsubscribes.</summary>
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

    /// <summary>Saves after a short delay, so that a dragged slider is saved once.
    /// Call it after each change, so that a crash loses no setting.</summary>
    protected void SaveSoon()
    {
        if (!Object.ActiveInHierarchy) return;    // at startup the stored values are only being applied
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

/// <summary>One row of an option page: a label and its control.</summary>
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
