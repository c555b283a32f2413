using System.Text.Json.Serialization;

namespace Kelvara.Core;

/// <summary>The layout of a realm's run map, floor by floor.</summary>
public sealed record ChamberPathDataSO : Asset
{
    public required IReadOnlyList<FloorGenerateData> FloorData { get; init; }

    [JsonIgnore] public int MaxFloor => FloorData.Count;
}

/// <summary>How many chambers a floor offers, and of which kinds.</summary>
public sealed record FloorGenerateData
{
    public const int MAX_NODE = 4;

    [Between(1, MAX_NODE)] public int MinNode { get; init; } = 1;
    [Between(1, MAX_NODE)] public int MaxNode { get; init; } = 1;
    public required IReadOnlyList<ChamberRandomRate> ChamberRandomRates { get; init; }
}

public sealed record ChamberRandomRate
{
    public const int MAX_WEIGHT = 100;

    public MapType ChamberType { get; init; }
    [Between(0, MAX_WEIGHT)] public int Weight { get; init; }
}
