using Kelvara.Core;
using Kelvara.Desktop;

namespace Kelvara.DevTools;

/// <summary>Plays a Hard run up to its late floors and measures every frame of their fights: rules, effects, HUD and drawing.</summary>
static class LateFightBenchmark
{
    const int FirstFloor = 10;
    const float LongestRun = 3600, SettlingSeconds = 1, SlowFrameMilliseconds = 8;

    /// <summary>The earlier floors are drawn now and then, so that their code is compiled as it would be for a player.</summary>
    const int WarmUpStride = 8;

    /// <summary>In percent, as cursed items give it: the chamber fills up however well the script's build kills.</summary>
    const float MoreEnemies = 100, MoreEnemyHealth = 200;

    readonly record struct Sample(double Rules, double Drawing, long Bytes, long Triangles, int DrawCalls, int Enemies)
    {
        public double Milliseconds => Rules + Drawing;
    }

    public static void Run(GlDevice device, Presenter presenter, RunOptions options)
    {
        using var run = new DrawnRun(presenter, options, isHonest: false);
        var samples = new List<Sample>(capacity: 20_000);
        string chamber = "";
        float fought = 0;
        bool isCrowded = false;
        for (int frame = 0; frame * DrawnRun.Frame < LongestRun && !DrawnRun.IsOver; frame++)
        {
            run.Act();
            if (DrawnRun.Floor < FirstFloor)
            {
                run.Step();
                if (frame % WarmUpStride == 0) run.Draw();
                continue;
            }

            if (!isCrowded) FillChambers();
            isCrowded = true;
            var sample = Measure(run, device, presenter);
            if (DrawnRun.Fight is { } fight)
            {
                if (fought == 0) chamber = $"Floor {DrawnRun.Floor}, {fight.MapType}";
                fought += DrawnRun.Frame;
                if (fought > SettlingSeconds) samples.Add(sample);
            }
            else if (samples.Count > 0)
            {
                Print(chamber, samples);
                samples.Clear();
                fought = 0;
            }
        }

        if (samples.Count > 0) Print(chamber, samples);
        if (chamber == "") Log.Error($"[LateFightBenchmark] The run ended before floor {FirstFloor}.");
    }

    static void FillChambers()
    {
        DrawnRun.Give(CharacterStatType.ENEMY_AMOUNT, MoreEnemies);
        DrawnRun.Give(CharacterStatType.ENEMY_HEALTH, MoreEnemyHealth);
    }

    static Sample Measure(DrawnRun run, GlDevice device, Presenter presenter)
    {
        long bytes = GC.GetAllocatedBytesForCurrentThread();
        double start = ProcessorClock.Milliseconds;
        run.Step();
        double stepped = ProcessorClock.Milliseconds;
        run.Draw();
        return new(
            Rules: stepped - start,
            Drawing: ProcessorClock.Milliseconds - stepped,
            Bytes: GC.GetAllocatedBytesForCurrentThread() - bytes,
            presenter.Renderer.Triangles,
            device.DrawCalls,
            Enemies: DrawnRun.Fight?.EnemySpawner?.CountEnemyActive ?? 0);
    }

    static void Print(string chamber, List<Sample> samples)
    {
        Terminal.Print($"{chamber}: {samples.Count} frames, up to {samples.Max(s => s.Enemies)} enemies");
        Terminal.Print($"  thousand triangles  {Describe(s => s.Triangles / 1000.0)}");
        Terminal.Print($"  draw calls          {Describe(s => s.DrawCalls)}");
        Terminal.Print($"  bytes allocated     {Describe(s => s.Bytes)}");
        Terminal.Print($"  rules, ms           {Describe(s => s.Rules)}");
        Terminal.Print($"  drawing, ms         {Describe(s => s.Drawing)}");
        Terminal.Print($"  whole frame, ms     {Describe(s => s.Milliseconds)}");
        Terminal.Print($"  frames over {SlowFrameMilliseconds} ms: {samples.Count(s => s.Milliseconds > SlowFrameMilliseconds)}");

        string Describe(Func<Sample, double> value)
        {
            double[] sorted = [.. samples.Select(value).Order()];
            return $"mean {sorted.Average(),8:0.#}   median {sorted[sorted.Length / 2],8:0.#}   most {sorted[^1],8:0.#}";
        }
    }
}
