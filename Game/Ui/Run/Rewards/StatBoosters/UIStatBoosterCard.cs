using Kelvara.Engine.Ui;
using Kelvara.Items;

namespace Kelvara.Ui;

/// <summary>Shows an elixir and its effects, either as a card to choose at the start of a run or as a line in the character's tooltip.</summary>
public sealed class UIStatBoosterCard : UIBehaviourCanvasGroup
{
    const float waitForSeconds = 0.1f, FlipSeconds = 0.2f, TextWidth = 236;

    // The card backgrounds by tier. They are the item slot sprites, nine-sliced.
    static readonly Sprite[] backgrounds =
    [
        Sprite.Sliced("slot_common", 30),
        Sprite.Sliced("slot_rare", 30),
        Sprite.Sliced("slot_epic", 30),
        Sprite.Sliced("slot_mythic", 30),
    ];

    readonly UISlot _itemSlot;
    readonly Text _itemNameText, _itemInfoText;
    readonly Picture _backgroundImage = new Picture { Alpha = 0.4f, Floats = true }.Stretch(14, 14, 14, 14);
    readonly Picture _selectedEffectImage = new Picture("glow") { Alpha = 0.25f, Floats = true }.Size(340, 340).Pin(Centre, 0, 60);
    readonly FramedButton? _button;
    readonly Element _contentCanvasGroup;
    readonly FeedbackPlayer _onSubmitFeedback, _onNotSubmitFeedback, _onRerollFeedback;
    Routine? deal, fill;
    bool _submitted, _canSelect;

    /// <param name="isLine">If true, builds the compact line, which cannot be chosen.</param>
    public UIStatBoosterCard(bool isLine = false)
    {
        _itemSlot = new(isLine ? 72 : 150);
        _itemNameText = Value(isLine ? Style.SmallName : Style.Name).Wrapped();
        _itemInfoText = Value(isLine ? Style.Detail : Style.Large).Wrapped();
        if (isLine)
        {
            Layout = new LineLayout(Axis.Horizontal, spacing: 14);
            Add(_contentCanvasGroup = _itemSlot, List(2, _itemNameText, _itemInfoText).Grow());
        }
        else
        {
            _contentCanvasGroup = new Element(
                new LineLayout(Axis.Vertical, spacing: 18),
                _itemSlot,
                _itemNameText.Width(TextWidth).Aligned(TextAlign.Centre),
                _itemInfoText.Width(TextWidth).Aligned(TextAlign.Centre));
            _button = new FramedButton(Art.Card, SubmitButton)
            {
                HoldableByTouch = true,
                Layout = new LineLayout(Axis.Vertical, spacing: 0) { Padding = new(24, 84, 24, 24), Spread = Spread.Start }
            }.Stretch().With(_backgroundImage, _selectedEffectImage, _contentCanvasGroup);
            _button.OnLongPress += OnLongPressButton;
            this.Size(320, 520);
            Add(_button);
        }

        _onSubmitFeedback = Object.Add(new FeedbackPlayer(new MoveStep(share => Scale = new(1 + 0.08f * share), Ease.OutBack) { Seconds = 0.2f }));
        _onNotSubmitFeedback = Object.Add(new FeedbackPlayer(new MoveStep(share => Alpha = 1 - 0.7f * share) { Seconds = 0.2f }));
        _onRerollFeedback = Object.Add(new FeedbackPlayer(new MoveStep(share => Scale = new(MathF.Abs(1 - 2 * share), 1)) { Seconds = FlipSeconds }));
    }

    public event Action<ItemConfigSO>? OnSubmitted;

    public ItemConfigSO? CurrentItemData { get; private set; }
    public MultiTargetButton? Button => _button;

    float DealDelay => waitForSeconds * (Object.SiblingIndex + 1);

    /// <summary>Sets the elixir. A visible card shows it halfway through its flip animation.</summary>
    public void SetData(ItemConfigSO? item)
    {
        fill?.Stop();
        if (item == null)
        {
            ClearData();
            Log.Error("Item data is null");
            return;
        }

        CurrentItemData = item;
        if (_button != null && Object.ActiveInHierarchy) fill = Run(FillLater(item));
        else UpdateCardVisual(item);
    }

    IEnumerator<Wait> FillLater(ItemConfigSO item)
    {
        SetDisplayContent(false);
        yield return Wait.Seconds(DealDelay + FlipSeconds / 2);
        UpdateCardVisual(item);
    }

    public void UpdateCardVisual(ItemConfigSO item)
    {
        SetDisplayContent(true);
        _itemSlot.SetSlotData(item);
        _itemNameText.Value = item.ItemName;
        _itemInfoText.Value = item.ItemStatAndSpecialEffectText;
        if (item.Tier is < ItemTier.TIER_ONE or > ItemTier.TIER_FOUR)
        {
            Log.Error($"No display information for {item.Tier}");
            return;
        }

        var config = GameCore.GameConfig;
        _itemNameText.Color = config.GetTextColorItemTier(item.Tier);
        _selectedEffectImage.Color = config.GetSelectionColorItemTier(item.Tier);
        _backgroundImage.Sprite = backgrounds[item.Tier - ItemTier.TIER_ONE];
    }

    public void ClearData()
    {
        Forget();
        _itemSlot.ClearSlot();
        _itemNameText.Value = _itemInfoText.Value = "";
        _submitted = false;
    }

    /// <summary>Drops the reference to the elixir but keeps the card's visuals.</summary>
    public void Forget() => CurrentItemData = null;

    public void ResetCardScale()
    {
        Scale = Vector2.One;
        Alpha = 1;
    }
    public void SetInteraction(bool on) => _canSelect = on;
    public void SetDisplayContent(bool show) => _contentCanvasGroup.Alpha = show ? 1 : 0;
    public void PlayNotSubmitFeedback() => _onNotSubmitFeedback.Play();

    public void PlayRerollFeedback(Action? onDone)
    {
        deal?.Stop();
        deal = Run(PlayRerollFeedbackRoutine(onDone));
    }

    IEnumerator<Wait> PlayRerollFeedbackRoutine(Action? onDone)
    {
        yield return Wait.Seconds(DealDelay);
        _onRerollFeedback.Play();
        yield return Wait.Until(() => !_onRerollFeedback.IsPlaying);
        onDone?.Invoke();
    }

    /// <summary>On a touch screen: shows the card as selected, without choosing it.</summary>
    public void OnLongPressButton() => Canvas?.Events.Select(_button);

    public void SubmitButton()
    {
        if (_submitted || !_canSelect || _contentCanvasGroup.Alpha == 0 || CurrentItemData is not { } item) return;
        _submitted = true;
        _onSubmitFeedback.Play();
        OnSubmitted?.Invoke(item);
    }

    protected override void SelectedLocaleChangedProcess(Locale locale)
    {
        if (CurrentItemData != null) UpdateCardVisual(CurrentItemData);
    }
}
