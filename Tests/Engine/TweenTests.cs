namespace Kelvara.Tests.Engine;

public class TweenTests : EngineTest
{
    readonly SceneObject crate;
    readonly Host host;

    public TweenTests()
    {
        host = PutHost();
        crate = host.Object;
    }

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    [InlineData(144)]
    public void A_tween_that_a_routine_restarts_every_moment_still_moves(int framesPerSecond)
    {
        host.Run(Retreat());
        World.Run(1, 1f / framesPerSecond);
        Assert.InRange(crate.Position.X, 2, 20);

        IEnumerator<Wait> Retreat()
        {
            while (true)
            {
                crate.MoveTo(crate.Position + new Vector3(1, 0, 0), 0.2f).Ease(Ease.Linear);
                yield return Wait.Seconds(0.02f);
            }
        }
    }

    [Fact]
    public void Loops_delays_and_directions()
    {
        var cases = new (string Name, Func<Tween, Tween> Make, float[] Values)[]
        {
            ("once", t => t, [0.25f, 0.5f, 0.75f, 1, 1, 1]),
            ("delay", t => t.Delay(0.5f), [0, 0, 0.25f, 0.5f, 0.75f, 1]),
            ("twice", t => t.Loop(2, backAndForth: false), [0.25f, 0.5f, 0.75f, 0, 0.25f, 0.5f]),
            ("and back", t => t.Loop(), [0.25f, 0.5f, 0.75f, 1, 0.75f, 0.5f]),
            ("onwards", t => t.LoopOnwards(), [0.25f, 0.5f, 0.75f, 1, 1.25f, 1.5f]),
            ("curve", t => t.Ease(Curve.Lines((0, 0), (0.5f, 1), (1, 0))), [0.5f, 1, 0.5f, 0, 0, 0]),
        };
        World.Time.MaxDelta = 1;
        foreach (var (name, make, values) in cases)
        {
            float value = 0;
            var tween = make(host.Tween(1, v => value = v));
            foreach (float expected in values)
            {
                World.Step(0.25f);
                Assert.True(MathF.Abs(expected - value) < 1e-4f, $"{name}: {value} instead of {expected}");
            }
            tween.Stop();
        }
    }

    [Fact]
    public void Stop_rewind_restart_backwards_and_finish()
    {
        int ends = 0;
        var tween = crate.MoveTo(new(4, 0, 0), 1).Ease(Ease.Linear).Then(() => ends++);
        float At(double seconds)
        {
            World.Run(seconds, 0.05f);
            return MathF.Round(crate.Position.X, 2);
        }
        Assert.Equal(2, At(0.5));
        tween.Stop();
        Assert.Equal(2, At(0.5));
        tween.PlayBackwards();
        Assert.Equal(1, At(0.25));
        tween.Rewind();
        Assert.Equal((0, 0), (At(0.2), ends));
        tween.Restart();
        Assert.Equal((4, 1), (At(1), ends));
        tween.Restart();
        tween.Finish();
        Assert.Equal((4, 2), (At(0), ends));
    }

    [Fact]
    public void Stopped_in_its_own_call_it_is_silent()
    {
        Tween? tween = null;
        tween = host.Tween(0.01f, _ => tween!.Stop()).Then(() => Calls.Add("end"));
        World.Run(0.1);
        Assert.Equal("", Take());
    }

    [Fact]
    public void It_ends_with_its_object_unless_it_may_go_on()
    {
        host.Tween(0.1f, _ => { }).Then(() => Calls.Add("tied"));
        host.Tween(0.1f, _ => { }).WhileInactive().Then(() => Calls.Add("free"));
        crate.Active = false;
        crate.Active = true;
        World.Run(0.2);
        Assert.Equal("free", Take());
        host.Tween(0.1f, _ => Calls.Add("ghost")).WhileInactive();
        crate.Destroy();
        World.Step(0);
        Take();
        World.Run(0.2);
        Assert.Equal(("", 0), (Take(), World.Tweens.Count));
    }

    [Fact]
    public void A_new_one_of_the_same_kind_takes_over_and_a_sequence_counts_as_one()
    {
        crate.MoveTo(new(9, 0, 0), 0.1f).Then(() => Calls.Add("old"));
        World.Tweens.Sequence(crate)
            .Append(crate.MoveTo(new(1, 0, 0), 0.1f).Then(() => Calls.Add("there")))
            .Join(crate.ScaleTo(2, 0.2f))
            .Gap(0.1f)
            .Append(crate.MoveTo(new(0, 5, 0), 0.1f))
            .Loop(2, backAndForth: false).Then(() => Calls.Add("end"));
        World.Run(0.25);
        Assert.Equal((new(1, 0, 0), new Vector3(2)), (crate.Position, crate.LocalScale));
        World.Run(0.8);
        Assert.Equal("there there end", Take());
        Assert.Equal(new(0, 5, 0), crate.Position);
    }

    [Fact]
    public void Unscaled_ones_run_in_a_pause_for_their_exact_time()
    {
        World.Time.Scale = 0;
        host.Tween(1, _ => { }).Then(() => Calls.Add("scaled"));
        host.Tween(1, _ => { }, unscaled: true).Then(() => Calls.Add($"{World.Time.RealNow:0.0}"));
        World.Run(2);
        Assert.Equal("1.0", Take());
    }

    [Fact]
    public void Every_ease_leads_from_0_to_1()
    {
        foreach (var ease in Enum.GetValues<Ease>())
        {
            Assert.Equal((0, 1), (Eases.Apply(ease, 0), Eases.Apply(ease, 1)));
            Assert.InRange(Eases.Apply(ease, 0.001f), -0.01f, 0.07f);
            Assert.InRange(Eases.Apply(ease, 0.999f), 0.93f, 1.01f);
        }
        Assert.Equal(0.75f, Eases.Apply(Ease.OutQuad, 0.5f), 3);
        Assert.True(Eases.Apply(Ease.OutBack, 0.7f) > 1);
    }
}
