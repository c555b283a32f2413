using Kelvara.Presentation;

namespace Kelvara.Gods;

/// <summary>The effect of one fate.</summary>
public sealed record FateObjectVFX(string Id, ObjectTemplate VFXPrefab);

/// <summary>What a god's skill shows in the chamber; null: nothing.</summary>
public sealed record GodEffects
{
    public ObjectTemplate? SkillVFX { get; init; }
    public ObjectTemplate? SupSkillVFX { get; init; }
    public ObjectTemplate? SkillParabolicVFX { get; init; }
    public ObjectTemplate? SkillDamageVFX { get; init; }
    public ObjectTemplate? BuffVFX { get; init; }
    public IReadOnlyList<FateObjectVFX> FateVFX { get; init; } = [];
}

/// <summary>What the gods' skills and fates show in the chamber.</summary>
public static class GodTemplates
{
    static readonly Dictionary<GodType, GodEffects> known = [];

    public static GodEffects Of(GodType god) => known.GetValueOrDefault(god) ?? none;

    static readonly GodEffects none = new();
}
