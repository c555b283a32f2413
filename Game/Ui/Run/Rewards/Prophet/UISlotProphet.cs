using Kelvara.Engine.Ui;
using Kelvara.Gods;
using Kelvara.Items;
using static Kelvara.Ui.MultiTargetButton;

namespace Kelvara.Ui;

/// <summary>A card of the prophet with one reward.</summary>
public sealed class UISlotProphet : UIBehaviourCanvasGroup
{
    readonly FramedButton _button;
    readonly UISlot _imageSlot = new(104) { AutoResize = true };
    readonly Picture symbol = new() { PreserveAspect = true };
    readonly Picture symbolFrame = new Picture(Art.Slot).Size(104, 104);
    readonly Text _descText = Value(Style.Body).Wrapped(260).Aligned(TextAlign.Centre);
    readonly FeedbackPlayer _onSubmitFeedback, _onNotSubmitFeedback;
    UIProphet? _uiProphet;
    bool _submitted, _canSubmit, isPointedAt;

    public UISlotProphet()
    {
        _button = new FramedButton(Art.Card, SubmitButton)
        {
            HoldableByTouch = true,
            Layout = new LineLayout(Axis.Vertical, spacing: 18) { Padding = new(20, 38, 20, 20), Spread = Spread.Start }
        }.With(_imageSlot, symbolFrame.With(symbol.Stretch(16, 16, 16, 16)), _descText);
        _button.OnLongPress += () => Canvas?.Events.Select(_button);
        _button.OnButtonStateChange += FollowSelection;
        _onSubmitFeedback = Object.Add(new FeedbackPlayer(new MoveStep(share => Scale = new(1 + 0.08f * share), Ease.OutBack) { Seconds = 0.1f }));
        _onNotSubmitFeedback = Object.Add(new FeedbackPlayer(new MoveStep(share => _button.Alpha = 1 - 0.75f * share) { Seconds = 0.1f }));
        Add(_button.Stretch());
        StartHidden();
    }

    public Action<UISlotProphet>? OnSubmitRewardAction;
    public Action? OnSelectRewardAction;

    public BaseProphetReward? ProphetReward { get; private set; }
    public MultiTargetButton Button => _button;

    public void InitProphet(UIProphet screen, BaseProphetReward reward)
    {
        _uiProphet = screen;
        ProphetReward = reward;
        _submitted = false;
        _canSubmit = true;
        _imageSlot.Visible = reward is BaseSlotProphetReward;
        symbolFrame.Visible = reward.Symbol != null;
        if (reward.Symbol is { } picture) symbol.Sprite = Sprite.Get(picture);
        if (reward is BaseSlotProphetReward slotReward)
        {
            slotReward.SetSlotImage(screen.IsAllRewardSelected);
            var shown = (slotReward as BaseItemConfigProphetReward)?.GetRewardData() as ISlotInfo ?? slotReward;
            _imageSlot.SetSlotDataWithAmount(shown, slotReward.GetAmount(), "x", null);
        }

        _descText.Value = screen.IsAllRewardSelected ? reward.GetRewardResultDescription() : reward.GetPartialDescription();
    }

    public void Clear()
    {
        ProphetReward = null;
        _submitted = false;
        _canSubmit = true;
    }
    public void SetCanSubmit(bool on) => _canSubmit = on;
    public void SetActiveButtonComponent(bool on) => _button.Interactable = on;
    public void PlayNotSubmitFeedback() => _onNotSubmitFeedback.Play();

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        _onSubmitFeedback.ResetToInitialValues();
        _onNotSubmitFeedback.ResetToInitialValues();
        _uiProphet?.HideInformationPopup();
    }

    protected override void ExecuteAfterHideIsFinished()
    {
        base.ExecuteAfterHideIsFinished();
        SetActiveButtonComponent(false);
    }

    void SubmitButton()
    {
        if (!_canSubmit || ProphetReward is not { } reward || _uiProphet is not { } screen) return;
        if (screen.IsAllRewardSelected || _submitted) return;
        try
        {
            screen.RewardTable.AddReward(reward);
            reward.ChooseReward();
        }
        catch (Exception e)
        {
            Log.Error($"[UISlotProphet] {reward.GetRewardId()}: {e}");    // the reward still counts as chosen
        }

        _submitted = true;
        _onSubmitFeedback.Play();
        OnSubmitRewardAction?.Invoke(this);
    }

    /// <summary>In the summary, shows the tooltip of the card that is selected or hovered over.</summary>
    void FollowSelection(ButtonState before, ButtonState now)
    {
        bool isNow = now is ButtonState.Highlighted or ButtonState.Selected or ButtonState.Pressed;
        if (isNow == isPointedAt) return;
        isPointedAt = isNow;
        if (isNow) OnSelectRewardAction?.Invoke();
        if (_uiProphet is not { IsAllRewardSelected: true } screen) return;
        if (isNow) screen.UpdateDataAndShowInformationPopup(ProphetReward);
        else screen.HideInformationPopup();
    }
}
