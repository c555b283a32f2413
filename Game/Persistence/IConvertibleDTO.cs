namespace Kelvara.Persistence;

/// <summary>Converts an object to and from a snapshot (DTO) that shares no mutable state with it.</summary>
public interface IConvertibleDTO<T>
{
    T ToDTO();
    void FromDTO(T data);
}
