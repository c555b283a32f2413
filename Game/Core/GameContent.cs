using Kelvara.Gods;
using Kelvara.Items;

namespace Kelvara.Core;

/// <summary>Which folder of the content holds which kind of definition.</summary>
public static class GameContent
{
    static readonly (string Folder, Type Type)[] kinds =
    [
        ("game", typeof(GameConfigSO)),
        ("characters", typeof(PlayerCharacterConfigSO)),
        ("items", typeof(ItemConfigSO)),
        ("weapons", typeof(WeaponConfigSO)),
        ("augments", typeof(WeaponAugmentSO)),
        ("gods", typeof(GodsTrailsSO)),
        ("permastats", typeof(PermaStatItemSO)),
    ];

    public static Assets Load() => Assets.Load(ContentFolder.Path, [.. kinds.Where(kind => Directory.Exists(Path.Combine(ContentFolder.Path, kind.Folder)))]);
}
