using System.IO.Enumeration;
using Kelvara.Audio;
using Kelvara.Core;
using Kelvara.Desktop;

namespace Kelvara.DevTools;

/// <summary>Plays a Hard run with the real mixer and prints how loud its late fights are, and how far the cues of one kind stand out from
/// everything else that sounds with them.</summary>
sealed class LoudnessReport
{
    const int FirstFloor = 9, BlocksPerSecond = 10;
    const float Frame = 1 / 60f, LongestRun = 3600, Ceiling = 0.98f;

    // The script does not dodge.
    const float ScriptHealth = 3000, ScriptRegeneration = 600;

    readonly World world;
    readonly string kind;
    readonly bool isFullVolume;
    readonly VorbisFiles files = new();
    readonly Dictionary<string, SoundEvent> measured = [];
    readonly Mixer alone = new();    // plays the measured cues, which are silent in the world's own mixer
    readonly float[] rest = new float[(int)(Mixer.Rate * Frame) * 2], cues = new float[(int)(Mixer.Rate * Frame) * 2];
    LoudnessMeter restMeter = new(BlocksPerSecond), cueMeter = new(BlocksPerSecond), allMeter = new(BlocksPerSecond);
    List<int> starts = [];
    List<string> started = [];
    int frames, limited, voices;

    LoudnessReport(World world, string kind, bool isFullVolume)
    {
        this.world = world;
        this.kind = kind;
        this.isFullVolume = isFullVolume;
        world.Sound.OnStarted += Count;
    }

    /// <param name="kind">The name of the measured cue, or a pattern such as "SFX_WEAPON*".</param>
    /// <param name="isFullVolume">Moves all sliders to the top, and measures only the whole. Otherwise they stand as at the first start.</param>
    public static void Run(string kind, bool isFullVolume, string weapon, int seed)
    {
        string folder = Directory.CreateTempSubdirectory("kelvara-").FullName;
        Effects.Random = new(seed);
        using (var run = ScriptedRun.New(folder, seed, new(Weapon: weapon, Difficulty: DifficultyLevel.Hard)))
        {
            run.Seeks = MapType.Horde;
            var report = new LoudnessReport(run.World, kind, isFullVolume);
            string fight = "";
            bool isArmed = false;
            for (float time = 0; time < LongestRun && !DrawnRun.IsOver; time += Frame)
            {
                run.World.Step(Frame);
                if (DrawnRun.Floor >= FirstFloor) report.Listen(DrawnRun.Fight != null);
                if (DrawnRun.Fight is { } now)
                {
                    if (!isArmed) Arm();
                    isArmed = true;
                    fight = $"Floor {DrawnRun.Floor}, {now.MapType}";
                }
                else
                {
                    report.Print(fight);
                }

                run.Player.Act();
            }

            report.Print(fight);
        }

        Directory.Delete(folder, recursive: true);
    }

    static void Arm()
    {
        DrawnRun.Give(CharacterStatType.MAX_HP, ScriptHealth);
        DrawnRun.Give(CharacterStatType.HP_REGENERATION, ScriptRegeneration);
    }

    void Listen(bool isFight)
    {
        if (world.Sound.Files == null) Begin();
        if (world.Sound.Listener is { } camera)
        {
            alone.Listen((world.Sound.AttenuationObject.Alive() ?? camera).Position, camera.Position, camera.Right);
        }

        foreach (var bus in Enum.GetValues<SoundBus>()) alone.SetVolume(bus, world.Sound.GetVolume(bus));
        alone.Commit();
        alone.Mix(cues);
        world.Sound.Mixer.Pump();
        world.Sound.Mixer.Mix(rest);
        if (!isFight) return;
        frames++;
        if (world.Sound.Mixer.Peak > Ceiling) limited++;
        restMeter.Add(rest);
        cueMeter.Add(cues);
        for (int i = 0; i < rest.Length; i++) rest[i] += cues[i];
        allMeter.Add(rest);
    }

    void Begin()
    {
        world.Sound.Files = files;
        foreach (var bus in Enum.GetValues<SoundBus>()) if (isFullVolume) world.Sound.SetVolume(bus, 1);
        if (isFullVolume) return;
        foreach (var what in GameDataCenter.Assets.All<SoundEventSO>().Select(sound => sound.ToEvent()).Where(IsMeasured))
        {
            measured[what.Name] = what;
            world.Sound.Add(what with { Volume = 0 });
        }
    }

