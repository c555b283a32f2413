namespace Kelvara.Persistence;

/// <summary>A permanent upgrade that the player has bought.</summary>
public struct PermaStaItemInfo
{
    public string Id;
    public int CurrentLevel;
}
