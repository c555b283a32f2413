using Kelvara.Tests.Enemies;

namespace Kelvara.Tests.Benchmarks;

/// <summary>How fast a real fight runs without a picture: a hundred enemies that chase, strike, are hit and die.</summary>
sealed class CrowdBenchmark : Arena
{
    public static void Run()
    {
        using var arena = new CrowdBenchmark();
        arena.Fight(30);    // until the compiler is done and the chamber is full
        foreach (int rate in (int[])[60, 30]) Measure(arena, rate);
    }

    static void Measure(CrowdBenchmark arena, int rate)
    {
        const int Seconds = 300;
        var cpu = Environment.CpuUsage.TotalTime;
        long bytes = GC.GetAllocatedBytesForCurrentThread();
        arena.Fight(Seconds, frame: 1f / rate);
        double used = (Environment.CpuUsage.TotalTime - cpu).TotalSeconds;
        Terminal.Print($"{arena.Spawner.CountEnemyActive} enemies in a fight at {rate} frames: {Seconds / used:0} game seconds a second, {(GC.GetAllocatedBytesForCurrentThread() - bytes) / Seconds / rate} bytes a frame");
    }
}
