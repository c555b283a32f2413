using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Gods;

namespace Kelvara.Player;

/// <summary>Makes the dash an attack: it stuns and damages each enemy that the player passes through, once per dash.</summary>
public sealed class DashTriggerDamage : Component
{
    readonly List<EnemyCharacter> enemies = [];

    /// <summary>The trigger that detects enemies. It is enabled only during a dash.</summary>
    public required Collider sphereCollider { get; init; }
    public float stunDuration { get; init; } = 1.5f;

    public void OnDashPerform(PlayerController controller) => sphereCollider.Enabled = true;
    public void OnDashComplete(PlayerController controller) => Stop();

    /// <summary>Disables the trigger and clears the list of hit enemies. It is also called when a dash is interrupted.</summary>
    public void Stop()
    {
        sphereCollider.Enabled = false;
        enemies.Clear();
    }

    protected override void OnCreate() => sphereCollider.Enabled = false;

    protected override void OnEnable()
    {
        ActionManager.OnPlayerDashPerform += OnDashPerform;
        ActionManager.OnPlayerDashComplete += OnDashComplete;
    }

    protected override void OnDisable()
    {
        ActionManager.OnPlayerDashPerform -= OnDashPerform;
        ActionManager.OnPlayerDashComplete -= OnDashComplete;
        Stop();
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Get<EnemyCharacter>() is not { } enemy || enemies.Contains(enemy)) return;
        enemies.Add(enemy);
        if (FateManager.GetEffectSOInstance(FateEffectType.Stun) is { } stun)
        {
            stun.Duration = stunDuration;
            enemy.ApplyStatusEffect(stun);
        }

        if (GameCore.Player is not { } player) return;
        var hit = new DashDamageInfo(enemy, new DamageInfo(player, FateManager.DashDoDamage(player.CurrentHp), knockback: 3));
        ActionManager.OnCalculateDashDamage?.Invoke(hit);
        enemy.TakeDamage(hit.DamageInfo);
    }
}
