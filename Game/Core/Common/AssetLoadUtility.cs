namespace Kelvara.Core;

/// <summary>Loads from the world's asset catalogue as routines. The completion always comes, after a failure with nothing;
/// it gets the handle to release.</summary>
public static class AssetLoadUtility
{
    public static IEnumerator<Wait> Load<T>(string key, Action<AssetHandle, T?>? completion) where T : class
    {
        var handle = World.Current.Catalogue.Load<T>(key);
        yield return handle;
        completion?.Invoke(handle, handle.Result);
    }

    /// <summary>A label that nothing has is no failure.</summary>
    public static IEnumerator<Wait> LoadAll<T>(string label, Action<AssetHandle, T[]>? completion) where T : class
    {
        var handle = World.Current.Catalogue.LoadAll<T>(label);
        yield return handle;
        completion?.Invoke(handle, [.. handle.Result ?? []]);
    }
}
