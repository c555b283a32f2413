/*
 * Checks how the game's static events are cleared, how handlers and routines that throw are
 * contained, and how a hit gets blocked. The failure tests record the log and expect exactly one
 * error while the remaining work carries on. The events are static and outlive a test, so the
 * tests that fill them empty them again at the end.
 */
using Kelvara.Core;

namespace Kelvara.Tests.Core;

public class ActionManagerTests : TestWorld
{
    [Fact]
    public void Quitting_drops_the_events_of_play_and_keeps_the_others()
    {
        var events = ActionManager.Events().ToList();
        foreach (var e in events)
        {
            // The events have different delegate types, so a matching handler that returns the
            // default value is compiled for each from its Invoke signature.
            e.SetValue(null, System.Linq.Expressions.Expression.Lambda(e.FieldType, Default(e.FieldType), Parameters(e.FieldType)).Compile());
        }

        ActionManager.ClearAllActions();
        Assert.Equal(ActionManager.keptAtQuit.Order(), events.Where(e => e.GetValue(null) != null).Select(e => e.Name).Order());
        // Two events are named outright, so a wrong entry for either in keptAtQuit itself would
        // also show.
        Assert.Null(ActionManager.OnTickUpdate);
        Assert.NotNull(ActionManager.OnComicPlay);
        ActionManager.Reset();
    }

    [Fact]
    public void A_failing_handler_is_logged_and_the_others_run()
    {
        using var log = Log.Record();
        int runs = 0;
        Action handlers = () => runs++;
        // A plain multicast call would stop at this handler and leave runs at 1.
        handlers += Fail;
        handlers += () => runs++;
        SafeExecution.SafeInvoke(handlers);
        SafeExecution.SafeInvoke(null);
        Assert.Equal(2, runs);
        Assert.StartsWith($"Event error in {typeof(ActionManagerTests).FullName}.{nameof(Fail)}\nSystem.InvalidOperationException", Assert.Single(log.Errors));
    }

    [Theory]
    [InlineData(true, false, true, 1)]
    [InlineData(false, true, true, 2)]
    [InlineData(false, false, false, 2)]
    public void The_first_to_block_a_hit_ends_the_question(bool first, bool second, bool blocked, int asked)
    {
        int calls = 0;
        // The comparison is true on each call; it is there to count the question before answering
        // it.
        ActionManager.IgnoreDamage += () => ++calls > 0 && first;
        ActionManager.IgnoreDamage += () => ++calls > 0 && second;
        Assert.Equal((blocked, asked), (ActionManager.IsDamageIgnored(), calls));
        ActionManager.IgnoreDamage = null;
    }

    [Fact]
    public void A_failing_routine_ends_alone()
    {
        using var log = Log.Record();
        int steps = 0, others = 0;
        SafeExecution.SafeStart(Core, Steps());
        Core.After(0.1f, () => others++);
        Run(0.2);
        Assert.Equal((2, 1), (steps, others));
        Assert.StartsWith("Exception in coroutine: System.InvalidOperationException", Assert.Single(log.Errors));

        IEnumerator<Wait> Steps()
        {
            // Two frames pass and raise steps to 2, then the routine throws. The timer at 0.1
            // seconds must still fire.
            for (; steps < 2; steps++) yield return Wait.Frame;
            Fail();
        }
    }

    static void Fail() => throw new InvalidOperationException("on purpose");

    static System.Linq.Expressions.DefaultExpression Default(Type handler) =>
        System.Linq.Expressions.Expression.Default(handler.GetMethod("Invoke")!.ReturnType);

    static IEnumerable<System.Linq.Expressions.ParameterExpression> Parameters(Type handler) =>
        handler.GetMethod("Invoke")!.GetParameters().Select(p => System.Linq.Expressions.Expression.Parameter(p.ParameterType));
}
