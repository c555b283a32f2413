namespace Kelvara.Core;

/// <summary>Picks random elements at distinct indexes. ORDER: a repeated index costs an extra random draw, which a resumed run repeats.</summary>
public static class RandomSelector
{
    public static List<T> GetRandomValues<T>(List<T>? list, int count) => list is { Count: > 0 } ? GetRandomValuesFromCollection(list, count) : [];
    public static T[] GetRandomValues<T>(T[]? array, int count) => array is { Length: > 0 } ? [.. GetRandomValuesFromCollection(array, count)] : [];

    public static List<T> GetRandomValuesFromCollection<T>(IReadOnlyList<T> collection, int count)
    {
        var picked = new List<T>();
        var taken = new HashSet<int>();
        while (picked.Count < Math.Min(collection.Count, count))
        {
            int i = World.Current.Random.Range(0, collection.Count);
            if (taken.Add(i)) picked.Add(collection[i]);
        }

        return picked;
    }
}
