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
