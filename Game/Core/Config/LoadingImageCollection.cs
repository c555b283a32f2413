namespace Kelvara.Core;

/// <summary>The pictures of the loading screen: one of them is shown, at random.</summary>
public sealed record LoadingImageCollection : Asset
{
    public required IReadOnlyList<LoadingImageData> ImageData { get; init; }

    public sealed record LoadingImageData
    {
        /// <summary>The file name of the picture.</summary>
        public required string ImageReference { get; init; }
        public Vector2 PositionOffset { get; init; }
        public float ScaleMultiplier { get; init; } = 1;
    }
}
