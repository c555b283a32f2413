/*
 * Gives enemy projectiles their reactions to arrival, the player and obstacles, on top of the
 * flight and pooling in BaseBullet. The base calls Move on physics steps while isMove is set, and
 * the hit methods on trigger contact. NormalBullet first stops and rests in a routine before it
 * calls DeActiveBullet, whereas SlashSurtrBullet calls it directly.
 */
using Kelvara.Combat;
using Kelvara.Enemies;
using Kelvara.Player;

namespace Kelvara.Weapons;

/// <summary>An enemy projectile that flies straight and damages only the player, such as a knife, fireball or mage bolt.</summary>
public class NormalBullet : BaseBullet
{
    /// <summary>
    /// Arrived is compared with a squared distance, so 0.1 means about 0.32 units from the target.
    /// </summary>
    const float Arrived = 0.1f, ArrivalRest = 0.5f, ImpactRest = 1;

    Collider? thisCollider;

    public IReadOnlyList<BaseStatusEffectSO> hitStatusEffects { get; init; } = [];

    protected override void OnCreate()
    {
        base.OnCreate();
        thisCollider = Object.Get<Collider>();
    }

    /// <summary>
    /// Arrive and Impact switch the collider off, so a reused projectile needs it on again.
    /// </summary>
    protected override void OnEnable() { if (thisCollider != null) thisCollider.Enabled = true; }
    protected override void OnDisable() => StopRoutines();

    protected override void Move()
    {
        if (!Step(Arrived)) return;
        // Without this, the next physics step would count as another arrival and start Arrive
        // again.
        isMove = false;
        Run(Arrive());
    }

    protected override void OnHitPlayer(PlayerCharacter player)
    {
        if (!player.isDie)
        {
            player.TakeDamage(damage);
            foreach (var effect in hitStatusEffects) player.ApplyStatusEffect(effect.CloneFresh());
        }

        Burst();
    }

    protected override void OnHitObstruction(SceneObject obstruction) => Burst();
    /// <summary>
    /// The projectile flies on through enemies, but BaseBullet still reports the contact to
    /// OnBulletHit listeners.
    /// </summary>
    protected override void OnHitEnemy(EnemyCharacter enemy) { }

    void Burst() { if (Object.ActiveInHierarchy) Run(Impact()); }

    IEnumerator<Wait> Arrive()
    {
        StopParticles();
        if (thisCollider != null) thisCollider.Enabled = false;
        yield return Wait.Seconds(ArrivalRest);
        DeActiveBullet();
    }

    IEnumerator<Wait> Impact()
    {
        isMove = false;
        if (view != null) view.Visible = false;
        if (thisCollider != null) thisCollider.Enabled = false;    // A hidden projectile must not deal damage.
        StopParticles();
        if (hitParticleEffect.Alive() is { } hit)
        {
            hit.Object.Active = true;
            hit.Play();
        }

        yield return Wait.Seconds(ImpactRest);
        DeActiveBullet();
    }
}

/// <summary>The final boss's slash projectile, which damages the player and flies on.</summary>
public sealed class SlashSurtrBullet : BaseBullet
{
    /// <summary>
    /// Squared like the distance it is compared with, so the flight ends within 0.1 units of the
    /// target.
    /// </summary>
    const float Arrived = 0.1f * 0.1f;

    protected override void Move() { if (Step(Arrived)) DeActiveBullet(); }
    protected override void OnHitPlayer(PlayerCharacter player) { if (!player.isDie) player.TakeDamage(damage); }
    protected override void OnHitObstruction(SceneObject obstruction) => DeActiveBullet();
    protected override void OnHitEnemy(EnemyCharacter enemy) { }
}
