using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Kelvara.DevTools;

/// <summary>Measures the processor time of this thread, which other programs do not
/// affect. Only Linux is precise enough; elsewhere it uses wall-clock time.</summary>
static class ProcessorClock
{
    const int ThreadClock = 3;

    public static double Milliseconds => OperatingSystem.IsLinux() && GetTime(ThreadClock, out var time) == 0
        ? time.Seconds * 1e3 + time.Nanoseconds / 1e6
        : Stopwatch.GetElapsedTime(0).TotalMilliseconds;

    [DllImport("libc", EntryPoint = "clock_gettime")]
    static extern int GetTime(int clock, out Reading time);

    readonly record struct Reading(long Seconds, long Nanoseconds);
}
