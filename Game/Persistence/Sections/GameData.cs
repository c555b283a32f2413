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

    // These are null until SaveLoadSystem.ValidateGameData fills them in, which happens before any other code sees the document.
    public GeneralData GeneralData = null!;
    public CurrencyData CurrencyData = null!;
    public UnlockedContentData UnlockedContentData = null!;
    public UpgradedPermaStatData UpgradedPermaStatData = null!;
    public RunProgression RunProgressionData = null!;
    public AllTimeProgressionData AllTimeProgressionData = null!;

    /// <summary>True if the file contained a saved run that could not be read.</summary>
    [NotStored] public bool HasLostRun;

    public bool HasOwnName() => !string.IsNullOrEmpty(PlayerName) && PlayerName != DefaultPlayerName;

    public string? GetNationalFlag() => string.IsNullOrEmpty(NationalFlag) ? null : NationalFlag;
}
