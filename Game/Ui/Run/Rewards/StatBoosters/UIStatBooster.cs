using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Items;
using Kelvara.Persistence;

namespace Kelvara.Ui;

/// <summary>The screen where the player chooses one elixir at the start of a run. Rerolls cost fertilizer and improve the odds each time.</summary>
public sealed class UIStatBooster : UIBehaviourInputAction, IBind<CurrencyData>
{
    const float CloseDelay = 0.5f;

    static readonly (ItemTier Tier, string Name)[] tiers =
        [(ItemTier.TIER_ONE, "general.common"), (ItemTier.TIER_TWO, "general.rare"), (ItemTier.TIER_THREE, "general.epic"),
            (ItemTier.TIER_FOUR, "general.legendary")];

    readonly Text _fertilizer = Value(Style.Price), _randomRate = Value(Style.Number);
    readonly Element _boosterCardContainer = Row(40);
    readonly UIRerollButton _rerollButton = new(useFertilizerCurrency: true);
    readonly BindWrapper<ISaveable, CurrencyData> _bindWrapperCurrencyData;
    readonly List<UIStatBoosterCard> _currentShownCards = [], spareCards = [];
    bool hasChosen;

    public UIStatBooster()
    {
        _bindWrapperCurrencyData = new(this);
        Add(new Backdrop(0.7f),
            new ScreenFrame(
                Column(0, Label("general.statBooster", Style.Title), new Picture("divider", 512, 40), Label("general.statBooster_body", Style.Large))
                    .Pin(Top, 0, 70),
                Row(8, _fertilizer, Icon("GameInfo_Fertilizer", 40)).Pin(TopRight, 48, 40),
                _boosterCardContainer.Pin(Centre),
                Column(16, Label("general.nextOdds", Style.Small), _randomRate, _rerollButton).Pin(Bottom, 0, 50)));
    }

    public string Id { get; set; } = Guid.NewGuid().ToString("D");
    public IReadOnlyList<UIStatBoosterCard> Cards => _currentShownCards;

    // ---- fertilizer ----

    public void Bind(CurrencyData data)
    {
        UpdateFertilizerAmount(data.fertilizer.Value);
        _rerollButton.OnFertilizerChange(data.fertilizer.Value);
    }

    public void UpdateFertilizerAmount(float value) => _fertilizer.Value = value.ToString(Locales.Selected.Culture);

