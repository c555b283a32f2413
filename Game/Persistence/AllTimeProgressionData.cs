namespace Kelvara.Persistence;

/// <summary>Lifetime statistics. Unlocks and achievements read them.</summary>
public sealed class AllTimeProgressionData(string id) : ISaveable
{
    public double TotalPlayTimeSeconds;
    public string Id { get; set; } = id;
    public void ValidateData() => Id = SaveIds.OrNew(Id);
}
