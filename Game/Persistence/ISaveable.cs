namespace Kelvara.Persistence;

/// <summary>A section of the save document.</summary>
public interface ISaveable
{
    string Id { get; set; }

    /// <summary>Fills in the members that are missing from a loaded section. It never changes an existing value.</summary>
    void ValidateData();
}

/// <summary>Keeps a field out of the save file.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class NotStoredAttribute : Attribute;

static class SaveIds
{
    public static string New() => Guid.NewGuid().ToString("D");
    public static string OrNew(string? id) => string.IsNullOrEmpty(id) ? New() : id;
}

/// <summary>Makes the time stamps by which a merge of two saves tells what came last.</summary>
static class SaveTimes
{
    /// <summary>Returns the present time in UTC ticks. It is always later than the given time, even if this computer's clock was set back or another
    /// one's is ahead.</summary>
    public static long After(long earlier) => Math.Max(World.Current.Time.UtcNow.Ticks, earlier + 1);
}
