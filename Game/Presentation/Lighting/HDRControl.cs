namespace Kelvara.Presentation;

/// <summary>Marks what the HDR setting concerns.</summary>
public sealed class HDRControl : Component;
