using Kelvara.Combat;
using Kelvara.Presentation;

namespace Kelvara.Enemies;

/// <summary>Surtr's moves on horseback (1 and 2) and with his fists (3 to 6, and the roar).</summary>
sealed class SurtrEarlyMoves(SurtrCharacter boss) : SurtrMoveSet(boss)
{
    public IEnumerator<Wait> Stomp()
    {
        yield return Wait.For(Boss.CoroutineRunToAttackRange());
        Boss.RaiseMoveEvent("MOVE01");
        Boss.IsAllowedDamage = false;
        Show(SurtrAnimationType.MOVE01_ST01);
        Boss.surtrHorseAnimation.SetAnimation(SurtrHorseAnimationType.MOVE1, restart: true);
        Boss.DoSphereDamage(0.2f, Damage(Config.Move1DamageScale), Position, Config.Move1DamageRadius)
            .ShowDamageIndicator(1).SetParticle(EffectTemplates.Playing("surtr_stomp"), 5, ParticleMode.OnIndicatorEnd).OnIndicatorUpdate(_ => TurnToTarget());
        yield return Wait.Seconds(1.633f);
        Boss.IsAllowedDamage = true;
        yield return Wait.For(Recover(Config.Move1RecoverTime));
    }

    public IEnumerator<Wait> Charge()
    {
        Boss.RaiseMoveEvent("MOVE02");
        PlayHorseRearing();
        Boss.DoArrowDamage(1, 0, Position, new(5, 5, 5)).ShowDamageIndicator(1).OnIndicatorUpdate(zone =>
        {
            TurnToTarget();
            zone.SetDamageRotation(Along(PlayerPosition - Position, Body.Rotation));
            ((DoAreaDamageInstance)zone).SetAreaSize(new(5, 5, Vector3.Distance(Position, WallBehindPlayer) * 0.9f + Config.Move2CheckHitRadius));
        });
        yield return Wait.Seconds(1);

        Boss.vfxHorseRun.Active = false;
        Boss.vfxHorseRun.Active = true;
        Show(SurtrAnimationType.MOVE02_ST01);
        Boss.surtrHorseAnimation.SetAnimation(SurtrHorseAnimationType.MOVE2, restart: true);
        var end = Vector3.Lerp(Position, WallBehindPlayer, 0.9f);
        float seconds = Boss.GetTravelTime(Position, end, out _, Config.Move2SpeedScale);
        bool hasHit = false;
        Face();
        var from = Position;
        Glide(seconds, share =>
        {
            Body.Position = Vector3.Lerp(from, end, share);
            if (hasHit || !Boss.PlayerDistance(Config.Move2CheckHitRadius, isLessThan: true)) return;
            hasHit = true;
            Boss.StopTweener();
            PlayHorseRearing();
            Boss.vfxHorseRun.Active = false;
            Boss.DoSphereDamage(0.2f, Damage(Config.Move2DamageScale), Position, 2 * Config.Move2CheckHitRadius)
                .SetDamageRotation(Body.Rotation).SetParticle(EffectTemplates.Playing("surtr_charge_hit"), 5, ParticleMode.OnIndicatorEnd);
            Boss.RaiseMoveEvent("MOVE02_ATTACK");
        }, Ease.Linear).Then(() => Boss.vfxHorseRun.Active = false);
        yield return Wait.Seconds(seconds);

        if (!hasHit)
        {
            PlayHorseRearing();
            ShowHere("surtr_wall_hit", 5);
            Boss.RaiseMoveEvent("MOVE02_ATTACK_MISSED");
        }

        Boss.IsAllowedDamage = true;
        yield return Wait.For(Recover(Config.Move2RecoverTime));
    }

    Vector3 WallBehindPlayer => Boss.GetEndMapPosition(0.5f, PlayerPosition - Position);

    void PlayHorseRearing()
    {
        Show(SurtrAnimationType.MOVE01_ST01);
        Boss.surtrHorseAnimation.SetAnimation(SurtrHorseAnimationType.MOVE1, restart: true);
    }

    public IEnumerator<Wait> Punch()
    {
        Boss.RaiseMoveEvent("MOVE03");
        Show(SurtrAnimationType.MOVE03_ST02);
        var way = Maths.Flat(PlayerPosition - Position);
        TurnAlong(way, 1);
        var offset = Config.Move3StartOffset;
        for (int i = 0; i < 2; i++)
        {
            float distance = Vector3.Distance(Position, PlayerPosition);
            bool isRightHand = i == 0;
            var bullet = CastBullet(SurtrTemplate.Bullet(Config.Move3Bullet), Position + way * distance,
                Damage(Config.Move3DamageScale), Config.Move3BulletSpeed,
                offset.Z, offset.Y, isRightHand ? -offset.X : offset.X, offset.Y);
            if (bullet != null)
            {
                bullet.Object.LocalScale = new(isRightHand && Config.Move3FlipRightHandBullet ? -1 : 1, 1, 1);
                bullet.onHitPlayer = () => PunchHit(bullet.Object);
            }

            yield return Wait.Seconds(0.5f);
        }

        yield return Wait.For(Recover(Config.Move3RecoverTime));
    }

