namespace Kelvara.Core;

/// <summary>What player characters and enemies have in common as designers wrote them.</summary>
public abstract record BaseCharacterConfigSO : Asset
{
    public IReadOnlyList<CharacterStat> CharacterStats { get; init; } = [];
}
