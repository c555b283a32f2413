namespace Kelvara.Persistence;

/// <summary>Receives a section of the save document whenever the document is loaded or saved.</summary>
public interface IBind<in T> where T : ISaveable
{
    string Id { get; set; }
    void Bind(T data);
}
