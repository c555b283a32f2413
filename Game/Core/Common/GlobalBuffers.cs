using Kelvara.Enemies;

namespace Kelvara.Core;

/// <summary>Room for search results, lent until disposed: <c>using var enemies = GlobalBuffers.EnemyBuffer;</c>
/// Each loan has room of its own, because a hit raises events whose listeners search again.</summary>
public static class GlobalBuffers
{
    public static Lent<Collider[]> ColliderBuffer => Lent<Collider[]>.Borrow(() => new Collider[1024], Array.Clear);
    public static Lent<List<EnemyCharacter>> EnemyBuffer => Lent<List<EnemyCharacter>>.Borrow(() => [], list => list.Clear());
    public static Lent<List<CharacterStat>> CharacterStatBuffer => Lent<List<CharacterStat>>.Borrow(() => [], list => list.Clear());
}

/// <summary>Something that goes back to its store, emptied, when it is disposed.</summary>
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

/// <summary>What searches look for.</summary>
public static class LayerMasks
{
    public static readonly int Enemy = Layers.Mask(Layers.Enemy);
    public static readonly int Ground = Layers.Mask(Layers.Ground);
    public static readonly int Obstruction = Layers.Mask(Layers.Obstruction);
}
