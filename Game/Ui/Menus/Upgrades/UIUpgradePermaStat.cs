using System.Globalization;
using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Items;
using Kelvara.Persistence;

namespace Kelvara.Ui;

/// <summary>The screen that sells permanent upgrades for fertilizer. A tier unlocks
/// when all upgrades of the previous tier are at their maximum level.</summary>
public sealed class UIUpgradePermaStat : UICancelScreen, IBind<CurrencyData>, IBind<UpgradedPermaStatData>
{
    const string PERMA_ITEM_POOLING_KEY = "UI_PermaItem";
    const int Tiers = 3, Columns = 2;
    const float TileWidth = 456, TileHeight = 88, Space = 8, ResetSeconds = 1;

    // the upgrades that unlock tiers 1 and 2
    static readonly string[][] tierKeys = [["PMS001", "PMS002", "PMS003", "PMS004"], ["PMS005", "PMS006", "PMS007"]];

    readonly Element _itemContainer;
    readonly Element[] tiers = Make(Tiers, () => Grid(Columns, TileWidth, TileHeight, Space));
    readonly Picture detailIcon = Icon("g_info", 96);
    readonly Text _headerText = Label("general.details", Style.Heading), detailName = Value(Style.Name);
    readonly Text _description = Info(Style.Bone), _currentLevelInfo = Info(Style.Flame), _nextLevelInfo = Info(Style.Good), _fertilizer = Value(Style.Price);
    readonly TextButton _backButton, _resetButton;
    readonly IconButton fertilizerButton;
    readonly PoolingObject _poolingObject = new();
    readonly Dictionary<string, int> _upgradedStats = [];
    readonly List<UIPermaStatItem> _displayStats = [];
    readonly BindWrapper<ISaveable, CurrencyData> _bindWrapperCurrencyData;
    readonly BindWrapper<ISaveable, UpgradedPermaStatData> _bindWrapperPermaData;
    Fertilizer _minUpgradeCost;
    UpgradedPermaStatData? _upgradedPermaStatData;
    CurrencyData? _currencyData;
    UIPermaStatItem? _currentSelectPerma;
    bool _isClickedBuyFertilizer;

    public UIUpgradePermaStat()
    {
        _bindWrapperCurrencyData = new(this);
        _bindWrapperPermaData = new(this);
        _backButton = new("menu.back", BackActionProcess, action: "Cancel");
        _resetButton = new TextButton("menu.holdToReset", action: "Reset").Size(400, 72).HoldFor(ResetSeconds, OnButtonClickReset);
        fertilizerButton = new IconButton("g_plus", OnClickFertilizer, size: 56);
        _itemContainer = List(10, tiers[0], new Picture("divider", 512, 24), tiers[1], new Picture("divider", 512, 24), tiers[2]);
        var scroll = Widgets.Scroll(_itemContainer);
        Add(new Backdrop(0.7f), Label("menu.upgrades", Style.Title).Pin(Top, 0, 30),
            Row(12, new Picture(Art.Well) { BorderScale = 0.8f }.Size(230, 56).With(Row(8, Icon("GameInfo_Fertilizer", 38), _fertilizer).Pin(Centre)),
                fertilizerButton).Pin(TopRight, 60, 40),
            Layered(
                new KnotPanel(null, scroll.Grow()).Size(1010, 820).Pin(TopLeft),
                new KnotPanel(null, _headerText.Aligned(TextAlign.Centre), Row(0, detailIcon), detailName.Aligned(TextAlign.Centre), _description,
                    new Picture("divider", 400, 30), _currentLevelInfo, _nextLevelInfo, Gap(), Row(0, _resetButton)).Roomy().Size(520, 820).Pin(TopRight)
            ).Size(1560, 820).Pin(Centre, 0, 4),
            _backButton.Pin(BottomLeft, 60, 30));
    }

    /// <summary>Raised just before a level is bought.</summary>
    public event Action? OnUpgraded;
    public event Action? OnClose;

    public string Id { get; set; } = Guid.NewGuid().ToString("D");

    /// <summary>The cost of the cheapest available upgrade, or float.MaxValue if there is none.</summary>
    public Fertilizer MinUpgradeCost => _minUpgradeCost;
    /// <summary>True while the screen is closing to open the shop. It reopens after the shop.</summary>
    public bool IsOpeningShop => _isClickedBuyFertilizer;
    /// <summary>The hold-to-reset button, exposed for its sound listener.</summary>
    public UIButton ResetButton => _resetButton.Object.Require<UIButton>();

    static Text Info(Color color) => Value(Style.Large with { Color = color }).Wrapped();

    public Selectable FertilizerButton => fertilizerButton;

