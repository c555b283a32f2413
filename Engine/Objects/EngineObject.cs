using System.Diagnostics.CodeAnalysis;

namespace Kelvara.Engine;

/// <summary>Anything that can be destroyed while others still hold a reference to it.</summary>
public abstract class EngineObject
{
    static int ids;

    /// <summary>Unique in this process, and the same as long as the object lives.</summary>
    public int InstanceId { get; } = Interlocked.Increment(ref ids);
    public bool IsDestroyed { get; internal set; }
}

/// <summary>A destroyed object counts as missing: ask with these, never by comparing with null.</summary>
public static class Liveness
{
    /// <summary>The object itself, or null when it is null or destroyed: <c>target.Alive()?.Hit()</c>. Takes interfaces too.</summary>
    public static T? Alive<T>(this T? o) where T : class => o is EngineObject { IsDestroyed: true } ? null : o;

    /// <summary>The same as a test: <c>if (target.IsAlive()) …</c></summary>
    public static bool IsAlive<T>([NotNullWhen(true)] this T? o) where T : class => o.Alive() != null;
}
