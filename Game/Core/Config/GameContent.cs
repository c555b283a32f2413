using System.Text.Json;
using Kelvara.Audio;
using Kelvara.Combat;
using Kelvara.Enemies;
using Kelvara.Gods;
using Kelvara.Items;
using Kelvara.Ui;

namespace Kelvara.Core;

/// <summary>Loads the game's data assets and balance file. It defines which content folder holds which asset type.</summary>
public sealed record GameContent(Assets Assets, Balance Balance)
{
    const string BalanceFile = "balance.json";

    static readonly (string Folder, Type Type)[] kinds =
    [
        ("game", typeof(GameConfigSO)),
        ("loading", typeof(LoadingImageCollection)),
        ("characters", typeof(PlayerCharacterConfigSO)),
        ("enemies", typeof(EnemyCharacterConfigSO)),
        ("auras", typeof(AuraEffectConfigSO)),
        ("waves", typeof(PresetEnemyConfigSO)),
        ("floors", typeof(FloorConfigSetSO)),
        ("paths", typeof(ChamberPathDataSO)),
        ("realms", typeof(GameplayDataConfigSO)),
        ("items", typeof(ItemConfigSO)),
        ("weapons", typeof(WeaponConfigSO)),
        ("augments", typeof(WeaponAugmentSO)),
        ("gods", typeof(GodsTrailsSO)),
        ("prophets", typeof(ProphetConfigSO)),
        ("permastats", typeof(PermaStatItemSO)),
        ("fonts", typeof(FontDataSO)),
        ("flags", typeof(NationFlagDatabaseSO)),
        ("codex", typeof(CodexContentSO)),
        ("statuseffects", typeof(BaseStatusEffectSO)),
        ("buffs", typeof(BuffEffectSO)),
        ("traps", typeof(TrapConfigSO)),
        ("objectives", typeof(ObjectiveConfigSO)),
        ("objectiverewards", typeof(ObjectiveRewardConfigSO)),
        ("sounds", typeof(SoundEventSO)),
    ];

    /// <summary>Loads all content. If any file is invalid, throws one <see cref="AssetException"/> that lists all errors.</summary>
    public static GameContent Load(string folder)
    {
        var faults = new List<string>();
        Assets? assets = null;
        Balance? balance = null;
        try { assets = Assets.Load(folder, kinds); }
        catch (AssetException e) { faults.AddRange(e.Faults); }

        try { balance = JsonSerializer.Deserialize<Balance>(File.ReadAllBytes(Path.Combine(folder, BalanceFile)), Assets.Options); }
        catch (JsonException e) { faults.Add($"{BalanceFile}({e.LineNumber + 1}) {e.Path}: {e.Message}"); }
        catch (IOException e) { faults.Add($"{BalanceFile}: {e.Message}"); }

        balance ??= new();
        foreach (var enemy in assets?.All<EnemyCharacterConfigSO>() ?? [])
        {
            enemy.Balance = balance;
            if (!EnemyTemplates.CanBuild(enemy)) faults.Add($"enemies {enemy.Id}.type: {enemy.GetType().Name} has no line in {nameof(EnemyTemplates)}.");
        }

        return faults.Count == 0 ? new(assets!, balance) : throw new AssetException(faults);
    }
}
