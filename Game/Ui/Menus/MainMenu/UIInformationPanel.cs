using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Online;
using Kelvara.Persistence;

namespace Kelvara.Ui;

/// <summary>Asks a new player for language and consent, then tells guests where their progress is kept. Each is asked once.</summary>
public sealed class UIInformationPanel : UIBehaviourInputAction
{
    const float PanelHeight = 440, ConsentHeight = 620;

    static bool _hasAcknowledgedGuestWarning;    // lasts until the program is closed

    readonly KnotPanel _panelTransform;
    readonly Element _normalBody, _languageBody;
    readonly ScrollView _contentScrollRect;
    readonly Text _titleText = Value(Style.Heading).Aligned(TextAlign.Centre), _bodyText = Value(Style.Large).Wrapped(640);
    readonly TextButton _declineBtn, _allowBtn, _continueButton, _updateButton;
    readonly UIDropdown _languageDropdown;
    readonly List<Locale> _languageOptions = [];
    Routine? _showPanelRoutine;
    Action? answer;    // what the Continue button does in this step
    string titleKey = "";
    int _inputScrollDirection;    // 0: not scrolling

    /// <summary>The player pressed pause while the panel was shown.</summary>
    public event Action? OnPerformedOpenOptionsAction;

    public UIInformationPanel()
    {
        _declineBtn = new("menu.decline", () => AnswerConsent(false));
        _allowBtn = new("menu.allow", () => AnswerConsent(true), gold: true);
        _continueButton = new("general.continue", () => answer?.Invoke(), gold: true);
        _updateButton = new("menu.update", () => World.Machine.OpenLink(RemoteConfigService.StoreUrl));
        _languageDropdown = new(480, OnSelectLanguage);
        _contentScrollRect = Widgets.Scroll(_bodyText, centresShort: true);
        _normalBody = new Element().Grow().With(_contentScrollRect.Stretch());
        _languageBody = new Element().Grow().With(_languageDropdown.Pin(Centre));
        Add(new Backdrop(0.72f), _panelTransform = new KnotPanel(null, _titleText, _normalBody, _languageBody,
            Row(24, _declineBtn, _allowBtn, _updateButton, _continueButton)));
        _panelTransform.Size(800, PanelHeight).Pin(Centre);
        Singletons.Forget += static () => _hasAcknowledgedGuestWarning = false;
    }

    static GeneralData General => GameCore.GeneralData;
    static SaveLoadSystem Saves => GameCore.SaveLoadSystem;

    /// <summary>True when the language and the consent question have both been answered.</summary>
    static bool _canHide => General is { IsDefaultLanguageSelected: true, IsConsentFormSubmitted: true };
    static bool ShouldShowGuestWarning => !_hasAcknowledgedGuestWarning && Saves.IsGuestSession;

    protected override IEnumerator<Wait> ShowRoutine(Action? onDone)
    {
        ClearData();
        if (_canHide && !ShouldShowGuestWarning && !General.IsUpdateRequired)
        {
            Hide();
            yield break;
        }

        yield return Wait.For(base.ShowRoutine(onDone));
        _showPanelRoutine?.Stop();
        _showPanelRoutine = Run(ShowInformationPanelRoutine());
    }

    protected override void ExecuteBeforeHide()
    {
        base.ExecuteBeforeHide();
        _showPanelRoutine?.Stop();
        _inputScrollDirection = 0;
    }

    // ---- the steps ----

    IEnumerator<Wait> ShowInformationPanelRoutine()
    {
        if (!General.IsDefaultLanguageSelected)
        {
            ClearData();
            yield return Wait.For(SetupSelectLanguage());
            PopIn(_continueButton);
            yield return Wait.Until(() => General.IsDefaultLanguageSelected);
        }

        if (!General.IsConsentFormSubmitted)
        {
            Ask("general.consent_title", "general.consent_body", _declineBtn, _allowBtn);
            _panelTransform.Height(ConsentHeight);
            yield return Wait.Until(() => _canHide);
        }

        if (ShouldShowGuestWarning)
        {
            answer = () => _hasAcknowledgedGuestWarning = true;
            Ask("general.notice", "general.guestMode_body", _continueButton);
            yield return Wait.Until(() => _hasAcknowledgedGuestWarning);
        }

        if (General.IsUpdateRequired)
        {
            bool isRead = false;
            answer = () => isRead = true;
            Ask("general.updateRequired_title", "general.updateRequired_body", _updateButton, _continueButton);
            _updateButton.Visible = RemoteConfigService.StoreUrl.Length > 0;
            yield return Wait.Until(() => isRead);
            General.IsUpdateRequired = false;    // shown once each time the program starts
        }

        Hide();
    }

