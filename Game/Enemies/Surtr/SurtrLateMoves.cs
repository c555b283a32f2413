using Kelvara.Combat;
using Kelvara.Core;
using Kelvara.Presentation;
using Kelvara.Weapons;

namespace Kelvara.Enemies;

/// <summary>Surtr's moves with the burning sword (7 to 13).</summary>
sealed class SurtrLateMoves(SurtrCharacter boss) : SurtrMoveSet(boss)
{
    const int Slashes = 6;

    /// <summary>A slash flies at least this long, so that the player can leave its sign.</summary>
    const float ShortestFlight = 0.6f;

    /// <summary>The height at which the crescents are fired. Their models and colliders are offset down to the ground.</summary>
    public const float SwordHeight = 4.5f;

    public IEnumerator<Wait> Fireballs()
    {
        Boss.RaiseMoveEvent("MOVE07");
        Show(SurtrAnimationType.MOVE07_ST03);
        for (int i = 0; i < 2; i++)
        {
            yield return Wait.Seconds(0.7f);
            Face();
            CastBullet(SurtrTemplate.Bullet(Config.Move7Bullet), WallAhead, Damage(Config.Move7DamageScale), Config.Move7BulletSpeed,
                startOffsetZ: 5, startOffsetY: 0.5f, startOffsetX: 0, endOffsetY: 0.5f);
        }

        Boss.IsAllowedDamage = true;
        yield return Wait.For(Recover(Config.Move7RecoverTime));
    }

    public IEnumerator<Wait> JumpSlam()
    {
        Boss.RaiseMoveEvent("MOVE08");
        Show(SurtrAnimationType.MOVE08_ST03);
        var target = Vector3.Lerp(Position, PlayerPosition, 0.5f);
        Boss._move08DamageInstance = Boss.DoSphereDamage(0, 0, target, 7).ShowDamageIndicator(1.75f)
            .OnIndicatorUpdate(zone => { if (zone.IsInIndicatorScaleTime(0.5f)) TurnToTarget(); });
        yield return Wait.Seconds(1);

        Boss.IsAllowedDamage = false;
        GlideTo(target, 0.75f);
        yield return Wait.Seconds(0.75f);
        ShowHere("surtr_land", 3);
        ThrowRing();
        Boss.PlayLava(2);
        ShakePreset.SurtrMovement(8);
        yield return Wait.Seconds(1);
        Boss.IsAllowedDamage = true;
        yield return Wait.For(Recover(Config.Move8RecoverTime));
    }

    void ThrowRing()
    {
        int count = Config.Move8BulletCount;
        var template = SurtrTemplate.Bullet(Config.Move8Bullet);
        var ahead = Body.Forward * (Boss.GetFinalStatClampedValue(CharacterStatType.ATTACK_RANGE) * 10);
        var hit = DamageDealerAttack.HitOf(Boss, Damage(Config.Move8DamageScale));
        for (int i = 0; i < count; i++)
        {
            if (SurtrCharacter.Take(template, template.Name)?.Require<BaseBullet>() is not { } bullet) return;
            bullet.Initialize(
                hit,
                Position + new Vector3(0, 1.5f, 0),
                Position + Vector3.Transform(ahead, Maths.Turn(RingYaw(i, count))),
                Config.Move8BulletSpeed);
            bullet.StartMove();
        }
    }

    /// <summary>Returns the yaw of one projectile in a ring, evenly spaced from -180 to 180 degrees.</summary>
    internal static float RingYaw(int index, int count) => count > 1 ? 360f / (count - 1) * index - 180 : -180;

