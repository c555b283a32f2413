namespace Kelvara.Items;

/// <summary>An item that the player can own during a run.</summary>
public record ItemConfigSO : BaseItemConfigSO;
