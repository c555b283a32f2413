namespace Kelvara.Tests.Engine;

/// <summary>A component that records every callback in a list, and can run a test's action in one of them.</summary>
sealed class Probe(string name, List<string> calls) : Component
{
    public int At { get; init; }
    public Dictionary<string, Action> On { get; } = [];

    protected override int Order => At;
    protected override void OnCreate() => Note("create");
    protected override void OnEnable() => Note("enable");
    protected override void OnStart() => Note("start");
    protected override void OnPhysicsStep() => Note("physics");
    protected override void OnFrame() => Note("frame");
    protected override void OnLateFrame() => Note("late");
    protected override void OnDisable() => Note("disable");
    protected override void OnDestroy() => Note("destroy");
    protected override void OnTriggerEnter(Collider other) => Note("enter " + other.Object.Name);
    protected override void OnTriggerExit(Collider other) => Note("exit " + other.Object.Name);
    protected override void OnApplicationPause(bool paused) => Note(paused ? "pause" : "resume");
    protected override void OnApplicationQuit() => Note("quit");

    void Note(string what)
    {
        calls.Add($"{name}.{what}");
        if (On.TryGetValue(what, out var act)) act();
    }
}

sealed class Host : Component;

/// <summary>A world that fails the test when a callback fails, with the list that probes write into.</summary>
public abstract class EngineTest
{
    protected const float Frame = 1f / 50;      // one physics step for each frame

    internal World World { get; } = new(seed: 1) { OnError = static (_, e) => System.Runtime.ExceptionServices.ExceptionDispatchInfo.Throw(e) };
    internal List<string> Calls { get; } = [];

    /// <summary>Returns the calls recorded since the last use, optionally only those that contain a word.</summary>
    internal string Take(string word = "")
    {
        string all = string.Join(" ", Calls.Where(c => c.Contains(word)));
        Calls.Clear();
        return all;
    }

    internal SceneObject Put(string name, Vector3 at, params Component[] parts)
    {
        var o = new SceneObject(name) { LocalPosition = at };
        foreach (var part in parts) o.Add(part);
        return World.Add(o);
    }

    internal Host PutHost(string name = "host") => Put(name, default).Add(new Host());
}
