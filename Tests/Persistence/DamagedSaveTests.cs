namespace Kelvara.Tests.Persistence;

/// <summary>What the player meets after starting the game with one damaged field. <c>./play --damaged-saves</c> tries every field.</summary>
public sealed class DamagedSaveTests
{
    const string Continued = DamagedSaveReport.Continued, Missing = DamagedSaveReport.Missing;
    const string SetAside = "general.msg_saveSetAside", RunDropped = "general.msg_saveRunDropped", RunRefused = "general.msg_runBroken";

    static readonly Lazy<string> save = new(() => DamagedSaveReport.MakeSave(isOnMap: true));

    [Theory]
    [InlineData("/AllTimeProgressionData/WinCharacterIds/DFC000", "null", Continued)]
    [InlineData("/AllTimeProgressionData/HighestStats/NEW_STAT", "1.0", Continued)]
    [InlineData("/CurrencyData", "7", SetAside)]
    [InlineData("/RunProgressionData/CurrentFloor", "null", RunDropped)]
    [InlineData("/RunProgressionData/InGameActions/1", "null", RunDropped)]
    [InlineData("/RunProgressionData/CurrentFloor", "7", RunRefused)]
    [InlineData("/RunProgressionData/SelectedChamber/2/IndexFromLeft", "7", RunRefused)]
    [InlineData("/RunProgressionData/PlayerData/SelectedLoadoutData/characterId", Missing, RunRefused)]
    [InlineData("/RunProgressionData/PlayerData/NorseCoin", "\"NaN\"", RunRefused)]
    public void The_run_goes_on_or_the_player_is_told_why_not(string path, string damage, string outcome) =>
        Assert.Equal(outcome, DamagedSaveReport.Play(DamagedSaveReport.Damage(save.Value, path, damage)));
}
