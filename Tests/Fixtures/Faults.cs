namespace Kelvara.Tests;

/// <summary>Checks lists of faults, such as the errors in the log.</summary>
static class Faults
{
    /// <summary>Fails with all faults, one on each line. <c>Assert.Empty</c> prints only the first 50 letters of the first five.</summary>
    public static void AssertNone(IEnumerable<string> faults)
    {
        var lines = faults.Distinct().ToList();
        Assert.True(lines.Count == 0, string.Join('\n', lines.Select(static line => line.ReplaceLineEndings(" ")).Prepend("")));
    }
}
