using Kelvara.Desktop;

namespace Kelvara.Tests.Desktop;

public class SoundFileTests
{
    static string Foreign => Path.Combine(ContentFolder.Path, "..", "Tests", "Fixtures", "Sounds", "early-end.ogg");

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

    /// <summary>Its last page ends a packet early, which the decoder alone never gets over.</summary>
    [Fact]
    public async Task Music_of_another_encoder_goes_round()
    {
        using var reader = new VorbisFiles().Open(Foreign)!;
        var music = new MusicStream(reader, loop: true);
        var heard = new float[Mixer.Rate * 2];
        await Task.Run(() => music.Pump(Mixer.Rate)).WaitAsync(TimeSpan.FromSeconds(20));
        music.Mix(heard, 1, 1, 0, 0);
        Assert.InRange(heard[^4800..].Max(), 0.02f, 1);
    }

    /// <summary>In this piece the decoder's own position lags behind, so that a loop would stutter.</summary>
    [Fact]
    public void A_loop_is_exactly_as_long_as_its_file()
    {
        string path = Path.Combine(ContentFolder.Path, "sounds", "music", "CHAMBER_COMBAT_1.ogg");
        using var reader = new VorbisFiles().Open(path)!;
        var part = new float[4096];
        for (int round = 0; round < 2; round++)
        {
            int samples = 0;
            for (int read; (read = reader.Read(part)) > 0;) samples += read;
            Assert.Equal(OggLength.Read(path) * reader.Rate, samples / reader.Channels, 1f);
            reader.Rewind();
        }
    }

    [Theory]
    [InlineData("missing")]
    [InlineData("empty")]
    [InlineData("text")]
    [InlineData("cut off")]
    public void A_file_without_sound_costs_one_line_in_the_log(string fault)
    {
        using var folder = new TempFolder();
        string path = folder["sound.ogg"];
        if (fault != "missing") File.WriteAllBytes(path, fault switch { "text" => "RIFF"u8.ToArray(), "cut off" => File.ReadAllBytes(Foreign)[..3600], _ => [] });
        foreach (bool isMusic in new[] { false, true })
        {
            using var log = Log.Record();
            var world = new World(seed: 1) { Sound = { Files = new VorbisFiles() } };
            var sound = new SoundEvent { Name = "Test", Files = [path], IsStreamed = isMusic, Loop = isMusic };
            world.Sound.Add(sound);
            for (int i = 0; i < 3; i++)
            {
                world.Sound.PlayOnce(sound.Reference);
                world.Step(0.02f);
            }

            Assert.Single(log.Entries);
        }
    }
}
