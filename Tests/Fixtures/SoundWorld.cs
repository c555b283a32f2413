using Kelvara.Audio;
using Kelvara.Core;

namespace Kelvara.Tests.Audio;

/// <summary>Records which sounds start, on which bus and at which position.</summary>
sealed class SoundRecorder
{
    public readonly record struct Sound(string Name, SoundBus Bus, Vector3 At, SceneObject? On);

    public SoundRecorder(World world) => world.Sound.OnStarted += s =>
        Heard.Add(new(
            s.Event!.Parameter.Length > 0 ? $"{s.Event.Name} {s.GetParameter(s.Event.Parameter)}" : s.Event.Name,
            s.Event.Bus,
            s.Position,
            s.Carrier));

    public List<Sound> Heard { get; } = [];
    public string Names => string.Join(", ", Heard.Select(s => s.Name));
    /// <summary>The recorded music tracks, without other sounds.</summary>
    public string Music =>
        string.Join(", ", Heard.Where(s => s.Bus == SoundBus.Music).Select(s => (MusicEmitterManager.LevelMusic)int.Parse(s.Name.Split(' ')[1])));
}

/// <summary>The test floor with the game's sound.</summary>
public abstract class SoundWorld : TestWorld
{
    const float Step = 0.02f;

    protected SoundWorld()
    {
        World.Add(new SceneObject("Sound") { new SoundManager { soundSo = new() }, new SoundEventManager() });
        SoundManager.UserMusicVolume = 0.8f;
        Recorder = new(World);
    }

    private protected SoundRecorder Recorder { get; }

    /// <summary>Runs an action and returns the sounds that start in the next frame.</summary>
    private protected string Hear(Action happens)
    {
        Recorder.Heard.Clear();
        happens();
        World.Step(Step);
        return Recorder.Names;
    }

    protected void Enter(MapType kind) => Core.GameplaySceneManager!.CurrentController = World.Add(new SceneObject("Chamber")).Add(new Chamber(kind));

    sealed class Chamber(MapType kind) : GameController
    {
        public override MapType MapType => kind;
    }
}
