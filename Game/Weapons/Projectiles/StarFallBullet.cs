/*
 * Moves a star towards its enemy and raises OnHit for the on-hit effects subscribed to it. The hit
 * comes either from Move, when the star reaches its target position, or from OnHitEnemy, on
 * contact. Both share hasArrived, so one launch raises the event at most once.
 */
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Player;

namespace Kelvara.Weapons;

/// <summary>A falling star that homes in on one enemy and triggers its on-hit effects there. Not placed in any scene.</summary>
public sealed class StarFallBullet : BaseBullet, IAttackAugment
{
    const float Arrived = 0.1f * 0.1f, FadeSeconds = 0.5f;

    EnemyCharacter? enemy;
    Collider? edge;
    bool hasArrived;

    public event Action<EnemyCharacter>? OnHit;

    protected override void OnCreate()
    {
        base.OnCreate();
        edge = Object.Get<Collider>();
    }

    public override void Initialize(DamageInfo damage, Vector3 startPos, SceneObject target, float speed)
    {
        base.Initialize(damage, startPos, target, speed);
        enemy = target.Get<EnemyCharacter>();
        hasArrived = false;
        // FadeOut disables the collider, so a reused star needs it enabled again.
        if (edge != null) edge.Enabled = true;
    }

    protected override void Move()
    {
        if (hasArrived) return;
        if (enemy.IsAlive()) targetPos = enemy.Object.Position;
        if (!Step(Arrived)) return;
        hasArrived = true;
        // If the enemy is gone, the star still fades out at the last known position but raises no
        // hit.
        if (enemy.IsAlive()) OnHit?.Invoke(enemy);
        Run(FadeOut());
    }

    IEnumerator<Wait> FadeOut()
    {
        StopParticles();
        if (edge != null) edge.Enabled = false;
        yield return Wait.Seconds(FadeSeconds);
        DeActiveBullet();
    }

    /// <summary>Ignores everything but enemies, so that only enemy hits raise the hit event.</summary>
    protected override void OnTriggerEnter(Collider other) { if (other.Get<EnemyCharacter>() != null) base.OnTriggerEnter(other); }

    protected override void OnHitEnemy(EnemyCharacter enemy)
    {
        // The parameter hides the field, so the event reports the enemy touched, even if it is not
        // the target.
        if (hasArrived) return;
        hasArrived = true;
        OnHit?.Invoke(enemy);
        DeActiveBullet();
    }

    protected override void OnHitPlayer(PlayerCharacter player) { }
    protected override void OnHitObstruction(SceneObject obstruction) { }
}
