namespace Kelvara.Tests.Engine;

public class SoundTests : EngineTest
{
    /// <summary>Fake sound files at half amplitude. A name that ends in "long" lasts two seconds, any other half a second.</summary>
    sealed class Tones : ISoundFiles
    {
        public SoundClip? Load(string path) => new([.. Enumerable.Repeat((short)16384, path.EndsWith("long") ? 96000 : 24000)], 1);
        public ISoundReader Open(string path) => new Reader();
    }

    sealed class Reader : ISoundReader
    {
        int left = 24000;

        public int Channels => 2;
        public int Rate => 24000;
        public int Read(Span<float> samples)
        {
            int n = Math.Min(samples.Length, left * 2);
            samples[..n].Fill(0.25f);
            left -= n / 2;
            return n;
        }
        public void Rewind() => left = 24000;
        public void Dispose() { }
    }

    readonly float[] heard = new float[2 * Mixer.Rate / 50];

    EventReference Add(SoundEvent what)
    {
        World.Sound.Files ??= new Tones();
        World.Sound.Add(what);
        return what.Reference;
    }

    /// <summary>Advances the game and returns the last sample of each channel.</summary>
    (float Left, float Right) Hear(double seconds = 0.02)
    {
        for (int i = 0; i < Maths.Round(seconds * 50); i++)
        {
            World.Step(Frame);
            World.Sound.Mixer.Pump();
            World.Sound.Mixer.Mix(heard);
        }
        return (MathF.Round(heard[^2], 2), MathF.Round(heard[^1], 2));
    }

    [Fact]
    public void One_instance_from_start_to_end_and_again()
    {
        var sound = World.Sound.Create(Add(new() { Name = "tone", Files = ["short"] }));
        Assert.Equal((0, 0), Hear());
        sound.Start();
        Assert.Equal((0.5f, 0.5f), Hear(0.2));
        sound.Pause(true);
        Assert.Equal((0, 0), Hear(1));
        sound.Pause(false);
        Assert.Equal((0.5f, PlaybackState.Playing), (Hear(0.2).Left, sound.State));
        Hear(0.2);
        Assert.Equal((PlaybackState.Stopped, true, 0), (sound.State, sound.IsValid, World.Sound.Mixer.Playing));
        sound.Start();
        sound.Release();
        Assert.Equal((0.5f, true), (Hear().Left, sound.IsValid));
        Hear(0.6);
        sound.Stop();
        sound.Start();
        Assert.Equal((0, false), (Hear().Left, sound.IsValid));
    }

    [Fact]
    public void Buses_scale_mute_hold_and_stop()
    {
        var sound = World.Sound;
        var music = sound.PlayOnce(Add(new() { Name = "music", Bus = SoundBus.Music, Files = ["a"], Loop = true, FadeOutSeconds = 0.5f }));
        var steps = new (float Expected, Action Do)[]
        {
            (0.5f, () => { }),
            (0.25f, () => sound.SetVolume(SoundBus.Music, 0.5f)),
            (0.12f, () => sound.SetVolume(SoundBus.Master, 0.5f)),
            (0, () => sound.SetMute(SoundBus.Music, true)),
            (0.25f, () =>
            {
                sound.SetMute(SoundBus.Music, false);
                sound.SetVolume(SoundBus.Master, 1);
            }),
            (0, () => sound.Pause(SoundBus.Music, true)),
            (0.25f, () => sound.Pause(SoundBus.Music, false)),
            (0.25f, () => sound.StopAll(SoundBus.Sfx)),
        };
        foreach (var (expected, action) in steps)
        {
            action();
            Assert.Equal(expected, Hear(0.1).Left);
        }
        sound.StopAll(SoundBus.Master);
        Assert.Equal((0.12f, PlaybackState.Stopping), (Hear(0.26).Left, music.State));
        Assert.Equal((0, PlaybackState.Stopped), (Hear(0.3).Left, music.State));
    }

    [Fact]
    public void A_parameter_set_in_the_frame_of_the_start_chooses_the_piece()
    {
        var pieces = new Dictionary<int, SoundPiece> { [0] = new() { Files = ["idle"], Loop = true }, [1] = new() { Files = ["long"] } };
        var state = World.Sound.Create(Add(new() { Name = "boss", Parameter = "state", Pieces = pieces }));
        var begun = new List<string>();
        World.Sound.OnStarted += e => begun.Add($"{e.Event!.Name}{state.GetParameter("state")}");
        state.Start();
        state.SetParameter("state", 1);
        Hear(1);
        Assert.Equal("boss1", string.Join(" ", begun));
        state.SetParameter("state", 0);
        Hear(5);
        Assert.Equal(("boss1 boss0", PlaybackState.Playing, 1), (string.Join(" ", begun), state.State, World.Sound.Mixer.Playing));
        state.SetParameter("state", 7);      // no such piece: silence
        Assert.Equal(0, Hear(0.2).Left);
    }

