namespace Kelvara.Ui;

/// <summary>Marks an element that is shown only on desktop computers. Not placed in any scene.</summary>
public sealed class HideOnNonPCPlatform : Component;
