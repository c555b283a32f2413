namespace Kelvara.Core;

/// <summary>Counts the waves of an endless chamber and knows when the next strong group is due.</summary>
sealed class EndlessWaves
{
    int cachedDifficultyTime;    // the second at which the wave last rose
    int cachedEndlessTime;       // the last second that was looked at
    int endlessSpawnDelay;       // seconds since the last strong group
    int endlessPresetIndex;

    public int Wave { get; private set; }

    public void Reset()
    {
        cachedDifficultyTime = 0;
        cachedEndlessTime = 0;
        endlessSpawnDelay = 0;
        endlessPresetIndex = 0;
        Wave = 0;
    }

    /// <summary>The group that comes now, if any. Looks once for each second of the chamber.</summary>
    public PresetEnemyConfigSO? Step(EndlessFloorConfig config, float time)
    {
        int second = Maths.WholePart(time);
        if (second < 1) return null;
        if (second != cachedDifficultyTime && second % config.WaveDuration == 0)
        {
            cachedDifficultyTime = second;
            Wave++;
        }

        if (second == cachedEndlessTime) return null;
        cachedEndlessTime = second;
        endlessSpawnDelay++;
        if (!config.GetEndlessPresetByIndex(endlessPresetIndex, endlessSpawnDelay, out var preset)) return null;
        endlessSpawnDelay = 0;
        endlessPresetIndex++;
        return preset;
    }
}
