using System.Collections;

namespace Kelvara.Core;

/// <summary>A list of unique elements with constant-time lookup and removal.
/// Removing an element changes the order. Not placed in any scene.</summary>
public sealed class FastList<T> : IEnumerable<T> where T : notnull
{
    readonly List<T> itemList = [];
    readonly Dictionary<T, int> indexByItem = [];

    public int Count => itemList.Count;
    public bool Contains(T item) => indexByItem.ContainsKey(item);

    public void Add(T item)
    {
        if (!indexByItem.TryAdd(item, itemList.Count)) Log.Error("Item already exists in list.");
        else itemList.Add(item);
    }

    public void Remove(T item)
    {
        if (!indexByItem.Remove(item, out int i))
        {
            Log.Error("Item not found in list.");
            return;
        }

        var last = itemList[^1];
        itemList.RemoveAt(itemList.Count - 1);
        if (i == itemList.Count) return;
        itemList[i] = last;
        indexByItem[last] = i;
    }

    public List<T>.Enumerator GetEnumerator() => itemList.GetEnumerator();
    IEnumerator<T> IEnumerable<T>.GetEnumerator() => GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
