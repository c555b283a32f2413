namespace Kelvara.Combat;

/// <summary>A status effect as designers wrote it. Characters run copies.</summary>
public abstract record BaseStatusEffectSO : Asset;
