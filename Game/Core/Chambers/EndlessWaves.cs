namespace Kelvara.Core;

/// <summary>Counts the waves of an endless chamber and decides when the next group of strong enemies spawns.</summary>
sealed class EndlessWaves
{
    int cachedDifficultyTime;    // The second at which the wave number last increased.
    int cachedEndlessTime;    // The last second that was processed.
    int endlessSpawnDelay;    // Seconds since the last strong group spawned.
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

    /// <summary>Advances the wave counter and returns the enemy group to spawn now, or null. Each second of chamber time is processed once.</summary>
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
