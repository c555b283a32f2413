namespace Kelvara.Tests;

/// <summary>Stands in for the network: keeps each request until the test answers it. Use as <c>world.Http = new ScriptedHttp(world)</c>.</summary>
public sealed class ScriptedHttp(World world) : Http(world)
{
    readonly Queue<Action<HttpReply>> waiting = new();

    /// <summary>Every request so far, oldest first.</summary>
    public List<HttpCall> Calls { get; } = [];
    public int Unanswered => waiting.Count;

    /// <summary>Answers the oldest open request. The game hears of it in the next frame.</summary>
    public void Answer(string text, int status = 200) => waiting.Dequeue()(new(status, text, status < 400 ? null : $"HTTP {status}"));

    /// <summary>Ends the oldest open request as if the server were down.</summary>
    public void Fail() => waiting.Dequeue()(new(Status: 0, Text: "", "Connection refused"));

    protected override void Begin(HttpCall call, Action<HttpReply> finish)
    {
        Calls.Add(call);
        waiting.Enqueue(finish);
    }
}
