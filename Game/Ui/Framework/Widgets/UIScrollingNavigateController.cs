using Kelvara.Core;
using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>Reports the index of a list item when it is selected. Not placed in any scene.</summary>
public sealed class UIScrollRectItem : Component, ISelect
{
    int _index;

    public event Action<int>? OnSelectItem;

    public void RegisterIndexValue(int index) => _index = index;
    public void OnSelect() => OnSelectItem?.Invoke(_index);
}

/// <summary>Reports a dropdown's options when its list opens. Not placed in any scene.</summary>
public sealed class UIDropdownSubmitListener : Component, IPointerClick, ISubmit
{
    public event Action<IReadOnlyList<Selectable>>? OnSubmittedDropdown;

    public void OnPointerClick(UiEvent e) => Run(CollectOptions());
    public void OnSubmit() => Run(CollectOptions());

    IEnumerator<Wait> CollectOptions()
    {
        var list = Object.Children.FirstOrDefault(c => c.Name == Dropdown.ListName);
        var options = list?.GetInChildren<Selectable>().Where(s => s.Object.ActiveInHierarchy).ToList() ?? [];
        yield return Wait.EndOfFrame;
        OnSubmittedDropdown?.Invoke(options);
    }
}

/// <summary>Keeps the selected row of a long list in view when keys or pad move the selection: scrolls by whole rows. Not placed in any scene.</summary>
public sealed class UIScrollingNavigateController(ScrollView? _scrollRect) : Component
{
    List<UIScrollRectItem> _contents = [];
    bool _isInitialize, _isActive;
    float _viewportHeight, _contentHeight;
    int _topVisibleContentRow, _bottomVisibleContentRow;

    public UIDropdownSubmitListener? DropdownSubmitListener { get; init; }
    /// <summary>An element whose height is used as the item height. If it is null, <see cref="ItemHeight"/> is used.</summary>
    public Element? RefContentItem { get; init; }
    public float ItemHeight { get; init; }
    public bool AutoSelectItem { get; init; }
    public int ItemAmountPerRow { get; init; } = 1;
    /// <summary>The space above and below an item. Half of each is added to the row height.</summary>
    public Vector2 ContentBorder { get; init; }

    /// <summary>The first and last visible row, and the scroll position (1 is the top, 0 the bottom).</summary>
    internal (int Top, int Bottom, float Position) Window => (_topVisibleContentRow, _bottomVisibleContentRow, _verticalScrollRectNormalizePos);
    float _verticalScrollRectNormalizePos = 1;

    /// <summary>Collects the items after the list was filled. Follow with <see cref="SetActiveController"/>.</summary>
    public void InitializeContent(bool includeInactive)
    {
        SetActiveController(false);
        if (_scrollRect is not { } view)
        {
            Log.Error($"Could not find {nameof(ScrollView)} component.");
            return;
        }

        view.FollowsSelection = false;
        view.Rebuild();
        _contents = [.. view.Content.Object.GetInChildren<UIScrollRectItem>().Where(i => includeInactive || i.Object.ActiveInHierarchy)];
        for (int i = 0; i < _contents.Count; i++) _contents[i].RegisterIndexValue(i);
        _isInitialize = true;
        if (_contents.Count == 0) return;

        _viewportHeight = view.Size.Y;
        _contentHeight = (RefContentItem?.Size.Y ?? ItemHeight) + (ContentBorder.X + ContentBorder.Y) / 2;
        int capacity = _contentHeight > 0 ? (int)(_viewportHeight / _contentHeight) : _contents.Count;
        _topVisibleContentRow = 0;
        _bottomVisibleContentRow = capacity - 1;
        _verticalScrollRectNormalizePos = 1;
    }

    public void SetActiveController(bool isActive)
    {
        if (isActive == _isActive || isActive && !_isInitialize) return;
        _isActive = isActive;
        foreach (var item in _contents)
        {
            if (isActive) item.OnSelectItem += ShowItem;
            else item.OnSelectItem -= ShowItem;
        }

        if (isActive && AutoSelectItem && _contents.Count > 0) SelectOne();
    }

    protected override void OnEnable()
    {
        SetActiveController(true);
        if (DropdownSubmitListener is { } listener) listener.OnSubmittedDropdown += TakeOverDropdown;
    }

    protected override void OnDisable()
    {
        SetActiveController(false);
        if (DropdownSubmitListener is { } listener) listener.OnSubmittedDropdown -= TakeOverDropdown;
    }

    void SelectOne()
    {
        if (_scrollRect!.Canvas is not { Events: { } events }) return;
        int selected = _contents.FindIndex(i => i.Object == events.Selected?.Object);
        if (selected >= 0) ShowItem(selected);
        else events.Select(_contents[0].Object.Get<Element>());    // selecting the item calls ShowItem
    }

    void TakeOverDropdown(IReadOnlyList<Selectable> options)
    {
        InitializeContent(includeInactive: false);
        SetActiveController(true);
    }

    void ShowItem(int index)
    {
        int perRow = Math.Max(1, ItemAmountPerRow), rows = (_contents.Count + perRow - 1) / perRow, row = index / perRow;
        float hidden = _contentHeight * rows - _viewportHeight, step = hidden > 0 ? _contentHeight / hidden : 0;
        int way = row < _topVisibleContentRow ? row - _topVisibleContentRow : row > _bottomVisibleContentRow ? row - _bottomVisibleContentRow : 0;
        _topVisibleContentRow += way;
        _bottomVisibleContentRow += way;
        float position = _verticalScrollRectNormalizePos - step * way;
        _verticalScrollRectNormalizePos = row >= rows - 1 || position < 0 ? 0 : row <= 0 || position > 1 ? 1 : position;
        if (IsScrolledByKeys) Run(Scroll());
    }

    bool IsScrolledByKeys => CoreGameManager.hasInstance ? !GameCore.InputManager.IsCursorVisible : _scrollRect?.Canvas is { Events.Input.UsesPointer: false };

    IEnumerator<Wait> Scroll()
    {
        _scrollRect!.Rebuild();
        yield return Wait.Frame;
        _scrollRect.Position = _verticalScrollRectNormalizePos;
    }
}