    static SaveLoadSystem? Saves => CoreGameManager.hasInstance ? GameCore.SaveLoadSystem : null;

    // ---- the save ----

    public void Bind(CurrencyData data)
    {
        _currencyData = data;
        _fertilizer.Value = data.fertilizer.Value.ToString("0", Locales.Selected.Culture);
    }

    public void Bind(UpgradedPermaStatData data)
    {
        _upgradedPermaStatData = data;
        _upgradedStats.Clear();
        // Merged saves may hold an upgrade twice.
        foreach (var (id, level) in data.StatList.Select(info => (info.Id, info.CurrentLevel)))
        {
            _upgradedStats[id] = Math.Max(level, _upgradedStats.GetValueOrDefault(id));
        }

        CreateUpgradeItemList();
    }

    // ---- the tiles ----

    void CreateUpgradeItemList()
    {
        ReturnTiles();
        foreach (var data in GameDataCenter.PermaStatItemDatabase.GetAll())
        {
            var tile = _poolingObject.GetPoolingObject(() => new UIPermaStatItem().Size(TileWidth, TileHeight), PERMA_ITEM_POOLING_KEY);
            int tier = TierOf(data.Id);
            tile.SetTier(tier);
            tile.SetIsLocked(IsTierLocked(tier));
            tiers[tier].Add(tile);
            tile.Object.SiblingIndex = int.MaxValue;
            tile.Visible = true;
            tile.SetData(data, _upgradedStats.GetValueOrDefault(data.Id));
            tile.OnUpgraded += OnPermaItemUpgraded;
            tile.OnSelected += UpdatePermaInfo;
            _displayStats.Add(tile);
        }

        FindCheapest();
    }

    void ReturnTiles()
    {
        foreach (var tile in _displayStats)
        {
            tile.Visible = false;
            tile.OnUpgraded -= OnPermaItemUpgraded;
            tile.OnSelected -= UpdatePermaInfo;
        }

        _displayStats.Clear();
    }

    void UpdateDisplayStats()
    {
        foreach (var tile in _displayStats)
        {
            tile.SetIsLocked(IsTierLocked(tile.Tier));
            tile.UpdateData(tile.CurrentLevel);
        }

        FindCheapest();
    }

    void FindCheapest()
    {
        _minUpgradeCost = new(float.MaxValue);
        foreach (var tile in _displayStats) if (tile.IsBuyable && tile.Cost < _minUpgradeCost) _minUpgradeCost = tile.Cost;
    }

    /// <summary>Returns an upgrade's tier from the number in its id.</summary>
    static int TierOf(string id)
    {
        _ = int.TryParse(id.AsSpan(Math.Min(4, id.Length)), NumberStyles.Integer, CultureInfo.InvariantCulture, out int number);
        return number switch { < 0 or >= 8 => 2, >= 5 => 1, _ => 0 };
    }

    bool IsTierLocked(int tier) => tier > 0 && !Array.TrueForAll(tierKeys[tier - 1], IsMaxed);

    bool IsMaxed(string id) =>
        _upgradedStats.TryGetValue(id, out int level) && GameDataCenter.PermaStatItemDatabase.GetById(id) is { } data && level >= data.MaxLevel;

    void UpdatePermaInfo(UIPermaStatItem tile)
    {
        if (tile.Data is not { } data) return;
        _currentSelectPerma = tile;
        detailIcon.Sprite = "Icon_" + data.Id;
        detailName.Value = data.Name;
        _description.Value = data.Description;
        _currentLevelInfo.Value = LevelInfo(data, tile.CurrentLevel);
        _nextLevelInfo.Value = tile.CurrentLevel + 1 > data.MaxLevel ? LocalizeManager.Get("general.hitMaxLevel") : LevelInfo(data, tile.CurrentLevel + 1);
    }

    static string LevelInfo(PermaStatItemSO data, int level) =>
        LocalizeManager.Get("general.levelInfo").Fill(level).Fill("effect", data.GetDetailEffectInfo(level));

    // ---- buying and refunding ----

    void OnPermaItemUpgraded(UIPermaStatItem tile)
    {
        if (tile.Data is not { } data || _currencyData == null || _upgradedPermaStatData == null) return;
        OnUpgraded?.Invoke();
        _currencyData.SpendFertilizer(tile.Cost);
        int level = Math.Min(tile.CurrentLevel + 1, data.MaxLevel);
        _upgradedStats[data.Id] = level;
        tile.SetData(data, level);
        UpdateDisplayStats();
        UpdatePermaInfo(tile);

        var info = new PermaStaItemInfo(data.Id, level);
        var list = _upgradedPermaStatData.StatList;
        int index = list.FindIndex(old => old.Id == data.Id);
        if (index < 0) list.Add(info);
        else list[index] = info;

        Saves?.SaveGame(false);    // saving calls Bind, which rebuilds all tiles
        ActionManager.OnUpgradePermaStat?.Invoke(info);
    }

