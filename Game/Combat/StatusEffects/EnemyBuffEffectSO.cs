using Kelvara.Core;

namespace Kelvara.Combat;

/// <summary>The kinds of buff that an enemy's buff table can list. Not placed in any scene.</summary>
public enum EnemyBuffType { None = 0, Slow = 1, Stunt = 2, Poison = 3 }

/// <summary>One entry of an enemy's buff table. Not placed in any scene.</summary>
public sealed record EnemyBuffData
{
    public string Name { get; init; } = "";
    public EnemyBuffType Type { get; init; }
    public string VFX { get; init; } = "";
    public IReadOnlyList<StatModifier> StatModifiers { get; init; } = [];
}

/// <summary>The table of enemy buff definitions. Not placed in any scene.</summary>
public sealed record EnemyBuffEffectSO : Asset
{
    static readonly EnemyBuffData none = new();

    public IReadOnlyList<EnemyBuffData> BuffData { get; init; } = [];

    public EnemyBuffData GetBuffData(EnemyBuffType buffType) => BuffData.FirstOrDefault(b => b.Type == buffType) ?? none;
}
