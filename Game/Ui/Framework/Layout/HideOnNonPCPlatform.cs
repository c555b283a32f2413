namespace Kelvara.Ui;

/// <summary>Marks what only computers show.</summary>
public sealed class HideOnNonPCPlatform : Component;
