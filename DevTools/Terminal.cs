namespace Kelvara.DevTools;

/// <summary>Prints the reports of the developer commands.</summary>
static class Terminal
{
#pragma warning disable RS0030 // A report is output, not a log entry.
    public static void Print(string line) => Console.WriteLine(line);
    public static string? ReadLine() => Console.ReadLine();
#pragma warning restore RS0030
}
