namespace Kelvara.Persistence;

/// <summary>A placeholder for iOS cloud saves. It is never available, and no build uses it. Not placed in any scene.</summary>
public sealed class IOSCloudService : ICloudService
{
    public bool IsAvailable => false;
    public string? AccountId => null;
    public bool UserDeclinedSignIn => false;

    public void InitializeAsync(Action<bool> done)
    {
        Log.Warning("[IOSCloudService] iCloud is only available on iOS devices.");
        done(false);
    }

    public void SaveToCloudAsync(string key, string data, Action<CloudWrite> done)
    {
        Log.Warning("[IOSCloudService] iCloud save is only available on iOS devices.");
        done(new(IsSuccess: false));
    }

    public void LoadFromCloudAsync(string key, Action<CloudRead> done)
    {
        Log.Warning("[IOSCloudService] iCloud load is only available on iOS devices.");
        done(new(IsSuccess: false));
    }

    public void Dispatch(TimeSpan patience = default) { }
}
