using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>The flag picker: every flag with its country code, in the order of the codes.</summary>
public sealed class UINationFlagSelector : UICancelScreen
{
    const int Columns = 12;
    const float SlotSize = 84, CellHeight = 110;

    readonly NationFlagDatabaseSO _flagDatabase = NationFlagDatabaseSO.Default;
    readonly Element _contentContainer = new(new GridLayout(Columns, SlotSize, CellHeight, spacing: 8) { Padding = new(8, 8, 20, 8) });
    readonly Dictionary<string, UISlotButton> _spawnedButtons = new(StringComparer.OrdinalIgnoreCase);
    readonly Picture preview = new Picture().Size(108, 108);
    readonly Text previewCode = Value(Style.Price).Plain();
    readonly TextButton _confirmButton;
    readonly ScrollView scroll;
    Sprite? _selectedSprite;
    string _selectedIsoCode = "";
    UISlotButton? _currentSelectedButton;

    public event Action<string, Sprite>? OnFlagConfirmed;

    public UINationFlagSelector()
    {
        _confirmButton = new("general.confirm", Confirm, action: "Confirm", gold: true);
        scroll = Widgets.Scroll(_contentContainer).Size(1130, 760);
        var side = Column(18, preview, previewCode, Gap(20), _confirmButton, new TextButton("menu.back", BackActionProcess, action: "Cancel"));
        Add(new Backdrop(), new KnotPanel("ranked.chooseFlag", Row(28, scroll, side)).Size(1550, 900).Pin(Centre));
    }

    public Sprite? GetSpriteByIsoCode(string? isoCode) => _flagDatabase.GetSpriteByIsoCode(isoCode);

    /// <summary>Sets the flag that is selected at first. Call it before the picker is shown.</summary>
    public void PreSelectFlag(string? isoCode)
    {
        bool isNone = NationFlagDatabaseSO.IsDefaultFlag(isoCode);
        _selectedIsoCode = isNone ? "" : isoCode!;
        _selectedSprite = isNone ? null : GetSpriteByIsoCode(isoCode);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var flag in _flagDatabase.Flags.Where(flag => !NationFlagDatabaseSO.IsDefaultFlag(flag.isoCode)))
        {
            var button = new UISlotButton(SlotSize);
            _contentContainer.Add(Layered(button.Pin(Top), Value(Style.Small, flag.isoCode.ToUpperInvariant()).Pin(Bottom)));
            button.SetSlotData(new NationFlagSlotInfo(flag.flagSprite));
            button.OnButtonSubmit += _ => Choose(flag);
            _spawnedButtons[flag.isoCode] = button;
        }
    }

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        ShowSelection();
        First = (_currentSelectedButton ?? _spawnedButtons.Values.First()).Area;
        Canvas?.Events.Select(First);
        scroll.Reveal(First);
    }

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

    void Choose(NationFlagData flag)
    {
        _selectedIsoCode = flag.isoCode;
        _selectedSprite = flag.flagSprite;
        ShowSelection();
    }

    void ShowSelection()
    {
        _currentSelectedButton?.IsSubmitted = false;
        _currentSelectedButton = _spawnedButtons.GetValueOrDefault(_selectedIsoCode);
        _currentSelectedButton?.IsSubmitted = true;
        _confirmButton.Interactable = _selectedSprite != null;
        preview.Sprite = GetSpriteByIsoCode(_selectedIsoCode);
        previewCode.Value = _currentSelectedButton == null ? "" : _selectedIsoCode.ToUpperInvariant();
    }

    void ConfirmProcess(InputContext context)
    {
        if (context.IsPerformed && _confirmButton.Interactable) Confirm();
    }

    void Confirm()
    {
        if (_selectedSprite != null && _selectedIsoCode != "") OnFlagConfirmed?.Invoke(_selectedIsoCode, _selectedSprite);
        Hide();
    }
}
