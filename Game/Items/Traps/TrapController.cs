using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Enemies;
using Kelvara.Presentation;

namespace Kelvara.Items;

/// <summary>Controls the traps of a combat chamber: spikes, falling rocks, and the lava pools of the final boss.</summary>
public sealed class TrapController : Component
{
    const int MostTries = 99;
    const float RayHeight = 1, RayLength = 10, FirstRockDelay = 10, MostRockInterval = 10;
    const float LavaWarning = 1.5f, LavaFade = 2;

    static readonly ObjectTemplate lavaTrap = new("LavaPool", BuildLava);

    Routine? coroutineRockActive, coroutineLavaActive;    // The most recently started routines.
    float rockTimer, rockActiveInterval;
    bool isInit, isRockTrapPlayable;

    public IReadOnlyList<GroundTrap> groundTraps { get; init; } = [];

    static SceneManagerGameplay? RunScene => GameCore.GameplaySceneManager;

    static SceneObject BuildLava()
    {
        var o = new SceneObject("LavaPool");
        o.Add(new ParticleEffect("lava_boil"));
        var pool = new SceneObject("Pool") { LocalScale = new(1 / 1.5f, 1, 1 / 1.5f) };    // the model is 3 m wide
        pool.Add(new ModelView("lava_pool") { CastsShadow = false });
        o.Add(pool);
        return o;
    }

    // ---- the chamber ----

    public IEnumerator<Wait> CoroutineInitialize()
    {
        foreach (var trap in groundTraps) trap.Initialize();
        rockTimer = 0;
        rockActiveInterval = FirstRockDelay + RandomActiveInterval();
        yield return Wait.EndOfFrame;
        isInit = true;
        isRockTrapPlayable = false;
    }

    /// <summary>Starts dropping rocks at random intervals.</summary>
    public void StartPlayRockTrap() => isRockTrapPlayable = true;

    public void StopActiveTrap()
    {
        isInit = isRockTrapPlayable = false;
        coroutineRockActive?.Stop();
        coroutineLavaActive?.Stop();
        DeActiveAllTraps();
    }

    /// <summary>Deactivates every object in the run's effect pool, including those that are not traps.</summary>
    public static void DeActiveAllTraps()
    {
        if (RunScene is not { } run) return;
        foreach (var copies in run.effectPool.Values.ToArray())
        {
            foreach (var copy in copies.ToArray())
            {
                if (copy.IsAlive()) copy.Active = false;
            }
        }
    }

    protected override void OnFrame()
    {
        if (!isInit || !isRockTrapPlayable) return;
        rockTimer += Time.Delta;
        if (rockTimer < rockActiveInterval) return;
        rockTimer = 0;
        rockActiveInterval = RandomActiveInterval();
        coroutineRockActive?.Stop();
        PlayRockTrap();
    }

    public float RandomActiveInterval() => World.Random.Range(0f, MostRockInterval);

    // ---- rocks ----

    /// <summary>Drops one rock at a random position around the player.</summary>
    public void PlayRockTrap() => coroutineRockActive = Run(CoroutineRockActive());

    public void PlayRockTrapWithDelay(float delay) => After(delay, PlayRockTrap);

    IEnumerator<Wait> CoroutineRockActive()
    {
        for (int i = 0; i < MostTries; i++)
        {
            if (FindGround() is { } ground)
            {
                bool isWalkable = World.Navigation.Nearest(ground, RayLength, out var near, World.Navigation.Area("Walkable"));
                ActiveRock(isWalkable ? near : ground);
                yield break;
            }

            yield return Wait.Frame;
        }
    }

    public static void ActiveRock(Vector3 at)
    {
        if (RunScene is not { } run || Tools.UseObjectPooling(run.effectPool, RockTrap.Template) is not { } o) return;
        var rock = o.Require<RockTrap>();
        if (!rock.IsInit) rock.Initialize();
        if (!rock.IsInit) return;
        o.Position = at;
        o.Active = true;
    }

    // ---- lava ----

    /// <summary>Spawns a lava pool at a random position around the player. It deals damage in pulses after a warning.</summary>
    public void PlayLavaTrap(EnemyCharacter enemyCharacter, float damage, float damageInterval, float duration, float radius, float delay) =>
        coroutineLavaActive = Run(CoroutinePlayLavaTrapActive(enemyCharacter, damage, damageInterval, duration, radius, delay));

    IEnumerator<Wait> CoroutinePlayLavaTrapActive(EnemyCharacter enemyCharacter, float damage, float damageInterval, float duration, float radius, float delay)
    {
        if (delay > 0) yield return Wait.Seconds(delay);
        for (int i = 0; i < MostTries; i++)
        {
            if (FindGround() is { } ground)
            {
                Run(ActiveLavaTrap(enemyCharacter, damage, damageInterval, ground, duration, radius));
                yield break;
            }

            yield return Wait.Frame;
        }
    }

    static IEnumerator<Wait> ActiveLavaTrap(EnemyCharacter enemyCharacter, float damage, float damageInterval, Vector3 point, float duration, float radius)
    {
        if (RunScene is not { } run || Tools.UseObjectPooling(run.effectPool, lavaTrap) is not { } pool) yield break;
        pool.Position = point;
        pool.LocalScale = new(0.1f);
        pool.Active = true;
        pool.ScaleTo(new Vector3(radius, 1, radius), LavaWarning);
        enemyCharacter.DoSphereDamage(duration, damage, point, radius).ShowDamageIndicator(LavaWarning).SetDamageDelay(damageInterval);
        yield return Wait.Seconds(LavaWarning + duration);    // The damage starts after the warning.
        pool.Get<ParticleEffect>()?.Stop();
        pool.ScaleTo(new Vector3(0.1f), LavaFade);
        yield return Wait.Seconds(LavaFade);
        pool.Active = false;
    }

    Vector3? FindGround()
    {
        if (GameCore.CurrentEnemySpawner is not { } spawner) return null;
        var from = spawner.GetPositionSpawnFullArea() with { Y = RayHeight };
        return World.Physics.Raycast(from, -Vector3.UnitY, RayLength, out var ground, LayerMasks.Ground, hitTriggers: false) ? ground.Point : null;
    }
}
