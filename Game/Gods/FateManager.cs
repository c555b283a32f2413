namespace Kelvara.Gods;

/// <summary>Holds the fates that the player has chosen in this run.</summary>
public sealed class FateManager : Component
{
    public static void Initialize() { }
}
