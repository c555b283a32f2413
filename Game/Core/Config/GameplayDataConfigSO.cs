using System.Text.Json.Serialization;
using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>The realm as one difficulty plays it: scenes, run map, treasure creature, and the recipe of each combat chamber.</summary>
public sealed record GameplayDataConfigSO : Asset
{
    /// <summary>The text id of the realm's name.</summary>
    [JsonPropertyName("mapName")] public string MapNameId { get; init; } = "";

    public required Ref<ChamberPathDataSO> PathData { get; init; }

    /// <summary>For Normal, Contest and Horde chambers. The first one opens every run.</summary>
    public required IReadOnlyList<string> NormalScenes { get; init; }

    public string BossScene { get; init; } = "";
    public string MiniBossScene { get; init; } = "";
    public string ProphetScene { get; init; } = "";
    public string BlacksmithScene { get; init; } = "";
    public string EndlessScene { get; init; } = "";

    /// <summary>Ids of the items with which every run starts.</summary>
    [JsonPropertyName("bonusItems")] public IReadOnlyList<string> BonusItemIds { get; init; } = [];

    public Ref<PresetEnemyConfigSO>? TreasureBoxPreset { get; init; }
    public float TreasureBoxSpawnDelay { get; init; } = 5;
    [Between(0, 100)] public float TreasureBoxSpawnChance { get; init; } = 10;
    public IReadOnlyList<MapType> TreasureBoxSpawnOnMap { get; init; } = [];
    public required Ref<FloorConfigSetSO> FloorConfigs { get; init; }

    [JsonIgnore] public BaseFloorConfig FallbackFloorConfig => FloorConfigs.Value.Fallback;
    [JsonIgnore] public IReadOnlyList<BaseFloorConfig> BaseFloorConfigs => FloorConfigs.Value.Configs;
    [JsonIgnore] public List<string> BonusItems => [.. BonusItemIds];
    [JsonIgnore] public string MapName => LocalizeManager.Get(MapNameId);

    /// <summary>Empty for an index that the list does not reach.</summary>
    public string GetNormalSceneName(int index) => index < NormalScenes.Count ? NormalScenes[index] : "";

    // ORDER: one draw for kinds with several scenes, none for the others. A resumed run repeats it.
    public string GetSceneNameFromType(MapType type) => type switch
    {
        MapType.Prophet => ProphetScene,
        MapType.Blacksmith => BlacksmithScene,
        MapType.MiniBoss => MiniBossScene,
        MapType.Boss => BossScene,
        MapType.Endless => EndlessScene,
        _ => World.Current.Random.Pick(NormalScenes),
    };

    /// <summary>The recipe for a chamber of this kind on this floor, one of several at random.</summary>
    public BaseFloorConfig SelectFloorConfig(MapType type, int floor)
    {
        var fitting = GetFloorConfigs(type, floor);
        if (fitting.Count > 0) return World.Current.Random.Pick(fitting);

        Log.Error($"Cannot find floor config for {type} type. Return fallback floor config.");
        return FallbackFloorConfig;
    }

    internal List<BaseFloorConfig> GetFloorConfigs(MapType type, int floor) => [.. BaseFloorConfigs.Where(config => type switch
    {
        MapType.Contest => config is ContestFloorConfig,
        MapType.MiniBoss => config is MiniBossFloorConfig,
        MapType.Boss => config is BossFloorConfig,
        MapType.Endless => config is EndlessFloorConfig,
        _ => config.Floor == floor,
    })];
}
