namespace Kelvara.DebugTools;

/// <summary>A marker without behaviour. Not placed in any scene.</summary>
public sealed class CheatDamageCheck : Component;
