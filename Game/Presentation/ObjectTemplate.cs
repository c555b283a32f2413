namespace Kelvara.Presentation;

/// <summary>The template of an effect, projectile or indicator: a name and a function that builds a copy.</summary>
public sealed class ObjectTemplate(string name, Func<SceneObject> build)
{
    static int made;

    public string Name { get; } = name;

    /// <summary>A unique id that pools use as their key. It is never 0.</summary>
    public int InstanceId { get; } = ++made;

    /// <summary><see cref="Create"/> as a delegate that is made only once, for pools.</summary>
    public Func<SceneObject> Factory => field ??= Create;

    /// <summary>Builds a new copy, which is not yet in any world.</summary>
    public SceneObject Create()
    {
        var copy = build();
        copy.Name = Name;
        return copy;
    }
}