    void PunchHit(SceneObject fist)
    {
        Boss.DoSphereDamage(0, 0, fist.Position, 3).SetDamageRotation(fist.Rotation)
            .SetParticle(EffectTemplates.Playing(Config.Move3HitParticle), 5, ParticleMode.OnInit);
        fist.Active = false;
        Boss.RaiseMoveEvent("MOVE03PunchHit");
    }

    public IEnumerator<Wait> GroundWave()
    {
        Boss.RaiseMoveEvent("MOVE04");
        Face();
        Show(SurtrAnimationType.MOVE04_ST02);
        var start = Position;
        var end = WallAhead;
        float width = Config.Move4DamageAreaSize, length = Vector3.Distance(start, end);
        Boss.DoAreaDamage(0.2f, Damage(Config.Move4DamageScale), start, new(width, 2, length)).SetDamageRotation(Body.Rotation)
            .ShowDamageIndicator(1.3f).ShowDamageVisual(Config.Move4ShowDamageVisual).SetFollowTransform(Body).OnIndicatorUpdate(zone =>
            {
                if (zone.IsInIndicatorScaleTime(0.3f)) TurnToTarget();
                start = Position;
                end = WallAhead;
                length = Vector3.Distance(start, end);
                ((DoAreaDamageInstance)zone).SetAreaSize(new(width, 2, length));
            });
        yield return Wait.Seconds(1);

        foreach (float share in TrailShares(length, Config.Move4DamagePadding))
        {
            Boss.DoAreaDamage(0, 0, Vector3.Lerp(start, end, share), new(width, 2, 1)).SetDamageRotation(Body.Rotation)
                .SetStartDelay(0.3f).SetParticle(EffectTemplates.Playing("surtr_wave"), 3, ParticleMode.OnIndicatorEnd);
        }

        yield return Wait.Seconds(0.3f);
        Boss.PlayLava(2);
        ShakePreset.SurtrMovement(4);
        yield return Wait.Seconds(0.5f);
        Boss.IsAllowedDamage = true;
        yield return Wait.For(Recover(Config.Move4RecoverTime));
    }

    /// <summary>Returns the positions of a trail's segments as fractions of its length, from the far end back to the start.</summary>
    internal static IEnumerable<float> TrailShares(float length, float padding)
    {
        for (float left = length; left > 0;)
        {
            left -= padding;
            yield return Math.Clamp(left / length, 0, 1);
        }
    }

    public IEnumerator<Wait> BurningDash()
    {
        Boss.RaiseMoveEvent("MOVE05");
        Face();
        Show(SurtrAnimationType.MOVE05_ST02_IN);
        var start = Position;
        var end = Vector3.Lerp(start, WallAhead, 0.9f);
        var turn = Along(end - start, Body.Rotation);
        float seconds = Boss.GetTravelTime(start, end, out float length, Config.Move5SpeedScale);
        Boss.DoArrowDamage(0, 0, start, new(5, 5, length + Config.Move5CheckHitDistance)).SetDamageRotation(turn).ShowDamageIndicator(1);
        yield return Wait.Seconds(1);

        LayTrail(start, end, length, turn);
        bool hasHit = false;
        Glide(seconds, share =>
        {
            Body.Position = Vector3.Lerp(start, end, share);
            if (hasHit || !Boss.PlayerDistance(Config.Move5CheckHitDistance, isLessThan: true)) return;
            hasHit = true;
            Boss.DoSphereDamage(0.2f, Damage(Config.Move5HitDamageScale), Position, 2 * Config.Move5CheckHitDistance);
        }, Ease.Linear);
        yield return Wait.Seconds(seconds);

        for (int i = 0; i < Config.Move5MeteorAmount; i++) PlayMeteor(MeteorTarget(i));
        ShowHere("surtr_wall_hit", 5);
        Show(SurtrAnimationType.MOVE05_ST02_OUT);
        ShakePreset.SurtrMovement(5);
        yield return Wait.Seconds(1);
        Boss.IsAllowedDamage = true;
        yield return Wait.For(Recover(Config.Move5RecoverTime));
    }

