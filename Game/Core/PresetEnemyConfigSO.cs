using Kelvara.Enemies;

namespace Kelvara.Core;

/// <summary>A wave: which enemies come together, and how many of each.</summary>
public sealed record PresetEnemyConfigSO : Asset
{
    public required IReadOnlyList<PresetEnemyData> PresetEnemyDatas { get; init; }
}

/// <summary>One line of a wave.</summary>
public sealed record PresetEnemyData(Ref<EnemyCharacterConfigSO> EnemyConfigSo, [property: Between(1, 100)] int Amount);
