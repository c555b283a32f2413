using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Items;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>The damage area of the ward runes. It follows the player and damages all enemies inside it whenever the weapon attacks.</summary>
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
        SetDebuffs(on: false);    // A pooled aura may still have them on.
    }

    public void SetStat(DamageInfo damage, float radius)
    {
        this.damage = damage;
        this.radius = radius;
    }

    /// <summary>Sets whether the next hits apply burn, poison and bleed.</summary>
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

    /// <summary>Returns the enemies inside the aura. As a side effect, it breaks the breakable props there.</summary>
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
