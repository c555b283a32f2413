using System.Diagnostics;

namespace Kelvara.Persistence;

/// <summary>Runs slow file work on another thread, one job after the other, and hands the results back in the same order.
/// A network drive can hang, so every job has a time limit.</summary>
sealed class BackgroundJobs(TimeSpan timeLimit)
{
    readonly Queue<(Task Work, long Started, Action Finish)> pending = [];
    Task last = Task.CompletedTask;

    /// <summary>Calls one of the two callbacks, inside <see cref="Dispatch"/>. A job that takes too long fails with a <see cref="TimeoutException"/>.</summary>
    public void Start<T>(Func<T> work, Action<T> done, Action<Exception> failed)
    {
        long started = Stopwatch.GetTimestamp();
        // A job that has already timed out while queued behind a hanging one is not started.
        var job = last.ContinueWith(_ => TimeLeft(started) > TimeSpan.Zero ? work() : throw TimedOut(), TaskScheduler.Default);
        last = job;
        pending.Enqueue((job, started, Finish));

        void Finish()
        {
            if (job.IsCompletedSuccessfully) done(job.Result);
            else failed(job.Exception?.InnerException ?? TimedOut());
        }
    }

    /// <summary>Runs the callbacks of jobs that have finished or timed out. It waits at most <paramref name="patience"/> for the others.</summary>
    public void Dispatch(TimeSpan patience)
    {
        long begun = Stopwatch.GetTimestamp();
        while (pending.TryPeek(out var job))
        {
            var wait = patience - Stopwatch.GetElapsedTime(begun);
            if (wait > TimeSpan.Zero) Task.WaitAny([job.Work], wait);
            if (!job.Work.IsCompleted && TimeLeft(job.Started) > TimeSpan.Zero) return;
            pending.Dequeue();
            job.Finish();
        }
    }

    TimeSpan TimeLeft(long started) => timeLimit - Stopwatch.GetElapsedTime(started);
    TimeoutException TimedOut() => new($"No answer within {timeLimit.TotalSeconds} seconds.");
}
