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

    /// <summary>The random weight of each chamber type.</summary>
    public required IReadOnlyDictionary<MapType, int> Chambers { get; init; }

    // ORDER: keeps the order of the data file, because the run map's random picks depend on it.
    [JsonIgnore] public IReadOnlyList<ChamberRandomRate> ChamberRandomRates => field ??= [.. Chambers.Select(c => new ChamberRandomRate(c.Key, c.Value))];
}

/// <summary>The random weight of one chamber type on a floor of the run map.</summary>
public readonly record struct ChamberRandomRate(MapType ChamberType, int Weight)
{
    public const int MAX_WEIGHT = 100;

    public int Weight { get; } = Math.Min(Weight, MAX_WEIGHT);
}
