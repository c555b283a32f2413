using Kelvara.Core;

namespace Kelvara.DevTools;

/// <summary>Lets many random players play and prints what went wrong. A single player also prints every press.</summary>
static class RandomPlayReport
{
    /// <summary>True when nobody met a fault.</summary>
    public static bool Run(int firstSeed, int players, int minutes)
    {
        GameDataCenter.Load();
        int failed = 0;
        for (int seed = firstSeed; seed < firstSeed + players; seed++)
        {
            var player = new RandomPlayer(seed) { Trace = players == 1 ? Terminal.Print : null };
            player.Play(minutes * 60);
            Terminal.Print($"Player {seed}: {player.FinishedRuns} runs finished, deepest floor {player.DeepestFloor}, {player.Faults.Count} faults");
            foreach (string fault in player.Faults) Terminal.Print(fault);
            if (player.Faults.Count > 0) failed++;
        }

        Terminal.Print($"{failed} of {players} players met a fault.");
        return failed == 0;
    }
}
