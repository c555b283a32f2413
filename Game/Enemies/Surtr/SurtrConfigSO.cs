using Kelvara.Combat;
using Kelvara.Core;

namespace Kelvara.Enemies;

/// <summary>The falling rocks of one difficulty: the range of their number (maximum excluded) and the range of their delay in seconds.</summary>
public readonly record struct RockTrapData(DifficultyLevel DifficultyLevel, Vector2 RockFallAmount, Vector2 RockFallDelay);

/// <summary>The settings of the final boss. Damage scales multiply his damage stat, and recover times are the seconds he walks after a move. Bullets
/// are named by their models, effects as in Content/effects.</summary>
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

    // Move 1 is a stomp on horseback.
    public float Move1DamageScale { get; init; } = 1;
    public float Move1DamageRadius { get; init; } = 7;
    public float Move1RecoverTime { get; init; } = 1;

    // Move 2 is a charge on horseback.
    public float Move2DamageScale { get; init; } = 1.25f;
    [Between(0.1, 20)] public float Move2SpeedScale { get; init; } = 1;
    public float Move2CheckHitRadius { get; init; } = 2.5f;
    public float Move2RecoverTime { get; init; } = 1.5f;

    // Move 3 is two punches that fire projectiles.
    public float Move3DamageScale { get; init; } = 0.5f;
    public string Move3Bullet { get; init; } = "fireball";
    public string Move3HitParticle { get; init; } = "fire_burst";
    public bool Move3FlipRightHandBullet { get; init; }
    public Vector3 Move3StartOffset { get; init; } = new(0, 0, 3);
    [Between(0.1, 200)] public float Move3BulletSpeed { get; init; } = 20;
    public float Move3RecoverTime { get; init; } = 0.5f;

    // Move 4 is a ground wave that travels to the wall.
    public float Move4DamageScale { get; init; } = 1;
    public float Move4DamageAreaSize { get; init; } = 5;
    [Between(0.5, 50)] public float Move4DamagePadding { get; init; } = 2;
    public bool Move4ShowDamageVisual { get; init; } = true;
    public float Move4RecoverTime { get; init; } = 1;

    // Move 5 is a burning dash followed by meteors.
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

    // Move 6 is three waves of shock rings. Its lava settings apply to all moves that leave lava.
    public float Move6DamageScale { get; init; } = 0.5f;
    public float Move6DamageRadius { get; init; } = 5;
    public float Move6RecoverTime { get; init; } = 1.5f;
    public float Move6LavaDamageScale { get; init; } = 1;
    public float Move6LavaDamageInterval { get; init; } = 1;
    public float Move6LavaDuration { get; init; } = 15;
    public float Move6LavaRadius { get; init; } = 3;

    // Move 7 throws fireballs.
    public float Move7DamageScale { get; init; } = 0.75f;
    public string Move7Bullet { get; init; } = "fireball";
    [Between(0.1, 200)] public float Move7BulletSpeed { get; init; } = 20;
    public float Move7RecoverTime { get; init; } = 0.5f;

    // Move 8 is a jump that ends in a ring of embers.
    public float Move8DamageScale { get; init; } = 1.5f;
    public string Move8Bullet { get; init; } = "ember";
    [Between(0, 200)] public int Move8BulletCount { get; init; } = 40;
    [Between(0.1, 200)] public float Move8BulletSpeed { get; init; } = 30;
    public float Move8RecoverTime { get; init; } = 1.5f;

    // Move 9 is a spin that throws crescents.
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

    // Move 10 summons another horse.
    public float Move10RecoverTime { get; init; } = 0.5f;

    // Move 11 breathes fire while turning towards the player.
    public float Move11DamageScale { get; init; } = 1.5f;
    public string Move11Bullet { get; init; } = "fireball";
    public float Move11StartFireDegree { get; init; } = 60;
    [Between(0.1, 200)] public float Move11BulletSpeed { get; init; } = 20;
    [Between(1, 500)] public int Move11BulletAmount { get; init; } = 40;
    public float Move11FireDuration { get; init; } = 6;
    public float Move11MinFovToChangeRotate { get; init; } = 15;
    public float Move11MaxFovToChangeRotate { get; init; } = 30;
    public float Move11RecoverTime { get; init; } = 4;

    // Move 12 is a wind-up followed by a leap at the player.
    public float Move12DamageScale { get; init; } = 2;
    public float Move12DashToPlayerDuration { get; init; } = 0.25f;
    public float Move12DamageRange { get; init; } = 8;
    public float Move12RecoverTime { get; init; } = 1;

    // Move 13 is six flying slashes.
    public IReadOnlyList<float> Move13DamageScale { get; init; } = [1, 1.5f, 2];
    public string Move13FakeBullet { get; init; } = "fire_slash";
    public string Move13FakeExplodeBullet { get; init; } = "surtr_slash";
    public float Move13StartY { get; init; } = 5;
    public float Move13DamageAreaWidth { get; init; } = 10;
    public float Move13DamageAreaDept { get; init; } = 4;
    public float Move13AddSize { get; init; }
    public float Move13RecoverTime { get; init; } = 2;

    // Move 14 is a roar that disarms the player.
    public string Move14VFX { get; init; } = "surtr_roar";
    public BuffType Move14PlayerBuffType { get; init; } = BuffType.Disarm;
    public float Move14PlayerBuffDuration { get; init; } = 10;
    public float Move14RecoverTime { get; init; } = 2;

    /// <summary>Returns the damage scale of a slash. Slashes beyond the end of the list use its last entry.</summary>
    public float GetMove13DamageScale(int slash) => Move13DamageScale.Count == 0 ? 1 : Move13DamageScale[Math.Min(slash, Move13DamageScale.Count - 1)];
}
