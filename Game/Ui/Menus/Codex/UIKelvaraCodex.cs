using Kelvara.Audio;
using Kelvara.Core;
using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>The codex screen: the list of topics on the left, and the selected topic's text on the right.</summary>
public sealed class UIKelvaraCodex : UICancelScreen
{
    const string CODEX_TOPIC_POOLING_KEY = "UI_CodexTopic";
    const float TextWidth = 1080, TopicWidth = 394;

    readonly IReadOnlyList<CodexContentSO> _contentData;
    readonly TextButton _backButton;
    readonly Element _topicContainer = List(3).Width(TopicWidth);
    readonly Text _contentTitle = Value(Style.Title), _contentDescription = Value(Style.Large).Wrapped(TextWidth);
    readonly UICodexContentDetail detail;
    readonly ScrollView _contentScrollRect, topicScroll;
    readonly PoolingObject _poolingObject = new();
    readonly List<UICodexTopic> _activeTopics = [];
    UICodexTopic? _currentTopic;
    Routine? showing;
    int _inputScrollDirection;    // 0: not held

    public UIKelvaraCodex() : this([.. GameDataCenter.Assets.All<CodexContentSO>().OrderBy(topic => topic.Order)]) { }

    public UIKelvaraCodex(IReadOnlyList<CodexContentSO> topics)
    {
        _contentData = topics;
        detail = new(_contentTitle, _contentDescription);
        _backButton = new("menu.back", BackActionProcess, action: "Cancel");
        _contentScrollRect = Widgets.Scroll(_contentDescription);
        topicScroll = Widgets.Scroll(_topicContainer);
        Add(new Backdrop(0.72f), new ScreenFrame(
            Label("menu.codex", Style.Title).Pin(Top, 0, 30),
            Layered(
                new KnotPanel(null, topicScroll.Grow()).Size(480, 820).Pin(TopLeft, 0, 0),
                new KnotPanel(null, _contentTitle.Aligned(TextAlign.Left), new Picture("divider", 512, 40), _contentScrollRect.Grow())
                    .Roomy().Size(1220, 820).Pin(TopRight, 0, 0)
            ).Size(1740, 820).Pin(Centre, 0, 4),
            _backButton.Pin(BottomLeft, 60, 30)));
    }

    public string Title => _contentTitle.Value;

    protected override void ExecuteBeforeShow()
    {
        base.ExecuteBeforeShow();
        ReturnTopics();    // an interrupted hide may have left topics active
        foreach (var content in _contentData)
        {
            var topic = _poolingObject.GetPoolingObject(() => new UICodexTopic(), CODEX_TOPIC_POOLING_KEY);
            topic.SetData(content);
            _topicContainer.Add(topic);
            topic.Object.SiblingIndex = int.MaxValue;
            topic.OnSelected += OnSelectedTopic;
            topic.Visible = true;
            _activeTopics.Add(topic);
        }

        First = _activeTopics.FirstOrDefault();
        if (_activeTopics.Count > 0) OnSelectedTopic(_activeTopics[0]);
    }

    protected override void ExecuteAfterHideIsFinished()
    {
        base.ExecuteAfterHideIsFinished();
        ReturnTopics();
    }

    protected override void OnDestroy()
    {
        ReturnTopics();
        base.OnDestroy();
    }

    void ReturnTopics()
    {
        foreach (var topic in _activeTopics)
        {
            topic.OnSelected -= OnSelectedTopic;
            topic.Visible = false;
        }

        _activeTopics.Clear();
        _currentTopic = null;
    }

    void OnSelectedTopic(UICodexTopic topic)
    {
        _currentTopic = topic;
        foreach (var other in _activeTopics) other.ShowChosen(other == topic);
        _contentScrollRect.Alpha = 0;    // hidden until the text is laid out
        detail.SetData(topic.GetData());
        showing?.Stop();
        showing = Run(ShowText());
    }

    IEnumerator<Wait> ShowText()
    {
        yield return Wait.Frame;
        _contentScrollRect.Position = 1;
        _contentScrollRect.FadeTo(1, 0.15f).Unscaled();
    }

    protected override void SelectedLocaleChangedProcess(Locale locale)
    {
        base.SelectedLocaleChangedProcess(locale);
        foreach (var topic in _activeTopics) topic.UpdateWhenLocaleChanged();
        if (_currentTopic != null) OnSelectedTopic(_currentTopic);
    }

    // ---- input ----

    protected override void OnFrame()
    {
        if (_inputScrollDirection != 0) _contentScrollRect.Velocity = new(0, _contentScrollRect.Sensitivity * _inputScrollDirection * 100);
    }

    protected override void EnableUIAction()
    {
        base.EnableUIAction();
        if (_input != null) _input.OnVerticalScrollingActionUI += Scroll;
    }

    protected override void DisableUIAction()
    {
        _inputScrollDirection = 0;
        if (_input != null) _input.OnVerticalScrollingActionUI -= Scroll;
        base.DisableUIAction();
    }

    void Scroll(InputContext context) => _inputScrollDirection = context.IsPerformed ? MathF.Sign(context.Axis) : 0;
}

/// <summary>A topic's button in the list.</summary>
public sealed class UICodexTopic : MultiTargetButton
{
    const float Height = 44;

    readonly Text _name = Value(Style.SmallName);
    CodexContentSO? _currentData;

    public UICodexTopic()
    {
        Sprite = Art.ButtonDark;
        Look = Style.ButtonLook with { Highlighted = new(Color.White), Selected = new(Color.White) };    // a grown row would leave the list
        BorderScale = 0.6f;
        Object.Add(new TouchLayout(isTouched => this.Height(isTouched ? TouchLayout.RowHeight : Height)));
        Add(
            _name.Aligned(TextAlign.Left).Stretch(20, 2, 14, 5),
            SelectionFrame = new Picture(Art.Select) { BorderScale = 0.6f, Floats = true }.Stretch(0, -3, 0, -1).Hidden());
        OnClick += OnClickButton;
        Object.Add(new UICodexTopicSoundEventListener());
    }

    public new event Action<UICodexTopic>? OnSelected;

    public void SetData(CodexContentSO data)
    {
        _currentData = data;
        _name.Value = data.Name;
    }

    public CodexItemInfo GetData() => _currentData?.Information ?? default;

    public void UpdateWhenLocaleChanged()
    {
        if (_currentData != null) SetData(_currentData);
    }

    internal void ShowChosen(bool isChosen)
    {
        _name.Color = isChosen ? Style.Flame : Style.Bone;
        Color = isChosen ? Style.ChosenRow : Engine.Drawing.Color.White;
    }

    void OnClickButton()
    {
        Canvas?.Events.Select(this);
        OnSelected?.Invoke(this);
    }
}

/// <summary>Writes a topic's title and text.</summary>
public sealed class UICodexContentDetail(Text _name, Text _description)
{
    public void SetData(CodexItemInfo info)
    {
        _name.Value = info.Name;
        _description.Value = info.Description;
    }
}
