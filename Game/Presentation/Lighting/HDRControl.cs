namespace Kelvara.Presentation;

/// <summary>Marks an object that the HDR setting affects. Not placed in any scene.</summary>
public sealed class HDRControl : Component;
