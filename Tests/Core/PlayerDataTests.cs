/*
 * Checks how gained experience turns into levels: 110 pays for three of them, 25 + 36 + 49, with
 * nothing left, while infinite or undefined gains are ignored.
 */
namespace Kelvara.Tests.Core;

public class PlayerDataTests : TestWorld
{
    [Theory]
    [InlineData(24.9f, 1, 0, 24.9f)]
    [InlineData(25, 2, 1, 0)]
    [InlineData(110, 4, 3, 0)]
    [InlineData(float.PositiveInfinity, 1, 0, 0)]
    [InlineData(float.NaN, 1, 0, 0)]
    public void Experience_becomes_levels(float gain, int level, int pending, float rest)
    {
        PlayerData.IncreaseExp(gain);
        Assert.Equal((level, pending), (PlayerData.CurrentLevel, PlayerData.CurrentLevelUp));
        Assert.Equal(rest, PlayerData.CurrentExp, tolerance: 1e-3);
    }
}
