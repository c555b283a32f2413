namespace Kelvara.Core;

/// <summary>Coroutines that load from the asset catalogue. The completion callback always runs, with no asset after a failure, and receives the
/// handle to release.</summary>
public static class AssetLoadUtility
{
    public static IEnumerator<Wait> Load<T>(string key, Action<AssetHandle, T?>? completion) where T : class
    {
        var handle = World.Current.Catalogue.Load<T>(key);
        yield return handle;
        completion?.Invoke(handle, handle.Result);
    }

    /// <summary>Loads all assets with a label. If there are none, the callback receives an empty array.</summary>
    public static IEnumerator<Wait> LoadAll<T>(string label, Action<AssetHandle, T[]>? completion) where T : class
    {
        var handle = World.Current.Catalogue.LoadAll<T>(label);
        yield return handle;
        completion?.Invoke(handle, [.. handle.Result ?? []]);
    }
}
