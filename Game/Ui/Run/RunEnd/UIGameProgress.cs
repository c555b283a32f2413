using Kelvara.Core;
using Kelvara.Engine.Ui;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Online;
using Kelvara.Persistence;

namespace Kelvara.Ui;

/// <summary>What the run has unlocked and the records it has broken, page by page. Without either the result comes at once.</summary>
public sealed class UIGameProgress : UIBehaviourInputAction, IBind<UnlockedContentData>
{
    const float PageGap = 0.3f;

    static readonly Dictionary<RankType, (Sprite Picture, string Title)> records = new()
    {
        [RankType.EndlessTime] = ("record_endlessDuration", "ranked.endlessDuration_title"),
        [RankType.Kill] = ("record_killCount", "ranked.killCount_title"),
        [RankType.TakeDamage] = ("record_damageTaken", "ranked.damageTaken_title"),
        [RankType.Coin] = ("record_coinEarned", "ranked.coinEarned_title"),
    };

    readonly Text _titleText = Value(Style.Title), _contentName = Value(Style.Subtitle);
    readonly Text _recordText = Value(Style.Score), _recordTypeText = Value(Style.Heading);
    readonly TextButton _nextButton = new("general.next", gold: true);
    readonly Element _popupContainer = new Element().Stretch();
    readonly UITransitionController _contentTransition, _recordTransition;
    readonly UISlotButton _normalSlot = new(260) { IsCanSubmit = false };
    readonly UISlotButtonGodsTrail _godsTrailSlot = new(260) { IsCanSubmit = false };
    readonly Picture _recordImage = new(null, 260, 260);
    readonly UIInfoPanelController _infoPanelController;
    List<ISlotInfo>? _unlockedData;
    List<LocalRanking.NewRecordInfo>? _newRecordData;
    HashSet<string> _unlockedCharacters = [], _unlockedWeapons = [], _unlockedGods = [];
    bool _clickNext;

    public UIGameProgress()
    {
        _infoPanelController = new(_popupContainer);
        _contentTransition = Page(_normalSlot, _godsTrailSlot, _contentName);
        _recordTransition = Page(_recordImage, _recordTypeText, _recordText);
        First = _nextButton;
        Add(new Backdrop(0.85f), Column(0, _titleText, new Picture("divider", 512, 40)).Pin(Top, 0, 150), _contentTransition.Object.Require<Element>(), _recordTransition.Object.Require<Element>(),
            _nextButton.Pin(Bottom, 0, 90), _popupContainer);
    }

    public event Action? OnNewRecordShow;
    public event Action? OnNewRecordPlay;
    public event Action? OnNewRecordHide;
    public event Action? OnNewContentUnlockShow;
    public event Action? OnNewContentUnlockPlay;
    public event Action? OnNewContentUnlockHide;

    public string Id { get; set; } = Guid.NewGuid().ToString("D");

    static CoreGameManager Core => CoreGameManager.Instance;
    static bool IsRanked => Core.CurrentGameMode == GameMode.Rank;

    static UITransitionController Page(params ReadOnlySpan<Element> content)
    {
        var page = Column(24, content).Pin(Centre, 0, -10);
        page.Alpha = 0;
        return page.Object.Add(new UITransitionController { Duration = 0.35f });
    }

    public void Bind(UnlockedContentData data) => (_unlockedCharacters, _unlockedWeapons, _unlockedGods) = (data.CharacterIds, data.WeaponIds, data.GodIds);

    /// <summary>At the end of a run, before anything can break a record. From now on the screen listens.</summary>
    public void ClearData()
    {
        ActionManager.OnNewRecord -= OnNewRecord;
        ActionManager.OnNewRecord += OnNewRecord;
        (_clickNext, _unlockedData, _newRecordData) = (false, null, null);
        _infoPanelController.UnregisterInfoDisplayableObject(_normalSlot);
        _infoPanelController.UnregisterInfoDisplayableObject(_godsTrailSlot);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        ActionManager.OnNewRecord -= OnNewRecord;
    }

    void OnNewRecord(LocalRanking.NewRecordInfo info) => (_newRecordData ??= []).Add(info);

    // ---- showing, or not ----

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
            page.Object.Require<Element>().Alpha = 0;    // the run before may have left it open
        }

        _titleText.Value = LocalizeManager.Get(_unlockedData != null ? "general.unlockedContent" : "general.newRecord");
        return base.ShowRoutine(onDone);
    }

    void ShowResult()
    {
        Hide();
        UICanvasManager.Instance.EnsureUI<UIGameResult>(UIKey.GameResult, static result => result?.Show());
    }

    /// <summary>Tries all that waits for a feat. Null when nothing new is there.</summary>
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
        _titleText.Value = LocalizeManager.Get("general.unlockedContent");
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

        if (item is ILoadoutInfo info) _contentName.Value = info.LoadoutHeader;
        slot.SetSlotData(item);
        _infoPanelController.RegisterInfoDisplayableObject(slot);
    }

    IEnumerator<Wait> DisplayNewRecord(List<LocalRanking.NewRecordInfo> list)
    {
        OnNewRecordShow?.Invoke();
        _titleText.Value = LocalizeManager.Get("general.newRecord");
        SelectNext();
        for (int i = 0; i < list.Count; i++)      // more may come while the pages turn
        {
            OnNewRecordPlay?.Invoke();
            var record = list[i];
            if (records.TryGetValue(record.RankType, out var look)) (_recordImage.Sprite, _recordTypeText.Value) = (look.Picture, LocalizeManager.Get(look.Title));
            _recordText.Value = record.RankType == RankType.EndlessTime ? GameConfigSO.GetTimeFormat(record.NewRecord) : MathF.Floor(record.NewRecord).ToString("N0", Locales.Selected.Culture);
            yield return Wait.For(TurnPage(_recordTransition));
        }

        _recordTransition.Object.Active = false;
        OnNewRecordHide?.Invoke();
    }

    /// <summary>A press during the way in counts; one from the page before does not.</summary>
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
}
