namespace Kelvara.Tests.Engine;

public class AnimatorTests
{
    const string Graph = """
        Idle   loop seconds=1
        Run    loop seconds=.5 speed=Pace
        Attack seconds=.6 event .5 Strike 3
        Dead   seconds=1
        Idle -> Run    Speed > .2
        Run  -> Idle   Speed < .2
        *    -> Dead   Dead
        Idle -> Attack Attack
        Run  -> Attack Attack
        Attack -> Idle end
        """;

    [Fact]
    public void States_follow_parameters_and_triggers_without_a_model()
    {
        var animator = new Animator(new AnimatorGraph(Graph));
        var events = new List<string>();
        animator.OnEvent += (name, value) => events.Add($"{name} {value}");
        var seen = new List<string>();
        animator.Set("Pace", 1);

        animator.Set("Speed", 5);
        Run(0.3f);
        animator.Trigger("Attack");
        Run(1);
        animator.Set("Speed", 0);
        Run(0.3f);
        animator.Set("Unknown", 1);
        animator.Set(Animator.Hash("Base Layer.Dead"), true);
        Run(2);

        Assert.Equal(["Run", "Attack", "Idle", "Run", "Idle", "Dead"], seen);
        Assert.Equal(["Strike 3"], events);
        Assert.True(animator.IsOver);
        Assert.False(animator.HasState("Fly"));
        animator.Reset();
        Assert.Equal(("Idle", 0f), (animator.State, animator.Get("Dead")));

        void Run(float seconds)
        {
            for (float t = 0; t < seconds; t += 1 / 60f)
            {
                animator.Update(1 / 60f);
                if (seen.LastOrDefault() != animator.State) seen.Add(animator.State);
            }
        }
    }
}
