using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Presentation;
using Kelvara.Weapons;

namespace Kelvara.Enemies;

/// <summary>Maps the final boss's states to the routines of his fourteen moves.</summary>
sealed class SurtrMoves
{
    readonly SurtrEarlyMoves early;
    readonly SurtrLateMoves late;

    public SurtrMoves(SurtrCharacter boss)
    {
        early = new(boss);
        late = new(boss);
    }

    /// <summary>Returns the routine of a state's move, or null if the state is not a move.</summary>
    public IEnumerator<Wait>? Find(SurtrStateType state) => state switch
    {
        SurtrStateType.MOVE01_ST01 => early.Stomp(),
        SurtrStateType.MOVE02_ST01 => early.Charge(),
        SurtrStateType.MOVE03_ST02 => early.Punch(),
        SurtrStateType.MOVE04_ST02 => early.GroundWave(),
        SurtrStateType.MOVE05_ST02 => early.BurningDash(),
        SurtrStateType.MOVE06_ST02 => early.ShockRings(),
        SurtrStateType.MOVE07_ST03 => late.Fireballs(),
        SurtrStateType.MOVE08_ST03 => late.JumpSlam(),
        SurtrStateType.MOVE09_ST03 => late.Spin(),
        SurtrStateType.MOVE10_ST03 => late.CallHorse(),
        SurtrStateType.MOVE11_ST03 => late.BreatheFire(),
        SurtrStateType.MOVE12_ST03 => late.Leap(),
        SurtrStateType.MOVE13_ST03 => late.SixSlashes(),
        SurtrStateType.MOVE14 => early.Roar(),
        _ => null,
    };
}

/// <summary>The base class with the helpers that Surtr's moves share.</summary>
abstract class SurtrMoveSet(SurtrCharacter boss)
{
    protected SurtrCharacter Boss => boss;
    protected SurtrConfigSO Config => boss._config;
    protected SceneObject Body => boss.Object;
    protected Vector3 Position => boss.Object.Position;
    protected Vector3 PlayerPosition => boss.player.Alive()?.Object.Position ?? Position + Body.Forward;
    protected Vector3 PlayerGround => boss.GetNavPosition(PlayerPosition);

    protected void Face() => boss.stateController?.LookAtTargetImmediate();
    protected void TurnToTarget() => boss.stateController?.LookAtTarget();
    protected void Show(SurtrAnimationType animation) => boss.SetAnimation(animation, restart: true);
    protected float Damage(float scale) => boss.GetDamageByScale(scale);

    /// <summary>The last walkable point before the wall that he is facing.</summary>
    protected Vector3 WallAhead => boss.GetEndMapPosition(0.5f, Body.Forward);

    protected static Quaternion Along(Vector3 way, Quaternion otherwise) => Maths.LookAlong(Maths.Flat(way)) ?? otherwise;

    /// <summary>Starts the boss's movement tween, which is stopped when his state changes.</summary>
    protected Tween Glide(float seconds, Action<float> step, Ease ease = Ease.OutQuad) =>
        boss.way.Tween = boss.World.Tweens.Start(Body, boss.way, seconds, step).Ease(ease);

    protected Tween GlideTo(Vector3 to, float seconds, Ease ease = Ease.OutQuad)
    {
        var from = Position;
        return Glide(seconds, share => Body.Position = Vector3.Lerp(from, to, share), ease);
    }

    protected Tween TurnAlong(Vector3 way, float seconds)
    {
        var from = Body.Rotation;
        var to = Along(way, Body.Rotation);
        return Glide(seconds, share => Body.Rotation = Quaternion.Slerp(from, to, share));
    }

    /// <summary>Waits until an absolute time, so that frame delays do not add up over a series of short waits.</summary>
    protected Wait WaitUntil(double time) => Wait.Seconds((float)(time - boss.Time.Now));

    /// <summary>The recovery after a move: he circles the player if in attack range, and otherwise walks towards them.</summary>
    protected IEnumerator<Wait> Recover(float seconds)
    {
        var type = boss.IsInAttackRange() ? EnemyMovement.RetreatType.WALK_AROUND_PLAYER : EnemyMovement.RetreatType.WALK_TO_PLAYER;
        return boss.CoroutineRETREATTask(seconds, type);
    }

    /// <summary>Plays a particle effect at his position and rotation.</summary>
    protected void ShowHere(string effect, float seconds, ParticleMode mode = ParticleMode.OnIndicatorEnd) =>
        boss.DoSphereDamage(0, 0, Position, 1).SetDamageRotation(Body.Rotation).SetParticle(EffectTemplates.Playing(effect), seconds, mode);

    /// <summary>Fires a pooled projectile straight at the end position. Returns null outside a run.</summary>
    protected BaseBullet? CastBullet(ObjectTemplate template, Vector3 endPosition, float damage, float speed,
        float startOffsetZ, float startOffsetY, float startOffsetX, float endOffsetY)
    {
        if (SurtrCharacter.Take(template, "CastBullet-" + template.Name)?.Require<BaseBullet>() is not { } bullet) return null;
        var start = new Vector3(Position.X + startOffsetX, startOffsetY, Position.Z);
        var end = endPosition with { Y = endOffsetY };
        if (startOffsetZ > 0) start += Maths.Normalize(end - start) * startOffsetZ;
        var hit = new DamageInfo(boss, damage, lifeStealChance: 0, isEvadable: false, isBlockable: false, isGiveInvulnerability: false);
        bullet.Initialize(hit, start, end, speed);
        bullet.StartMove();
        return bullet;
    }
}
