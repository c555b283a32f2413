namespace Kelvara.Persistence;

/// <summary>Gives and takes back a snapshot that shares nothing with it.</summary>
public interface IConvertibleDTO<T>
{
    T ToDTO();
    void FromDTO(T data);
}
