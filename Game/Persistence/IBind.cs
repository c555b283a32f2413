namespace Kelvara.Persistence;

/// <summary>Gets a section of the save document handed over whenever the document is loaded or saved.</summary>
public interface IBind<in T> where T : ISaveable
{
    string Id { get; set; }
    void Bind(T data);
}
