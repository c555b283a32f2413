using Kelvara.Combat;
using Kelvara.Core;

namespace Kelvara.Enemies;

/// <summary>How many rocks fall on one difficulty: from the first number up to but without the second, each within so many seconds.</summary>
public readonly record struct RockTrapData(DifficultyLevel DifficultyLevel, Vector2 RockFallAmount, Vector2 RockFallDelay);

/// <summary>The numbers of the last boss. Damage scales multiply his own damage; recover times are the walk after a move.
/// Bullets are named by their models, effects as in Content/effects.</summary>
public sealed record SurtrConfigSO : EnemyCharacterConfigSO
{
    public required Ref<EnemyCharacterConfigSO> HorseConfigSO { get; init; }
    public IReadOnlyList<RockTrapData> RockTrapData { get; init; } = [];

    public float WalkAroundSpeedScale { get; init; } = 0.15f;
    public float WalkToPlayerSpeedScale { get; init; } = 0.15f;
    public float RunToPlayerSpeedScale { get; init; } = 0.15f;
    public float WalkAroundOnHorseSpeedScale { get; init; } = 0.15f;
    public float WalkToPlayerOnHorseSpeedScale { get; init; } = 0.15f;
    public float RunToPlayerOnHorseSpeedScale { get; init; } = 0.15f;
    [Between(0.1, 20)] public float BulletSpeedScale { get; init; } = 2;

    // 1: stomp from the saddle.
    public float Move1DamageScale { get; init; } = 1;
    public float Move1DamageRadius { get; init; } = 7;
    public float Move1RecoverTime { get; init; } = 1;

    // 2: charge from the saddle.
    public float Move2DamageScale { get; init; } = 1.25f;
    [Between(0.1, 20)] public float Move2SpeedScale { get; init; } = 1;
    public float Move2CheckHitRadius { get; init; } = 2.5f;
    public float Move2RecoverTime { get; init; } = 1.5f;

    // 3: two punches that fly.
    public float Move3DamageScale { get; init; } = 0.5f;
    public string Move3Bullet { get; init; } = "fireball";
    public string Move3HitParticle { get; init; } = "fire_burst";
    public bool Move3FlipRightHandBullet { get; init; }
    public Vector3 Move3StartOffset { get; init; } = new(0, 0, 3);
    [Between(0.1, 200)] public float Move3BulletSpeed { get; init; } = 20;
    public float Move3RecoverTime { get; init; } = 0.5f;

    // 4: a wave through the ground up to the wall.
    public float Move4DamageScale { get; init; } = 1;
    public float Move4DamageAreaSize { get; init; } = 5;
    [Between(0.5, 50)] public float Move4DamagePadding { get; init; } = 2;
    public bool Move4ShowDamageVisual { get; init; } = true;
    public float Move4RecoverTime { get; init; } = 1;

    // 5: a burning dash, then meteors.
    public float Move5DamageScale { get; init; } = 1.25f;
    public float Move5HitDamageScale { get; init; } = 1;
    public float Move5MeteorDamageScale { get; init; } = 1;
    public float Move5TrailDamageDelay { get; init; } = 0.15f;
    [Between(0.1, 20)] public float Move5SpeedScale { get; init; } = 1.5f;
    public float Move5DamageAreaSize { get; init; } = 5;
    [Between(0.5, 50)] public float Move5DamagePadding { get; init; } = 2;
    public float Move5CheckHitDistance { get; init; } = 2;
    public bool Move5ShowDamageVisual { get; init; } = true;
    public int Move5MeteorAmount { get; init; } = 3;
    public float Move5MeteorMinSize { get; init; } = 2;
    public float Move5MeteorMaxSize { get; init; } = 5;
    [Between(0.1, 20)] public float Move5MeteorDuration { get; init; } = 2;
    public float Move5MeteorFallFrontPlayerLength { get; init; } = 10;
    public float Move5RecoverTime { get; init; } = 4;

