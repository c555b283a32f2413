namespace Kelvara.Player;

/// <summary>Moves the player and lets them dash.</summary>
public sealed class PlayerController : Component;