    /// <summary>Creates the fire trail of the dash. Each segment ignites just after he has passed it.</summary>
    void LayTrail(Vector3 start, Vector3 end, float length, Quaternion turn)
    {
        foreach (float share in TrailShares(length, Config.Move5DamagePadding))
        {
            var at = Vector3.Lerp(start, end, share);
            Boss.DoAreaDamage(0.7f, Damage(Config.Move5DamageScale), at, new(Config.Move5DamageAreaSize, 2, Config.Move5DamagePadding))
                .ShowDamageVisual(Config.Move5ShowDamageVisual).SetStartDelay(Boss.GetTravelTime(start, at, out _, Config.Move5SpeedScale))
                .ShowDamageIndicator(Config.Move5TrailDamageDelay, visible: false)
                    .SetParticle(EffectTemplates.Playing("surtr_trail_fire"), 3, ParticleMode.OnIndicatorStart)
                .SetDamageRotation(turn).OnStart(() => Boss.RaiseMoveEvent("MOVE05_EXPLODE_PLACE")).OnUpdate(() => Boss.RaiseMoveEvent("MOVE05_EXPLODE"));
        }
    }

    /// <summary>Returns a meteor's target: the first falls on the player, the second ahead of them, and the rest at random.</summary>
    Vector3 MeteorTarget(int index) => index switch
    {
        0 => PlayerPosition,
        1 => Boss.GetNavPosition(PlayerPosition
            + (Boss.player.Alive()?.PlayerController.CalculateMovementDirection() ?? default) * Config.Move5MeteorFallFrontPlayerLength) with
        { Y = 0 },
        _ => GameCore.CurrentEnemySpawner?.GetPositionSpawnFullArea() ?? PlayerPosition,
    };

    void PlayMeteor(Vector3 target)
    {
        float size = Boss.World.Random.Range(Config.Move5MeteorMinSize, Config.Move5MeteorMaxSize);
        if (SurtrCharacter.Take(SurtrMeteor.Template, SurtrMeteor.Template.Name) is { } meteor)
        {
            meteor.LocalScale = new(size * 0.4f);    // Its burst has a radius of 2.5 m.
            meteor.Require<SurtrMeteor>().Init(Position + Vector3.UnitY * 3, target, gravity: -40, Vector3.Zero, Config.Move5MeteorDuration);
            meteor.Active = true;
            meteor.Require<SurtrMeteor>().SetupAndStart();
            Boss.RaiseMoveEvent("METEOR_SPAWN", meteor);
        }

        Boss.DoSphereDamage(0.2f, Damage(Config.Move5MeteorDamageScale), target, size).ShowDamageIndicator(Config.Move5MeteorDuration)
            .OnUpdate(() => Boss.RaiseMoveEvent("METEOR_EXPLODE"));
    }

    public IEnumerator<Wait> ShockRings()
    {
        yield return Wait.For(Boss.CoroutineRunToAttackRange());
        Boss.RaiseMoveEvent("MOVE06");
        TurnAlong(PlayerPosition - Position, 0.3f);
        Show(SurtrAnimationType.MOVE06_ST02);
        yield return Wait.Seconds(1);

        float damage = Boss.GetRockTrapDamage() + Damage(Config.Move6DamageScale), r = Config.Move6DamageRadius;
        for (int wave = 0; wave < 3; wave++)
        {
            if (wave != 1) Warn(Boss.DoSphereDamage(0.2f, damage, Position, r), "surtr_ring_1");
            if (wave == 1) Warn(Boss.DoDonutDamage(0.2f, damage, Position, 2 * r, r), "surtr_ring_2");
            if (wave == 2) Warn(Boss.DoDonutDamage(0.2f, damage, Position, 4 * r, 2 * r), "surtr_ring_3");
            Boss.PlayLava(1);
            yield return Wait.Seconds(1.5f);
        }

        Boss.IsAllowedDamage = true;
        yield return Wait.Seconds(1);
        yield return Wait.For(Recover(Config.Move6RecoverTime));

        static void Warn(DoDamageInstance zone, string effect) =>
            zone.ShowDamageIndicator(1).SetParticle(EffectTemplates.Playing(effect), 5, ParticleMode.OnIndicatorEnd);
    }

    public IEnumerator<Wait> Roar()
    {
        Boss.RaiseMoveEvent("MOVE14");
        Show(SurtrAnimationType.MOVE14);
        ShowHere(Config.Move14VFX, 3, ParticleMode.OnInit);
        Boss.player.Alive()?.ActiveBuff(Config.Move14PlayerBuffType, Config.Move14PlayerBuffDuration);
        Boss.PlayLava(5);
        ShakePreset.SurtrMovement(14);
        yield return Wait.Seconds(1);
        yield return Wait.For(Recover(Config.Move14RecoverTime));
    }
}
