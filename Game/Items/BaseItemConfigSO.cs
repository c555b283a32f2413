namespace Kelvara.Items;

/// <summary>What items, weapons and augments have in common.</summary>
public abstract record BaseItemConfigSO : Asset;
