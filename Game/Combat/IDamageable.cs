using Kelvara.Core;

namespace Kelvara.Combat;

/// <summary>Something that can take damage.</summary>
public interface IDamageable
{
    void TakeDamage(DamageInfo damageInfo);
    bool IsDead();
}
