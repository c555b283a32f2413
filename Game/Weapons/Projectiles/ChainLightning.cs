using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Presentation;

namespace Kelvara.Weapons;

/// <summary>Casts lightning that jumps from enemy to enemy and hits each at most once.</summary>
public sealed class ChainLightning : Component
{
    static readonly Vector3 height = Vector3.UnitY;

    /// <summary>The template with the <see cref="LightningBolt"/> visual, or null for invisible lightning.</summary>
    public ObjectTemplate? lightningPrefab { get; init; } = LightningBolt.Template;

    /// <summary>The maximum number of targets of the latest cast.</summary>
    public int maxChains { get; private set; } = 3;

    /// <summary>The radius in which the next enemy is searched for.</summary>
    public float range { get; init; } = 100;
    public float lightningDuration { get; init; } = 1;
    public float delayBetweenStrikes { get; init; } = 0.1f;

    public void CastChainLightning(DamageInfo damageInfo, Vector3 pos, int maxTargets) => Run(ChainLightningCoroutine(damageInfo, pos, maxTargets));

    public IEnumerator<Wait> ChainLightningCoroutine(DamageInfo damageInfo, Vector3 pos, int maxTargets)
    {
        var struck = new List<SceneObject>();
        maxChains = maxTargets;
        for (int i = 0; i < maxTargets; i++)
        {
            if (FindClosestEnemy(pos, struck) is not { } target) yield break;
            struck.Add(target);
            var next = target.Position;
            ShowBolt(pos + height, next + height);
            yield return Wait.Seconds(delayBetweenStrikes);
            pos = next;

            // If the target died during the delay, the lightning continues from where it stood.
            if (target.Alive() is not { ActiveInHierarchy: true } || target.Get<EnemyCharacter>() is not { isDie: false } enemy) continue;
            pos = target.Position;
            enemy.TakeDamage(damageInfo);
        }
    }

    public SceneObject? FindClosestEnemy(Vector3 position, List<SceneObject> struck)
    {
        using var colliders = GlobalBuffers.ColliderBuffer;
        int count = World.Physics.OverlapSphere(position, range, colliders.Value, LayerMasks.Enemy);
        SceneObject? nearest = null;
        float least = float.PositiveInfinity;
        for (int i = 0; i < count; i++)
        {
            var o = colliders.Value[i].Object;
            float distance = Vector3.DistanceSquared(o.Position, position);
            if (distance >= least || o.Get<EnemyCharacter>() is not { isDie: false } || struck.Contains(o)) continue;
            nearest = o;
            least = distance;
        }

        return nearest;
    }

    void ShowBolt(Vector3 from, Vector3 to)
    {
        if (lightningPrefab == null) return;
        if (EffectTemplates.RunPool is { } pool)
        {
            var pooled = Tools.UseObjectPooling(pool, lightningPrefab)!;
            pooled.Active = true;
            if (pooled.Get<LightningBolt>() is not { } bolt) return;
            bolt.DrawLightning(from, to);
            bolt.HideAfter(lightningDuration);
            return;
        }

        var single = World.Add(lightningPrefab.Create());
        single.Get<LightningBolt>()?.DrawLightning(from, to);
        single.Get<LightningBolt>()?.DestroyAfter(lightningDuration);
    }
}

/// <summary>The visual effect of one lightning jump.</summary>
public sealed class LightningBolt : Component
{
    const float Flash = 0.4f, SkyHeight = 9;
    static readonly Vector3 blue = new(0.25f, 1.1f, 2.6f);

    public static readonly ObjectTemplate Template = new("LightningBolt", static () =>
    {
        var o = new SceneObject("LightningBolt");
        o.Add(new LightningBolt());
        return o;
    });

    public Vector3 startTransform { get; private set; }
    public Vector3 endTransform { get; private set; }

    /// <summary>Draws a bolt between two points. If they are almost the same, the bolt comes from the sky.</summary>
    public void DrawLightning(Vector3 start, Vector3 end)
    {
        if (Vector3.DistanceSquared(start, end) < 0.25f) start = end + new Vector3(0.6f, SkyHeight, 0.4f);
        startTransform = start;
        endTransform = end;
        Object.Position = end;
        var seen = World.Single<Drawables>();
        seen.Particles.Lightning([start, end], blue, Flash);
        seen.Burst("lightning_hit", end);
    }

    public void HideAfter(float seconds) => RunAndForget(Hide(seconds));
    public void DestroyAfter(float seconds) => After(seconds, Object.Destroy);

    IEnumerator<Wait> Hide(float delay)
    {
        yield return Wait.Seconds(delay);
        Object.Active = false;
    }
}
