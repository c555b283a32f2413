using Kelvara.Persistence;

namespace Kelvara.Core;

/// <summary>One chamber on the run map, with its incoming and outgoing connections.</summary>
public sealed class ChamberNode(MapType type, int indexFromLeft, int depth) : IConvertibleDTO<ChamberNodeDTO>
{
    readonly List<ChamberNode> _inAdjacentNode = [];
    readonly List<ChamberNode> _outAdjacentNode = [];
    int _minOutAdjacentNodeIndex = int.MaxValue;
    int _maxOutAdjacentNodeIndex = int.MinValue;

    public MapType MapType { get; private set; } = type;
    public int IndexFromLeft { get; private set; } = indexFromLeft;

    /// <summary>The floor number, starting at 1.</summary>
    public int Floor => depth + 1;

    public List<ChamberNode> GetOutAdjacentNode() => [.. _outAdjacentNode];
    public bool IsOutAdjacentNodeContain(ChamberNode node) => _outAdjacentNode.Contains(node);
    public bool IsInAdjacentNodeContain(ChamberNode node) => _inAdjacentNode.Contains(node);
    public bool IsHaveInAdjacentNode() => _inAdjacentNode.Count > 0;

    /// <summary>Adds an incoming connection. A blacksmith that follows another blacksmith becomes a normal chamber.</summary>
    public void AddInAdjacentNode(ChamberNode node)
    {
        if (node.MapType == MapType.Blacksmith && MapType == MapType.Blacksmith) MapType = MapType.Normal;
        _inAdjacentNode.Add(node);
    }

    public void AddOutAdjacentNode(ChamberNode node)
    {
        _outAdjacentNode.Add(node);
        _minOutAdjacentNodeIndex = Math.Min(_minOutAdjacentNodeIndex, node.IndexFromLeft);
        _maxOutAdjacentNodeIndex = Math.Max(_maxOutAdjacentNodeIndex, node.IndexFromLeft);
    }

    /// <summary>Returns true if one of this node's outgoing connections would cross
    /// a new one from startNode, which is on the same floor, to endNode.</summary>
    public bool IsRelationCrossWith(ChamberNode startNode, ChamberNode endNode)
    {
        if (_outAdjacentNode.Count == 0) return false;
        if (IndexFromLeft > startNode.IndexFromLeft) return _minOutAdjacentNodeIndex < endNode.IndexFromLeft;
        return IndexFromLeft < startNode.IndexFromLeft && _maxOutAdjacentNodeIndex > endNode.IndexFromLeft;
    }

    // ---- saving: neighbours are stored one level deep ----

    public ChamberNodeDTO ToDTO() => new()
    {
        MapType = MapType,
        Depth = depth,
        IndexFromLeft = IndexFromLeft,
        InAdjacentNode = CovertToChamberNodeDTOList(_inAdjacentNode),
        OutAdjacentNode = CovertToChamberNodeDTOList(_outAdjacentNode),
    };

    public static List<ChamberNodeDTO> CovertToChamberNodeDTOList(List<ChamberNode> list) =>
        list.ConvertAll(node => new ChamberNodeDTO { MapType = node.MapType, Depth = node.Floor - 1, IndexFromLeft = node.IndexFromLeft });

    public void FromDTO(ChamberNodeDTO dto)
    {
        MapType = dto.MapType;
        IndexFromLeft = dto.IndexFromLeft;
        depth = dto.Depth;
        _inAdjacentNode.Clear();
        _outAdjacentNode.Clear();
        _minOutAdjacentNodeIndex = int.MaxValue;
        _maxOutAdjacentNodeIndex = int.MinValue;
        foreach (var node in dto.InAdjacentNode) AddInAdjacentNode(new(node.MapType, node.IndexFromLeft, node.Depth));
        foreach (var node in dto.OutAdjacentNode) AddOutAdjacentNode(new(node.MapType, node.IndexFromLeft, node.Depth));
    }
}
