using Kelvara.Core;
using Kelvara.Items;
using Kelvara.Weapons;

namespace Kelvara.DevTools;

/// <summary>The danger signs, projectiles and traps that a player has noticed. Each is noticed late, and some are overlooked.</summary>
sealed class Dangers(PlayerSkill skill, Rng random)
{
    const float SightRange = 22, BodyRadius = 0.8f, TrapSightRange = 8;

    readonly record struct Trap(Component Source, Func<Vector3, float> Distance);

    readonly List<GroundIndicator> signs = [];
    readonly List<BaseBullet> bullets = [];
    readonly List<Trap> traps = [];
    Dictionary<Component, double> noticedAt = [], noticedBefore = [];
    List<Trap> chamberTraps = [];
    int floor;

    public void Look(Vector3 position)
    {
        var world = World.Current;
        var core = CoreGameManager.Instance;
        if (floor != core.CurrentFloor)
        {
            floor = core.CurrentFloor;
            chamberTraps = [.. world.FindAll<LavaTrap>().Select(lava => new Trap(lava, lava.Distance)),
                .. world.FindAll<GroundTrap>().Select(spikes => new Trap(spikes, point => Vector3.Distance(spikes.collider.ClosestPoint(point), point)))];
        }

        (noticedAt, noticedBefore) = (noticedBefore, noticedAt);
        noticedAt.Clear();
        signs.Clear();
        bullets.Clear();
        traps.Clear();
        foreach (var sign in world.Single<Drawables>().Indicators)
        {
            if (sign.Color == GroundIndicator.Danger && IsNoticed(sign)) signs.Add(sign);
        }

        foreach (var thrown in core.GameplaySceneManager!.EnemyEffectPoolingContainer?.Children ?? [])
        {
            if (!thrown.Active || Vector3.Distance(thrown.Position, position) > SightRange) continue;
            if (thrown.Get<BaseBullet>() is { view: null or { Visible: true } } bullet && IsNoticed(bullet)) bullets.Add(bullet);
        }

        foreach (var trap in chamberTraps)
        {
            if (trap.Source.Object.ActiveInHierarchy && trap.Distance(position) < TrapSightRange && IsNoticed(trap.Source)) traps.Add(trap);
        }
    }

    /// <summary>Rates the danger at a point some seconds from now: 0 is safe, and each danger adds 1 or more, most at its centre.</summary>
    public float At(Vector3 point, float seconds)
    {
        float danger = 0;
        foreach (var sign in signs) danger += Weigh(DepthIn(sign, point));
        foreach (var trap in traps) danger += Weigh(BodyRadius - MathF.Max(0, trap.Distance(point)));
        foreach (var bullet in bullets) danger += Weigh(DepthInPath(bullet, point, seconds));
        return danger;
    }

    /// <summary>True when an attack is about to hit this point.</summary>
    public bool IsAboutToHit(Vector3 point) =>
        signs.Exists(sign => sign.Fill > 0.6f && DepthIn(sign, point) > 0) || bullets.Exists(bullet => DepthInPath(bullet, point, seconds: 0.15f) > 0);

    static float Weigh(float depth) => depth > 0 ? 1 + depth * 0.25f : 0;

    bool IsNoticed(Component danger)
    {
        double now = World.Current.Time.Now;
        if (!noticedBefore.TryGetValue(danger, out double time))
        {
            time = random.Percent(skill.AttentionPercent) ? now + skill.ReactionSeconds : double.MaxValue;
        }

        noticedAt[danger] = time;
        return time <= now;
    }

    static float DepthIn(GroundIndicator sign, Vector3 point) => BodyRadius - Distance(sign, point);

    /// <summary>Returns how far a point is from a sign on the ground; negative inside.</summary>
    internal static float Distance(GroundIndicator sign, Vector3 point)
    {
        var local = Vector3.Transform(Maths.Flat(point - sign.Object.Position), Quaternion.Inverse(sign.Object.Rotation));
        var scale = sign.Object.Scale;
        float distance = local.Length(), radius = sign.Radius * scale.X, half = sign.Width * scale.X / 2, length = sign.Length * scale.Z;
        return sign.Shape switch
        {
            SignShape.Circle => distance - radius,
            SignShape.Ring => MathF.Max(distance - radius, radius * sign.Hole - distance),
            SignShape.Dash => Vector3.Distance(local, new(0, 0, Math.Clamp(local.Z, 0, MathF.Max(0, length - half)))) - half,
            _ => MathF.Max(MathF.Abs(local.X) - half, MathF.Max(-local.Z, local.Z - length)),
        };
    }

    /// <summary>How far a body at this point reaches into the path that a projectile covers at about that time.</summary>
    static float DepthInPath(BaseBullet bullet, Vector3 point, float seconds)
    {
        const float TimeMargin = 0.2f;
        var heading = Maths.Normalize(Maths.Flat(bullet.Object.Forward));
        var offset = Maths.Flat(point - bullet.Object.Position);
        float along = Math.Clamp(Vector3.Dot(offset, heading), bullet.speed * MathF.Max(0, seconds - TimeMargin), bullet.speed * (seconds + TimeMargin));
        return BodyRadius + 0.4f * bullet.Object.Scale.X - Vector3.Distance(offset, heading * along);
    }
}
