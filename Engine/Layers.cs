namespace Kelvara.Engine;

/// <summary>The layers of scene objects, used to filter collisions and queries. A mask has one bit for each layer.</summary>
public static class Layers
{
    public const int Default = 0, Ui = 5, Player = 6, Enemy = 7, Ground = 8, Obstruction = 9, PropInteract = 10;
    /// <summary>The layers of things that the player collects or opens by walking into them.</summary>
    public const int Coin = 18, Experience = 19, Interaction = 20;
    /// <summary>The layer of a lamp's trigger area, which only detects characters.</summary>
    public const int Lamp = 21;
    public const int All = -1;

    public static int Mask(int layer) => 1 << layer;
    public static int Mask(params ReadOnlySpan<int> layers)
    {
        int mask = 0;
        foreach (int layer in layers) mask |= 1 << layer;
        return mask;
    }
}
