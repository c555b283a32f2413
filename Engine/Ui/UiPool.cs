namespace Kelvara.Engine.Ui;

/// <summary>Reuses elements under one parent. Free is what is inactive itself; the first free one is taken.</summary>
public sealed class UiPool<T>(Element parent, Func<T> template) where T : Element
{
    readonly List<T> all = [];

    public T Take()
    {
        all.RemoveAll(e => e.IsDestroyed);
        var free = all.Find(e => !e.Visible);
        if (free == null) { all.Add(free = template()); parent.Add(free); }
        free.Visible = true;
        free.Object.SiblingIndex = int.MaxValue;
        return free;
    }
}
