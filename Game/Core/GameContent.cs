using System.Text.Json;
using Kelvara.Combat;
using Kelvara.Enemies;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>Which folder of the content holds which kind of definition.</summary>
public static class GameContent
{
    const string BalanceFile = "balance.json";

    static readonly (string Folder, Type Type)[] kinds =
    [
        ("game", typeof(GameConfigSO)),
        ("characters", typeof(PlayerCharacterConfigSO)),
        ("enemies", typeof(EnemyCharacterConfigSO)),
        ("waves", typeof(PresetEnemyConfigSO)),
        ("floors", typeof(FloorConfigSetSO)),
        ("paths", typeof(ChamberPathDataSO)),
        ("realms", typeof(GameplayDataConfigSO)),
        ("items", typeof(ItemConfigSO)),
        ("weapons", typeof(WeaponConfigSO)),
        ("augments", typeof(WeaponAugmentSO)),
        ("gods", typeof(GodsTrailsSO)),
        ("permastats", typeof(PermaStatItemSO)),
        ("fonts", typeof(FontDataSO)),
        ("statuseffects", typeof(BaseStatusEffectSO)),
        ("buffs", typeof(BuffEffectSO)),
    ];

    /// <summary>Throws one exception with all faults of all files.</summary>
    public static Assets Load() => Assets.Load(ContentFolder.Path, [.. kinds.Where(kind => Directory.Exists(Path.Combine(ContentFolder.Path, kind.Folder)))]);

    public static Balance LoadBalance()
    {
        try
        {
            return JsonSerializer.Deserialize<Balance>(File.ReadAllText(Path.Combine(ContentFolder.Path, BalanceFile)), Assets.Options) ?? new();
        }
        catch (JsonException e)
        {
            throw new InvalidDataException($"{BalanceFile}({e.LineNumber + 1}) {e.Path}: {e.Message}", e);
        }
    }
}
