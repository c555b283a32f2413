/*
 * Shows where the player is in the run and what they have collected. Screens first store a
 * selection of parts, and ExecuteBeforeShow applies it: it fetches the player data, fills the
 * texts and counters, and subscribes the counters to later changes. Hiding or destroying the
 * header ends the subscriptions. Floor, chamber and next chambers are not updated by those events,
 * so they need another show, or for the two texts a language change.
 */
using Kelvara.Core;
using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>The header of a run: floor, chamber, next chambers and counters. Each
/// screen selects the parts that it wants and then shows the header.</summary>
public sealed class UIGameplayInfo : UIBehaviourCanvasGroup
{
    /// <summary>
    /// Both the number of icon elements and the most kinds that ShowNextChambers takes, so its
    /// index stays within the array.
    /// </summary>
    const int NextChambers = 4;

    readonly Text _floor = Value(Style.Location), _chamber = Value(Style.Number with { Color = Style.Ash });
    readonly UICurrencyNorseCoin _currencyNorseCoin = new();
    readonly UICurrencyLevelUP _currencyLevelUp = new();
    readonly UICurrencyTreasureBox _currencyTreasureBox = new();
    readonly UICurrencyReroll _currencyReroll = new();
    readonly UICurrencyStoreExp _currencyStoreExp = new();
    readonly UICurrencyStoreCoin _currencyStoreCoin = new();
    readonly UICurrencyFertilizer _currencyFertilizer = new();
    readonly Picture[] _nextChamberIcons = Make(NextChambers, static () => new Picture(null, 56));
    readonly Element _nextChamberObject;
    readonly Picture band = BuildBand();
    readonly IconButton _pauseButton = new("g_pause", size: 66) { Navigation = UiNavigation.None };
    /// <summary>
    /// The selection is only stored here until ShowFloorInfo, ShowSelectedCurrency and
    /// SetActiveNextChamber read it.
    /// </summary>
    UICurrencyType _activeCurrencies;
    bool _isShowFloor, _isShowChamber, _isShowNextChamber;
    /// <summary>
    /// Null until the first show. It is kept afterwards so that Listen can detach from the object
    /// it subscribed to.
    /// </summary>
    PlayerData? _playerData;

    public UIGameplayInfo()
    {
        _nextChamberObject = Row(8, _nextChamberIcons).Hidden();
        Add(band,
            Row(34, Lines(-6, _floor, _chamber), _nextChamberObject).Height(76).Pin(TopLeft, 36, 0),
            Row(30, _currencyLevelUp, _currencyTreasureBox, _currencyReroll, _currencyStoreExp, _currencyStoreCoin, _currencyFertilizer, _currencyNorseCoin,
                Row(8, new KeyHint("Pause", 34), _pauseButton)).Pin(TopRight, 18, 7));
        // Gives a screen that selects nothing a usable default.
        ShowAllGameplayInfo();
    }

    /// <summary>The dark strip behind the header.</summary>
    public static Picture BuildBand() => new Picture(Art.Header).Across(Top, 88);

    /// <summary>Selects the default parts. This takes effect at the next show.</summary>
    public void ShowAllGameplayInfo() => SelectGameplayInfoToBeShow(showFloor: true,
        UICurrencyType.NORSE_COIN | UICurrencyType.LEVELUP | UICurrencyType.TREASURE_BOX
        | UICurrencyType.STORE_EXP | UICurrencyType.STORE_COIN | UICurrencyType.FERTILIZER, showChamber: true, showNextChamber: false);

    /// <summary>Selects which parts are visible. This takes effect at the next show.</summary>
    public void SelectGameplayInfoToBeShow(bool showFloor, UICurrencyType uiCurrency, bool showChamber, bool showNextChamber)
    {
        _isShowFloor = showFloor;
        _activeCurrencies = uiCurrency;
        // The chamber needs the floor: with showFloor false it stays hidden even if showChamber is
        // true, because ShowFloorInfo returns before it writes the chamber's name.
        _isShowChamber = showFloor && showChamber;
        _isShowNextChamber = showNextChamber;
    }

    /// <summary>Prepares the header for a new run: fills the counters and selects the usual parts.</summary>
    public void InitializeGameplayInfo(float norseCoin, int levelUp, int treasureBox, int reroll, float storeExp, float storeCoin)
    {
        _pauseButton.Visible = true;
        SetCounters(norseCoin, levelUp, treasureBox, reroll, storeExp, storeCoin);
        // The default selection leaves out the reroll counter and the next chambers, although the
        // reroll number has been filled in.
        ShowAllGameplayInfo();
    }

