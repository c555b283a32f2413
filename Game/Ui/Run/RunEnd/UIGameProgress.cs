using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Online;
using Kelvara.Persistence;
using Kelvara.Presentation;

namespace Kelvara.Ui;

/// <summary>Shows the run's unlocks and new records, page by page. If there are none, the result screen opens at once.</summary>
public sealed class UIGameProgress : UIBehaviourInputAction, IBind<UnlockedContentData>
{
    const float PageGap = 0.3f, SlotSize = 112;

    static readonly Dictionary<RankType, (Sprite Picture, string Title)> records = new()
    {
        [RankType.EndlessTime] = ("record_endlessDuration", "ranked.endlessDuration_title"),
        [RankType.Kill] = ("record_killCount", "ranked.killCount_title"),
        [RankType.TakeDamage] = ("record_damageTaken", "ranked.damageTaken_title"),
        [RankType.Coin] = ("record_coinEarned", "ranked.coinEarned_title"),
    };

    readonly Text _titleText = Value(Style.Title), _contentName = Value(Style.Title).Wrapped();
    readonly Text contentStory = Value(Style.Offer).Wrapped(), contentEffect = Value(Style.Offer with { Color = Style.Lavender }).Wrapped();
    readonly Picture figure = new Picture().Stretch(9, 9, 9, 9);
    readonly Text _recordText = Value(Style.Score), _recordTypeText = Value(Style.Heading);
    readonly TextButton _nextButton = new("general.next", gold: true);
    readonly Element _popupContainer = new Element().Stretch();
    readonly UITransitionController _contentTransition, _recordTransition;
    readonly UISlotButton _normalSlot = new(SlotSize) { IsCanSubmit = false };
    readonly UISlotButtonGodsTrail _godsTrailSlot = new(SlotSize) { IsCanSubmit = false };
    readonly Picture _recordImage = new(null, 260, 260);
    readonly UIInfoPanelController _infoPanelController;
    List<ISlotInfo>? _unlockedData;
    List<LocalRanking.NewRecordInfo>? _newRecordData;
    HashSet<string> _unlockedCharacters = [], _unlockedWeapons = [], _unlockedGods = [];
    ISlotInfo? shownContent;
    bool _clickNext;

    public UIGameProgress()
    {
        _infoPanelController = new(_popupContainer);
        var card = Layered(Rays(1500), figure, new Picture(Art.CardRim) { Color = Style.Flame }.Stretch()).Size(440, 686);
        card.Turn = 3;
        var words = List(22, Row(20, _normalSlot, _godsTrailSlot, _contentName.Grow()), contentStory, contentEffect).Width(680);
        _contentTransition = Page(Row(90, card, words).Height(686));
        _recordTransition = Page(Layered(Rays(900), _recordImage).Size(260, 260), _recordTypeText, _recordText);
        First = _nextButton;
        Add(new Backdrop(0.85f),
            _contentTransition.Object.Require<Element>(),
            _recordTransition.Object.Require<Element>(),
            Column(0, _titleText, new Picture("divider", 512, 40)).Pin(Centre, 0, 440),
            _nextButton.Pin(Centre, 0, -450),
            _popupContainer);
    }

    public event Action? OnNewRecordShow;
    public event Action? OnNewRecordPlay;
    public event Action? OnNewRecordHide;
    public event Action? OnNewContentUnlockShow;
    public event Action? OnNewContentUnlockPlay;
    public event Action? OnNewContentUnlockHide;

    public string Id { get; set; } = Guid.NewGuid().ToString("D");

    static bool IsRanked => GameCore.CurrentGameMode == GameMode.Rank;

    static Element Rays(float size) =>
        Layered(new Picture("glow") { Color = Style.Fire.Fade(0.5f) }.Stretch(), new TurningRays().Stretch()).Size(size, size).Pin(Centre);