    bool IsMeasured(SoundEvent what) => FileSystemName.MatchesSimpleExpression(kind, what.Name);

    void Count(SoundInstance sound)
    {
        started.Add(sound.Event!.Name);
        if (!measured.TryGetValue(sound.Event.Name, out var what) || what.Files.Count == 0) return;
        if (files.Load(Path.Combine(world.Sound.Folder, what.Files[0])) is not { } clip) return;
        alone.Start(++voices, new(what.Bus, clip, null, what.Volume, 1, what.Loop, what.IsSpatial ? sound.Position : null, what.Near, what.Far));
        starts.Add(cueMeter.Blocks.Count);
    }

    void Print(string fight)
    {
        if (frames > 0)
        {
            double minutes = frames * Frame / 60;
            var standOut = starts.Select(StandOut).Where(double.IsFinite).Order().ToList();
            Terminal.Print($"{fight,-20}{started.Count / minutes,6:0} cues a minute, {allMeter.Loudest(3),6:0.0} LUFS in the loudest 3 seconds, limited in "
                + $"{100.0 * limited / frames,3:0} % of {frames} frames"
                + (standOut.Count > 0 ? $"; {kind}: {standOut.Count} times, {standOut[standOut.Count / 2]:+0.0;-0.0} dB against the rest (median)" : ""));
            var often = started.CountBy(name => name).OrderByDescending(cue => cue.Value).Take(12);
            Terminal.Print("  a minute: " + string.Join(", ", often.Select(cue => $"{cue.Key} {cue.Value / minutes:0}")));
        }

        (frames, limited) = (0, 0);
        (starts, started) = ([], []);
        (restMeter, cueMeter, allMeter) = (new(BlocksPerSecond), new(BlocksPerSecond), new(BlocksPerSecond));
    }

    /// <summary>The cue against everything else, in dB, at the loudest tenth of the second after its start.</summary>
    double StandOut(int start)
    {
        int end = Math.Min(start + BlocksPerSecond / 2, cueMeter.Blocks.Count);
        if (start >= end) return double.NaN;
        int loudest = Enumerable.Range(start, end - start).MaxBy(block => cueMeter.Blocks[block]);
        return 10 * Math.Log10(cueMeter.Blocks[loudest] / restMeter.Blocks[loudest]);
    }
}

/// <summary>Measures loudness as ears feel it, by ITU-R BS.1770, in short blocks.</summary>
sealed class LoudnessMeter(int blocksPerSecond)
{
    // The two filters of the standard at 48 kHz: a shelf for the head and a high-pass.
    static readonly double[] shelf = [1.53512485958697, -2.69169618940638, 1.19839281085285, -1.69065929318241, 0.73248077421585];
    static readonly double[] highPass = [1, -2, 1, -1.99004745483398, 0.99007225036621];

    readonly double[,] memory = new double[2, 4];
    double sum;
    int count;

    /// <summary>The power of each whole block, both channels together.</summary>
    public List<double> Blocks { get; } = [];

    public void Add(ReadOnlySpan<float> stereo)
    {
        for (int i = 0; i < stereo.Length; i++)
        {
            double weighted = Filter(highPass, i % 2, 2, Filter(shelf, i % 2, 0, stereo[i]));
            sum += weighted * weighted;
            if (++count < 2 * Mixer.Rate / blocksPerSecond) continue;
            Blocks.Add(sum / (Mixer.Rate / blocksPerSecond));
            (sum, count) = (0, 0);
        }
    }

    /// <summary>The loudest stretch of this length, in LUFS.</summary>
    public double Loudest(int seconds)
    {
        int length = Math.Min(seconds * blocksPerSecond, Blocks.Count);
        if (length == 0) return double.NegativeInfinity;
        return -0.691 + 10 * Math.Log10(Enumerable.Range(0, Blocks.Count - length + 1).Max(start => Blocks.Skip(start).Take(length).Average()));
    }

    double Filter(double[] filter, int channel, int first, double sample)
    {
        double result = filter[0] * sample + memory[channel, first];
        memory[channel, first] = filter[1] * sample - filter[3] * result + memory[channel, first + 1];
        memory[channel, first + 1] = filter[2] * sample - filter[4] * result;
        return result;
    }
}
