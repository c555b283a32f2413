using Kelvara.Audio;
using Kelvara.Core;
using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Shows one news card at a time. The arrows slide to the next one and wrap around at the ends.</summary>
public sealed class UINewsCarousel : Element
{
    const float CardWidth = 560, SlideSeconds = 0.4f, DotsHeight = 30;
    static readonly Color inactive = Color.White.Fade(0.2f);

    readonly Element _newsItemsContainer;
    readonly UINewsItem[] _newsItems;
    readonly Element _dotsContainer = Row(10);
    readonly Button _leftArrow, _rightArrow;
    readonly List<Picture> _dots = [];
    readonly PoolingObject _poolingObject = new();
    int _currentIndex;

    public event Action? OnRightArrowButtonClick;
    public event Action? OnLeftArrowButtonClick;

    public UINewsCarousel() : this(
        new("menu.news_run_title", "menu.news_run_body", "UI_image_PC001", ""),
        new("menu.news_ranked_title", "menu.news_ranked_body", "UI_image_PC002", ""),
        new("menu.news_new_title", "menu.news_new_body", "UI_image_W001", ""))
    { }

    public UINewsCarousel(params UINewsItem[] items)
    {
        _newsItems = items;
        Object.Add(new UINewsSoundEventListener());
        _newsItemsContainer = new Element().Stretch();
        for (int i = 0; i < items.Length; i++) _newsItemsContainer.Add(items[i].Across(Left, 0).Pin(Left, i * CardWidth));
        foreach (var item in items) FillHeight(item);
        _leftArrow = Arrow("g_arrow_left", OnClickLeftArrow);
        _rightArrow = Arrow("g_arrow_right", OnClickRightArrow);
        Add(new Element { Clips = true }.Stretch().With(_newsItemsContainer),
            _leftArrow.Pin(Left, -24, DotsHeight / 2), _rightArrow.Pin(Right, -24, DotsHeight / 2), _dotsContainer.Pin(Bottom, 0, 4));
    }

    static Button Arrow(Sprite sign, Action click) => new IconButton(sign, click, size: 52) { Navigation = UiNavigation.Automatic };

    static void FillHeight(Element card)
    {
        card.AnchorMin = new(0, 0);
        card.AnchorMax = new(0, 1);
        card.SizeDelta = new(CardWidth, 0);
    }

    public void RegisterEvent()
    {
        bool isStrip = _newsItems.Length > 1;
        _newsItemsContainer.OffsetMin = _newsItemsContainer.OffsetMin with { Y = isStrip ? DotsHeight : 0 };
        _dotsContainer.Visible = _leftArrow.Visible = _rightArrow.Visible = isStrip;
        if (!isStrip) return;
        InitializeDotContainer();
        foreach (var item in _newsItems) item.Button.Interactable = false;
        FocusNewsAtIndex(0);
    }

    public void UnregisterEvent()
    {
        foreach (var dot in _dots) dot.Visible = false;
        _dots.Clear();
    }

    public void FocusNewsAtIndex(int index)
    {
        if (index < 0) index = _newsItems.Length - 1;
        if (index >= _newsItems.Length) index = 0;
        _newsItems[_currentIndex].Button.Interactable = false;
        _dots[_currentIndex].Color = inactive;
        _newsItems[index].Button.Interactable = true;
        _dots[index].Color = Color.White;
        _currentIndex = index;
        _newsItemsContainer.MoveX(-index * CardWidth, SlideSeconds).Ease(Ease.OutCubic).Unscaled();
    }

    protected override void OnDestroy() => _poolingObject.WipePool();

    void OnClickLeftArrow()
    {
        FocusNewsAtIndex(_currentIndex - 1);
        OnLeftArrowButtonClick?.Invoke();
    }

    void OnClickRightArrow()
    {
        FocusNewsAtIndex(_currentIndex + 1);
        OnRightArrowButtonClick?.Invoke();
    }

    void InitializeDotContainer()
    {
        UnregisterEvent();
        foreach (var _ in _newsItems)
        {
            var dot = _poolingObject.GetPoolingObject(() => new Picture("disc", 12), "Pool_NewsCarouselDot");
            _dotsContainer.Add(dot);
            dot.Color = inactive;
            dot.Visible = true;
            _dots.Add(dot);
        }
    }
}

/// <summary>A news card. Its link opens in the player's browser.</summary>
public sealed class UINewsItem : Element
{
    readonly MultiTargetButton _button;
    readonly string _newsURL;

    public event Action? OnWikiButtonClick;

    public UINewsItem(string titleKey, string bodyKey, Sprite picture, string link)
    {
        _newsURL = link;
        Object.Add(new UINewsItemSoundEventListener());
        _button = new MultiTargetButton(OnClick) { Sprite = Art.Card, Navigation = link.Length > 0 ? UiNavigation.Automatic : UiNavigation.None };
        Add(_button.Stretch().With(
            Icon(picture, 200).Pin(Left, 26),
            Lines(8, Label(titleKey, Style.Name).Wrapped(), Label(bodyKey, Style.Body).Wrapped()).Stretch(246, 20, 36, 20)));
    }

    public Button Button => _button;

    void OnClick()
    {
        World.Machine.OpenLink(_newsURL);
        OnWikiButtonClick?.Invoke();
    }
}
