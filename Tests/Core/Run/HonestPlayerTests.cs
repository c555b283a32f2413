namespace Kelvara.Tests.Core;

/// <summary>The player that the balance is measured with has to keep up with the game's screens and controls.</summary>
public sealed class HonestPlayerTests
{
    [Fact]
    public void It_fights_shops_and_reaches_a_result_without_gifts()
    {
        var result = MeasuredRun.Play(new(Seed: 1, new Loadout(), IsNovice: false, SeeksSmiths: true, GoesOnEndlessly: false));

        Assert.Null(result.Fault);
        Assert.True(result.Floor >= 4, $"It died on floor {result.Floor}.");
        Assert.True(result.Fights[^1].Augments > 0);
        Assert.True(result.Fertilizer > 0);
    }
}
