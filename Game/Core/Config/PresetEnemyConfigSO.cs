using System.Text.Json.Serialization;
using Kelvara.Enemies;

namespace Kelvara.Core;

/// <summary>A wave: which enemies come together, and how many of each.</summary>
public sealed record PresetEnemyConfigSO : Asset
{
    [JsonPropertyName("enemies")] public required IReadOnlyList<PresetEnemyData> PresetEnemyDatas { get; init; }
}

/// <summary>One enemy type of a wave and how many of it spawn.</summary>
public sealed record PresetEnemyData
{
    [JsonPropertyName("enemy")] public required Ref<EnemyCharacterConfigSO> EnemyConfigSo { get; init; }
    [Between(1, 100)] public int Amount { get; init; } = 1;
}
