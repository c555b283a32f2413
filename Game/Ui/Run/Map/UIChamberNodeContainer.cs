using Kelvara.Core;
using Kelvara.Engine.Ui;

namespace Kelvara.Ui;

/// <summary>One floor of the run map.</summary>
public sealed class UIChamberNodeContainer : Element
{
    public const float RowHeight = 196;
    const float Between = 244, Sway = 24;

    readonly List<UIChamberNodeButton> _nodeButtons = [];

    public UIChamberNodeContainer(IReadOnlyList<ChamberNode> nodes)
    {
        this.Across(Bottom, RowHeight, (nodes[0].Floor - 1) * RowHeight);
        foreach (var node in nodes)
        {
            var button = new UIChamberNodeButton(node).Pin(Centre, (node.IndexFromLeft - (nodes.Count - 1) / 2f) * Between + Drift(node, 7), Drift(node, 5));
            _nodeButtons.Add(button);
            Add(button);
        }
    }

    public List<UIChamberNodeButton> NodeButtons => [.. _nodeButtons];

    public UIChamberNodeButton? GetButton(int index) => index >= 0 && index < _nodeButtons.Count ? _nodeButtons[index] : null;

    public void SetActiveChamberNodes(bool active)
    {
        foreach (var button in _nodeButtons) button.SetActiveInteraction(active);
    }

    /// <summary>Where a chamber lies in the content of the map, whose width is given.</summary>
    public static Vector2 PlaceOf(UIChamberNodeButton button, float width) =>
        new(width / 2 + button.AnchoredPosition.X, (button.Node.Floor - 0.5f) * RowHeight + button.AnchoredPosition.Y);

    /// <summary>A little off the line, always the same: a map drawn by hand.</summary>
    static float Drift(ChamberNode node, int salt) => MathF.Sin(node.Floor * 12.9f + node.IndexFromLeft * salt * 3.7f) * Sway;
}
