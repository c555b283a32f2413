/*
 * Leads the player through rounds of speech, cards and choice, then a summary and the claim.
 * RefreshProphetRewardSlots deals and starts a speech; its end or a skip reaches OnDialogueEnd,
 * which shows the cards; OnSubmitReward then runs GoOnAfterChoice, which deals again or calls
 * OnSelectAllReward. The counter _rewardSelected drives all of this: it picks the speech, the
 * heading and the summary mode, and decides whether rewards are given. RewardTable collects the
 * choices, and its rewards are given after the screen has finished hiding.
 */
using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Gods;

namespace Kelvara.Ui;

/// <summary>The prophet's screen: after each speech the player chooses one of three rewards, for three rounds, and then claims them all.</summary>
public sealed class UIProphet : UIInterlude
{
    const int MAX_RANDOM_PROPHET_REWARD = 3, SELECT_REWARD_COUNT = 3;
    const float SilenceSeconds = 0.8f;    // between a speech and its cards

    static readonly Color hidden = Style.CardFace;    // makes the letters not yet typed invisible

    readonly UITransitionController _prophetController;
    readonly Picture figure = new Picture { Alpha = 0 }.Size(960, 304);
    readonly Text _labelText = Value(Style.Heading), speech = Value(Style.Large).Wrapped(980).Aligned(TextAlign.Centre);
    readonly TextWritingEffect _dialogue;
    readonly UISlotProphet[] _slotProphets = Make(MAX_RANDOM_PROPHET_REWARD, static () => new UISlotProphet());
    readonly TextButton _claimRewardButton;
    readonly UIProphetInfoPanel _prophetInfoPanel = new();
    readonly FeedbackPlayer _showCardFeedback, _showConfirmButtonFeedback;
    /// <summary>
    /// The first list holds the clones offered in the current round. The second grows during the
    /// visit and tells the prophet which rewards not to offer again.
    /// </summary>
    readonly List<BaseProphetReward> _randomProphetRewards = [], _noDuplicatedProphetRewards = [];
    /// <summary>
    /// Refers to the list last put into the slots, not to a copy, so a locale change can refill
    /// them. Once ClearRewards empties the round's list, this one is empty too, and no old reward
    /// can return to the slots.
    /// </summary>
    IReadOnlyList<BaseProphetReward> _currentSlotInfo = [];
    ProphetConfigSO? _currentProphetConfigSo;
    int _rewardSelected = SELECT_REWARD_COUNT;    // choices still to make
    /// <summary>
    /// True from the start of a speech until it ends, is skipped or the screen hides. OnDialogueEnd
    /// relies on it to act once per speech.
    /// </summary>
    bool _isDialogueShow;

    public UIProphet() : base("general.prophet", hasInventory: false, hasStats: false)
    {
        figure.Add(new Picture(Art.CardHot) { Color = Style.Gold }.Stretch(-6, -6, -6, -6));
        _prophetController = figure.Object.Add(new UITransitionController { Duration = 0.3f });
        _dialogue = speech.Object.Add(new TextWritingEffect(speech)
        {
            WritingDurationPerCharacter = 0.025f,
            TextCharacterColor = Style.Flame,
            TextHiddenCharacterColor = hidden,
        });
        _claimRewardButton = new TextButton("general.claim", Claim, gold: true).Hidden();
        _showConfirmButtonFeedback = Object.Add(new FeedbackPlayer(
            new ActivateStep(_claimRewardButton.Object),
            new MoveStep(share => _claimRewardButton.Alpha = share) { Seconds = 0.25f }));
        // Cards turn from 8 to 0 as share goes from 0 to 1. They start 0.1 seconds apart, so the
        // third starts at 0.2 and the whole effect ends at 0.45 seconds.
        _showCardFeedback = Object.Add(new FeedbackPlayer([.. _slotProphets.Select(static (card,
            i) => new MoveStep(share => card.Turn = (1 - share) * 8, Ease.OutBack) { Start = i * 0.1f, Seconds = 0.25f })]));
        First = _slotProphets[0].Button;

        Body.Add(figure.Pin(Top, 0, 128),
            new Picture(Art.Card).Size(1100, 128).With(speech.Stretch(40, 14, 40, 14)).Pin(Top, 0, 412),
            _labelText.Pin(Top, 0, 548),
            Grid(_slotProphets.Length, 320, 300, 24, PlaceEach(_slotProphets)).Pin(Top, 0, 598),
            _claimRewardButton.Pin(Bottom, 0, 8),
            _prophetInfoPanel.Pin(TopRight, 40, 150));
        _prophetInfoPanel.StartHidden();
        // Subscribed once for the screen's lifetime, as the cards belong to it; showing and hiding
        // do not touch this handler.
        foreach (var card in _slotProphets) card.OnSubmitRewardAction += OnSubmitReward;
    }