    static UITransitionController Page(params ReadOnlySpan<Element> content)
    {
        var page = Column(24, content).Pin(Centre, 0, -10);
        page.Alpha = 0;
        return page.Object.Add(new UITransitionController { Duration = 0.35f });
    }

    public void Bind(UnlockedContentData data)
    {
        _unlockedCharacters = data.CharacterIds;
        _unlockedWeapons = data.WeaponIds;
        _unlockedGods = data.GodIds;
    }

    /// <summary>Resets the screen and starts listening for new records. Call it at the end of a run, before the records are checked.</summary>
    public void ClearData()
    {
        ActionManager.OnNewRecord -= OnNewRecord;
        ActionManager.OnNewRecord += OnNewRecord;
        _clickNext = false;
        _unlockedData = null;
        _newRecordData = null;
        _infoPanelController.UnregisterInfoDisplayableObject(_normalSlot);
        _infoPanelController.UnregisterInfoDisplayableObject(_godsTrailSlot);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        ActionManager.OnNewRecord -= OnNewRecord;
    }

    void OnNewRecord(LocalRanking.NewRecordInfo info) => (_newRecordData ??= []).Add(info);

    // ---- showing ----

    protected override IEnumerator<Wait> ShowRoutine(Action? onDone)
    {
        _unlockedData = GetUnlockedContent();
        if (_unlockedData == null && !(IsRanked && _newRecordData != null))
        {
            ShowResult();
            return Enumerable.Empty<Wait>().GetEnumerator();
        }

        foreach (var page in (ReadOnlySpan<UITransitionController>)[_contentTransition, _recordTransition])
        {
            page.Stop();
            page.Object.Active = true;
            page.Object.Require<Element>().Alpha = 0;    // the previous run may have left it visible
        }

        _titleText.Key = _unlockedData != null ? "general.unlockedContent" : "general.newRecord";
        return base.ShowRoutine(onDone);
    }

    void ShowResult()
    {
        Hide();
        UICanvasManager.Instance.EnsureUI<UIGameResult>(UIKey.GameResult, static result => result?.Show());
    }

    /// <summary>Unlocks all content whose condition is now met and returns it,
    /// or null if nothing is new. Free and bought content is skipped.</summary>
    List<ISlotInfo>? GetUnlockedContent()
    {
        var unlocked = new List<ISlotInfo>();
        foreach (var character in GameDataCenter.CharacterConfigDatabase.GetAll())
        {
            if (!IsNewlyUnlocked(character, character.Id, _unlockedCharacters)) continue;
            unlocked.Add(character);
            ActionManager.OnUnlockPlayerCharacter?.Invoke(character);
        }

        foreach (var weapon in GameDataCenter.WeaponConfigDatabase.GetAll()) if (IsNewlyUnlocked(weapon, weapon.Id, _unlockedWeapons)) unlocked.Add(weapon);
        foreach (var god in GameDataCenter.GodsTrailsConfigDatabase.GetAll()) if (IsNewlyUnlocked(god, god.Id, _unlockedGods)) unlocked.Add(god);
        return unlocked.Count > 0 ? unlocked : null;
    }

    static bool IsNewlyUnlocked(IUnlockable content, string id, HashSet<string> unlocked)
    {
        if (unlocked.Contains(id) || content.UnlockCondition is null or FertilizerUnlockCondition or FreeUnlockCondition) return false;
        content.TryToUnlock();
        return unlocked.Contains(id);
    }

    // ---- the pages ----

    protected override void ExecuteAfterShowIsFinished()
    {
        base.ExecuteAfterShowIsFinished();
        _nextButton.OnClick -= OnNextButtonClicked;
        _nextButton.OnClick += OnNextButtonClicked;
        Run(DisplayProgress());
    }

    protected override void ExecuteAfterHideIsFinished()
    {
        base.ExecuteAfterHideIsFinished();
        _nextButton.OnClick -= OnNextButtonClicked;
        ClearData();
        StopRoutines();
    }

    void OnNextButtonClicked() => _clickNext = true;

