using System.Collections.Concurrent;
using System.Diagnostics;
using System.Text.Json;
using Kelvara.Core;

namespace Kelvara.DevTools;

/// <summary>Plays many runs with the honest player and prints the <see cref="BalanceReport"/>. See Guides/balance.md.
/// The game keeps its state in static fields, so runs are played side by side in worker processes.</summary>
static class BalanceCommand
{
    public const string WorkerOption = "--balance-worker";

    /// <summary>The groups that are played when the command names none.</summary>
    const string AllGroups = "good-Normal,good-Hard,good-Hell,good-Ragnarok,novice-Normal,upgraded-Normal,upgraded-Hard,upgraded-Hell,upgraded-Ragnarok";

    /// <summary>Returns false when a run had a fault or is missing.</summary>
    public static bool Run(int runsPerGroup, int processes, string? groups)
    {
        var plans = new ConcurrentQueue<RunPlan>((groups ?? AllGroups).Split(',').SelectMany(group => Plan(group, runsPerGroup)));
        int planned = plans.Count;
        var workers = Enumerable.Range(0, processes).Select(_ => Task.Run(() => PlayInWorker(plans))).ToList();
        var results = workers.SelectMany(worker => worker.Result).OrderBy(result => result.Plan.Seed).ToList();
        new BalanceReport(results).Print();
        if (results.Count < planned) Terminal.Print($"{planned - results.Count} runs are missing: a worker process crashed.");
        return results.Count == planned && results.TrueForAll(result => result.Fault == null);
    }

    /// <summary>The worker's side: answers each plan on the input with a result on the output, one line of JSON each.</summary>
    public static void Work()
    {
        Locales.Load(Path.Combine(ContentFolder.Path, "texts"));
        while (Terminal.ReadLine() is { } line) Terminal.Print(JsonSerializer.Serialize(MeasuredRun.Play(JsonSerializer.Deserialize<RunPlan>(line)!)));
    }

    /// <summary>Plans the runs of a group, written PLAYER-DIFFICULTY with an
    /// optional :RUNS. They cover all characters, weapons and gods evenly.</summary>
    static IEnumerable<RunPlan> Plan(string group, int runs)
    {
        string[] words = group.Split('-', ':');
        if (words is not ["novice" or "good" or "upgraded" or "endless", _, ..] || !Enum.TryParse(words[1], out DifficultyLevel difficulty))
        {
            throw new ArgumentException($"'{group}' is no group. Write for example good-Normal, novice-Normal or upgraded-Hell:50.");
        }

        var characters = GameDataCenter.CharacterConfigDatabase.GetAll();
        var weapons = GameDataCenter.WeaponConfigDatabase.GetAll();
        var gods = GameDataCenter.GodsTrailsConfigDatabase.GetAll();
        for (int i = 0; i < (words.Length > 2 ? int.Parse(words[2]) : runs); i++)
        {
            // The gods move on by one in each round of characters, so that every pair comes up.
            int round = i / characters.Count;
            var god = gods[(i % characters.Count + round) % gods.Count];
            var loadout = new Loadout(characters[i % characters.Count].Id, weapons[i % weapons.Count].Id,
                god.Id, difficulty, HasUpgrades: words[0] is "upgraded" or "endless");
            yield return new(Seed: 100_000 * (int)difficulty + i + 1, loadout, IsNovice: words[0] == "novice", SeeksSmiths: i % 5 < 2,
                GoesOnEndlessly: words[0] == "endless");
        }
    }

    static List<RunResult> PlayInWorker(ConcurrentQueue<RunPlan> plans)
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!, WorkerOption) { RedirectStandardInput = true, RedirectStandardOutput = true };

        // PERF: a young generation of 64 MB and no collector thread of its own make the runs much cheaper.
        start.Environment["DOTNET_GCgen0size"] = "4000000";
        start.Environment["DOTNET_gcConcurrent"] = "0";
        using var worker = Process.Start(start)!;
        var results = new List<RunResult>();
        while (!worker.HasExited && plans.TryDequeue(out var plan))
        {
            worker.StandardInput.WriteLine(JsonSerializer.Serialize(plan));
            if (ReadResult(worker.StandardOutput) is { } result) results.Add(result);
        }

        worker.StandardInput.Close();
        worker.WaitForExit();
        return results;
    }

    /// <summary>Skips what the game logs. Null when the worker has ended.</summary>
    static RunResult? ReadResult(StreamReader output)
    {
        while (output.ReadLine() is { } line)
        {
            if (line.StartsWith("{\"Plan\"", StringComparison.Ordinal)) return JsonSerializer.Deserialize<RunResult>(line);
        }

        return null;
    }
}
