using Kelvara.Core;
using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>One floor of the run map: its chambers, and the paths to the next floor.</summary>
public sealed class UIChamberNodeContainer : Element
{
    public const float RowHeight = 196;
    const string NODE_BUTTON_POOLING_KEY = "UIChamberNodeButton", PATH_LINE_POOLING_KEY = "UIChamberPathLine";
    const float Between = 244, Sway = 24;

    readonly PoolingObject _poolingObject = new();
    readonly Element lines = new Element().Stretch();    // drawn behind the chambers
    readonly List<UIChamberNodeButton> _nodeButtons = [];

    public UIChamberNodeContainer() => Add(lines);

    public event Action<UIChamberNodeButton>? OnSubmitNode;
    public event Action<UIChamberNodeButton>? OnSelectNode;
    public event Action<UIChamberNodeButton>? OnPointerEnterNode;
    public event Action<UIChamberNodeButton>? OnPointerExitNode;

    public List<UIChamberNodeButton> NodeButtons => [.. _nodeButtons];

    public UIChamberNodeButton? GetButton(int index) => index >= 0 && index < _nodeButtons.Count ? _nodeButtons[index] : null;

    public void SetActiveChamberNodes(bool active)
    {
        foreach (var button in _nodeButtons) button.SetActiveInteraction(active);
    }

    public void CreateNodeButtons(IReadOnlyList<ChamberNode> nodes)
    {
        this.Across(Bottom, RowHeight, (nodes[0].Floor - 1) * RowHeight);
        foreach (var node in nodes)
        {
            var button = _poolingObject.GetPoolingObject(MakeButton, NODE_BUTTON_POOLING_KEY);
            Add(button.Pin(Centre, (node.IndexFromLeft - (nodes.Count - 1) / 2f) * Between + Jitter(node, 7), Jitter(node, 5)));
            button.SetNodeData(node);
            button.Visible = true;
            _nodeButtons.Add(button);
        }
    }

    public void CreateConnectionNextFloorNodes(UIChamberNodeContainer next)
    {
        foreach (var button in _nodeButtons)
        {
            foreach (var node in button.Node.GetOutAdjacentNode())
            {
                var target = next.GetButton(node.IndexFromLeft)!;
                var line = _poolingObject.GetPoolingObject(static () => new UIChamberPathLine(), PATH_LINE_POOLING_KEY);
                lines.Add(line);
                line.Connect(button.AnchoredPosition, target.AnchoredPosition + new Vector2(0, RowHeight), UIChamberNodeButton.Width * 0.52f);
                line.Visible = true;
                button.ConnectTo(target, line);
            }
        }
    }

    /// <summary>Returns all buttons and lines to the pool for the next map.</summary>
    public void ResetContainer()
    {
        foreach (var button in _nodeButtons) button.ResetNodeButton();
        _nodeButtons.Clear();
        Visible = false;
    }

    UIChamberNodeButton MakeButton()
    {
        var button = new UIChamberNodeButton();
        button.OnSubmitNode += b => OnSubmitNode?.Invoke(b);
        button.OnSelectNode += b => OnSelectNode?.Invoke(b);
        button.OnPointerEnterNode += b => OnPointerEnterNode?.Invoke(b);
        button.OnPointerExitNode += b => OnPointerExitNode?.Invoke(b);
        return button;
    }

    /// <summary>Returns a small fixed offset for a chamber, so that the map looks hand-drawn.</summary>
    static float Jitter(ChamberNode node, int salt) => MathF.Sin(node.Floor * 12.9f + node.IndexFromLeft * salt * 3.7f) * Sway;
}
