using Kelvara.Core;
using Kelvara.Player;

namespace Kelvara.Enemies;

/// <summary>A melee attack that deals damage once its timer has run out after <see cref="StartAttack"/>. Not placed in any scene.</summary>
public sealed class MeleeAttack : Component
{
    EnemyCharacter? enemyCharacter;
    float timer, attackDuration;
    bool isAttack;

    public float range { get; init; } = 0.5f;
    public float Damage { get; private set; }

    public void Initialize(EnemyCharacter enemy, float attackDuration, float damage)
    {
        enemyCharacter = enemy;
        Damage = damage;
        isAttack = false;
        timer = this.attackDuration = attackDuration;
    }

    public void StartAttack() => isAttack = true;
    public void StopAttack() => isAttack = false;

    protected override void OnFrame()
    {
        if (!isAttack || (timer += Time.Delta) < attackDuration) return;
        isAttack = false;
        timer = 0;
        using var found = GlobalBuffers.ColliderBuffer;
        int count = World.Physics.OverlapSphere(Object.Position, range, found.Value, Layers.Mask(Layers.Player));
        for (int i = 0; i < count; i++)
        {
            if (found.Value[i].Get<PlayerCharacter>() is { isDie: false } player) player.TakeDamage(DamageDealerAttack.HitOf(enemyCharacter, Damage));
        }
    }
}
