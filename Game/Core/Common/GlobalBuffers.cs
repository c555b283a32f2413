using Kelvara.Enemies;

namespace Kelvara.Core;

/// <summary>Pooled buffers for query results, borrowed until disposed: <c>using var enemies = GlobalBuffers.EnemyBuffer;</c> Each caller gets its
/// own, because a hit raises events whose listeners run further queries.</summary>
public static class GlobalBuffers
{
    public static Lent<Collider[]> ColliderBuffer => Lent<Collider[]>.Borrow(() => new Collider[1024], Array.Clear);
    public static Lent<List<EnemyCharacter>> EnemyBuffer => Lent<List<EnemyCharacter>>.Borrow(() => [], list => list.Clear());
    public static Lent<List<CharacterStat>> CharacterStatBuffer => Lent<List<CharacterStat>>.Borrow(() => [], list => list.Clear());
}

/// <summary>A pooled object that is cleared and returned to its pool when it is disposed.</summary>
public sealed class Lent<T> : IDisposable where T : class
{
    static readonly Stack<Lent<T>> store = [];
    readonly Action<T> empty;

    Lent(T value, Action<T> empty)
    {
        Value = value;
        this.empty = empty;
    }

    public T Value { get; }

    public static Lent<T> Borrow(Func<T> make, Action<T> empty) => store.TryPop(out var lent) ? lent : new(make(), empty);

    public void Dispose()
    {
        empty(Value);
        store.Push(this);
    }
}

/// <summary>The layer masks used in physics queries.</summary>
public static class LayerMasks
{
    public static readonly int Enemy = Layers.Mask(Layers.Enemy);
    public static readonly int Ground = Layers.Mask(Layers.Ground);
    public static readonly int Obstruction = Layers.Mask(Layers.Obstruction);
}
