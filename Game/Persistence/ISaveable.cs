namespace Kelvara.Persistence;

/// <summary>A section of the save document.</summary>
public interface ISaveable
{
    string Id { get; set; }

    /// <summary>Creates what a stored section lacks; never changes a value that is there.</summary>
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
