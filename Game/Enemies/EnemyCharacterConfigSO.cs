using Kelvara.Core;

namespace Kelvara.Enemies;

/// <summary>One kind of enemy as designers wrote it.</summary>
public record EnemyCharacterConfigSO : BaseCharacterConfigSO
{
    protected override string NameId => $"enemy.{Id}";
}
