namespace Kelvara.Presentation;

/// <summary>Marks what the HDR setting concerns. Not placed in any scene.</summary>
public sealed class HDRControl : Component;
