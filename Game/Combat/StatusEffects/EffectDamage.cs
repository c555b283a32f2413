using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Player;

namespace Kelvara.Combat;

/// <summary>The base of trigger colliders that are enabled for a duration after a delay. Starting again restarts the delay.</summary>
public abstract class TimedVolume : Component
{
    Routine? timingRoutine;

    protected void StartWindow(Collider volume, float startDelay, float duration)
    {
        volume.Enabled = false;
        Object.Active = true;
        timingRoutine?.Stop();
        timingRoutine = Run(Open());

        IEnumerator<Wait> Open()
        {
            yield return Wait.Seconds(startDelay);
            volume.Enabled = true;
            yield return Wait.Seconds(duration);
            volume.Enabled = false;
        }
    }
}

/// <summary>The area damage of the player's explosions, bursts and trails. It damages each enemy that it touches once.</summary>
public class EffectDamage : TimedVolume
{
    protected readonly List<int> cache = [];
    PlayerCharacter? player;
    DamageInfo damageInfo;

    /// <summary>The trigger collider that detects enemies.</summary>
    public required Collider col { get; init; }
    public BaseStatusEffectSO? StatusEffectSO { get; set; }
    public Action<EnemyCharacter>? OnHitEnemy { get; set; }

    public virtual void StartDamage(PlayerCharacter? player, float damage, float startDelay, float duration, float size,
        BaseStatusEffectSO? statusEffectSO = null, float knockBack = 0)
    {
        this.player = player;
        StatusEffectSO = statusEffectSO;
        damageInfo = new DamageInfo(player, damage, knockBack);
        cache.Clear();
        Object.LocalScale = new(size);
        StartWindow(col, startDelay, duration);
    }

    protected virtual void CreateCache(int id) => cache.Add(id);

    protected override void OnCreate() => col.Enabled = false;

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Get<EnemyCharacter>() is not { } enemy || player.Alive() is { isDie: true } || cache.Contains(enemy.Object.InstanceId)) return;
        if (StatusEffectSO != null) enemy.ApplyStatusEffect(StatusEffectSO);
        enemy.TakeDamage(damageInfo);
        CreateCache(enemy.Object.InstanceId);
        OnHitEnemy?.Invoke(enemy);
    }
}

/// <summary>Area damage that can hit the same enemy again if it re-enters after <see cref="cacheTime"/> seconds.</summary>
public sealed class EffectDamageQueueClear : EffectDamage
{
    readonly List<float> stampTime = [];
    float time;

    /// <summary>Seconds after which an enemy may be hit again.</summary>
    public float cacheTime { get; init; }

    public override void StartDamage(PlayerCharacter? player, float damage, float startDelay, float duration, float size,
        BaseStatusEffectSO? statusEffectSO = null, float knockBack = 0)
    {
        base.StartDamage(player, damage, startDelay, duration, size, statusEffectSO);
        stampTime.Clear();
    }

    protected override void CreateCache(int id)
    {
        base.CreateCache(id);
        stampTime.Add(time);
    }

    protected override void OnFrame()
    {
        time += Time.Delta;
        if (stampTime.Count == 0 || time < stampTime[0] + cacheTime) return;
        stampTime.RemoveAt(0);
        cache.RemoveAt(0);
    }
}
