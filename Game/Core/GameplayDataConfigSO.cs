namespace Kelvara.Core;

/// <summary>The realm as one difficulty plays it.</summary>
public sealed record GameplayDataConfigSO : Asset;
