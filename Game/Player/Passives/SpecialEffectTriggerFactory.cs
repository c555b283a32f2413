using Kelvara.Presentation;
using Kelvara.Weapons;

namespace Kelvara.Player;

/// <summary>Maps each character id to its passive, and to the template of the projectile that the passive spawns.</summary>
public static class SpecialEffectTriggerFactory
{
    static readonly Dictionary<string, Func<ISpecialEffectTrigger>> passives = new()
    {
        ["PC001"] = static () => new PC001SpecialEffectTrigger(),
        ["PC002"] = static () => new PC002SpecialEffectTrigger(),
        ["PC003"] = static () => new PC003SpecialEffectTrigger(),
        ["PC004"] = static () => new PC004SpecialEffectTrigger(),
        ["PC005"] = static () => new PC005SpecialEffectTrigger(),
        ["PC006"] = static () => new PC006SpecialEffectTrigger(),
        ["PC007"] = static () => new PC007SpecialEffectTrigger(),
        ["PC011"] = static () => new PC011SpecialEffectTrigger(),
        ["PC013"] = static () => new PC013SpecialEffectTrigger(),
        ["PC015"] = static () => new PC015SpecialEffectTrigger(),
        ["PC016"] = static () => new PC016SpecialEffectTrigger(),
        ["PC018"] = static () => new PC018SpecialEffectTrigger(),
    };

    static readonly Dictionary<string, ObjectTemplate> templates = new()
    {
        ["PC013"] = SpikeRocket.Template,
        ["PC016"] = PoisonWhip.Template,
    };

    /// <summary>Creates the character's passive for a new run, or returns null if it has none.</summary>
    public static ISpecialEffectTrigger? GetSpecialEffectTrigger(string playerId) => passives.TryGetValue(playerId, out var make) ? make() : null;

    internal static ObjectTemplate? FindTemplate(string playerId) => templates.GetValueOrDefault(playerId);
}
