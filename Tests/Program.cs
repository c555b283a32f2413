namespace Kelvara.Tests;

/// <summary>What this assembly does when it is started as a program: <c>dotnet run --project Tests benchmark</c>.</summary>
static class Program
{
    static void Main(string[] args)
    {
        switch (args)
        {
            case ["write-preferences", var path]: WritePreferences(path); break;
            case ["fight", var path]: SafeFile.Write(path, Benchmarks.EngineBenchmark.Fight()); break;
            case ["play", var seconds, .. var options]: Environment.ExitCode = Core.WindowRun.Play(int.Parse(seconds), options) ? 0 : 1; break;
            case ["crowd"]: Benchmarks.CrowdBenchmark.Run(); break;
            case ["balance", var weapons, var seeds, var floors, .. var how]: Benchmarks.BalanceReport.Run(weapons.Split(','), int.Parse(seeds), int.Parse(floors), how is ["idle"]); break;
            case ["benchmark"]:
                Benchmarks.CrowdBenchmark.Run();
                Benchmarks.EngineBenchmark.Run();
                Benchmarks.ScreenBenchmark.Run();
                break;
        }
    }

    /// <summary>Writes for ever, until a test kills it.</summary>
    static void WritePreferences(string path)
    {
        var preferences = new Preferences(path);
        for (int round = preferences.GetInt("round") + 1; ; round++)
        {
            preferences.Set("round", round);
            for (int i = 0; i < 300; i++) preferences.Set($"setting {i}", round);
            preferences.Flush();
        }
    }
}
