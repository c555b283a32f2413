using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Online;
using Kelvara.Persistence;

namespace Kelvara.Ui;

/// <summary>The form for the name and the flag that the leaderboard shows.</summary>
public sealed class UIPlayerNameInput : UICancelScreen
{
    /// <summary>The maximum is exclusive: names have 4 to 15 characters.</summary>
    public const int MinPlayerNameLength = 4, MaxPlayerNameLength = 16;
    public static readonly TimeSpan RENAME_COOLDOWN_DURATION = TimeSpan.FromDays(15);
    const float TextWidth = 760, FieldWidth = 540;

    readonly UIRankCategory? uIRankCategory;
    readonly InputField nameInputField = Widgets.Input(FieldWidth, "ranked.enterName", maxLength: 20).Height(68);
    readonly Picture currentFlagImage = new Picture().Size(60, 60);
    readonly Text namingRulesText = Value(Style.Body).Wrapped(TextWidth).Aligned(TextAlign.Centre);
    readonly Text cooldownText = Value(Style.Strong).Aligned(TextAlign.Centre);
    readonly TextButton submitButton, backButton;
    readonly FramedButton selectFlagButton;
    readonly MobileKeyboardHandler keyboardHandler;
    readonly InputValidator _inputValidator;
    string? _pendingFlagName;
    Routine? renameCooldownRoutine;
    bool renameCooldownActive;

    public UIPlayerNameInput(UIRankCategory? tabs)
    {
        uIRankCategory = tabs;
        _inputValidator = BuildValidator(isFlagChosen: () => !NationFlagDatabaseSO.IsDefaultFlag(_pendingFlagName));
        backButton = new("menu.back", BackActionProcess, action: "Cancel");
        submitButton = new TextButton("general.confirm", Submit, gold: true).With(cooldownText.Stretch(20, 0, 20, 6));
        cooldownText.Floats = true;
        var flagRow = Row(14, currentFlagImage, Label("ranked.chooseFlag", Style.Button), Gap(), Icon("g_arrow_down", 28, Style.Gold));
        selectFlagButton = new FramedButton(Art.ButtonDark, OpenFlagPicker).Size(FieldWidth, 88).With(flagRow.Stretch(18, 0, 22, 4));
        var letterPad = new UILetterPad(nameInputField);
        var panel = new KnotPanel("ranked.nameForm_title",
            Column(16, selectFlagButton, nameInputField),
            letterPad,
            namingRulesText,
            Label("ranked.renameInterval", Style.Flavour).Wrapped(TextWidth).Aligned(TextAlign.Centre),
            Row(30, backButton, submitButton).Height(96));
        keyboardHandler = Object.Add(new MobileKeyboardHandler(nameInputField, panel));
        Add(new Backdrop(), panel.Width(860).Pin(Centre), FlagSelector.Stretch());
        FlagSelector.StartHidden();
        First = nameInputField;

        nameInputField.OnValueChanged += _ => UpdateRenameAvailability();
        nameInputField.OnEndEdit += _ => OnEndEditText();
        nameInputField.OnCancelEdit += BackActionProcess;
        nameInputField.EditsWhenSelected = true;
        letterPad.OnChanged += UpdateRenameAvailability;
        FlagSelector.OnFlagConfirmed += ChooseFlag;
    }

    public UINationFlagSelector FlagSelector { get; } = new();

    static GameData Save => GameCore.SaveLoadSystem.GetCurrentGameData();

    /// <summary>The rules for a name, in the order in which they are reported.</summary>
    public static InputValidator BuildValidator(Func<bool> isFlagChosen) => new InputValidator()
        .AddInputFilterAddOn(new CharacterRepetitionInputFilterAddOn())
        .AddInputFilterAddOn(new LeetSpeakInputFilterAddOn())
        .AddInputValidatorAddOn(new NationFlagInputValidatorAddOn(isFlagChosen))
        .AddInputValidatorAddOn(new AllowedCharactersInputValidatorAddOn())
        .AddInputValidatorAddOn(new WhiteSpaceInputValidatorAddOn())
        .AddInputValidatorAddOn(new MinMaxCharacterInputValidatorAddOn(MinPlayerNameLength, MaxPlayerNameLength))
        .AddInputValidatorAddOn(new BadWordInputValidatorAddOn());

