using Kelvara.Core;

namespace Kelvara.Combat;

/// <summary>What the player and every enemy have in common.</summary>
public abstract class BaseCharacter : Component, IDamageable, IEffectable
{
    public bool isDie;

    public virtual void TakeDamage(DamageInfo damageInfo) { }
    public bool IsDead() => isDie;
    public virtual void ApplyStatusEffect(BaseStatusEffectSO effect) { }
    public virtual void RemoveStatusEffect(BaseStatusEffectSO effect) { }
}