    [Fact]
    public void Places_distance_and_followed_objects()
    {
        var ear = World.Sound.Listener = PutHost("camera").Object;
        var bee = Put("bee", new(5, 0, 0));
        var hum = World.Sound.Create(Add(new() { Name = "hum", Files = ["a"], Loop = true, IsSpatial = true, Near = 1, Far = 10 }));
        hum.AttachTo(bee);
        hum.Start();
        var (left, right) = Hear(0.1);
        Assert.True(right > 2 * left && right < 0.4f, $"{left} {right}");
        bee.Position = new(-5, 0, 0);
        (left, right) = Hear(0.1);
        Assert.True(left > 2 * right);
        World.Sound.AttenuationObject = bee;
        Assert.True(Hear(0.1).Left > left * 2);
        World.Sound.AttenuationObject = null;
        ear.Position = new(50, 0, 0);
        bee.Destroy();
        Assert.Equal((0, 0), Hear(0.1));
    }

    [Fact]
    public void Too_many_at_once_end_the_oldest_and_nothing_clips()
    {
        var boom = Add(new() { Name = "boom", Files = ["long"], MostAtOnce = 4, FadeOutSeconds = 0 });
        var all = Enumerable.Range(0, 9).Select(_ => World.Sound.PlayOnce(boom)).ToArray();
        Assert.InRange(Hear(0.1).Left, 0.9f, 1);
        Assert.Equal([false, false, false, false, false, true, true, true, true], all.Select(s => s.IsValid));
    }

    [Fact]
    public void Hits_of_the_same_moment_are_heard_as_one_from_the_nearest_place()
    {
        World.Sound.Listener = PutHost("camera").Object;
        var hit = Add(new() { Name = "hit", Files = ["short"], LeastGap = 0.05f, IsSpatial = true, Near = 1, Far = 10 });
        foreach (float distance in new[] { 8, 0, 9 }) World.Sound.PlayAndForget(hit, new(0, 0, distance));
        World.Sound.PlayOnce(hit, new(0, 0, 9));
        Assert.Equal((0.5f, 1), (Hear(0.06).Left, World.Sound.Mixer.Playing));
        World.Sound.PlayAndForget(hit, default);
        Hear();
        Assert.Equal(2, World.Sound.Mixer.Playing);
    }

    [Fact]
    public void No_variation_comes_twice_in_a_row()
    {
        var piece = new SoundPiece { Files = ["a", "b", "c"] };
        string[] played = [.. Enumerable.Range(0, 60).Select(_ => piece.PickFile())];
        Assert.All(played.Zip(played.Skip(1)), pair => Assert.NotEqual(pair.First, pair.Second));
        Assert.Equal(3, played.Distinct().Count());
    }

    [Fact]
    public void A_long_effect_varies_its_pitch_but_keeps_its_time()
    {
        var blast = Add(new() { Name = "blast", Files = ["long"], PitchSpread = 0.06f, MostAtOnce = 30 });
        var all = Enumerable.Range(0, 30).Select(_ => World.Sound.PlayOnce(blast)).ToArray();
        Hear(1.92);
        Assert.All(all, sound => Assert.True(sound.IsValid));
        Hear(0.18);
        Assert.All(all, sound => Assert.False(sound.IsValid));
    }

    [Fact]
    public void Growing_too_loud_does_not_click()
    {
        var boom = Add(new() { Name = "boom", Files = ["long"] });
        World.Sound.SetVolume(SoundBus.Sfx, 0);
        for (int i = 0; i < 8; i++) World.Sound.PlayOnce(boom);
        Hear(0.1);
        World.Sound.SetVolume(SoundBus.Sfx, 1);
        Hear();    // four times too loud within these 20 ms
        Assert.InRange(heard.Max(), 0.9f, 1);
        Assert.InRange(heard.Skip(2).Zip(heard, (next, now) => MathF.Abs(next - now)).Max(), 0, 0.05f);
    }

    [Fact]
    public void Streamed_music_loops_and_without_a_device_time_runs_all_the_same()
    {
        var song = World.Sound.PlayOnce(Add(new() { Name = "song", Files = ["a"], Loop = true, IsStreamed = true }));
        Assert.Equal(0.25f, Hear(3.3).Left);
        song.Stop(fadeOut: false);
        Assert.Equal((0, 0), (Hear(0.1).Left, World.Sound.Mixer.Playing));

        using var log = Log.Record();
        var silent = new World();
        silent.Sound.Add(new() { Name = "gone", Files = ["nowhere.ogg"] });
        var gone = silent.Sound.PlayOnce(EventReference.Of("gone"));
        Assert.False(silent.Sound.PlayOnce(EventReference.Of("unknown")).IsValid);
        Assert.False(silent.Sound.PlayOnce(default).IsValid);
        silent.Step(Frame);
        Assert.Equal((false, 3), (gone.IsValid, log.Warnings.Count()));
    }

    [Fact]
    public void The_length_of_a_file_is_read_without_decoding_it()
    {
        string path = Path.GetTempFileName();
        byte[] page = [.. "OggS"u8, 0, 0, .. BitConverter.GetBytes(120000L)];
        byte[] head = [.. "OggS"u8, 0, 2, .. new byte[22], 1, .. "vorbis"u8, 0, 0, 0, 0, 2, .. BitConverter.GetBytes(48000)];
        File.WriteAllBytes(path, [.. head, .. new byte[99], .. page, .. new byte[50]]);
        Assert.Equal(2.5f, OggLength.Read(path));
        File.Delete(path);
        Assert.Equal(0, OggLength.Read(path));
    }
}
