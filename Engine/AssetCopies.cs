namespace Kelvara.Engine;

public static class AssetCopies
{
    /// <summary>A copy of the same class that shares the lists of its definition.</summary>
    public static T Clone<T>(this T asset) where T : Asset => (T)((Asset)asset with { });
}
