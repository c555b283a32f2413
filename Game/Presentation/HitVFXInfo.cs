namespace Kelvara.Presentation;

/// <summary>The effect that a hit asks to be shown.</summary>
public sealed class HitVFXInfo;
