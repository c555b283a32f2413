namespace Kelvara.Presentation;

/// <summary>What copies of an effect, a projectile or an indicator are made from: a name and the way to build one.</summary>
public sealed class ObjectTemplate(string name, Func<SceneObject> build)
{
    static int made;

    public string Name { get; } = name;

    /// <summary>Never 0: pools use it as their key.</summary>
    public int InstanceId { get; } = ++made;

    /// <summary>A new copy that belongs to no world yet.</summary>
    public SceneObject Create()
    {
        var copy = build();
        copy.Name = Name;
        return copy;
    }
}
