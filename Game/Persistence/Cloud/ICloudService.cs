namespace Kelvara.Persistence;

/// <summary>The result of reading the cloud save. A failed read does not mean that there is no cloud save.</summary>
/// <param name="Json">Null when there is no cloud save, and after a failure.</param>
public readonly record struct CloudRead(bool IsSuccess, string? Json = null);

/// <summary>The result of an upload.</summary>
/// <param name="MergedJson">After a conflict, the merged document that the cloud now holds; otherwise null.</param>
public readonly record struct CloudWrite(bool IsSuccess, string? MergedJson = null);

/// <summary>A platform's cloud saves. Each operation calls back exactly once, on the main thread.</summary>
public interface ICloudService
{
    bool IsAvailable { get; }
    string? AccountId { get; }
    bool UserDeclinedSignIn { get; }

    void InitializeAsync(Action<bool> done);
    void SaveToCloudAsync(string key, string data, Action<CloudWrite> done);
    void LoadFromCloudAsync(string key, Action<CloudRead> done);

    /// <summary>Runs the callbacks of finished operations. It waits at most <paramref name="patience"/> for pending ones.</summary>
    void Dispatch(TimeSpan patience = default);
}
