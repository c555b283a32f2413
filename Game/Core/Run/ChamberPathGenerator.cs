namespace Kelvara.Core;

/// <summary>Generates the random run map: floors of chambers, joined by connections that never cross and have no dead ends.</summary>
public sealed class ChamberPathGenerator
{
    /// <summary>Returns the floors from first to last, each with its chambers from left to right.</summary>
    public List<List<ChamberNode>> GeneratePath(ChamberPathDataSO? pathData)
    {
        // ORDER: each floor draws its chamber count, then their types, then their connections. A resumed run regenerates the map this way.
        var path = new List<List<ChamberNode>>();
        if (pathData == null)
        {
            Log.Error("There's no path data to generate.");
            return path;
        }

        if (pathData.FloorData is not { Count: > 0 })
        {
            Log.Error("There's no floor data to generate.");
            return path;
        }

        for (int depth = 0; depth < pathData.FloorData.Count; depth++)
        {
            path.Add(GenerateFloor(pathData.FloorData[depth], depth));
            if (depth > 0) Connect(path[depth - 1], path[depth]);
        }

        return path;
    }

    public MapType RandomChamberType(IReadOnlyList<ChamberRandomRate> rates)
    {
        if (rates.Count == 0)
        {
            Log.Error("There're no chamber random rates to random.");
            return MapType.Random;
        }

        int drawn = World.Current.Random.Range(1, rates.Sum(rate => rate.Weight) + 1), sum = 0;
        foreach (var rate in rates)
        {
            sum += rate.Weight;
            if (sum >= drawn) return rate.ChamberType;
        }

        Log.Error($"The random weight {drawn} doesn't match with any chamber type.");
        return MapType.Random;
    }

    List<ChamberNode> GenerateFloor(FloorGenerateData data, int depth)
    {
        int count = World.Current.Random.Range(data.MinNode, data.MaxNode + 1);
        var nodes = new List<ChamberNode>(count);
        for (int i = 0; i < count; i++) nodes.Add(new(RandomChamberType(data.ChamberRandomRates), i, depth));
        return nodes;
    }

    void Connect(List<ChamberNode> start, List<ChamberNode> end)
    {
        AddRelationBetweenTwoNode(start[0], end[0]);
        AddRelationBetweenTwoNode(start[^1], end[^1]);
        for (int i = 1; i < start.Count - 1; i++)
            TryCreateRelationWithoutCrossing(start, i, end, World.Current.Random.Range(0, end.Count), isInvert: false);
        for (int i = 1; i < end.Count - 1; i++)
            if (!end[i].IsHaveInAdjacentNode()) TryCreateRelationWithoutCrossing(start, World.Current.Random.Range(0, start.Count), end, i, isInvert: true);
    }

    public void AddRelationBetweenTwoNode(ChamberNode startNode, ChamberNode endNode)
    {
        if (!startNode.IsOutAdjacentNodeContain(endNode)) startNode.AddOutAdjacentNode(endNode);
        if (!endNode.IsInAdjacentNodeContain(startNode)) endNode.AddInAdjacentNode(startNode);
    }

    /// <summary>Adds a connection near the proposed one. To avoid a crossing it shifts the end node, or the start node with isInvert. Returns false
    /// if it cannot.</summary>
    public bool TryCreateRelationWithoutCrossing(List<ChamberNode> startFloorNodes, int startIndex,
        List<ChamberNode> endFloorNodes, int endIndex, bool isInvert)
    {
        while (true)
        {
            var start = startFloorNodes[startIndex];
            var end = endFloorNodes[endIndex];
            bool crossesLeft = startIndex > 0 && startFloorNodes[startIndex - 1].IsRelationCrossWith(start, end);
            bool crossesRight = startIndex < startFloorNodes.Count - 1 && startFloorNodes[startIndex + 1].IsRelationCrossWith(start, end);
            if (!crossesLeft && !crossesRight)
            {
                AddRelationBetweenTwoNode(start, end);
                return true;
            }

            int aside = crossesLeft ? 1 : -1;
            if (endIndex + aside < 0 || endIndex + aside >= endFloorNodes.Count) return false;
            if (isInvert) startIndex -= aside;
            else endIndex += aside;
        }
    }
}
