namespace Kelvara.Engine;

/// <summary>The layers of scene objects: who can be hit, found or seen by whom. A mask has one bit for each.</summary>
public static class Layers
{
    public const int Default = 0, Ui = 5, Player = 6, Enemy = 7, Ground = 8, Obstruction = 9, PropInteract = 10;
    /// <summary>What the player picks up or opens by walking there.</summary>
    public const int Coin = 18, Experience = 19, Interaction = 20;
    /// <summary>The reach of a lamp: it only notices characters.</summary>
    public const int Lamp = 21;
    public const int All = -1;

    static readonly Dictionary<string, int> known = new()
    {
        [nameof(Default)] = Default,
        ["UI"] = Ui,
        [nameof(Player)] = Player,
        [nameof(Enemy)] = Enemy,
        [nameof(Ground)] = Ground,
        [nameof(Obstruction)] = Obstruction,
        [nameof(PropInteract)] = PropInteract,
        [nameof(Coin)] = Coin,
        [nameof(Experience)] = Experience,
        [nameof(Interaction)] = Interaction,
    };

    /// <summary>The number of a named layer, or -1.</summary>
    public static int Named(string name) => known.GetValueOrDefault(name, -1);
    public static string NameOf(int layer) => known.FirstOrDefault(l => l.Value == layer).Key ?? "";

    public static int Mask(int layer) => 1 << layer;
    public static int Mask(params ReadOnlySpan<int> layers)
    {
        int mask = 0;
        foreach (int layer in layers) mask |= 1 << layer;
        return mask;
    }

    /// <summary>By name; an unknown one adds nothing.</summary>
    public static int Mask(params ReadOnlySpan<string> names)
    {
        int mask = 0;
        foreach (string name in names) if (known.TryGetValue(name, out int layer)) mask |= 1 << layer;
        return mask;
    }
}
