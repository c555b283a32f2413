using Kelvara.Core;

namespace Kelvara.Ui;

/// <summary>The tags of pictures inside texts.</summary>
public static class SpriteAssetKeys
{
    /// <summary>Some stats have none.</summary>
    public static IReadOnlyDictionary<CharacterStatType, string> StatIcon { get; } = new Dictionary<CharacterStatType, string>();
}
