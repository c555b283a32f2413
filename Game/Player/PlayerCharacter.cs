using Kelvara.Combat;

namespace Kelvara.Player;

/// <summary>The player's character in a chamber.</summary>
public sealed class PlayerCharacter : BaseCharacter;
