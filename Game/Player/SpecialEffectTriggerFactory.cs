namespace Kelvara.Player;

/// <summary>Makes the passive of a character; null for one without.</summary>
public static class SpecialEffectTriggerFactory
{
    public static ISpecialEffectTrigger? GetSpecialEffectTrigger(string playerId) => null;
}
