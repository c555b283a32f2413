namespace Kelvara.Engine;

/// <summary>The callbacks of the frame loop.</summary>
enum Hook : byte { PhysicsStep, Frame, LateFrame }

/// <summary>The live components that override one frame callback, sorted by their order number and then by when they were added.</summary>
sealed class CallList(int hook)
{
    Component?[] items = new Component?[64];
    int holes, highestOrder = int.MinValue;

    public Hook Hook => (Hook)hook;
    public int Count { get; private set; }
    public Component? this[int i] => items[i];

    public void Add(Component c)
    {
        if (Count == items.Length) Array.Resize(ref items, Count * 2);
        int at = Count++;
        if (c.OrderNumber < highestOrder)
            for (; at > 0 && !(items[at - 1]?.OrderNumber <= c.OrderNumber); at--) Put(at, items[at - 1]);
        Put(at, c);
        highestOrder = Math.Max(highestOrder, c.OrderNumber);
    }

    /// <summary>Leaves a null slot, so that indexes stay valid during iteration.</summary>
    public void Remove(Component c)
    {
        items[c.Slot[hook]] = null;
        holes++;
    }

    public void Compact()
    {
        if (holes * 4 < Count) return;
        int kept = 0;
        for (int i = 0; i < Count; i++) if (items[i] is { } c) Put(kept++, c);
        Array.Clear(items, kept, Count - kept);
        Count = kept;
        holes = 0;
    }

    /// <summary>Returns the object to blame for an exception: the component at this index, or the list if it has been removed.</summary>
    public object Current(int i) => (object?)items[i] ?? this;

    void Put(int at, Component? c)
    {
        items[at] = c;
        c?.Slot[hook] = at;
    }
}
