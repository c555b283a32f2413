using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Items;
using Kelvara.Persistence;

namespace Kelvara.Ui;

/// <summary>One permanent upgrade in the list: what it gives, its level, and the price of the next one.</summary>
public sealed class UIPermaStatItem : Picture
{
    static readonly Color _selectItemColor = Style.Flame;

    readonly Picture icon = Icon("g_lock", 46);
    readonly Text _name = Value(Style.SmallName);
    readonly Text _effectText = Value(Style.SmallNumber);
    readonly Text _currency = Value(Style.Strong);
    readonly Text _upgradeButtonText = Value(Style.Number);
    readonly Element pips = Row(3);
    readonly MultiTargetButton _upgradeButton, _nameButton;
    PermaStatItemSO? _data;
    int _currentLevel;
    Fertilizer _cost;
    bool _isLocked;

    public UIPermaStatItem()
    {
        Sprite = Art.Card;
        BorderScale = 0.6f;
        _nameButton = new MultiTargetButton { Navigation = UiNavigation.None };
        _upgradeButton = new FramedButton(Art.Button, OnUpgradeButtonClick) { BorderScale = 0.85f, Holdable = true }
            .With(Column(-7, _currency, _upgradeButtonText).Stretch(10, 2, 10, 6));
        Add(_nameButton.Stretch(),
            Column(5, icon, pips).Pin(Left, 16, 1),
            Lines(0, _name, _effectText.Wrapped()).Stretch(92, 6, 150, 8),
            _upgradeButton.Size(132, 70).Pin(Right, 12));
    }

    public event Action<UIPermaStatItem>? OnUpgraded;
    public event Action<UIPermaStatItem>? OnSelected;

    public PermaStatItemSO? Data => _data;
    public int CurrentLevel => _currentLevel;
    public Fertilizer Cost => _cost;
    public int Tier { get; private set; }
    public bool IsBuyable => !_isLocked && _data != null && _currentLevel < _data.MaxLevel;
    public Selectable Button => _upgradeButton;

    static Fertilizer Balance => GameCore.CurrencyData.fertilizer;

    public void SetData(PermaStatItemSO data, int level)
    {
        _data = data;
        _upgradeButton.Navigation = UiNavigation.Automatic;
        UpdateData(level);
    }

    public void SetData(PermaStaItemInfo info)
    {
        if (GameDataCenter.PermaStatItemDatabase.GetById(info.Id) is { } data) SetData(data, info.CurrentLevel);
    }

    public void SetTier(int tier) => Tier = tier;

    public void SetIsLocked(bool isLocked)
    {
        _isLocked = isLocked;
        _nameButton.OnClick -= Select;
        if (!isLocked) _nameButton.OnClick += Select;
    }

    public void UpdateData(int level)
    {
        if (_data == null)
        {
            Log.Error("No data to display in perma stat item.");
            return;
        }

        _currentLevel = Math.Clamp(level, 0, _data.MaxLevel);
        _upgradeButton.Visible = pips.Visible = !_isLocked;
        Alpha = _isLocked ? 0.6f : 1;
        icon.Sprite = _isLocked ? "g_lock" : "Icon_" + _data.Id;
        if (_isLocked)
        {
            _name.Value = "???";
            _effectText.Value = LocalizeManager.Get("permastat.lockedTier");
            _currency.Value = "";
            return;
        }

        _name.Value = _data.Name;
        _effectText.Value = _data.GetDisplayEffectInfo(_currentLevel);
        ShowPips(_data.MaxLevel);
        if (_currentLevel < _data.MaxLevel) ShowCost(_data);
        else ShowMax();
        _currency.Value += " " + SpriteAssetKeys.CurrencyIconLookUp[UICurrencyType.FERTILIZER];
    }

    /// <summary>Selects the upgrade button.</summary>
    public void Select() => Canvas?.Events.Select(_upgradeButton);

    protected override void OnEnable()
    {
        _upgradeButton.OnButtonStateChange += OnUpgradeButtonStateChange;
        _upgradeButton.OnLongPress += Select;
    }

    protected override void OnDisable()
    {
        _upgradeButton.OnButtonStateChange -= OnUpgradeButtonStateChange;
        _upgradeButton.OnLongPress -= Select;
    }

    void ShowCost(PermaStatItemSO data)
    {
        _cost = new(data.GetUpgradeCost(_currentLevel, data.IsStableUpdateCost));
        _currency.Value = _cost.Value.ToString("0", Locales.Selected.Culture);
        _currency.Color = Balance < _cost ? Style.Ash : Engine.Drawing.Color.White;
        _upgradeButtonText.Value = LocalizeManager.Get("general.upgrade");
    }

    void ShowMax()
    {
        _upgradeButtonText.Value = LocalizeManager.Get("general.max");
        _currency.Value = _upgradeButtonText.Value.ToLower(Locales.Selected.Culture);
        _currency.Color = Style.Ash;
    }

    void ShowPips(int count)
    {
        while (pips.Object.Children.Count < count) pips.Add(new Picture("disc", 10));
        for (int i = 0; i < pips.Object.Children.Count; i++)
        {
            var pip = pips.Object.Children[i].Require<Picture>();
            pip.Visible = i < count;
            pip.Color = i < _currentLevel ? Style.Flame : Style.Stone;
        }
    }

    void OnUpgradeButtonStateChange(MultiTargetButton.ButtonState before, MultiTargetButton.ButtonState now)
    {
        if (now == MultiTargetButton.ButtonState.Normal) _name.Color = Style.Bone;
        if (now != MultiTargetButton.ButtonState.Selected) return;
        _name.Color = _selectItemColor;
        OnSelected?.Invoke(this);
    }

    void OnUpgradeButtonClick()
    {
        Select();
        if (_data == null || _currentLevel >= _data.MaxLevel) return;
        if (Balance < _cost)
        {
            UICanvasManager.Instance.UIPopupMessage.Pop(LocalizeManager.Get("general.msg_notEnoughFertilizer"), UIPopupMessage.MessageType.Error);
            return;
        }

        OnUpgraded?.Invoke(this);
    }
}
