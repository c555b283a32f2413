namespace Kelvara.Ui;

/// <summary>Marks what only computers show. Not placed in any scene.</summary>
public sealed class HideOnNonPCPlatform : Component;