    IEnumerator<Wait> DisplayProgress()
    {
        if (_unlockedData is { Count: > 0 }) yield return Wait.For(DisplayUnlockedContent(_unlockedData));
        if (IsRanked && _newRecordData is { Count: > 0 }) yield return Wait.For(DisplayNewRecord(_newRecordData));
        ShowResult();
    }

    IEnumerator<Wait> DisplayUnlockedContent(List<ISlotInfo> content)
    {
        OnNewContentUnlockShow?.Invoke();
        _titleText.Key = "general.unlockedContent";
        SelectNext();
        foreach (var item in content)
        {
            OnNewContentUnlockPlay?.Invoke();
            ShowSlot(item);
            yield return Wait.For(TurnPage(_contentTransition));
        }

        _contentTransition.Object.Active = false;
        OnNewContentUnlockHide?.Invoke();
    }

    void ShowSlot(ISlotInfo item)
    {
        UISlotButton slot = item is GodsTrailsSO ? _godsTrailSlot : _normalSlot;
        foreach (var each in (ReadOnlySpan<UISlotButton>)[_normalSlot, _godsTrailSlot])
        {
            each.Visible = each == slot;
            _infoPanelController.UnregisterInfoDisplayableObject(each);
        }

        shownContent = item;
        DescribeContent();
        slot.SetSlotData(item);
        _infoPanelController.RegisterInfoDisplayableObject(slot);
    }

    void DescribeContent()
    {
        if (shownContent is not ILoadoutInfo info) return;
        figure.Sprite = info.LoadoutImagePath;
        _contentName.Value = info.LoadoutHeader;
        contentStory.Value = Tools.ApplyDescriptionColors(info.LoadoutDescriptionText);
        contentEffect.Value = Tools.ApplyDescriptionColors(info switch
        {
            PlayerCharacterConfigSO character => character.SpecialEffectDescription,
            BaseItemConfigSO weapon => weapon.SpecialEffectDescription,
            GodsTrailsSO god => god.ResonanceDescription.FirstOrDefault() ?? "",
            _ => "",
        });
    }

    protected override void SelectedLocaleChangedProcess(Locale locale) => DescribeContent();

    IEnumerator<Wait> DisplayNewRecord(List<LocalRanking.NewRecordInfo> list)
    {
        OnNewRecordShow?.Invoke();
        _titleText.Key = "general.newRecord";
        SelectNext();
        for (int i = 0; i < list.Count; i++)    // records may be added while the pages are shown
        {
            OnNewRecordPlay?.Invoke();
            var record = list[i];
            if (records.TryGetValue(record.RankType, out var look))
            {
                _recordImage.Sprite = look.Picture;
                _recordTypeText.Key = look.Title;
            }
            _recordText.Value = record.RankType == RankType.EndlessTime
                ? GameConfigSO.GetTimeFormat(record.NewRecord)
                : MathF.Floor(record.NewRecord).ToString("N0", Locales.Selected.Culture);
            yield return Wait.For(TurnPage(_recordTransition));
        }

        _recordTransition.Object.Active = false;
        OnNewRecordHide?.Invoke();
    }

    /// <summary>Shows a page until Next is pressed. A press during its fade-in counts, but one from the previous page does not.</summary>
    IEnumerator<Wait> TurnPage(UITransitionController page)
    {
        _clickNext = false;
        yield return Wait.For(page.Play(forward: true, -1));
        yield return Wait.Until(() => _clickNext);
        Run(page.Play(forward: false, -1));
        yield return Wait.RealSeconds(PageGap);
        _clickNext = false;
    }

    void SelectNext()
    {
        if (Canvas?.Events is { Input.UsesPointer: false } events) events.Select(_nextButton);
    }

    sealed class TurningRays : Picture
    {
        const float DegreesPerSecond = 6;

        public TurningRays() : base("rays") => Color = Style.Flame.Fade(0.4f);

        protected override void OnFrame() => Turn -= Time.RealDelta * DegreesPerSecond;
    }
}
