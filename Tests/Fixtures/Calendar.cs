namespace Kelvara.Tests;

/// <summary>A clock that stands still until a test sets it.</summary>
sealed class Calendar : TimeProvider
{
    public DateTimeOffset Now { get; set; } = new(2030, 1, 1, 12, 0, 0, TimeSpan.Zero);

    public override DateTimeOffset GetUtcNow() => Now;
}