    /// <summary>The id of the text that explains a failed rule.</summary>
    public static string MessageOf(IInputValidatorAddOn? failedRule) => failedRule switch
    {
        AllowedCharactersInputValidatorAddOn => "general.msg_notAllowCharacter",
        BadWordInputValidatorAddOn => "general.msg_inappropriateWords",
        NationFlagInputValidatorAddOn => "general.msg_selectFlag",
        MinMaxCharacterInputValidatorAddOn => "general.msg_wrongNameLength",
        WhiteSpaceInputValidatorAddOn => "general.msg_whiteSpace",
        _ => "general.msg_invalidName",
    };

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        nameInputField.Value = Save.HasOwnName() ? Save.PlayerName : "";
        _pendingFlagName = Save.GetNationalFlag();
        currentFlagImage.Sprite = FlagSelector.GetSpriteByIsoCode(_pendingFlagName);
        ShowNamingRules();
        renameCooldownRoutine?.Stop();
        renameCooldownRoutine = Run(CountDown());
    }

    protected override void ExecuteAfterShowIsFinished()
    {
        base.ExecuteAfterShowIsFinished();
        if (Canvas?.Events is { } events && events.Scope == this && !events.IsInScope(events.Selected)) events.Select(nameInputField);
        keyboardHandler.SetShowing(true);
        keyboardHandler.ResetPanel();
    }

    protected override void ExecuteBeforeHide()
    {
        base.ExecuteBeforeHide();
        nameInputField.EndEdit(keep: false);
        renameCooldownRoutine?.Stop();
        keyboardHandler.SetShowing(false);
    }

    protected override void SelectedLocaleChangedProcess(Locale locale) => ShowNamingRules();

    protected override void EnableUIAction()
    {
        base.EnableUIAction();
        if (_input != null) _input.OnConfirmActionUI += ConfirmProcess;
    }

    protected override void DisableUIAction()
    {
        if (_input != null) _input.OnConfirmActionUI -= ConfirmProcess;
        base.DisableUIAction();
    }

    void ShowNamingRules()
    {
        string rules = LocalizeManager.Get("general.namingRule");
        bool needsFlag = NationFlagDatabaseSO.IsDefaultFlag(_pendingFlagName);
        namingRulesText.Value = needsFlag ? $"{LocalizeManager.Get("general.namingRule_flag")}\n{rules}" : rules;
    }

    /// <summary>Moves the selection to a button after Enter. Does nothing if the player has already selected another control.</summary>
    void OnEndEditText()
    {
        if (Canvas?.Events is { } events && events.Selected == nameInputField) events.Select(submitButton.Interactable ? submitButton : backButton);
    }

    // ---- the flag ----

    void OpenFlagPicker()
    {
        FlagSelector.PreSelectFlag(_pendingFlagName);
        FlagSelector.Show();
    }

    void ChooseFlag(string isoCode, Sprite sprite)
    {
        _pendingFlagName = isoCode;
        currentFlagImage.Sprite = sprite;
        ShowNamingRules();
    }

    // ---- the cooldown ----

    IEnumerator<Wait> CountDown()
    {
        for (UpdateRenameAvailability(); renameCooldownActive; UpdateRenameAvailability()) yield return Wait.RealSeconds(1);
    }

    void UpdateRenameAvailability()
    {
        var remaining = RemainingCooldown();
        renameCooldownActive = remaining > TimeSpan.Zero;
        submitButton.Interactable = !renameCooldownActive && nameInputField.Value != Save.PlayerName;
        // The countdown replaces the label, in a font whose digits are easy to read.
        submitButton.Key = renameCooldownActive ? "" : "general.confirm";
        cooldownText.Value = renameCooldownActive ? FormatCooldown(remaining) : "";
    }

    /// <summary>Returns the rename cooldown that is left. It is zero until a flag
    /// is saved, and when the clock is earlier than the last change.</summary>
    TimeSpan RemainingCooldown()
    {
        long changed = Save.LastNameChangeUtcTicks, now = Time.UtcNow.Ticks;
        if (NationFlagDatabaseSO.IsDefaultFlag(Save.NationalFlag) || changed <= 0 || now < changed) return TimeSpan.Zero;
        return RENAME_COOLDOWN_DURATION - TimeSpan.FromTicks(now - changed);
    }

    static string FormatCooldown(TimeSpan remaining)
    {
        var time = TimeSpan.FromSeconds(Math.Ceiling(remaining.TotalSeconds));
        return LocalizeManager.Get("ranked.renameCooldown")
            .Fill("days", time.Days)
            .Fill("hours", time.Hours, format: "00")
            .Fill("minutes", time.Minutes, format: "00")
            .Fill("seconds", time.Seconds, format: "00");
    }

    // ---- submitting ----

    void ConfirmProcess(InputContext context)
    {
        if (context.IsPerformed) Submit();    // while the field is edited, only a gamepad gets here
    }

    void Submit()
    {
        if (!submitButton.Interactable) return;
        string name = nameInputField.Value;

        // The default name counts as no name. It would bar the player from ranked runs until the next rename is allowed.
        if (!_inputValidator.IsValidateInput(name, out var failedRule) || name == GameData.DefaultPlayerName)
        {
            UICanvasManager.Instance.UIPopupMessage.Pop(LocalizeManager.Get(MessageOf(failedRule)), UIPopupMessage.MessageType.Error);
            return;
        }

        if (!CoreGameManager.hasInstance) Log.Error("[UIPlayerNameInput] CoreGameManager or SaveLoadSystem not found.");
        else if (name != Save.PlayerName) Rename(name, _pendingFlagName ?? Save.NationalFlag);
        Hide();
    }

    void Rename(string name, string? flag)
    {
        PlayerNameUpdater.Instance.SendPlayerName(name, flag);
        Save.PlayerName = name;
        Save.NationalFlag = flag;
        Save.LastNameChangeUtcTicks = Time.UtcNow.Ticks;
        GameCore.SaveLoadSystem.SaveGame(false);

        var fetcher = LeaderboardFetcher.Instance;
        fetcher.UpdateLeaderboardPlayerNameChanged(name);
        fetcher.UpdateLeaderboardPlayerNationFlagChanged(flag);
        fetcher.SaveLeaderboardDataResponseSession(GameDataCenter.localLeaderboardResponse);
        uIRankCategory?.OnSelectCategory?.Invoke(uIRankCategory.ActiveCategory);
    }
}
