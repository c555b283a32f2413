namespace Kelvara.Core;

/// <summary>How a floor places its regular enemies.</summary>
[Flags]
public enum MapSpawnType
{
    NONE = 0,
    GROUP = 1,
    FAR_FROM_PLAYER = 2,
    FULL_AREA_RANDOM = 4,
    RANDOM_ENEMY = 8,
}

/// <summary>The recipes of a realm's combat chambers.</summary>
public sealed record FloorConfigSetSO : Asset
{
    /// <summary>For a chamber that no other recipe fits.</summary>
    public required BaseFloorConfig Fallback { get; init; }
    public required IReadOnlyList<BaseFloorConfig> Configs { get; init; }
}

/// <summary>The recipe of a combat chamber: how long it lasts, how often enemies come, and in which waves.</summary>
public abstract record BaseFloorConfig
{
    /// <summary>From 1. Only chambers that are no special kind go by it; -1 serves none of them.</summary>
    public int Floor { get; init; }

    /// <summary>In seconds; -1 counts up without an end.</summary>
    public float FloorTime { get; init; }

    [Between(0.1, 600)] public float SpawnTime { get; init; } = 5;
    public MapSpawnType MapSpawnType { get; init; }
    public IReadOnlyList<Ref<PresetEnemyConfigSO>> PresetEnemies { get; init; } = [];

    /// <summary>A wave for the next spawning step; null when there is none.</summary>
    public virtual PresetEnemyConfigSO? GetPreset() => Pick(PresetEnemies);

    /// <summary>Every wave that may come, to prepare its enemies.</summary>
    public virtual IReadOnlyList<Ref<PresetEnemyConfigSO>> GetAllPreset() => PresetEnemies;

    protected static PresetEnemyConfigSO? Pick(IReadOnlyList<Ref<PresetEnemyConfigSO>> waves) =>
        waves.Count == 0 ? null : World.Current.Random.Pick(waves).Value;
}

public sealed record NormalFloorConfig : BaseFloorConfig;

/// <summary>Elites against the clock, beside ordinary waves.</summary>
public sealed record ContestFloorConfig : BaseFloorConfig
{
    public IReadOnlyList<ContestPresetData> EliteContestPresetData { get; init; } = [];
    public IReadOnlyList<ContestPresetData> NormalContestPresetData { get; init; } = [];

    public override PresetEnemyConfigSO? GetPreset() => PickForFloor(NormalContestPresetData);
    public PresetEnemyConfigSO? GetContestPreset() => PickForFloor(EliteContestPresetData);

    public override IReadOnlyList<Ref<PresetEnemyConfigSO>> GetAllPreset() =>
        [.. PresetEnemies, .. NormalContestPresetData.Concat(EliteContestPresetData).SelectMany(entry => entry.PresetEnemies)];

    // ORDER: one draw for the entry, one for its wave. A resumed chamber repeats them.
    static PresetEnemyConfigSO? PickForFloor(IReadOnlyList<ContestPresetData> entries)
    {
        int floor = GameCore.CurrentFloor;
        var fitting = entries.Where(e => e.FirstFloor <= floor && floor <= e.LastFloor).ToList();
        return fitting.Count == 0 ? null : Pick(World.Current.Random.Pick(fitting).PresetEnemies);
    }
}

/// <summary>Waves of a contest for some floors, both ends included.</summary>
public sealed record ContestPresetData(int FirstFloor, int LastFloor, IReadOnlyList<Ref<PresetEnemyConfigSO>> PresetEnemies);

/// <summary>A boss of some kind comes once, from the first list; ordinary waves accompany it.</summary>
public abstract record BossKindFloorConfig : BaseFloorConfig
{
    public IReadOnlyList<Ref<PresetEnemyConfigSO>> NormalPresetEnemies { get; init; } = [];

    public override PresetEnemyConfigSO? GetPreset() => Pick(NormalPresetEnemies);
    public override IReadOnlyList<Ref<PresetEnemyConfigSO>> GetAllPreset() => [.. PresetEnemies, .. NormalPresetEnemies];
}

public sealed record MiniBossFloorConfig : BossKindFloorConfig
{
    public PresetEnemyConfigSO? GetMiniBossPreset() => Pick(PresetEnemies);
}

public sealed record BossFloorConfig : BossKindFloorConfig
{
    public PresetEnemyConfigSO? GetBossPreset() => Pick(PresetEnemies);
}

/// <summary>Ordinary waves, and stronger ones after set delays, round and round.</summary>
public sealed record EndlessFloorConfig : BaseFloorConfig
{
    public IReadOnlyList<EndlessPresetData> EndlessPresets { get; init; } = [];
    public float WaveDuration { get; init; } = 10;

    public override IReadOnlyList<Ref<PresetEnemyConfigSO>> GetAllPreset() => [.. PresetEnemies, .. EndlessPresets.SelectMany(entry => entry.EnemyPresets)];

    /// <summary>True when the wave at this place of the round is due after so many seconds.</summary>
    public bool GetEndlessPresetByIndex(int presetIndex, int spawnDelay, out PresetEnemyConfigSO? preset)
    {
        preset = null;
        if (EndlessPresets.Count == 0) return false;
        var entry = EndlessPresets[presetIndex % EndlessPresets.Count];
        if (entry.Delay != spawnDelay) return false;
        preset = Pick(entry.EnemyPresets);
        return true;
    }
}

/// <summary>A wave of an endless chamber, so many seconds after the one before.</summary>
public sealed record EndlessPresetData(IReadOnlyList<Ref<PresetEnemyConfigSO>> EnemyPresets, int Delay);
