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

    /// <summary>The folder beside the program.</summary>
    public static string Root { get; set; } = Path.Combine(AppContext.BaseDirectory, "Content");

    public static Assets Load() => Assets.Load(Root, [.. kinds.Where(kind => Directory.Exists(Path.Combine(Root, kind.Folder)))]);
}
