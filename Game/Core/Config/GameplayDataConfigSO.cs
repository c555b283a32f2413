using System.Text.Json.Serialization;

namespace Kelvara.Core;

/// <summary>A realm's settings for one difficulty: its scenes, run map, treasure enemy and floor configs.</summary>
public sealed record GameplayDataConfigSO : Asset
{
    /// <summary>The text id of the realm's name.</summary>
    [JsonPropertyName("mapName")] public string MapNameId { get; init; } = "";

    public required Ref<ChamberPathDataSO> PathData { get; init; }

    /// <summary>The scenes for Normal, Contest and Horde chambers. Every run starts in the first one.</summary>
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
    [JsonIgnore] public string MapName => Locales.Get(MapNameId);

    /// <summary>Returns the scene name at an index, or an empty string if the index is too large.</summary>
    public string GetNormalSceneName(int index) => index < NormalScenes.Count ? NormalScenes[index] : "";

    // ORDER: chamber types with several scenes use one random draw and the others none. A resumed run repeats it.
    public string GetSceneNameFromType(MapType type) => type switch
    {
        MapType.Prophet => ProphetScene,
        MapType.Blacksmith => BlacksmithScene,
        MapType.MiniBoss => MiniBossScene,
        MapType.Boss => BossScene,
        MapType.Endless => EndlessScene,
        _ => World.Current.Random.Pick(NormalScenes),
    };

    /// <summary>Picks a random floor config that matches the chamber type and floor. Logs an error and returns the fallback if none does.</summary>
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
