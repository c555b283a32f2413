using System.Runtime.CompilerServices;

namespace Kelvara.Tests;

/// <summary>Use this in place of a while loop: a broken rule then fails its test and does not hang the whole check.</summary>
public static class Bounded
{
    /// <summary>Repeats a step until the condition holds.</summary>
    public static void Until(Func<bool> condition, Action step, int atMost = 5000, [CallerArgumentExpression(nameof(condition))] string text = "")
    {
        for (int steps = 0; !condition(); steps++)
        {
            if (steps == atMost) throw new TimeoutException($"'{text}' did not hold after {atMost} steps.");
            step();
        }
    }
}