    // ---- showing and hiding ----

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        hasChosen = false;
        SetDefaultEventSystemSelectedObject();
        GameCore.SaveLoadSystem.RegisterBinding(_bindWrapperCurrencyData);
        _rerollButton.Initialize();
        Bind(GameCore.CurrencyData);
        _rerollButton.RegisterEvent();
        _rerollButton.OnReroll += Reroll;
        ValidateCardAmount();
        SetCardsData();
        foreach (var card in _currentShownCards)
        {
            card.ResetCardScale();
            card.SetInteraction(false);
            card.OnSubmitted += OnCardSubmitted;
        }
    }

    protected override void ExecuteAfterShowIsFinished()
    {
        base.ExecuteAfterShowIsFinished();
        foreach (var card in _currentShownCards) card.SetInteraction(true);
    }

    protected override void ExecuteBeforeHide()
    {
        base.ExecuteBeforeHide();
        GameCore.SaveLoadSystem.UnregisterBinding(_bindWrapperCurrencyData);
        foreach (var card in _currentShownCards) card.OnSubmitted -= OnCardSubmitted;
        _rerollButton.UnregisterEvent();
        _rerollButton.OnReroll -= Reroll;
    }

    protected override void ExecuteAfterHideIsFinished()
    {
        base.ExecuteAfterHideIsFinished();
        ReturnItemToPools();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (!CoreGameManager.hasInstance) return;
        GameCore.SaveLoadSystem.UnregisterBinding(_bindWrapperCurrencyData);
        _rerollButton.UnregisterEvent();
    }

    protected override void EnableUIAction()
    {
        base.EnableUIAction();
        if (_input != null) _input.OnPauseActionUI += Pause;
        _rerollButton.EnableUIAction();
    }

    protected override void DisableUIAction()
    {
        if (_input != null) _input.OnPauseActionUI -= Pause;
        _rerollButton.DisableUIAction();
        base.DisableUIAction();
    }

    static void Pause(InputContext context)
    {
        if (context.IsPerformed) GameCore.PauseManager.Pause();
    }

    protected override void SelectedLocaleChangedProcess(Locale locale)
    {
        base.SelectedLocaleChangedProcess(locale);
        UpdateRandomRateText(_rerollButton.RerollTime);
        foreach (var card in _currentShownCards) if (card.CurrentItemData is { } item) card.UpdateCardVisual(item);
    }

    // ---- dealing ----

    /// <summary>Adds or removes cards until there are as many as the player may choose from.</summary>
    public void ValidateCardAmount()
    {
        int count = Math.Max(0, GameCore.PlayerData.BoostStatItemCount);
        while (_currentShownCards.Count > count)
        {
            var surplus = _currentShownCards[^1];
            _currentShownCards.RemoveAt(_currentShownCards.Count - 1);
            spareCards.Add(surplus);
            surplus.Visible = false;
        }

        while (_currentShownCards.Count < count)
        {
            UIStatBoosterCard card;
            if (spareCards.Count > 0)
            {
                card = spareCards[^1];
                spareCards.RemoveAt(spareCards.Count - 1);
                card.Visible = true;
            }
            else
            {
                _boosterCardContainer.Add(card = new());
            }

            _currentShownCards.Add(card);
        }
    }

    public void SetCardsData()
    {
        ReturnItemToPools();
        int rerolls = _rerollButton.RerollTime;
        UpdateRandomRateText(rerolls);
        _rerollButton.Button.Interactable = false;
        foreach (var card in _currentShownCards)
        {
            var booster = GameCore.ItemCollector.GetRandomStatBoosterItem(rerolls);
            card.PlayRerollFeedback(card == _currentShownCards[^1] ? RerollFeedbackCallback : null);
            card.SetData(booster);
        }

        // If no elixir is available, a reroll would not help, so the run begins without one.
        First = _currentShownCards.Find(static card => card.CurrentItemData != null)?.Button;
        if (First == null) Run(Close(delay: 0));
    }

    public void RerollFeedbackCallback() => _rerollButton.Button.Interactable = !hasChosen;

    void Reroll(bool success)
    {
        if (success) SetCardsData();
    }

    public void ReturnItemToPools()
    {
        foreach (var card in _currentShownCards)
        {
            if (card.CurrentItemData is { } item) GameCore.ItemCollector.ReturnItemPoolsByItemId(item.ItemID);
            card.ClearData();
        }
    }

    public void ClearCardsData() => ReturnItemToPools();

    /// <summary>Shows the tier odds of the next reroll.</summary>
    public void UpdateRandomRateText(int rerollTime)
    {
        var table = ItemCollector.StatBoosterTierChanceTable;
        float[] row = table[Math.Clamp(rerollTime + 1, 0, table.Length - 1)];
        var chances = tiers.Select((tier, i) => LocalizeManager.AddLabel(
            Style.Tint(LocalizeManager.Get(tier.Name), GameCore.GameConfig.GetTextColorItemTier(tier.Tier).ToHex()),
            (row[i] / 100).ToString("P1", Locales.Selected.Culture)));
        _randomRate.Value = LocalizeManager.GetInBrackets(LocalizeManager.MakeList(chances)).TrimStart();
    }

    // ---- choosing ----

    void OnCardSubmitted(ItemConfigSO item)
    {
        hasChosen = true;
        _rerollButton.Button.Interactable = false;
        foreach (var card in _currentShownCards)
        {
            card.SetInteraction(false);
            if (ReferenceEquals(card.CurrentItemData, item))
            {
                GameCore.PlayerData.AddItem(item);
            }
            else
            {
                card.PlayNotSubmitFeedback();
                if (card.CurrentItemData is { } other) GameCore.ItemCollector.ReturnItemPoolsByItemId(other.ItemID);
            }

            card.Forget();
        }

        Run(Close(CloseDelay));
    }

    IEnumerator<Wait> Close(float delay)
    {
        yield return delay > 0 ? Wait.Seconds(delay) : Wait.Frame;
        Hide();
    }
}
