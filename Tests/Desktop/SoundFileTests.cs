using Kelvara.Desktop;

namespace Kelvara.Tests.Desktop;

public class SoundFileTests
{
    [Theory]
    [InlineData("effects/SFX_CRITICAL_HIT.ogg", false)]
    [InlineData("music/CHAMBER_COMBAT_1.ogg", true)]
    public void A_sound_of_the_game_can_be_heard(string file, bool isStreamed)
    {
        var world = new World(seed: 1);
        world.Sound.Files = new VorbisFiles();
        var sound = new SoundEvent { Name = "Test", Files = [file], IsStreamed = isStreamed };
        world.Sound.Add(sound);
        world.Sound.PlayOnce(sound.Reference);
        world.Step(0.02f);
        var output = new float[Mixer.Rate];
        world.Sound.Mixer.Pump();
        world.Sound.Mixer.Mix(output);
        Assert.InRange(world.Sound.Mixer.Peak, 0.02f, 1);
    }
}
