using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>The ground that the ward runes hold: it follows the player and hits all in it whenever the weapon attacks.</summary>
public sealed class W015FlameAura : Component, IAttackAugment
{
    DamageInfo damage;

    public int enemyLayer { get; init; } = Layers.Mask(Layers.Enemy, Layers.PropInteract);
    public float radius { get; private set; }

    public event Action<EnemyCharacter>? OnHit;

    public void Init(SceneObject player)
    {
        Object.Active = true;
        Object.Require<SnapTarget>().SetUp(player, Vector3.Zero);
        SetDebuffs(on: false);    // it comes from a pool
    }

    public void SetStat(DamageInfo damage, float radius)
    {
        this.damage = damage;
        this.radius = radius;
    }

    /// <summary>Whether the next hits burn, poison and let bleed.</summary>
    public void SetDebuffs(bool on) =>
        Object.Require<ApplyBurnDebuff>().Enabled = Object.Require<ApplyPoisonDebuff>().Enabled = Object.Require<ApplyBleedDebuff>().Enabled = on;

    public void DamageTick()
    {
        foreach (var enemy in GetEnemiesInRange())
        {
            OnHit?.Invoke(enemy);
            enemy.TakeDamage(damage);
        }

        ActionManager.OnAttackAugment?.Invoke(this);
    }

    /// <summary>Breaks on the way what can be broken.</summary>
    public List<EnemyCharacter> GetEnemiesInRange()
    {
        var found = new List<EnemyCharacter>();
        using var colliders = GlobalBuffers.ColliderBuffer;
        int count = World.Physics.OverlapSphere(Object.Position, radius, colliders.Value, enemyLayer);
        for (int i = 0; i < count; i++)
        {
            colliders.Value[i].Get<BaseObjectInteraction>()?.ActivateInteraction();
            if (colliders.Value[i].Get<EnemyCharacter>() is { } enemy) found.Add(enemy);
        }

        return found;
    }
}
