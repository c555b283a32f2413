using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Player;

namespace Kelvara.Enemies;

/// <summary>A volume that hurts the player who is in it or comes into it.</summary>
public sealed class DamageDealerAttack : Component
{
    float damage;
    EnemyCharacter? enemyCharacter;

    public event Action<PlayerCharacter>? OnHitPlayer;

    public required Collider sphereCollider { get; init; }
    public bool IsActive { get; private set; } = true;

    /// <summary>An enemy's ordinary hit.</summary>
    public static DamageInfo HitOf(EnemyCharacter? enemy, float damage) => new(enemy, damage);

    public void SetDamage(EnemyCharacter enemy, float damage) => (enemyCharacter, this.damage) = (enemy, damage);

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

/// <summary>A strike at close range, once in so many seconds while it is armed.</summary>
public sealed class MeleeAttack : Component
{
    EnemyCharacter? enemyCharacter;
    float timer, attackDuration;
    bool isAttack;

    public float range { get; init; } = 0.5f;
    public float Damage { get; private set; }

    public void Initialize(EnemyCharacter enemy, float attackDuration, float damage)
    {
        (enemyCharacter, Damage, isAttack) = (enemy, damage, false);
        timer = this.attackDuration = attackDuration;
    }

    public void StartAttack() => isAttack = true;
    public void StopAttack() => isAttack = false;

    protected override void OnFrame()
    {
        if (!isAttack || (timer += Time.Delta) < attackDuration) return;
        (isAttack, timer) = (false, 0);
        using var found = GlobalBuffers.ColliderBuffer;
        int count = World.Physics.OverlapSphere(Object.Position, range, found.Value, Layers.Mask(Layers.Player));
        for (int i = 0; i < count; i++)
        {
            if (found.Value[i].Get<PlayerCharacter>() is { isDie: false } player) player.TakeDamage(DamageDealerAttack.HitOf(enemyCharacter, Damage));
        }
    }
}