    void OnButtonClickReset()
    {
        if (_currencyData == null || _upgradedPermaStatData == null) return;
        float sum = 0;
        foreach (var (id, bought) in _upgradedStats)
        {
            if (GameDataCenter.PermaStatItemDatabase.GetAll().Find(data => data.Id == id) is not { } data) continue;
            for (int level = 0; level < Math.Min(bought, data.MaxLevel); level++) sum += data.GetUpgradeCost(level, data.IsStableUpdateCost);
        }

        _currencyData.RefundFertilizer(new(sum));
        if (_upgradedPermaStatData.StatList.Count > 0) _upgradedPermaStatData.ResetCount++;
        _upgradedPermaStatData.StatList.Clear();
        Saves?.SaveGame(false);
        SelectFirst();
    }

    // ---- showing ----

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        if (CoreGameManager.hasInstance)
        {
            Listen(false);
            Listen(true);
            Bind(GameCore.CurrencyData);
            Bind(GameCore.PermaStatData);
        }

        ForgetShop();
        _isClickedBuyFertilizer = false;
        SelectFirst();
    }

    protected override void ExecuteBeforeHide()
    {
        base.ExecuteBeforeHide();
        Listen(false);
    }

    protected override void ExecuteAfterHideIsFinished()
    {
        base.ExecuteAfterHideIsFinished();
        if (!_isClickedBuyFertilizer) return;
        _isClickedBuyFertilizer = false;
        UICanvasManager.Instance.EnsureUI<UIGameShop>(UIKey.GameShop, shop =>
        {
            if (shop == null || !this.IsAlive()) return;
            ForgetShop();
            shop.Show(UIGameShop.ShopPage.Fertilizer);
            shop.OnHide += OnHideOtherUI;
        });
    }

    protected override void OnDestroy()
    {
        Listen(false);
        ForgetShop();
        base.OnDestroy();
    }

    protected override void SelectedLocaleChangedProcess(Locale locale)
    {
        base.SelectedLocaleChangedProcess(locale);
        if (_currencyData != null) Bind(_currencyData);
        if (_upgradedPermaStatData != null) Bind(_upgradedPermaStatData);
        if (_currentSelectPerma != null) UpdatePermaInfo(_currentSelectPerma);
    }

    void Listen(bool on)
    {
        if (Saves is not { } saves) return;
        if (on)
        {
            saves.RegisterBinding(_bindWrapperCurrencyData);
            saves.RegisterBinding(_bindWrapperPermaData);
        }
        else
        {
            saves.UnregisterBinding(_bindWrapperCurrencyData);
            saves.UnregisterBinding(_bindWrapperPermaData);
        }
    }

    void SelectFirst()
    {
        if (_displayStats.Count == 0) return;
        First = _displayStats[0].Button;
        _displayStats[0].Select();
        UpdatePermaInfo(_displayStats[0]);
    }

    // ---- the shop ----

    void OnClickFertilizer()
    {
        _isClickedBuyFertilizer = true;
        Hide();
    }

    void OnHideOtherUI()
    {
        ForgetShop();
        // The shop is also hidden when the scene is left from it. This screen must then stay closed.
        if (!SceneLoader.hasInstance || !SceneLoader.Instance.IsLoading) Show();
    }

    void ForgetShop()
    {
        if (UICanvasManager.hasInstance && UICanvasManager.Instance.GetUI<UIGameShop>(UIKey.GameShop) is { } shop) shop.OnHide -= OnHideOtherUI;
    }

    // ---- input ----

    protected override void BackActionProcess()
    {
        base.BackActionProcess();
        OnClose?.Invoke();
    }

    protected override void EnableUIAction()
    {
        base.EnableUIAction();
        if (_input == null) return;
        _input.OnConfirmActionUI += BackActionProcess;
        _input.OnResetActionUI += HoldReset;
    }

    protected override void DisableUIAction()
    {
        ResetButton.OnDeselect();
        if (_input != null)
        {
            _input.OnConfirmActionUI -= BackActionProcess;
            _input.OnResetActionUI -= HoldReset;
        }

        base.DisableUIAction();
    }

    void HoldReset(InputContext context)
    {
        if (context.IsPerformed) ResetButton.OnSubmit();
        else if (context.Phase == InputPhase.Canceled) ResetButton.OnDeselect();
    }
}
