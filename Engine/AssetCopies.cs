namespace Kelvara.Engine;

public static class AssetCopies
{
    /// <summary>Returns a shallow copy with the same runtime type. Lists are shared with the original.</summary>
    public static T Clone<T>(this T asset) where T : Asset => (T)((Asset)asset with { });
}
