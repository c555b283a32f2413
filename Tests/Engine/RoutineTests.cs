namespace Kelvara.Tests.Engine;

public class RoutineTests : EngineTest
{
    readonly Host host;

    public RoutineTests() => host = PutHost();

    /// <summary>A routine that records a word before each wait, and one at the end.</summary>
    IEnumerator<Wait> Say(params (string Word, Wait Then)[] steps)
    {
        foreach (var (word, then) in steps)
        {
            Calls.Add(word);
            yield return then;
        }
        Calls.Add("end");
    }

    public static TheoryData<string, Wait, string> Waits => new()
    {
        { "frame", Wait.Frame, "0 end@1" },
        { "no time is a frame", Wait.Seconds(0), "0 end@1" },
        { "seconds", Wait.Seconds(0.05f), "0 end@3" },
        { "three frames", Wait.Frames(3), "0 end@3" },
        { "end of frame", Wait.EndOfFrame, "0 end@1" },
        { "physics", Wait.PhysicsStep, "0 end@1" },
    };

    [Theory, MemberData(nameof(Waits))]
    public void A_wait_ends_in_the_first_frame_that_reaches_it(string name, Wait wait, string expected)
    {
        host.Run(Say(("0", wait)));
        for (int frame = 1; frame < 9; frame++)
        {
            World.Step(Frame);
            if (Calls[^1] == "end") Calls[^1] = $"end@{frame}";
        }
        Assert.True(expected == Take(), name);
    }

    [Fact]
    public void Time_at_rest_holds_scaled_waits_only()
    {
        World.Time.Scale = 0;
        host.Run(Say(("scaled", Wait.Seconds(0.1f))));
        host.Run(Say(("real", Wait.RealSeconds(0.1f))));
        World.Run(1);
        Assert.Equal("scaled real end", Take());
    }

    [Fact]
    public void Nested_steps_and_awaited_routines_go_on_in_the_same_frame()
    {
        var other = host.Run(Say(("other", Wait.Frames(2))));
        host.Run(Say(("in", Wait.For(Say(("nested", Wait.Frame)))), ("out", other), ("late", other)));
        Assert.Equal("other in nested", Take());
        World.Step(Frame);
        Assert.Equal("end out", Take());
        World.Step(Frame);
        Assert.Equal("end late end", Take());
    }

    [Fact]
    public void A_routine_may_end_itself_and_goes_on_to_its_next_wait()
    {
        var ends = new Action<Routine?>[] { r => r!.Stop(), _ => host.StopRoutines(), _ => host.Object.Active = false };
        foreach (var end in ends)
        {
            Routine? self = null;
            self = host.Run(Steps());
            World.Run(0.2);
            Assert.Equal("last words", Take());
            Assert.False(self.IsRunning);
            host.Object.Active = true;
            World.Run(0.2);
            Assert.Equal("", Take());

            IEnumerator<Wait> Steps()
            {
                yield return Wait.Frame;
                end(self);
                Calls.Add("last words");
                yield return Wait.Frame;
                Calls.Add("never");
            }
        }
    }

    [Fact]
    public void None_starts_on_an_inactive_object()
    {
        using var log = Log.Record();
        host.Object.Active = false;
        Assert.False(host.Run(Say(("never", Wait.Frame))).IsRunning);
        Assert.Equal("", Take());
        Assert.Single(log.Warnings);
    }

    [Fact]
    public void A_failure_ends_its_own_routine_and_in_the_first_stretch_reaches_the_starter()
    {
        var faults = new List<string>();
        World.OnError = (_, e) => faults.Add(e.Message);
        host.Run(Fail(Wait.Frame));
        host.After(0.03f, () => Calls.Add("later"));
        World.Run(0.1);
        Assert.Equal(("later", "boom"), (Take(), string.Join(" ", faults)));
        Assert.Throws<InvalidOperationException>(() => host.Run(Fail(null)));

        static IEnumerator<Wait> Fail(Wait? first)
        {
            if (first is { } wait) yield return wait;
            throw new InvalidOperationException("boom");
        }
    }

    [Fact]
    public void Stopping_the_inner_one_lets_the_outer_go_on_and_the_other_way_round_ends_both()
    {
        var inner = host.Run(Say(("inner", Wait.Seconds(9))));
        host.Run(Say(("outer", inner)));
        inner.Stop();
        World.Step(Frame);
        Assert.Equal("inner outer end", Take());
        host.Run(Say(("outer", Wait.For(Say(("nested", Wait.Frame)))))).Stop();
        World.Run(0.1);
        Assert.Equal("outer nested", Take());
    }

    [Fact]
    public void A_forgotten_routine_keeps_nothing_of_the_stopped_one_that_it_reuses()
    {
        host.RunAndForget(Say(("old", Wait.For(Say(("nested", Wait.Seconds(9)))))));
        host.StopRoutines();
        World.Step(Frame);
        host.RunAndForget(Say(("first", Wait.Frame)));
        host.RunAndForget(Say(("second", Wait.Frame)));
        World.Run(10);
        Assert.Equal("old nested first second end end", Take());
    }

    [Fact]
    public void Delayed_calls_can_be_taken_back_by_what_they_call()
    {
        void Ring() => Calls.Add("ring");
        host.After(0.1f, Ring);
        host.After(0.1f, Ring);
        host.After(0.1f, () => Calls.Add("other"));
        host.CancelAfter(Ring);
        World.Run(0.2);
        Assert.Equal("other", Take());
    }
}
