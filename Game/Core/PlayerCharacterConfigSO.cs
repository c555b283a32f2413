namespace Kelvara.Core;

/// <summary>A character that the player can choose.</summary>
public sealed record PlayerCharacterConfigSO : BaseCharacterConfigSO;
