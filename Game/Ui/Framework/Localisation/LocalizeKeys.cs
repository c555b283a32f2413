namespace Kelvara.Ui;

/// <summary>Lists of text ids from which the screens pick one at random.</summary>
public static class LocalizeKeys
{
    public static readonly IReadOnlyList<string> General_LoadingDescriptions = Number("general.loadingScene_", 15);
    public static readonly IReadOnlyList<string> General_ResultVictorys = Number("general.resultOnVictory_", 5);
    public static readonly IReadOnlyList<string> General_ResultLoses = Number("general.resultOnLose_", 5);

    static string[] Number(string id, int count) => [.. Enumerable.Range(1, count).Select(i => $"{id}{i:00}")];
}
