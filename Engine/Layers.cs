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

    public static int Mask(int layer) => 1 << layer;
    public static int Mask(params ReadOnlySpan<int> layers)
    {
        int mask = 0;
        foreach (int layer in layers) mask |= 1 << layer;
        return mask;
    }
}