    void SetCounters(float norseCoin, int levelUp, int treasureBox, int reroll, float storeExp, float storeCoin)
    {
        _currencyNorseCoin.UpdateNorseCoinValue(norseCoin);
        _currencyLevelUp.UpdateLevelUpValue(levelUp);
        _currencyTreasureBox.UpdateTreasureBoxValue(treasureBox);
        _currencyReroll.UpdateRerollValue(reroll);
        _currencyStoreExp.UpdateStoreExpValue(storeExp);
        _currencyStoreCoin.UpdateStoreCoinValue(storeCoin);
        // Fertilizer comes from the currency data and not from the arguments. Listen has no event
        // for it, so this number is refreshed only when this method runs.
        _currencyFertilizer.UpdateFertilizerValue(GameCore.CurrencyData.fertilizer.Value);
    }

    // ---- showing and hiding ----
    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        // Must come before the counters are filled and before Listen, which both read it.
        _playerData = GameCore.PlayerData;
        // Removing a handler that is not there does nothing, so this pair leaves exactly one
        // subscription even if the header is shown twice without being hidden.
        _pauseButton.OnClick -= OnPauseButtonClick;
        _pauseButton.OnClick += OnPauseButtonClick;
        // The HUD draws the strip itself, so that its timer and boss bar can lie on top of it.
        band.Visible = UICanvasManager.Instance.GetUI<UIGameplay>(UIKey.Gameplay) is not { IsShowing: true };
        ShowFloorInfo();
        ShowSelectedCurrency();
        SetActiveNextChamber(_isShowNextChamber);
        // The events report only later changes, so the present numbers are written first.
        SetCounters(_playerData.CurrentNorseCoin, _playerData.CurrentLevelUp, _playerData.CurrentTreasureBox,
            _playerData.CurrentReroll, _playerData.CurrentStoreExp, _playerData.CurrentStoreCoin);
        Listen(false);
        Listen(true);
    }

    protected override void ExecuteBeforeHide()
    {
        base.ExecuteBeforeHide();
        _pauseButton.OnClick -= OnPauseButtonClick;
        Listen(false);
    }

    protected override void SelectedLocaleChangedProcess(Locale locale)
    {
        base.SelectedLocaleChangedProcess(locale);
        // Both texts are put together from localized pieces and must be built again in the new
        // language.
        ShowFloorInfo();
        ShowSelectedCurrency();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        // Covers a header that is destroyed while it is still shown. After a normal hide this
        // changes nothing.
        Listen(false);
    }

    /// <summary>
    /// Detaches all handlers first and attaches them again only if asked, so repeated calls never
    /// make a counter listen twice. Each -= finds its handler because delegates with the same
    /// target and method are equal.
    /// </summary>
    void Listen(bool on)
    {
        if (_playerData is not { } data) return;
        data.OnNorseCoinChange -= _currencyNorseCoin.UpdateNorseCoinValue;
        // This event feeds the store coin counter, not the Norse coin counter above.
        data.OnStoreNorseCoinChange -= _currencyStoreCoin.UpdateStoreCoinValue;
        data.OnLevelUpChange -= _currencyLevelUp.UpdateLevelUpValue;
        data.OnTreasureBoxChange -= _currencyTreasureBox.UpdateTreasureBoxValue;
        data.OnRerollChange -= _currencyReroll.UpdateRerollValue;
        data.OnStoreExpChange -= _currencyStoreExp.UpdateStoreExpValue;
        if (!on) return;
        data.OnNorseCoinChange += _currencyNorseCoin.UpdateNorseCoinValue;
        data.OnStoreNorseCoinChange += _currencyStoreCoin.UpdateStoreCoinValue;
        data.OnLevelUpChange += _currencyLevelUp.UpdateLevelUpValue;
        data.OnTreasureBoxChange += _currencyTreasureBox.UpdateTreasureBoxValue;
        data.OnRerollChange += _currencyReroll.UpdateRerollValue;
        data.OnStoreExpChange += _currencyStoreExp.UpdateStoreExpValue;
    }

    void OnPauseButtonClick()
    {
        // Listeners hear of the click before the game is told to pause.
        ActionManager.OnPauseButtonClick?.Invoke();
        GameCore.PauseManager.Pause();
    }

    // ---- contents ----
    void ShowFloorInfo()
    {
        _floor.Visible = _isShowFloor;
        _chamber.Visible = _isShowChamber;
        if (!_isShowFloor) return;
        // Without progression data the pattern does not match, and the numbered floor is shown.
        string floor = GameCore.RunProgressionData is { IsEndless: true }
            ? LocalizeManager.Get("chamber.endless")
            : LocalizeManager.Get("general.floor").Fill(GameCore.CurrentFloor);
        _floor.Value = floor + NameDifficulty(GameCore.DifficultyLevel);
        // Without a current chamber the text is emptied, so that no earlier name remains.
        if (_isShowChamber) _chamber.Value = GameCore.CurrentChamberController is { } chamber ? NameChamber(chamber.MapType) : "";
    }

    /// <summary>
    /// Returns the localized name in brackets and in its colour, ready to follow the floor's text.
    /// An unlisted level gives an empty string, so nothing is appended. A ranked run is named here
    /// like a difficulty.
    /// </summary>
    static string NameDifficulty(DifficultyLevel level)
    {
        var (name, color) = level switch
        {
            DifficultyLevel.Normal => ("difficulty.dfc000", "#EAD15A"),
            DifficultyLevel.Hard => ("difficulty.dfc001", "#E9894C"),
            DifficultyLevel.Hell => ("difficulty.dfc002", "#CC4E44"),
            DifficultyLevel.Ragnarok => ("difficulty.dfc003", "#AD282D"),
            DifficultyLevel.Ranking => ("general.ranked", "#9380F1"),
            _ => ("", ""),
        };
        return name == "" ? "" : Style.Tint(LocalizeManager.GetInBrackets(LocalizeManager.Get(name)), color);
    }

    static string NameChamber(MapType type)
    {
        // On the last floor a mini-boss chamber is named as a boss chamber. With a MaxFloor of 3,
        // floor 2 gives the mini-boss name; on floor 3 the guarded case fails and the next one
        // gives the boss name.
        bool isLast = GameCore.CurrentFloor == GameCore.MaxFloor;
        string name = type switch
        {
            MapType.Normal => "chamber.normal_chamber",
            MapType.Contest => "chamber.contest_chamber",
            MapType.Horde => "chamber.horde_chamber",
            MapType.Prophet => "chamber.prophet_chamber",
            MapType.Blacksmith => "chamber.blacksmith_chamber",
            MapType.MiniBoss when !isLast => "chamber.miniboss_chamber",
            MapType.MiniBoss or MapType.Boss => "chamber.boss_chamber",
            _ => "",
        };
        return name == "" ? "" : LocalizeManager.Get(name);
    }

    /// <summary>
    /// Each counter follows one bit of the selection: NORSE_COIN with LEVELUP is 3, which shows
    /// those two and hides the rest. The EXP flag has no counter here.
    /// </summary>
    void ShowSelectedCurrency()
    {
        _currencyNorseCoin.Visible = Has(UICurrencyType.NORSE_COIN);
        _currencyLevelUp.Visible = Has(UICurrencyType.LEVELUP);
        _currencyTreasureBox.Visible = Has(UICurrencyType.TREASURE_BOX);
        _currencyReroll.Visible = Has(UICurrencyType.REROLL);
        _currencyStoreExp.Visible = Has(UICurrencyType.STORE_EXP);
        _currencyStoreCoin.Visible = Has(UICurrencyType.STORE_COIN);
        _currencyFertilizer.Visible = Has(UICurrencyType.FERTILIZER);

        bool Has(UICurrencyType currency) => _activeCurrencies.HasFlag(currency);
    }

    /// <summary>Shows one icon for each type of chamber that can be reached next.</summary>
    void SetActiveNextChamber(bool active)
    {
        // ShowNextChambers only switches icons on, so those of an earlier chamber have to be
        // hidden first.
        foreach (var icon in _nextChamberIcons) icon.Visible = false;
        _nextChamberObject.Visible = active;
        // The chamber map is delivered to the callback, which also copes with getting none.
        if (active) UICanvasManager.Instance.EnsureUI<UIChamberSelection>(UIKey.ChamberSelection, ShowNextChambers);
    }

    void ShowNextChambers(UIChamberSelection? map)
    {
        // Duplicates are removed before the limit is applied, so they use up no icons: Normal,
        // Normal and Horde give two. A missing map or node gives an empty list and leaves the
        // icons hidden.
        var kinds = map?.CurrentSubmittedNode?.GetOutAdjacentNode().Select(static node => node.MapType).Distinct().Take(NextChambers).ToList() ?? [];
        for (int i = 0; i < kinds.Count; i++)
        {
            _nextChamberIcons[i].Sprite = UIChamberSelection.GetChamberIconByMapType(kinds[i], isActive: true);
            _nextChamberIcons[i].Visible = true;
        }
    }
}