    // 6: three rings. The lava serves all moves that leave some.
    public float Move6DamageScale { get; init; } = 0.5f;
    public float Move6DamageRadius { get; init; } = 5;
    public float Move6RecoverTime { get; init; } = 1.5f;
    public float Move6LavaDamageScale { get; init; } = 1;
    public float Move6LavaDamageInterval { get; init; } = 1;
    public float Move6LavaDuration { get; init; } = 15;
    public float Move6LavaRadius { get; init; } = 3;

    // 7: fireballs.
    public float Move7DamageScale { get; init; } = 0.75f;
    public string Move7Bullet { get; init; } = "fireball";
    [Between(0.1, 200)] public float Move7BulletSpeed { get; init; } = 20;
    public float Move7RecoverTime { get; init; } = 0.5f;

    // 8: a jump with a ring of embers.
    public float Move8DamageScale { get; init; } = 1.5f;
    public string Move8Bullet { get; init; } = "ember";
    [Between(0, 200)] public int Move8BulletCount { get; init; } = 40;
    [Between(0.1, 200)] public float Move8BulletSpeed { get; init; } = 30;
    public float Move8RecoverTime { get; init; } = 1.5f;

    // 9: a spin that throws crescents.
    public float Move9BossDamageScale { get; init; } = 0.3f;
    public float Move9CrecentDamageScale { get; init; } = 0.75f;
    public string Move9Bullet { get; init; } = "fire_crescent";
    [Between(0.1, 200)] public float Move9BulletSpeed { get; init; } = 20;
    public float Move9SpinDuration { get; init; } = 5;
    public float Move9MaxAngle { get; init; } = 70;
    [Between(1, 100)] public int Move9SpinAttackCount { get; init; } = 5;
    public float Move9SpinDamageDelay { get; init; } = 0.3f;
    public int Move9SpinDamageRange { get; init; } = 10;
    public float Move9RecoverTime { get; init; } = 4;

    // 10: another horse.
    public float Move10RecoverTime { get; init; } = 0.5f;

    // 11: breathes fire, turning after the player.
    public float Move11DamageScale { get; init; } = 1.5f;
    public string Move11Bullet { get; init; } = "fireball";
    public float Move11StartFireDegree { get; init; } = 60;
    [Between(0.1, 200)] public float Move11BulletSpeed { get; init; } = 20;
    [Between(1, 500)] public int Move11BulletAmount { get; init; } = 40;
    public float Move11FireDuration { get; init; } = 6;
    public float Move11MinFovToChangeRotate { get; init; } = 15;
    public float Move11MaxFovToChangeRotate { get; init; } = 30;
    public float Move11RecoverTime { get; init; } = 4;

    // 12: gathers strength and leaps.
    public float Move12DamageScale { get; init; } = 2;
    public float Move12DashToPlayerDuration { get; init; } = 0.25f;
    public float Move12DamageRange { get; init; } = 8;
    public float Move12RecoverTime { get; init; } = 1;

    // 13: six slashes.
    public IReadOnlyList<float> Move13DamageScale { get; init; } = [1, 1.5f, 2];
    public string Move13FakeBullet { get; init; } = "fire_slash";
    public string Move13FakeExplodeBullet { get; init; } = "surtr_slash";
    public float Move13StartY { get; init; } = 5;
    public float Move13DamageAreaWidth { get; init; } = 10;
    public float Move13DamageAreaDept { get; init; } = 4;
    public float Move13AddSize { get; init; }
    public float Move13RecoverTime { get; init; } = 2;

    // 14: a roar that takes the player's weapon.
    public string Move14VFX { get; init; } = "surtr_roar";
    public BuffType Move14PlayerBuffType { get; init; } = BuffType.Disarm;
    public float Move14PlayerBuffDuration { get; init; } = 10;
    public float Move14RecoverTime { get; init; } = 2;

    /// <summary>Slashes beyond the list hit like its last one.</summary>
    public float GetMove13DamageScale(int slash) => Move13DamageScale.Count == 0 ? 1 : Move13DamageScale[Math.Min(slash, Move13DamageScale.Count - 1)];
}