    public IEnumerator<Wait> Spin()
    {
        Boss.RaiseMoveEvent("MOVE09");
        Show(SurtrAnimationType.MOVE09_ST03_IN);
        float range = Config.Move9SpinDamageRange;
        Boss._move09DamageInstance = Boss.DoSphereDamage(0, 0, Position, range).SetFollowTransform(Body).ShowDamageIndicator(1);
        yield return Wait.Seconds(1);

        Boss._move09DamageInstance = Boss.DoSphereDamage(Config.Move9SpinDuration, Damage(Config.Move9BossDamageScale), Position, range)
            .SetFollowTransform(Body).ShowDamageIndicator(Config.Move9SpinDuration, IndicatorMode.LoadAndProcessDamage)
                .SetDamageDelay(Config.Move9SpinDamageDelay);
        double start = Boss.Time.Now;
        for (int i = 0; i < Config.Move9SpinAttackCount; i++)
        {
            Boss._moveTweener?.Stop();
            Boss._moveTweener = Boss.MoveToPlayer(moveDurationFactor: 7, lerpPosition: 0.65f);
            var way = Boss.GetRandomDirectionToPlayer(Config.Move9MaxAngle);
            CastBullet(SurtrTemplate.Bullet(Config.Move9Bullet), Position + way * 100,
                Damage(Config.Move9CrecentDamageScale), Config.Move9BulletSpeed,
                startOffsetZ: range - 2, startOffsetY: SwordHeight, startOffsetX: 0, endOffsetY: SwordHeight);
            Boss.RaiseMoveEvent("MOVE09_ATTACK");
            yield return WaitUntil(start + (i + 1) * Config.Move9SpinDuration / Config.Move9SpinAttackCount);
        }

        Boss._moveTweener?.Stop();
        Show(SurtrAnimationType.MOVE09_ST03_OUT);
        yield return Wait.Seconds(1);
        Boss.IsAllowedDamage = true;
        yield return Wait.For(Recover(Config.Move9RecoverTime));
    }

    public IEnumerator<Wait> CallHorse()
    {
        Boss.RaiseMoveEvent("MOVE10");
        Show(SurtrAnimationType.MOVE10_ST03);
        Face();
        var way = Maths.Flat(Vector3.Transform(Maths.Normalize(Position - PlayerPosition), Maths.Turn(30)));
        var point = Boss.GetEndMapPosition(0.5f, way);
        Boss.SpawnHorse(point, Along(-way, Body.Rotation));
        GameCore.CurrentEnemySpawner?.PlaySpawnVFXEffect(point);
        Boss.IsAllowedDamage = true;
        yield return Wait.Seconds(1.5f);
        yield return Wait.For(Recover(Config.Move10RecoverTime));
    }

    public IEnumerator<Wait> BreatheFire()
    {
        yield return Wait.For(Boss.CoroutineRunToAttackRange());
        Boss.RaiseMoveEvent("MOVE11");
        Show(SurtrAnimationType.MOVE11_ST03_IN);
        TurnAlong(Vector3.Transform(PlayerPosition - Position, Maths.Turn(-Config.Move11StartFireDegree)), 1.5f);
        yield return Wait.Seconds(1.5f);

        bool side = !Boss.IsPlayerRightSide();
        Sweep();
        double start = Boss.Time.Now;
        for (int i = 0; i < Config.Move11BulletAmount; i++)
        {
            var flame = CastBullet(SurtrTemplate.Bullet(Config.Move11Bullet), WallAhead,
                Damage(Config.Move11DamageScale), Config.Move11BulletSpeed,
                startOffsetZ: 5, startOffsetY: 0.5f, startOffsetX: 0, endOffsetY: 0.5f);
            Boss.RaiseMoveEvent("MOVE11_BREATHFIRE", flame?.Object);
            yield return WaitUntil(start + (i + 1) * Config.Move11FireDuration / Config.Move11BulletAmount);
        }

        Boss.StopTweener();
        Show(SurtrAnimationType.MOVE11_ST03_OUT);
        yield return Wait.Seconds(1);
        yield return Wait.For(Recover(Config.Move11RecoverTime));

        // Rotates towards the player, and reverses when the player has got past the flames.
        void Sweep()
        {
            bool isRight = Boss.IsPlayerRightSide();
            if (isRight == side) return;
            side = isRight;
            var from = Body.Rotation;
            Glide(Config.Move11FireDuration, share =>
            {
                Body.Rotation = from * Maths.Turn((isRight ? 360 : -360) * share);
                if (!Boss.CheckPlayerFov(Config.Move11MinFovToChangeRotate) && Boss.CheckPlayerFov(Config.Move11MaxFovToChangeRotate)) Sweep();
            }, Ease.Linear);
        }
    }

