using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Player;

namespace Kelvara.Enemies;

/// <summary>A trigger collider that damages the player who is inside it or enters it while it is active.</summary>
public sealed class DamageDealerAttack : Component
{
    float damage;
    EnemyCharacter? enemyCharacter;

    public event Action<PlayerCharacter>? OnHitPlayer;

    public required Collider sphereCollider { get; init; }
    public bool IsActive { get; private set; } = true;

    /// <summary>Returns the damage info of a normal enemy hit.</summary>
    public static DamageInfo HitOf(EnemyCharacter? enemy, float damage) => new(enemy, damage);

    public void SetDamage(EnemyCharacter enemy, float damage)
    {
        enemyCharacter = enemy;
        this.damage = damage;
    }

    // The trigger reads neither of these two settings.
    public bool _enableEnemyDamage { get; private set; }
    public float _damageKnockBack { get; private set; }
    public void SetDamageEnemy(bool enable) => _enableEnemyDamage = enable;
    public void SetDamageKnockback(float knockback) => _damageKnockBack = knockback;

    public void SetDamageDealerActive(bool isActive) => IsActive = Object.Active = isActive;

    protected override void OnTriggerEnter(Collider other)
    {
        switch (other.Get<IDamageable>())
        {
            case PlayerCharacter player when IsActive && !player.IsDead():
                player.TakeDamage(HitOf(enemyCharacter, damage));
                OnHitPlayer?.Invoke(player);
                break;
            case { } decoy and not BaseCharacter:
                decoy.TakeDamage(HitOf(enemyCharacter, damage));
                break;
        }
    }
}
