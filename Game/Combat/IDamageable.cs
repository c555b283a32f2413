using Kelvara.Core;

namespace Kelvara.Combat;

/// <summary>What can be hit.</summary>
public interface IDamageable
{
    void TakeDamage(DamageInfo damageInfo);
    bool IsDead();
}