    /// <summary>Raised when the reward cards appear, with true for the final summary.</summary>
    public event Action<bool>? OnProphetRewardShowed;
    public event Action? OnProphetRewardSubmit;
    public event Action? OnClickClaimRewardButton;
    /// <summary>Raised when a speech begins, despite its name.</summary>
    public event Action? OnDialogEnd;
    /// <summary>Raised when a speech has finished or was skipped.</summary>
    public event Action? OnDialogSkip;

    public ProphetRewardTable RewardTable { get; set; } = new();

    /// <summary>True once all choices are made and the summary is shown.</summary>
    public bool IsAllRewardSelected { get; private set; }

    public IReadOnlyList<UISlotProphet> SlotProphets => _slotProphets;

    protected override UICurrencyType Counters => UICurrencyType.NORSE_COIN | UICurrencyType.LEVELUP | UICurrencyType.FERTILIZER;

    // ---- showing and hiding ----

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        StopRoutines();    // routines left from an earlier visit
        SetDefaultEventSystemSelectedObject();
        RewardTable = new();
        IsAllRewardSelected = false;
        _rewardSelected = SELECT_REWARD_COUNT;
        _isDialogueShow = false;
        _currentSlotInfo = [];
        if (GetAndUpdateCurrentProphetConfigSo() is { Picture.Length: > 0 } prophet) figure.Sprite = Sprite.Get(prophet.Picture);
        ShowHeading();
        _showConfirmButtonFeedback.ResetToInitialValues();
        speech.Value = "";
        foreach (var card in _slotProphets) card.Hide();
        _noDuplicatedProphetRewards.Clear();
    }

    protected override void ExecuteAfterShowIsFinished()
    {
        base.ExecuteAfterShowIsFinished();
        // The first deal waits for the transition to finish. Until then the cards are hidden and
        // the speech is empty.
        RefreshProphetRewardSlots();
    }

    protected override void ExecuteBeforeHide()
    {
        base.ExecuteBeforeHide();
        _isDialogueShow = false;
        _prophetInfoPanel.Hide();
    }

    protected override void ExecuteAfterHideIsFinished()
    {
        base.ExecuteAfterHideIsFinished();
        // Choices still open mean that the player left early, and then nothing is given. The test
        // uses the counter, not the claim button. The table is replaced afterwards so that another
        // hide cannot give the same rewards twice.
        if (_rewardSelected > 0) return;
        RewardTable.ClaimRewards();
        RewardTable = new();
    }

    protected override IEnumerator<Wait> PlayTransitionRoutine(bool forward, float customDuration)
    {
        // The figure leaves before the screen does and enters after it, so the same controller is
        // played at opposite ends of the two directions.
        if (!forward) yield return Wait.For(_prophetController.Play(forward, -1));
        yield return Wait.For(base.PlayTransitionRoutine(forward, -1));
        if (forward) yield return Wait.For(_prophetController.Play(forward, -1));
    }

    protected override void EnableUIAction()
    {
        base.EnableUIAction();
        // Click and submit both skip the speech. DisableUIAction removes the same two handlers, so
        // the calls must stay paired, or one press would run SkipDialogue more than once.
        if (_input == null) return;
        _input.OnClickActionUI += SkipDialogue;
        _input.OnSubmitActionUI += SkipDialogue;
    }

    protected override void DisableUIAction()
    {
        if (_input != null)
        {
            _input.OnClickActionUI -= SkipDialogue;
            _input.OnSubmitActionUI -= SkipDialogue;
        }

        base.DisableUIAction();
    }

    protected override void SelectedLocaleChangedProcess(Locale locale)
    {
        base.SelectedLocaleChangedProcess(locale);
        UpdateSlotInfo(_currentSlotInfo);
        ShowHeading();
        // The speech is typed again from its start in the new language. If none was running, it is
        // completed at once and without a callback, so the cards are not dealt with a second time.
        _dialogue.PlayEffect(GetAvatarSpeech(), OnDialogueEnd);
        if (!_isDialogueShow) _dialogue.SkipEffect();
    }

    /// <summary>Called before a new run and before a saved run is restored. It forgets
    /// the prophet and removes the submit, claim and skip listeners.</summary>
    public void ClearData()
    {
        OnProphetRewardSubmit = null;
        OnClickClaimRewardButton = null;
        OnDialogSkip = null;
        _currentProphetConfigSo = null;
    }

    void ShowHeading() => _labelText.Value = LocalizeManager.Get(_rewardSelected <= 0 ? "general.yourRewards" : "general.chooseOne");

    // ---- a round ----

    /// <summary>Returns the run's prophet. It is derived from the map's seed without a random draw, so a resumed run gets the same one.</summary>
    ProphetConfigSO? GetAndUpdateCurrentProphetConfigSo()
    {
        // The choice is kept until ClearData, so a later change in a prophet's Condition cannot
        // swap the prophet during a run.
        if (_currentProphetConfigSo != null) return _currentProphetConfigSo;
        // Sorting by id with ordinal comparison makes the index below independent of asset order
        // and of the system's culture.
        var prophets = GameDataCenter.Assets.All<ProphetConfigSO>().Where(static prophet => prophet.IsAvailable && prophet.Condition())
            .OrderBy(static prophet => prophet.Id, StringComparer.Ordinal).ToList();
        if (prophets.Count > 0)
        {
            // The cast to uint keeps the remainder from being negative. A seed of 10 with 4
            // prophets gives index 2; without a run the seed counts as 0 and the first prophet is
            // used.
            return _currentProphetConfigSo = prophets[(int)((uint)(GameCore.RunProgressionData?.StateBeforeRandomChamberPath.s0 ?? 0) % prophets.Count)];
        }
        Log.Error("No any prophet config available");
        return null;
    }

    void RefreshProphetRewardSlots()
    {
        // After a normal choice the list is already empty. This call matters when an earlier visit
        // ended before a choice: its untaken rewards are denied now.
        ClearRewards();
        foreach (var card in _slotProphets) card.Hide();
        if (GetAndUpdateCurrentProphetConfigSo() is { } prophet)
        {
            foreach (var reward in prophet.GetNewRandomProphetRewards(MAX_RANDOM_PROPHET_REWARD, _noDuplicatedProphetRewards))
            {
                // A reward marked NoDuplicated is barred from later rounds once it has been
                // offered, even if the player did not choose it. The slots get a clone, so what
                // happens to the offer stays off the instance kept in this list.
                if (reward.NoDuplicated) _noDuplicatedProphetRewards.Add(reward);
                _randomProphetRewards.Add(reward.Clone());
            }
        }

        if (_randomProphetRewards.Count == 0)
        {
            // Nothing to offer: the player goes on with what was chosen so far.
            _rewardSelected = 0;
            // The counter is set to zero first because the heading, the speech, the summary mode
            // and the handing out of rewards all read it.
            OnSelectAllReward();
            return;
        }

        UpdateSlotInfo(_randomProphetRewards);
        ShowDialogue();
        OnDialogEnd?.Invoke();
    }

    void ClearRewards()
    {
        // Rewards that were offered but not taken are told so before the list forgets them.
        foreach (var reward in _randomProphetRewards) if (!reward.IsTaken) reward.OnRewardDeny();
        _randomProphetRewards.Clear();
    }

    void UpdateSlotInfo(IReadOnlyList<BaseProphetReward> list)
    {
        _currentSlotInfo = list;
        for (int i = 0; i < _slotProphets.Length; i++)
        {
            // Slots beyond the end of the list are cleared as well: with two rewards the third
            // slot must not keep the one from the round before.
            _slotProphets[i].Clear();
            if (i < list.Count) _slotProphets[i].InitProphet(this, list[i]);
        }
    }

    // ---- the speech ----

    void ShowDialogue()
    {
        _isDialogueShow = true;
        _dialogue.PlayEffect(GetAvatarSpeech(), OnDialogueEnd);
    }

    string GetAvatarSpeech()
    {
        if (_currentProphetConfigSo is not { } prophet) return "";
        // With 3 choices left the prophet tells the story. After that the index is 2 minus the
        // choices left: 2 left gives paragraph 0, 1 left gives 1, and the summary at 0 gives 2. A
        // missing paragraph becomes an empty speech, and the round still goes on.
        if (_rewardSelected == SELECT_REWARD_COUNT) return prophet.LocalizedStory;
        return prophet.LocalizedParagraph.ElementAtOrDefault(SELECT_REWARD_COUNT - 1 - _rewardSelected) ?? "";
    }

    void SkipDialogue(InputContext context)
    {
        if (context.IsPerformed) SkipSpeech();
    }

    /// <summary>Shows the whole speech at once and goes on to the rewards.</summary>
    public void SkipSpeech()
    {
        if (_isDialogueShow) _dialogue.SkipEffect(OnDialogueEnd);
    }

    void OnDialogueEnd()
    {
        // Both PlayEffect and SkipEffect are given this callback. The flag lets the first call
        // through and drops later ones, which would otherwise start a second card routine. A
        // speech that ends after hiding is dropped too.
        if (!_isDialogueShow) return;
        _isDialogueShow = false;
        Run(ShowCardsAfterSpeech());
    }

    IEnumerator<Wait> ShowCardsAfterSpeech()
    {
        OnDialogSkip?.Invoke();
        yield return Wait.Seconds(SilenceSeconds);
        ShowSlotProphet();
        // The same routine serves the rounds and the summary. In the summary the claim button
        // appears and takes the focus instead of the first card.
        bool isSummary = _rewardSelected <= 0;
        if (isSummary)
        {
            _showConfirmButtonFeedback.Play();
            First = _claimRewardButton;
        }
        else
        {
            First = _slotProphets[0].Button;
        }

        // Focus is moved just when this screen owns the event scope, and the explicit selection is
        // left out for players who use a pointer.
        if (Canvas?.Events is { } events && events.Scope == this)
        {
            events.Focus(this, First);
            if (!events.Input.UsesPointer) events.Select(First);
        }

        OnProphetRewardShowed?.Invoke(isSummary);
    }

    void ShowSlotProphet()
    {
        foreach (var card in _slotProphets) if (card.ProphetReward != null) card.Show();
        // Cards become clickable when the turning effect completes. The handler removes itself in
        // EnableCards, so the next round's subscription does not stack on this one. It is added
        // before Play so that the completion cannot be missed.
        _showCardFeedback.Completed += EnableCards;
        _showCardFeedback.Play();
    }

    void EnableCards()
    {
        _showCardFeedback.Completed -= EnableCards;
        foreach (var card in _slotProphets) card.SetActiveButtonComponent(card.ProphetReward != null);
    }

    // ---- choosing and claiming ----

    void OnSubmitReward(UISlotProphet chosen)
    {
        OnProphetRewardSubmit?.Invoke();
        SetDefaultEventSystemSelectedObject();
        // The chosen card is disabled too, so that a second submit cannot arrive during the waits
        // in GoOnAfterChoice and lower the counter twice.
        foreach (var card in _slotProphets)
        {
            card.SetCanSubmit(false);
            card.SetActiveButtonComponent(false);
            if (card != chosen) card.PlayNotSubmitFeedback();
        }

        Run(GoOnAfterChoice());
    }

    IEnumerator<Wait> GoOnAfterChoice()
    {
        // The short wait leaves the cards visible while the feedback of the others begins. The
        // counter then drops, for example from 3 to 2, before the second wait, and its new value
        // decides between another round and the summary.
        yield return Wait.Seconds(0.1f);
        ClearRewards();
        foreach (var card in _slotProphets) card.Hide();
        _rewardSelected--;
        yield return Wait.Seconds(0.5f);
        if (!IsShowing) yield break;    // the player has given up meanwhile

        if (_rewardSelected > 0) RefreshProphetRewardSlots();
        else OnSelectAllReward();
    }

    void OnSelectAllReward()
    {
        IsAllRewardSelected = true;
        ShowHeading();
        // The slots now show the table's own list of chosen rewards. IsAllRewardSelected is
        // already true here, but the claim button appears after the closing speech.
        UpdateSlotInfo(RewardTable.GetRewards());
        ShowDialogue();
    }

    void Claim()
    {
        // Claiming just raises the event. The rewards themselves are given in
        // ExecuteAfterHideIsFinished, so a listener has to hide the screen.
        if (IsShowing && IsAllRewardSelected) OnClickClaimRewardButton?.Invoke();
    }

    // ---- tooltips in the summary ----

    public void UpdateDataAndShowInformationPopup(BaseProphetReward? reward)
    {
        // Details are available in the summary alone. If the reward is null or has no details,
        // TrySetData returns false and Show is not called.
        if (_rewardSelected <= 0 && _prophetInfoPanel.TrySetData(reward)) _prophetInfoPanel.Show();
    }

    public void HideInformationPopup()
    {
        if (_rewardSelected <= 0) _prophetInfoPanel.Hide();
    }
}
