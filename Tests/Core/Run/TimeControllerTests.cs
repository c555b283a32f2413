/*
 * Checks how pausing, the speed multiplier and a directly set scale combine into the world's time
 * scale, and that slow motion wears off.
 */
using Kelvara.Core;

namespace Kelvara.Tests.Core;

public sealed class TimeControllerTests : TestWorld
{
    static TimeController Time => TimeController.instance!;

    [Fact]
    public void A_pause_keeps_every_other_speed()
    {
        Time.SetMultiplyTime(3);
        Core.PauseManager.Pause();
        Assert.Equal(0, World.Time.Scale);
        Time.SetMultiplyTime(2);
        Assert.Equal(0, World.Time.Scale);
        Core.PauseManager.Resume();
        Assert.Equal(2, World.Time.Scale);

        // The set scale replaces the multiplier of 2 instead of being multiplied by it, and one
        // Resume ends two Pauses. Setting 1 brings the multiplier back.
        TimeController.SetScale(0.3f);
        Core.PauseManager.Pause();
        Core.PauseManager.Pause();
        Core.PauseManager.Resume();
        Assert.Equal(0.3f, World.Time.Scale);
        TimeController.SetScale(1);
        Assert.Equal(2, World.Time.Scale);
    }

    [Fact]
    public void Slow_motion_ends_at_full_speed()
    {
        TimeController.Slow(minSlow: 0.2f, time: 0.5f);
        Run(0.25);
        Assert.InRange(World.Time.Scale, 0, 0.25f);
        Run(1);
        Assert.Equal(1, World.Time.Scale);
    }
}
