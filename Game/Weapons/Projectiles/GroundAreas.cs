using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;

namespace Kelvara.Weapons;

/// <summary>The base of ground effects, which tracks the enemies that stand in the area.</summary>
public abstract class GroundArea : Component
{
    protected readonly HashSet<EnemyCharacter> enemiesInArea = [];

    /// <summary>The name given to the area's status effect, so that enemies tell it apart from other effects of the same type.</summary>
    public string statusName { get; init; } = "";

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Object.Tag == "Enemy" && other.Get<EnemyCharacter>() is { } enemy && enemiesInArea.Add(enemy)) Enter(enemy);
    }

    protected override void OnDisable() => enemiesInArea.Clear();

    protected abstract void Enter(EnemyCharacter enemy);

    /// <summary>Returns true for a dead or pooled enemy. Dying raises no trigger exit, and the enemy may respawn elsewhere.</summary>
    protected static bool IsGone(EnemyCharacter enemy) => !enemy.IsAlive() || enemy.isDie || !enemy.Object.ActiveInHierarchy;
}

/// <summary>Burning ground that damages and burns the enemies on it once a second.</summary>
public sealed class FireGround : GroundArea
{
    const string FIRE_BALL = "FIRE_BALL";
    const float DamageInterval = 1, FadeSeconds = 3;

    ParticleEffect[] particleArray = [];
    BurnEffectSO? tmp;
    float timer;

    public BurnEffectSO? burnEffect { get; init; }
    /// <summary>The duration of the burn status effect in seconds.</summary>
    public float duration { get; init; }
    /// <summary>The seconds between the burn's damage ticks.</summary>
    public float elapseTime { get; init; }
    /// <summary>The seconds until the flames stop. The area keeps dealing damage while they fade.</summary>
    public float lifeTime { get; init; }
    public float fireDamage { get; init; }

    protected override void OnCreate()
    {
        particleArray = [.. Object.GetInChildren<ParticleEffect>()];
        tmp = burnEffect == null ? null : burnEffect with { StatusName = statusName, Duration = duration, ElapseTime = elapseTime };
    }

    protected override void OnEnable()
    {
        timer = 0;
        foreach (var particle in particleArray) particle.Play();
        Run(Hide());
        ActionManager.OnAttackAugmentString?.Invoke(FIRE_BALL, Object);
    }

    IEnumerator<Wait> Hide()
    {
        yield return Wait.Seconds(lifeTime);
        StopAllParticles();
        yield return Wait.Seconds(FadeSeconds);
        Object.Active = false;
    }

    public void StopAllParticles() { foreach (var particle in particleArray) particle.Alive()?.Stop(); }

    public void ApplyBurn(EnemyCharacter enemy) { if (tmp != null) enemy.ApplyStatusEffect(tmp); }

    protected override void Enter(EnemyCharacter enemy) => ApplyBurn(enemy);
    protected override void OnTriggerExit(Collider other) { if (other.Get<EnemyCharacter>() is { } enemy) enemiesInArea.Remove(enemy); }

    protected override void OnFrame()
    {
        timer += Time.Delta;
        if (timer < DamageInterval) return;
        timer -= DamageInterval;
        enemiesInArea.RemoveWhere(IsGone);
        foreach (var enemy in enemiesInArea.ToArray())
        {
            ApplyBurn(enemy);
            enemy.TakeDamage(new(damage: fireDamage, isWeapon: true));
        }
    }
}

/// <summary>Icy ground that keeps slowing the enemies on it.</summary>
public sealed class IceGround : GroundArea
{
    readonly Dictionary<EnemyCharacter, Routine> enemyCoroutines = [];

    public SlowEffectSO? slowEffect { get; init; }
    public float slowDuration { get; init; }
    public float slowPercentage { get; init; }
    public float reapplyInterval { get; init; } = 1;

    /// <summary>Activates the area and hides it after the given time. The owner must run this routine, because an inactive object cannot.</summary>
    public IEnumerator<Wait> DeActivate(float time)
    {
        Object.Active = true;
        yield return Wait.Seconds(time);
        if (Object.IsAlive()) Object.Active = false;
    }

    public void ApplySlow(EnemyCharacter enemy)
    {
        if (slowEffect != null)
        {
            enemy.ApplyStatusEffect(slowEffect with { StatusName = statusName, Duration = slowDuration, SlowPercentValue = slowPercentage });
        }
    }

    protected override void Enter(EnemyCharacter enemy)
    {
        ApplySlow(enemy);
        enemyCoroutines[enemy] = Run(KeepSlow(enemy));
    }

    IEnumerator<Wait> KeepSlow(EnemyCharacter enemy)
    {
        while (true)
        {
            yield return Wait.Seconds(reapplyInterval);
            if (IsGone(enemy)) break;
            ApplySlow(enemy);
        }

        Leave(enemy);
    }

    protected override void OnTriggerExit(Collider other) { if (other.Get<EnemyCharacter>() is { } enemy) Leave(enemy); }

    void Leave(EnemyCharacter enemy)
    {
        enemiesInArea.Remove(enemy);
        if (enemyCoroutines.Remove(enemy, out var routine)) routine.Stop();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        enemyCoroutines.Clear();    // The routines have already stopped with the object.
    }
}