    void Ask(string title, string body, params ReadOnlySpan<TextButton> buttons)
    {
        var next = answer;
        ClearData();
        answer = next;
        titleKey = title;
        _titleText.Value = LocalizeManager.Get(title);
        _bodyText.Value = LocalizeManager.Get(body);
        _normalBody.Visible = true;
        foreach (var button in buttons) button.Visible = true;
        PopIn(buttons[^1]);
    }

    void ClearData()
    {
        answer = null;
        _panelTransform.Scale = Vector2.Zero;
        _panelTransform.Height(PanelHeight);
        _normalBody.Visible = _languageBody.Visible = false;
        _declineBtn.Visible = _allowBtn.Visible = _updateButton.Visible = _continueButton.Visible = false;
    }

    void PopIn(Selectable first)
    {
        First = first;
        AwaitReaction();
        _contentScrollRect.Position = 1;
        _panelTransform.ScaleTo(1, 0.25f).Ease(Ease.InOutSine).Unscaled();
        if (Canvas is { Events: { Scope: var scope } events } && scope == this)
        {
            events.Focus(this, first);
            events.Select(first);
        }
    }

    IEnumerator<Wait> SetupSelectLanguage()
    {
        _languageBody.Visible = true;
        titleKey = "general.selectLanguage";
        _titleText.Value = LocalizeManager.Get(titleKey);
        UIMenuSettings? settings = null;
        yield return Wait.For(UICanvasManager.Instance.GetOrLoadUI(UIKey.OptionMenu, menu => settings = (menu as UIOptionMenu)?.uiSettings));
        _languageOptions.Clear();
        // The rows must match those of the settings page, because both store the row index.
        if (settings != null) _languageOptions.AddRange(Locales.Available.Where(l => settings.SupportedLanguages.Contains(l.Code)));
        _languageDropdown.SetOptions([.. _languageOptions.Select(l => l.Name)]);
        _languageDropdown.LoadSave(UIMenuSettings.LanguageKey);
        answer = OnClickContinueButton;
        _continueButton.Visible = true;
    }

    void OnSelectLanguage(int row)
    {
        if (UICanvasManager.Instance.GetUI<UIOptionMenu>(UIKey.OptionMenu) is { } menu) menu.uiSettings.OnSelectLanguage(_languageOptions[row]);
    }

    protected override void SelectedLocaleChangedProcess(Locale locale)
    {
        if (titleKey.Length > 0) _titleText.Value = LocalizeManager.Get(titleKey);
    }

    void OnClickContinueButton()
    {
        General.IsDefaultLanguageSelected = true;
        Saves.SaveGame(false);
    }

    void AnswerConsent(bool isAllowed)
    {
        General.IsConsentFormSubmitted = true;
        General.AnswerConsent(isAllowed);
        Saves.SaveGame(false);
    }

    // ---- input ----

    protected override void EnableUIAction()
    {
        base.EnableUIAction();
        if (_input == null) return;
        _input.OnVerticalScrollingActionUI += Scroll;
        _input.OnPauseActionUI += OpenOptions;
        _input.OnCancelActionUI += CloseListByGamepad;
    }

    protected override void DisableUIAction()
    {
        base.DisableUIAction();
        if (_input == null) return;
        _input.OnVerticalScrollingActionUI -= Scroll;
        _input.OnPauseActionUI -= OpenOptions;
        _input.OnCancelActionUI -= CloseListByGamepad;
    }

    protected override void OnFrame()
    {
        if (_inputScrollDirection != 0) _contentScrollRect.Velocity = new(0, _contentScrollRect.Sensitivity * _inputScrollDirection * 100);
    }

    void Scroll(InputContext context)
    {
        if (context.IsPerformed) _inputScrollDirection = MathF.Sign(context.Axis);
    }

    void OpenOptions(InputContext context)
    {
        if (!context.IsPerformed) return;

        if (_languageDropdown.IsOpen) _languageDropdown.Close();
        else OnPerformedOpenOptionsAction?.Invoke();
    }

    /// <summary>Closes the language list on a gamepad's cancel. Escape closes it through the pause action instead.</summary>
    void CloseListByGamepad(InputContext context)
    {
        if (context.IsPerformed && context.Device is { IsGamepad: true }) _languageDropdown.Close();
    }
}
