using Kelvara.Core;
using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>One chamber on the run map.</summary>
public sealed class UIChamberNodeButton : MultiTargetButton
{
    public new enum State { Default = 0, AlreadySelected = 1, Selected = 2, Disable = 3 }

    public const float Width = 112;

    readonly Dictionary<int, UIChamberPathLine> _connectionLines = [];      // by the place of the next chamber on its floor
    readonly Dictionary<int, UIChamberNodeButton> _adjacentButtons = [];
    readonly Picture _displayImage = new Picture { PreserveAspect = true }.Stretch(20, 18, 20, 22);
    readonly Picture _nonSelectedFrame, _alreadySelectedFrame, _selectedFrame, _disableFrame, _glowingCurrentNode;
    readonly Color kindColor;
    State _currentState;
    bool _isSubmited;

    public UIChamberNodeButton(ChamberNode node)
    {
        Node = node;
        kindColor = CoreGameManager.Instance.GameConfig.GetChamberConfig(node.MapType).MainColor;
        this.Size(Width, Width);
        Holdable = true;
        Add(_glowingCurrentNode = Circle("glow", -52, Style.Rune.Fade(0.85f)),
            Circle("disc", 0, Style.Ink),
            Circle("disc", 7, Style.Panel),
            Circle("disc", 7, kindColor.Fade(0.22f)),
            _nonSelectedFrame = Circle("ring", 0, kindColor), _alreadySelectedFrame = Circle("ring", 0, Style.Rune),
            _selectedFrame = Circle("ring", -7, Style.Flame), _disableFrame = Circle("ring", 0, Style.Stone),
            _displayImage);
        OnClick += OnButtonClicked;
        OnLongPress += OnButtonLongPressed;
        ChangeVisualByState();
    }

    public event Action<UIChamberNodeButton>? OnSubmitNode;
    public event Action<UIChamberNodeButton>? OnSelectNode;
    public event Action<UIChamberNodeButton>? OnDeselectNode;
    public event Action<UIChamberNodeButton>? OnPointerEnterNode;
    public event Action<UIChamberNodeButton>? OnPointerExitNode;

    public ChamberNode Node { get; }
    public State NodeState => _currentState;
    public IReadOnlyCollection<UIChamberNodeButton> AdjacentButtons => _adjacentButtons.Values;

    /// <summary>Where the description of the chamber appears: on the side with more room.</summary>
    public Element GetInfoPanelRectTransform() => CanvasCentre.X < Canvas!.Size.X / 2 ? _infoRightPanelRect : _infoLeftPanelRect;

    Element _infoLeftPanelRect => field ??= Anchor(Left);
    Element _infoRightPanelRect => field ??= Anchor(Right);

    public void ConnectTo(UIChamberNodeButton next, UIChamberPathLine line)
    {
        _connectionLines[next.Node.IndexFromLeft] = line;
        _adjacentButtons[next.Node.IndexFromLeft] = next;
        next.OnSelectNode += ColourLine;
        next.OnDeselectNode += ColourLine;
    }

    /// <summary>Whether the player can go there now. Where he went already stays marked.</summary>
    public void SetActiveInteraction(bool active)
    {
        Interactable = active;
        _currentState = active ? State.Default : _isSubmited ? State.AlreadySelected : State.Disable;
        ChangeVisualByState();
    }

    /// <summary>For a restored map.</summary>
    public void MarkSubmitted()
    {
        _isSubmited = true;
        Interactable = false;
    }

    public override void OnSelect()
    {
        base.OnSelect();
        if (!Interactable) return;
        _currentState = State.Selected;
        ChangeVisualByState();
        OnSelectNode?.Invoke(this);
    }

    public override void OnDeselect()
    {
        base.OnDeselect();
        if (_isSubmited || !Interactable) return;
        _currentState = State.Default;
        ChangeVisualByState();
        OnDeselectNode?.Invoke(this);
    }

    public override void OnPointerEnter(UiEvent e)
    {
        base.OnPointerEnter(e);
        OnPointerEnterNode?.Invoke(this);
    }

    public override void OnPointerExit(UiEvent e)
    {
        base.OnPointerExit(e);
        OnPointerExitNode?.Invoke(this);
    }

    public void OnButtonClicked()
    {
        if (_isSubmited) return;
        OnSubmitNode?.Invoke(this);
    }

    void OnButtonLongPressed()
    {
        if (_currentState is State.Default or State.Selected) Canvas?.Events.Select(this);
    }

    void ColourLine(UIChamberNodeButton next)
    {
        if (IsCurrent) _connectionLines[next.Node.IndexFromLeft].Choose(next._currentState == State.Selected);
    }

    bool IsCurrent => _isSubmited && Node.Floor == CoreGameManager.Instance.CurrentFloor;

    void ChangeVisualByState()
    {
        _nonSelectedFrame.Visible = _currentState == State.Default;
        _alreadySelectedFrame.Visible = _currentState == State.AlreadySelected;
        _selectedFrame.Visible = _currentState == State.Selected;
        _disableFrame.Visible = _currentState == State.Disable;
        _displayImage.Sprite = UIChamberSelection.GetChamberIconByMapType(Node.MapType, isActive: _currentState != State.Disable);
        Alpha = _currentState == State.Disable ? 0.6f : 1;
        _glowingCurrentNode.Visible = IsCurrent;
        foreach (var (index, line) in _connectionLines)
        {
            if (IsCurrent) line.ActiveGlowingLine();
            else line.ActiveNormalLine();
            if (IsCurrent) _adjacentButtons[index].SetActiveInteraction(true);
        }
    }

    Element Anchor(Vector2 side)
    {
        var anchor = new Element().Size(1, 1).Pin(side, -16);
        Add(anchor);
        return anchor;
    }

    static Picture Circle(Sprite sprite, float inside, Color color) => new Picture(sprite) { Color = color }.Stretch(inside, inside, inside, inside);
}
