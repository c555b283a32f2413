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

/// <summary>The floor configs of all combat chambers in a realm.</summary>
public sealed record FloorConfigSetSO : Asset
{
    /// <summary>The config used when no other one matches the chamber.</summary>
    public required BaseFloorConfig Fallback { get; init; }
    public required IReadOnlyList<BaseFloorConfig> Configs { get; init; }
}

/// <summary>The settings of a combat chamber: its duration, spawn interval and enemy waves.</summary>
public abstract record BaseFloorConfig
{
    /// <summary>The floor number, starting at 1, or -1 for none. Special chamber types are matched by type and ignore it.</summary>
    public int Floor { get; init; }

    /// <summary>The duration in seconds. With -1 the timer counts up and never ends.</summary>
    public float FloorTime { get; init; }

    [Between(0.1, 600)] public float SpawnTime { get; init; } = 5;
    public MapSpawnType MapSpawnType { get; init; }
    public IReadOnlyList<Ref<PresetEnemyConfigSO>> PresetEnemies { get; init; } = [];

    /// <summary>Picks a random wave for the next spawn, or returns null if there are none.</summary>
    public virtual PresetEnemyConfigSO? GetPreset() => Pick(PresetEnemies);

    /// <summary>Returns every wave that can spawn, so that its enemies can be preloaded.</summary>
    public virtual IReadOnlyList<Ref<PresetEnemyConfigSO>> GetAllPreset() => PresetEnemies;

    protected static PresetEnemyConfigSO? Pick(IReadOnlyList<Ref<PresetEnemyConfigSO>> waves) =>
        waves.Count == 0 ? null : World.Current.Random.Pick(waves).Value;
}

public sealed record NormalFloorConfig : BaseFloorConfig;

/// <summary>The config of a contest chamber: timed elite enemies alongside ordinary waves.</summary>
public sealed record ContestFloorConfig : BaseFloorConfig
{
    public IReadOnlyList<ContestPresetData> EliteContestPresetData { get; init; } = [];
    public IReadOnlyList<ContestPresetData> NormalContestPresetData { get; init; } = [];

    public override PresetEnemyConfigSO? GetPreset() => PickForFloor(NormalContestPresetData);
    public PresetEnemyConfigSO? GetContestPreset() => PickForFloor(EliteContestPresetData);

    public override IReadOnlyList<Ref<PresetEnemyConfigSO>> GetAllPreset() =>
        [.. PresetEnemies, .. NormalContestPresetData.Concat(EliteContestPresetData).SelectMany(entry => entry.PresetEnemies)];

    // ORDER: one random draw picks the entry and one picks its wave. A resumed chamber repeats both.
    static PresetEnemyConfigSO? PickForFloor(IReadOnlyList<ContestPresetData> entries)
    {
        int floor = GameCore.CurrentFloor;
        var fitting = entries.Where(e => e.FirstFloor <= floor && floor <= e.LastFloor).ToList();
        return fitting.Count == 0 ? null : Pick(World.Current.Random.Pick(fitting).PresetEnemies);
    }
}

/// <summary>The contest waves for a range of floors, both ends inclusive.</summary>
public sealed record ContestPresetData(int FirstFloor, int LastFloor, IReadOnlyList<Ref<PresetEnemyConfigSO>> PresetEnemies);

/// <summary>The base config of boss and mini-boss chambers. The boss spawns once
/// from PresetEnemies, and ordinary waves come from NormalPresetEnemies.</summary>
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

/// <summary>The config of an endless chamber: ordinary waves plus a repeating cycle of stronger groups with set delays.</summary>
public sealed record EndlessFloorConfig : BaseFloorConfig
{
    public IReadOnlyList<EndlessPresetData> EndlessPresets { get; init; } = [];
    public float WaveDuration { get; init; } = 10;

    public override IReadOnlyList<Ref<PresetEnemyConfigSO>> GetAllPreset() => [.. PresetEnemies, .. EndlessPresets.SelectMany(entry => entry.EnemyPresets)];

    /// <summary>Returns true and picks a wave if the cycle's entry at this index is due
    /// after exactly <paramref name="spawnDelay"/> seconds.</summary>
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

/// <summary>A strong group of an endless chamber, which spawns Delay seconds after the previous one.</summary>
public sealed record EndlessPresetData(IReadOnlyList<Ref<PresetEnemyConfigSO>> EnemyPresets, int Delay);
