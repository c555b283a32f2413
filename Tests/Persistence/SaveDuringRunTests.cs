using Kelvara.Core;
using Kelvara.Persistence;

namespace Kelvara.Tests.Persistence;

public class SaveDuringRunTests : TestWorld
{
    [Theory]
    [InlineData(GameMode.Casual)]
    [InlineData(GameMode.Rank)]
    public void No_other_document_takes_over_before_the_run_is_left(GameMode mode)
    {
        var saves = Core.SaveLoadSystem;
        Core.CurrentGameMode = mode;
        var running = saves.GetCurrentGameData();
        saves.BindToAccount("a1", accountHasCloudSave: false);
        saves.LoadGameFromJson("""{ "PlayerName": "Cloud" }""");
        World.Step(0.02f);
        Assert.Equal((running, SaveLoadSystem.DefaultSaveName), (saves.GetCurrentGameData(), saves.SaveName));

        Core.CurrentGameState = GameState.None;
        Core.CurrentGameMode = GameMode.None;
        World.Step(0.02f);
        Assert.Equal(("Cloud", "PlayerSave_a1"), (saves.GetCurrentGameData().PlayerName, saves.SaveName));
    }

    [Fact]
    public void A_ranked_run_stays_out_of_the_document()
    {
        Core.SaveLoadSystem.TempRunProgression!.CurrentFloor = 5;
        Core.CurrentGameMode = GameMode.Rank;
        Core.SaveLoadSystem.SaveGame(true);
        Assert.Equal(0, Core.SaveLoadSystem.GetCurrentGameData().RunProgressionData.CurrentFloor);
    }
}
