namespace Kelvara.Persistence;

/// <summary>What a read of the cloud brought. A read that failed says nothing about whether there is a cloud save.</summary>
/// <param name="Json">Null when there is no cloud save, and after a failure.</param>
public readonly record struct CloudRead(bool IsSuccess, string? Json = null);

/// <summary>How an upload ended.</summary>
/// <param name="MergedJson">After a conflict: what the cloud holds now, which is more than was sent.</param>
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

    /// <summary>Delivers the answers that have come. It waits for those still on their way for at most <paramref name="patience"/>.</summary>
    void Dispatch(TimeSpan patience = default);
}
