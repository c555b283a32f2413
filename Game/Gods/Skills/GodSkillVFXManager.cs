namespace Kelvara.Gods;

/// <summary>Marks the effects of a god's skill. Not placed in any scene.</summary>
public sealed class GodSkillVFXManager : Component;

/// <summary>Marks the animated objects of a god's skill. Not placed in any scene.</summary>
public sealed class GodTrailsAnimation : Component;
