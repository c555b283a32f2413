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

/// <summary>Null checks that treat a destroyed object as missing. Use these instead of comparing with null.</summary>
public static class Liveness
{
    /// <summary>The object itself, or null when it is null or destroyed: <c>target.Alive()?.Hit()</c>. Takes interfaces too.</summary>
    public static T? Alive<T>(this T? o) where T : class => o is EngineObject { IsDestroyed: true } ? null : o;

    /// <summary>Returns true if the object is neither null nor destroyed: <c>if (target.IsAlive()) …</c></summary>
    public static bool IsAlive<T>([NotNullWhen(true)] this T? o) where T : class => o.Alive() != null;
}
