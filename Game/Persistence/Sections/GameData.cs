namespace Kelvara.Persistence;

/// <summary>All progress of one save slot. Field names are keys of the save file: renaming one loses its value.</summary>
public sealed class GameData(string saveName)
{
    public const string DefaultPlayerName = "Unknown Viking";

    public static string ProgramVersion { get; } = typeof(GameData).Assembly.GetName().Version!.ToString(3);

    public string Version = ProgramVersion;
    public string SaveName = saveName;
    public long SaveCounter;
    public long LastSavedUtcTicks;
    public string PlayerUid = SaveIds.New();
    public string PlayerName = DefaultPlayerName;
    public string LastServerPlayerName = DefaultPlayerName;
    public string? NationalFlag;
    public string? LastServerNationalFlag;
    public long LastNameChangeUtcTicks;

    // Missing until the save system has repaired the document, which it does before anybody sees it.
    public GeneralData GeneralData = null!;
    public CurrencyData CurrencyData = null!;
    public UnlockedContentData UnlockedContentData = null!;
    public UpgradedPermaStatData UpgradedPermaStatData = null!;
    public RunProgression RunProgressionData = null!;
    public AllTimeProgressionData AllTimeProgressionData = null!;

    /// <summary>The file held a run that could not be read.</summary>
    [NotStored] public bool HasLostRun;

    public bool HasOwnName() => !string.IsNullOrEmpty(PlayerName) && PlayerName != DefaultPlayerName;

    public string? GetNationalFlag() => string.IsNullOrEmpty(NationalFlag) ? null : NationalFlag;
}
