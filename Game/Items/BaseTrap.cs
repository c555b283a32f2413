namespace Kelvara.Items;

/// <summary>Hits each character once for each time it goes off.</summary>
public abstract class BaseTrap : Component;
