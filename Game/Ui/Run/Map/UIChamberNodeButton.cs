using Kelvara.Core;
using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>One chamber on the run map.</summary>
public sealed class UIChamberNodeButton : MultiTargetButton
{
    public new enum State { Default = 0, AlreadySelected = 1, Selected = 2, Disable = 3 }

    public const float Width = 132;
    const float NameWidth = 200;
    const float InfoDistance = 938;    // from the middle of the map to the outer edge of the description

    readonly Dictionary<int, UIChamberPathLine> _connectionLines = [];    // keyed by the next chamber's index on its floor
    readonly Dictionary<int, UIChamberNodeButton> _adjacentButtons = [];
    readonly Picture _displayImage = new Picture { PreserveAspect = true }.Stretch();
    readonly Element _infoPanelRect = new Element().Size(1, 1);
    readonly Picture _nonSelectedFrame, _alreadySelectedFrame, _selectedFrame, _glowingCurrentNode;
    readonly Picture namePlate;
    readonly Text nameText = Value(Style.Number);
    State _currentState;
    bool _isSubmited;

    public UIChamberNodeButton()
    {
        this.Size(Width, Width);
        HoldableByTouch = true;
        Look = Style.ButtonLook with
        {
            Highlighted = new(Color.White, 1.08f),
            Selected = new(Color.White, 1.12f),
            Normal = new(Color.White),
            Disabled = new(Color.White),
        };
        Add(_glowingCurrentNode = Circle("glow", -78, Style.Rune), _nonSelectedFrame = Circle("glow", -46, default),
            _alreadySelectedFrame = Circle("disc", -5, Style.Rune), _selectedFrame = Circle("disc", -7, Style.Flame), _displayImage);
        namePlate = new Picture(Art.Row)
        {
            Color = Style.Ink.Fade(0.85f),
            Layout = new LineLayout(Axis.Horizontal, spacing: 0) { Padding = new(12, 2, 12, 2) },
        };
        Add(Row(0, namePlate.With(nameText)).Size(NameWidth, 32).Pin(Bottom, 0, -30));
        OnClick += OnButtonClicked;
        OnLongPress += OnButtonLongPressed;
    }

    public event Action<UIChamberNodeButton>? OnSubmitNode;
    public event Action<UIChamberNodeButton>? OnSelectNode;
    public event Action<UIChamberNodeButton>? OnDeselectNode;
    public event Action<UIChamberNodeButton>? OnPointerEnterNode;
    public event Action<UIChamberNodeButton>? OnPointerExitNode;

    public ChamberNode Node { get; private set; } = null!;    // set before the button is shown
    public State NodeState => _currentState;

    /// <summary>Returns the anchor of the chamber's tooltip. It lies beside the map, so that the tooltip hides no other chamber.</summary>
    public Element GetInfoPanelRectTransform()
    {
        if (_infoPanelRect.Parent == null) Parent!.Add(_infoPanelRect);    // not a child, because this button's scale changes
        return _infoPanelRect.Pin(Centre, CanvasCentre.X < Canvas!.Size.X / 2 ? -InfoDistance : InfoDistance, AnchoredPosition.Y);
    }

    public void SetNodeData(ChamberNode node)
    {
        Node = node;
        _nonSelectedFrame.Color = GameCore.GameConfig.GetChamberConfig(node.MapType).MainColor.Fade(0.8f);
        nameText.Key = $"chamber.{node.MapType.ToString().ToLowerInvariant()}";
        ChangeVisualByState();
    }

    /// <summary>Clears the button, so that it can be reused for another map.</summary>
    public void ResetNodeButton()
    {
        foreach (var next in _adjacentButtons.Values)
        {
            next.OnSelectNode -= ColourLine;
            next.OnDeselectNode -= ColourLine;
        }

        foreach (var line in _connectionLines.Values) line.Visible = false;
        _adjacentButtons.Clear();
        _connectionLines.Clear();
        _isSubmited = false;
        _currentState = State.Default;
        Visible = false;
    }

    public void ConnectTo(UIChamberNodeButton next, UIChamberPathLine line)
    {
        _connectionLines[next.Node.IndexFromLeft] = line;
        _adjacentButtons[next.Node.IndexFromLeft] = next;
        next.OnSelectNode += ColourLine;
        next.OnDeselectNode += ColourLine;
    }

    /// <summary>Sets whether the player can choose this chamber now. A visited chamber stays marked.</summary>
    public void SetActiveInteraction(bool active)
    {
        Interactable = active;
        _currentState = active ? State.Default : _isSubmited ? State.AlreadySelected : State.Disable;
        ChangeVisualByState();
    }

    /// <summary>Marks the chamber as visited.</summary>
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

    bool IsCurrent => _isSubmited && CoreGameManager.hasInstance && Node.Floor == GameCore.CurrentFloor;

    void ChangeVisualByState()
    {
        _nonSelectedFrame.Visible = _currentState == State.Default;
        _alreadySelectedFrame.Visible = _currentState == State.AlreadySelected;
        _selectedFrame.Visible = _currentState == State.Selected;
        _displayImage.Sprite = UIChamberSelection.GetChamberIconByMapType(Node.MapType, isActive: _currentState != State.Disable);
        _displayImage.Scale = new(_currentState == State.Disable ? 0.9f : 1);
        namePlate.Visible = _currentState is State.Default or State.Selected;
        _glowingCurrentNode.Visible = IsCurrent;
        foreach (var (index, line) in _connectionLines)
        {
            if (IsCurrent) line.ActiveGlowingLine();
            else line.ActiveNormalLine();
            if (IsCurrent) _adjacentButtons[index].SetActiveInteraction(true);
        }
    }

    static Picture Circle(Sprite sprite, float inside, Color color) => new Picture(sprite) { Color = color }.Stretch(inside, inside, inside, inside);
}
