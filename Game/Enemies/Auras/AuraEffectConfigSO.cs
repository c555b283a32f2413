using System.Text.Json.Serialization;
using Kelvara.Combat;
using Kelvara.Core;

namespace Kelvara.Enemies;

/// <summary>The auras that a kind of enemy can spawn with, and which enemies they buff.</summary>
public sealed record AuraEffectConfigSO : Asset
{
    /// <summary>Auras appear from the first floor that has a chamber of this type.</summary>
    public MapType AvailableSineFloor { get; init; } = MapType.MiniBoss;
    [Between(0, 100)] public float AuraChance { get; init; }
    public bool BuffOwner { get; init; }
    /// <summary>If true, the aura also buffs enemies of the owner's own kind.</summary>
    public bool BuffSameType { get; init; }
    [JsonPropertyName("auras")] public IReadOnlyList<AuraEffectData> AuraEffectData { get; init; } = [];
    [Between(0.1, 100)] public float Radius { get; init; } = 10;
    [Between(0.05, 60)] public float Interval { get; init; } = 1;
    public Vector3 AuraEffectOffset { get; init; }
    public IReadOnlyList<EnemyType> BuffEnemyType { get; init; } = [EnemyType.NORMAL];
    public IReadOnlyList<DifficultyLevel> DifficultyMode { get; init; } = [DifficultyLevel.Hard];

    public bool HasAura() => World.Current.Random.Range(0f, 100f) < AuraChance;
}

/// <summary>One aura: its status effect, its particle effect, and how many enemies in a chamber may have it at once (-1 for no limit).</summary>
public sealed record AuraEffectData(Ref<BaseStatusEffectSO> AuraStatus, string AuraEffect, int LimitEffect = -1);
