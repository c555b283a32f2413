namespace Kelvara.Core;

/// <summary>Loads one asset and releases it when the component is destroyed. Not placed in any scene.</summary>
public abstract class BaseAssetLoader<T> : Component where T : class
{
    AssetHandle<T>? handle;

    protected override void OnCreate()
    {
        handle = World.Catalogue.Load<T>(GetAssetReference());
        handle.Completed += loaded => OnAssetLoadComplete(loaded.Result);
    }

    protected override void OnDestroy() => handle?.Release();

    protected abstract string GetAssetReference();
    protected abstract void OnAssetLoadComplete(T? asset);
}