    public IEnumerator<Wait> Leap()
    {
        Boss.RaiseMoveEvent("MOVE12");
        Show(SurtrAnimationType.MOVE12_ST03_IN);
        float radius = Config.Move12DamageRange, leapTime = Config.Move12DashToPlayerDuration, untilLanding = 3 + leapTime;
        Boss._move12ArrowDamageInstance = Boss.DoArrowDamage(0, 0, Position, new(5, 1, 1)).SetFollowTransform(Body)
            .SetParticle(EffectTemplates.Playing("surtr_gather"), 3, ParticleMode.OnInit).ShowDamageIndicator(3).OnIndicatorUpdate(zone =>
            {
                TurnToTarget();
                ((DoAreaDamageInstance)zone).SetAreaSize(new(5, 1, MathF.Max(1, Vector3.Distance(Position, PlayerGround) - 5)));
            });
        var target = PlayerPosition;
        Boss._move12DamageInstance = Boss.DoSphereDamage(0, 0, Position, radius).ShowDamageIndicator(untilLanding).OnIndicatorUpdate(zone =>
        {
            if (!zone.IsInIndicatorScaleTime((0.3f + leapTime) / untilLanding)) return;
            TurnToTarget();
            zone.SetDamagePosition(PlayerPosition);
            target = PlayerGround;
        });
        yield return Wait.Seconds(3);

        GlideTo(target, leapTime, Ease.InQuad).Then(() =>
        {
            Boss.DoSphereDamage(0.2f, Damage(Config.Move12DamageScale), target, radius)
                .SetParticle(EffectTemplates.Playing("surtr_land"), 3, ParticleMode.OnInit);
            Boss.RaiseMoveEvent("MOVE12_ATTACK");
        });
        yield return Wait.Seconds(leapTime);
        Boss.PlayLava(3);
        ShakePreset.SurtrMovement(12);
        Show(SurtrAnimationType.MOVE12_ST03_OUT);
        yield return Wait.Seconds(1);
        Boss.IsAllowedDamage = true;
        yield return Wait.For(Recover(Config.Move12RecoverTime));
    }

    public IEnumerator<Wait> SixSlashes()
    {
        Boss.RaiseMoveEvent("MOVE13");
        Boss.IsAllowedDamage = false;
        Show(SurtrAnimationType.MOVE13_ST03);
        yield return Wait.Seconds(1);
        for (int i = 0; i < Slashes; i++)
        {
            Face();
            ThrowSlash(i, Config.Move13DamageAreaWidth + i * Config.Move13AddSize);
            yield return Wait.Seconds(0.5f);
        }

        Boss.IsAllowedDamage = true;
        yield return Wait.For(Recover(Config.Move13RecoverTime));
    }

    void ThrowSlash(int number, float width)
    {
        var start = Position;
        var to = PlayerPosition;
        float seconds = MathF.Max(ShortestFlight, Boss.GetTravelTime(start, to, out _, Config.BulletSpeedScale));
        var way = Vector3.Transform(Maths.Normalize(to - start), Maths.Turn(number % 2 == 0 ? -45 : 45));
        var turn = Along(way, Body.Rotation);
        var template = SurtrTemplate.Slash(Config.Move13FakeBullet);
        if (SurtrCharacter.Take(template, template.Name) is { } slash)
        {
            slash.Position = start with { Y = Config.Move13StartY };
            slash.Rotation = Maths.Euler(new(-15, 0, 0)) * turn;
            slash.Active = true;
            Boss.RaiseMoveEvent("MOVE13_ATTACK_FIRE", slash);
            slash.TurnTo(Maths.Euler(new(-30, 0, 0)) * turn, seconds).Ease(Ease.InQuad);
            slash.JumpTo(to, hop: 1.5f, seconds).Ease(Ease.InQuad).Then(() =>
            {
                Boss.RaiseMoveEvent("MOVE13_ATTACK", slash);
                slash.Active = false;
            });
        }

        Boss.DoAreaDamage(0.2f, Damage(Config.GetMove13DamageScale(number)), to, new(Config.Move13DamageAreaDept, 1, width), reCenter: true)
            .SetDamageRotation(turn).ShowDamageIndicator(seconds)
                .SetParticle(EffectTemplates.Playing(Config.Move13FakeExplodeBullet), 3, ParticleMode.OnIndicatorEnd);
    }
}
