namespace Kelvara.Tests;

/// <summary>The entry point for tests that start a second process.</summary>
static class Program
{
    static void Main(string[] args)
    {
        switch (args)
        {
            case ["write-preferences", var path]: WritePreferences(path); break;
            case ["stay-online", var folder]: RankedGame.StayOnline(folder); break;
            case ["fight", var path]: SafeFile.Write(path, EngineBenchmark.Fight()); break;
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
